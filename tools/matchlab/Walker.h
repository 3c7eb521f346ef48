#pragma once

#include "Classes/Match/Simulation/MatchSimulation.h"

#include <algorithm>
#include <array>
#include <random>

// How well somebody plays by hand.
struct Hand {
    // How long he looks before he sets off.
    int reactFrames = 15;
    // How far off the landing place is that he reads, and how many frames late he strikes, at most.
    float misreads = 0;
    int strikesLate = 0;
    // Of his strokes out of 100: those that he places away from the opponent, and the smashes,
    // where one is possible.
    int places = 0, smashes = 0;
    // How many frames too early he may strike instead.
    int strikesEarly = 0;
};

// Somebody who has just had his first lesson: he reacts after a third of a second, and errs by a
// sixth.
constexpr Hand pupil{20, 40, 10, 0, 0, 10};
constexpr Hand beginner{24, 70, 10, 0, 0}, average{18, 30, 5, 40, 10}, trained{12, 10, 2, 80, 40};

// Plays on the left by hand: walks to where the shuttle comes down, and strikes as soon as it is in
// reach.
class Walker {
public:
    Walker(MatchSimulation& match, const Hand& hand)
        : match(match), me(*match.getControl(StandSide::left)), hand(hand),
          luck(static_cast<unsigned>(match.getSetup().seed))
    {
    }

    // Before each frame.
    void play()
    {
        if (match.getRallyState() == RallyState::waiting) {
            waited = match.getNextHitter() == &me ? waited + 1 : 0;
            go(0);
            if (waited == 60)
                me.pushNextAction(ActType::hitLong);
            return;
        }
        waited = 0;
        if (match.getRallyState() != RallyState::flying || match.getNextHitter() != &me) {
            isRead = guessed = false;
            go(wayTo(match.court.net() - 280));
            return;
        }
        if (match.getTraceIndex() < hand.reactFrames)
            return;
        const Trace& flight = match.getTracePoint();
        const auto lands = std::ranges::find_if(flight, &TracePoint::landed);
        if (lands == flight.end())
            return;
        // Among several shuttles he guesses, until the false ones have faded.
        const PlayerControl* other = match.getControl(StandSide::right);
        const bool guesses = other && other->isSkillActive() &&
                             other->getData().skill == SkillType::multi && match.getDecoy(0) &&
                             other->getHeight() != HitAreaHeight::smash &&
                             match.getTraceIndex() < decoyFrames;
        if (!isRead || guessed != guesses) {
            constexpr float decoys[] = {150, 320, 420};
            read(guesses ? match.court.net() - decoys[draw(3)] : lands->x);
            guessed = guesses;
        }
        if (!me.isBusy() && smashes && canSmash())
            me.pushNextAction(ActType::smash);
        else if (!me.isBusy() && isInReach() && late-- <= 0)
            me.pushNextAction(stroke());
        go(wayTo(landing - 70));
    }

private:
    static constexpr int decoyFrames = 35;

    void read(float x)
    {
        isRead = true;
        landing = x + hand.misreads * (draw(2001) / 1000.0f - 1);
        late = draw(hand.strikesLate + hand.strikesEarly + 1) - hand.strikesEarly;
        early = std::max(0, -late);
        smashes = draw(100) < hand.smashes;
    }

    int draw(int below) { return static_cast<int>(luck() % static_cast<unsigned>(below)); }

    ActType stroke()
    {
        const PlayerControl* other = match.getControl(StandSide::right);
        const bool deep = other && other->getPosition().x > match.court.net() + 300;
        return deep && draw(100) < hand.places ? ActType::hitShort : ActType::hitLong;
    }

    int wayTo(float x) const
    {
        const float missing = x - me.getPosition().x;
        return missing > 12 ? 1 : missing < -12 ? -1 : 0;
    }

    void go(int direction)
    {
        if (direction == going)
            return;
        going = direction;
        me.pushNextAction(static_cast<ActType>(direction));
    }

    bool isInReach() const
    {
        const engine::Vec2 birdie = match.preGetBirdiePos(6 + early);
        using enum HitAreaHeight;
        return birdie.x < match.court.net() &&
               std::ranges::any_of(std::array{low, middle, high}, [&](HitAreaHeight height) {
                   return me.getHitRect(height, HitQuality::good).contains(birdie);
               });
    }

public:
    // Whether a smash that is pressed now meets the shuttle, standing still.
    bool canSmash() const
    {
        // From the press to the judgement: the crouch, and the rise until the feet are high enough.
        constexpr int untilJudged = 8, untilHit = 12;
        engine::Vec2 feet = me.getPosition();
        float speed = 9.5f, y = feet.y + speed;
        std::array<float, 80> heights{};
        int frames = 0;
        for (; y > Court::ground && frames < 80; ++frames) {
            heights[frames] = y;
            y += speed;
            speed -= speed >= 0 ? 0.4f : 0.7f;
        }
        for (int i = 0; i + untilHit < frames; ++i)
            if (heights[i + untilHit] > 285) {
                feet.y = heights[i + untilHit];
                const engine::Vec2 birdie = match.preGetBirdiePos(untilJudged + i + untilHit);
                return birdie.x < match.court.net() &&
                       me.rectTransform(me.getHitRectConfig(HitAreaHeight::smash, HitQuality::good),
                                        feet)
                           .contains(birdie);
            }
        return false;
    }

private:
    MatchSimulation& match;
    PlayerControl& me;
    const Hand hand;
    std::mt19937 luck;
    int going = 0, waited = 0;
    bool isRead = false, guessed = false, smashes = false;
    float landing = 0;
    int late = 0, early = 0;
};
