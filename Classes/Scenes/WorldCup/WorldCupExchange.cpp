// The screen on which flags are drawn. No button leads there, and nothing is won.

#include "Classes/Scenes/WorldCup/WorldCupLayer.h"
#include "engine/base/Random.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Scrolling.h"

using namespace engine;

namespace {

constexpr int itemCount = 16, rowCount = 3, flagCount = 14;
constexpr float firstWait = 0.05f, slowsBy = 0.001f, wholeDraw = 4;
constexpr Color light = {223, 220, 187}, dark = {116, 103, 95};

std::string flag(int number)
{
    return "WorldCup/banner/banner_" + std::to_string(number) + ".png";
}

} // namespace

// The first item is the one that is drawn.
void WorldCupLayer::initExchangeLayer()
{
    auto* view = nodeNamed<ScrollView>(getRootNode(), "Exchange_ScrollView");
    auto* model = nodeNamed<Widget>(getRootNode(), "ItemModel");
    model->setVisible(false);
    if (findByName(view, "item_0"))
        return;
    const Size size = model->getContentSize();
    constexpr int columns = (itemCount + rowCount - 1) / rowCount;
    view->setInnerContainerSize({size.width * columns, size.height * rowCount});
    for (int i = 0; i < itemCount; ++i) {
        Widget* item = model->clone();
        item->setName("item_" + std::to_string(i));
        item->setVisible(true);
        item->setPosition(size.width * float(i / rowCount),
                          size.height * float(rowCount - 1 - i % rowCount));
        nodeNamed(item, "itemBack")->setColor(i % 2 ? dark : light);
        nodeNamed(item, "wh_im")->setVisible(i == 0 || i > flagCount);
        nodeNamed(item, "banner_im")->setVisible(i > 0 && i <= flagCount);
        if (i > 0 && i <= flagCount)
            nodeNamed<ImageView>(item, "banner_im")->loadTexture(flag(i));
        view->addChild(item);
    }
    onTap("Buy_btn", [this] {
        nodeNamed<Button>(getRootNode(), "Buy_btn")->setEnabled(false);
        Node* drawn = nodeNamed(getRootNode(), "item_0");
        nodeNamed(drawn, "wh_im")->setVisible(false);
        nodeNamed(drawn, "banner_im")->setVisible(true);
        changeBanner(firstWait, 0);
    });
}

void WorldCupLayer::changeBanner(float wait, float passed)
{
    passed += wait + slowsBy;
    const int drawn = 1 + int(randomFloat() * flagCount) % flagCount;
    nodeNamed<ImageView>(nodeNamed(getRootNode(), "item_0"), "banner_im")->loadTexture(flag(drawn));
    if (passed >= wholeDraw)
        nodeNamed<Button>(getRootNode(), "Buy_btn")->setEnabled(true);
    else
        runAction(
            sequence({delay(wait), call([this, wait, passed] { changeBanner(wait, passed); })}));
}
