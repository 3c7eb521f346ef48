#include "Classes/Scenes/Stamina/PhysicalPowerNode.h"

#include "Classes/Scenes/Common/Tips.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;

namespace {
const char* const tileFile = "ANIMATIONS/T/PhysicalPowerEnergyTile.csb";
constexpr float tileScale = 0.1f, gap = 1;
} // namespace

Size PhysicalPowerEnergyTile::getTileContentSize()
{
    return nodeNamed(this, "Tile_bottom")->getContentSize();
}

void PhysicalPowerEnergyTile::play(const char* animation, float speed)
{
    stopAllActions();
    playTimeline(this, tileFile, animation)->setTimeSpeed(speed);
}

void PhysicalPowerNode::initAfterLoadFromCsb()
{
    for (const char* button : {"ContainerButton_physicalPower", "AddPowerBtn"})
        onTap(button, 0.05f, [this] { buttonClicked(); });
}

void PhysicalPowerNode::refreshMaxPhysicalPowerValue(int current, int max)
{
    Node* bar = nodeNamed(this, "PanelMiddle");
    bar->removeAllChildren();
    tiles.clear();
    const Size size = bar->getContentSize();
    for (int i = 0; i < max; ++i) {
        auto* tile = dynamic_cast<PhysicalPowerEnergyTile*>(loadScene(tileFile));
        if (!tile)
            continue;
        tile->playEmptyAnim();
        tile->setScale(tileScale);
        bar->addChild(tile);
        const float step = gap + tile->getTileContentSize().width * tileScale;
        tile->setPosition(size.width / 2 + (float(i) - float(max - 1) / 2) * step, size.height / 2);
        tiles.push_back(tile);
    }
    for (int i = 0; i < std::min(current, int(tiles.size())); ++i)
        tiles[i]->playStartAnim();
}

void PhysicalPowerNode::consumePhysicalPower(int delta, int current)
{
    for (int i = std::min(current + delta, int(tiles.size())) - 1; i >= std::max(current, 0); --i)
        tiles[i]->playConsumeAnim();
}

void PhysicalPowerNode::increasePhysicalPower(int delta, int current)
{
    for (int i = std::max(current - delta, 0); i < std::min(current, int(tiles.size())); ++i)
        tiles[i]->playAddAnim();
}

void PhysicalPowerNode::addTipsPhysicalPowerIsAlreadyMax(Tips* tips)
{
    Node* button = nodeNamed(this, "ContainerButton_physicalPower");
    button->addChild(tips);
    tips->setPosition(button->getBoundingBox().width / 2, 0);
}
