#include "Classes/Scenes/WorldCup/WorldCupMap.h"

#include "Classes/Career/WorldCupRules.h"
#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "Classes/Scenes/Common/Screen.h"
#include "engine/scene/Actions.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/ui/Scrolling.h"

#include <algorithm>
#include <cmath>
#include <limits>

using namespace engine;

namespace {

// The hosts' nodes, and the looks of their pins.
const struct {
    int node, look;
} hosts[] = {{1, 1}, {3, 2},  {0, 1},  {2, 2}, {13, 2}, {8, 1},  {6, 1},
             {7, 1}, {12, 2}, {11, 2}, {5, 1}, {9, 2},  {10, 2}, {4, 1}};
constexpr int names[] = {513, 515, 512, 514, 522, 521, 519, 520, 523, 518, 516, 525, 524, 517, 569};

constexpr int nameSize = 22, buttonAbove = 10;
constexpr Color black = {0, 0, 0}, white = {255, 255, 255}, sun = {255, 209, 46},
                shade = {126, 142, 178};
// The ranking stands at the right, the bars above.
constexpr float rankingWidth = 290, headHeight = 80, footHeight = 20;
constexpr Vec2 atTheRight = {80, -26}, atTheLeft = {-80, -26};
constexpr float dotDistance = 24, playerSize = 0.42f, walkSeconds = 2.2f;

int firstCountryOf(int region)
{
    return region == WorldCupRules::regionCount - 1 ? 0 : WorldCupRules::getFirstLevel(region);
}

} // namespace

std::string WorldCupMap::getCountryName(int index)
{
    return index < 0 || index >= int(std::size(names)) ? "" : getStringWithId(names[index]);
}

WorldCupMap::WorldCupMap(ScrollView* view, std::function<void(int)> tapped)
    : view(view), tapped(std::move(tapped))
{
    view->setScrollBar(false);
}

void WorldCupMap::show(int shown, int current, bool travels)
{
    if (map)
        map->removeFromParent();
    player = nullptr;
    places.clear();
    region = shown;
    const std::string file = "WorldCup/Map_" + std::to_string(region) + ".csb";
    map = loadScene(file);
    if (!map)
        return;
    view->addChild(map);
    view->setInnerContainerSize(map->getContentSize());
    playTimeline(map, file, "weather", true);

    const int cups = WorldCupRules::getCupCount(region);
    for (int cup = 0; cup < cups; ++cup)
        addPin(cup, current, !travels);
    drawWay(current);
    placePlayer(current, travels);
}

void WorldCupMap::addPin(int cup, int current, bool slowly)
{
    constexpr float pause = 0.1f, untilItCalls = 1.5f;
    const int index = firstCountryOf(region) + cup;
    const auto& [node, look] = hosts[index];
    Node* pin = nodeNamed(map, "s_pCountry_" + std::to_string(node));
    places.push_back(pin->getPosition());

    auto* button = nodeNamed<Button>(pin, "Country_btn");
    button->setLocalZOrder(buttonAbove);
    button->addClickListener([this, cup](Ref*) {
        SoundUtils::playSfx_commonButtonClicked();
        // The listener goes with the map when that changes.
        const auto heard = tapped;
        heard(cup);
    });
    if (cup > current)
        button->getRendererNormal()->setColor(shade);

    LoadEffect* effect = LoadEffect::create("Select_Level_" + std::to_string(look) + ".csb");
    if (!effect)
        return;
    pin->addChild(effect);
    nodeNamed<Sprite>(effect, "complete_sp")
        ->setPicture(cup < current    ? "EquipHint_equipped.png"
                     : cup == current ? "rk.png"
                                      : "EquipHint_locked.png");
    auto* label = nodeNamed<Text>(effect, "Name_label");
    localizeText(label, getCountryName(index), nameSize);
    label->setTextColor(cup == current ? black : white);
    nodeNamed<ImageView>(effect, "Namebg")
        ->loadTexture(cup == current ? "WorldCup/levelSelect/arrow_2.png"
                                     : "WorldCup/levelSelect/arrow_1.png");
    const float wait = slowly ? pause * float(cup) : 0;
    effect->runAction(sequence({delay(wait), call([effect] { effect->play("animation0"); })}));
    button->setScale(0);
    button->runAction(sequence({delay(wait), easeBackOut(scaleTo(0.3f, 1))}));
    if (cup == current)
        effect->runAction(
            sequence({delay(untilItCalls), call([effect] { effect->playLoop("animation1"); })}));
}

Vec2 WorldCupMap::placeOf(int cup) const
{
    return places.at(std::size_t(std::clamp(cup, 0, int(places.size()) - 1)));
}

// Where he hides no other host
Vec2 WorldCupMap::besideThePin(int cup) const
{
    const auto room = [&](Vec2 side) {
        float least = std::numeric_limits<float>::max();
        for (const Vec2 place : places)
            if (const Vec2 way = place - placeOf(cup) - side; place != placeOf(cup))
                least = std::min(least, std::hypot(way.x, way.y));
        return least;
    };
    return room(atTheLeft) > room(atTheRight) ? atTheLeft : atTheRight;
}

Vec2 WorldCupMap::onTheWay(int from, float share) const
{
    // A flight's bow: the longer, the higher.
    const Vec2 a = placeOf(from), b = placeOf(from + 1), way = b - a;
    const float bow = std::hypot(way.x, way.y) * 0.18f;
    const float rise = 4 * share * (1 - share) * bow;
    return {a.x + way.x * share, a.y + way.y * share + rise};
}

void WorldCupMap::drawWay(int current)
{
    Node* route = nodeNamed(map, "route");
    for (int from = 0; from + 1 < int(places.size()); ++from) {
        const Vec2 way = placeOf(from + 1) - placeOf(from);
        const int dots = int(std::hypot(way.x, way.y) * 1.05f / dotDistance);
        for (int i = 1; i < dots; ++i) {
            Sprite* dot = Sprite::create("WorldCup/map/Dot.png");
            dot->setPosition(onTheWay(from, float(i) / float(dots)));
            if (from < current)
                dot->setColor(sun);
            else
                dot->setOpacity(150);
            route->addChild(dot);
        }
    }
}

void WorldCupMap::placePlayer(int current, bool travels)
{
    const auto& character = Global::In().m_player;
    if (!character || places.empty())
        return;
    player = PlayerAnimate::create();
    player->addShadow();
    player->setRatio(playerSize, playerSize);
    map->addChild(player, 2 * buttonAbove);
    character->setAnimate(player->getSkeleton());
    travels = travels && current > 0 && current < int(places.size());
    player->displayAnimation(GameAnimationType::idle, true);
    player->setPosition(placeOf(travels ? current - 1 : current) +
                        besideThePin(travels ? current - 1 : current));
    lookAtStart(travels ? current - 1 : current);
    if (travels)
        walk(current - 1);
}

void WorldCupMap::walk(int from)
{
    const bool toTheLeft = placeOf(from + 1).x < placeOf(from).x;
    player->runAction(
        sequence({delay(0.8f), call([this, toTheLeft] {
                      player->displayAnimation(GameAnimationType::moveRight, true);
                      player->setRatio(toTheLeft ? -playerSize : playerSize, playerSize);
                  }),
                  tween(walkSeconds, 0, 1,
                        [this, from](float share) {
                            const Vec2 place = onTheWay(from, share);
                            const Vec2 beside = besideThePin(share < 0.5f ? from : from + 1);
                            player->setPosition(place + beside * std::abs(2 * share - 1));
                            if (!allShow)
                                lookAt(place);
                        }),
                  call([this] {
                      player->displayAnimation(GameAnimationType::idle, true);
                      player->setRatio(playerSize, playerSize);
                  })}));
}

void WorldCupMap::lookAt(Vec2 place)
{
    const Size window = view->getContentSize(), whole = view->getInnerContainerSize();
    const Vec2 middle = {(window.width - rankingWidth) / 2,
                         footHeight + (window.height - headHeight - footHeight) / 2};
    view->setInnerContainerPosition(
        {std::clamp(middle.x - place.x, window.width - whole.width, 0.0f),
         std::clamp(middle.y - place.y, window.height - whole.height, 0.0f)});
}

// At all hosts where they fit into the window.
void WorldCupMap::lookAtStart(int current)
{
    constexpr float pinSize = 130;
    Vec2 low = places.front(), high = low;
    for (const Vec2 place : places) {
        low = {std::min(low.x, place.x), std::min(low.y, place.y)};
        high = {std::max(high.x, place.x), std::max(high.y, place.y)};
    }
    allShow = high.x - low.x + pinSize < view->getContentSize().width - rankingWidth;
    lookAt(allShow ? Vec2{(low.x + high.x) / 2, (low.y + high.y) / 2} : placeOf(current));
}
