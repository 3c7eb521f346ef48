#include "Classes/Match/PlayerAnimate.h"

#include "Classes/Core/RandomCenter.h"
#include "Classes/DataStore/GameDbMgrNetVersus.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

using enum GameAnimationType;
using engine::Vec2;

namespace {

constexpr int boredTag = 33;
constexpr float boredAfter = 7;

// When the strokes' animations meet the shuttle.
constexpr float strokeImpact = 6 / 60.0f, smashImpact = 19 / 60.0f;

AnimationTable m_animations;

// Figures that some animations lead on to, which nothing else asks for.
constexpr GameAnimationType after23{33}, after35{36};

} // namespace

void PlayerAnimate::initAnimationData()
{
    if (!m_animations[static_cast<int>(idle)].empty())
        return;
    std::vector<AnimationRow> rows;
    auto query = GameDbMgrNetVersus::getInstance().getQuery("select * from animation");
    for (; !query.eof(); query.nextRow())
        rows.push_back({query.getIntField("typeID", -1), query.getStringField("spineName"),
                        query.getIntField("locked") != 0});
    m_animations = makeAnimationTable(rows);
}

bool PlayerAnimate::init()
{
    if (!Sprite::init())
        return false;
    skeleton = engine::Skeleton::create("Animation/REF_Body.json", "Animation/REF_Body.atlas");
    if (!skeleton)
        return false;
    const auto& standing = m_animations[static_cast<int>(idle)];
    if (!standing.empty())
        skeleton->setAnimation(standing.front().spineName, true);
    addChild(skeleton);
    mixAll();
    skeleton->setCompletionListener([this] { passCompleted(); });
    skeleton->setAdjustment([this](std::vector<engine::BonePlace>& places) {
        if (!reach)
            return;
        reach->bend(places, toShuttle(), skeleton->getState().getTime());
    });
    return true;
}

void PlayerAnimate::displayAnimation(GameAnimationType type, bool loop)
{
    if (type == current || type == none)
        return;
    const auto& choices = m_animations.at(static_cast<int>(type));
    if (choices.empty())
        return;
    current = type;
    reach.reset();
    const int draw = RandomCenter::In().getRandOfEvent(0, true);
    skeleton->setAnimation(choices[draw % choices.size()].spineName, loop);
}

void PlayerAnimate::setMix(GameAnimationType a, GameAnimationType b, float seconds)
{
    for (const auto& from : m_animations[static_cast<int>(a)]) {
        for (const auto& to : m_animations[static_cast<int>(b)]) {
            skeleton->setMix(from.spineName, to.spineName, seconds);
            skeleton->setMix(to.spineName, from.spineName, seconds);
        }
    }
}

void PlayerAnimate::mixAll()
{
    const struct {
        int firstA, lastA, firstB, lastB;
        float seconds;
    } mixes[] = {
        {0, 0, 1, 12, 0.3f},
        {13, 13, 4, 12, 0.3f},
        {9, 12, 14, 15, 0.05f},
        {9, 12, 16, 16, 0.1f},
    };
    for (const auto& mix : mixes)
        for (int a = mix.firstA; a <= mix.lastA; ++a)
            for (int b = mix.firstB; b <= mix.lastB; ++b)
                setMix(GameAnimationType(a), GameAnimationType(b), mix.seconds);
    skeleton->setMix("move", "stand_Exhibition", 0.3f);
}

void PlayerAnimate::setAniSpeed(float scale)
{
    skeleton->setTimeScale(scale);
}

void PlayerAnimate::setRatio(float x, float y)
{
    skeleton->setScale(x, y);
}

void PlayerAnimate::reachFor(Vec2 place)
{
    const engine::SkeletonState& state = skeleton->getState();
    shuttle = place;
    reach.emplace(state.getData(), toShuttle(), state.getTime(),
                  current == smash ? smashImpact : strokeImpact);
}

// In the skeleton's units
Vec2 PlayerAnimate::toShuttle() const
{
    const Vec2 way = shuttle - getPosition();
    return {way.x / skeleton->getScaleX(), way.y / skeleton->getScaleY()};
}

void PlayerAnimate::enableBoredState()
{
    disableBoredState();
    runAction(
        engine::sequence({engine::delay(boredAfter), engine::call([this] { showBoredState(); })}),
        boredTag);
}

void PlayerAnimate::disableBoredState()
{
    stopActionByTag(boredTag);
}

void PlayerAnimate::showBoredState()
{
    if (current == idle)
        displayAnimation(bored, false);
}

void PlayerAnimate::addShadow()
{
    addChild(engine::Sprite::create("Shadow.png"), -1);
}

void PlayerAnimate::setAnimationEndCallBack(std::function<void(GameAnimationType)> ended)
{
    onAnimationEnd = std::move(ended);
}

void PlayerAnimate::passCompleted()
{
    // The callback may take the figure off the screen, or replace itself.
    const engine::Ptr<PlayerAnimate> alive(this);
    if (const auto callback = onAnimationEnd)
        callback(current);

    switch (static_cast<int>(current)) {
    case 14:
    case 15:
    case 16:
        // The last picture stays, and the same stroke can be shown again.
        current = none;
        break;
    case 1:
    case 2:
    case 3:
        enableBoredState();
        displayAnimation(idle, true);
        break;
    case 4:
    case 5:
    case 6:
        displayAnimation(idle, true);
        break;
    case 23:
        displayAnimation(after23, false);
        break;
    case 34:
        displayAnimation(ready, true);
        break;
    case 35:
        displayAnimation(after35, false);
        break;
    default:
        break;
    }
}
