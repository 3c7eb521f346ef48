#include "Classes/Scenes/MainMenu/FlyToCounter.h"

#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/SoundControl.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

#include <cmath>

using namespace engine;

namespace {

struct Counter {
    const char *picture, *node, *sign;
};
constexpr Counter counters[] = {
    {"Icon-Golds.png", "CoinsNode", "Icon-Coin-small.png"},
    {"diamondCOIN.png", "DiamondsNode", "diamondCOIN.png"},
    {"Ticket Icon.png", "TicketsNode", "smallICON_ticket.png"},
    {"equipmentsCOIN.png", "BlocksNode", "smallICON_equipment.png"},
};
constexpr int pieces = 8, above = 998;
constexpr float spread = 70, flight = 0.45f, between = 0.05f;

void arrive()
{
    SoundControl::sharedCenter().myPlayEffect("coin");
    DispatchMessageManager::dispatchMessage_UserDataChangedCallback();
}

} // namespace

bool flyToCounter(const std::string& picture, Vec2 from)
{
    Scene* scene = Director::get().getRunningScene();
    for (const Counter& counter : counters) {
        Node* node = counter.picture == picture ? findByName(scene, counter.node) : nullptr;
        if (!node || !node->isShown())
            continue;
        const Vec2 to = node->convertToWorldSpace({20, node->getContentSize().height / 2});
        for (int i = 0; i < pieces; ++i) {
            // They burst apart before they fly.
            const float angle = float(i) * 2.4f;
            const Vec2 aside = {from.x + spread * std::cos(angle),
                                from.y + spread * std::sin(angle)};
            Sprite* piece = Sprite::create(counter.sign);
            piece->setPosition(from);
            scene->addChild(piece, above);
            piece->runAction(sequence({easeSineOut(moveTo(0.2f, aside)), delay(between * float(i)),
                                       easeSineIn(moveTo(flight, to)), call([i] {
                                           if (i == 0)
                                               arrive();
                                       }),
                                       removeSelf()}));
        }
        return true;
    }
    return false;
}
