#pragma once

#include "Classes/Match/Simulation/MatchListener.h"

#include <algorithm>
#include <array>
#include <cstdio>

// Counts what happens in matches, over as many as it listens to.
struct Tally : MatchListener {
    int matches = 0, leftWins = 0;
    // Of the last match
    int leftSets = 0, rightSets = 0;
    // The points that the left one is ahead, over all matches.
    int lead = 0;
    long frames = 0;

    int points = 0, strokes = 0;
    // Of the returns, so without the serves.
    int returns = 0, bad = 0, perfect = 0;
    enum Kind { netShot, drop, lift, drive, clear, smash, kinds };
    std::array<int, kinds> played{};
    // How points end: the stroke can't be returned, or it fails.
    int smashWon = 0, placed = 0, serveWon = 0, net = 0, out = 0;

    double rally() const { return share(strokes, points); }
    double leftShare() const { return share(leftWins, matches); }
    double faults() const { return share(net + out, points); }
    double kindShare(int kind) const { return share(played[kind], returns); }

    void print(const char* name) const
    {
        const auto percent = [](int part, int of) { return 100 * share(part, of); };
        std::printf("%-15s left wins %3.0f%%  %4.1f strokes a rally, %3.0f s a match | net %2.0f "
                    "drop %2.0f lift %2.0f drive %2.0f clear %2.0f smash %2.0f | bad %2.0f perfect "
                    "%2.0f | ends: smash %2.0f placed %2.0f serve %2.0f net %2.0f out %2.0f\n",
                    name, 100 * leftShare(), rally(), share(frames, matches) / 60,
                    percent(played[netShot], returns), percent(played[drop], returns),
                    percent(played[lift], returns), percent(played[drive], returns),
                    percent(played[clear], returns), percent(played[smash], returns),
                    percent(bad, returns), percent(perfect, returns), percent(smashWon, points),
                    percent(placed, points), percent(serveWon, points), percent(net, points),
                    percent(out, points));
    }

    // Listens

    void struck(const Stroke& stroke) override
    {
        ++strokes;
        last = stroke;
        if (++rallyStrokes == 1)
            return;
        ++returns;
        bad += isBad(stroke.quality);
        perfect += stroke.quality == HitQuality::perfect;
        ++played[kindOf(stroke)];
    }
    void landed(const Landing& landing) override
    {
        ++points;
        const bool crossed = (landing.place.x - netX) * sign(last.side) > 0;
        if (!crossed)
            ++net;
        else if (landing.isOut)
            ++out;
        else if (rallyStrokes == 1)
            ++serveWon;
        else
            ++(last.act == ActType::smash ? smashWon : placed);
        rallyStrokes = 0;
    }
    void rallyWon(StandSide winner) override { lead += winner == StandSide::left ? 1 : -1; }
    void setOver(int left, int right) override
    {
        leftSets = left;
        rightSets = right;
    }
    void matchDecided(bool leftWon) override
    {
        ++matches;
        leftWins += leftWon;
    }

private:
    static double share(double part, double of) { return part / std::max(of, 1.0); }
    static Kind kindOf(const Stroke& stroke)
    {
        if (stroke.act == ActType::smash)
            return smash;
        const bool isShort = stroke.act == ActType::hitShort;
        switch (stroke.height) {
        case HitAreaHeight::low:
            return isShort ? netShot : lift;
        case HitAreaHeight::middle:
            return isShort ? drop : drive;
        default:
            return isShort ? drop : clear;
        }
    }

    static constexpr float netX = Court{}.net();
    int rallyStrokes = 0;
    Stroke last;
};
