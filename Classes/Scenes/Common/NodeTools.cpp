// What CommonUtils, GameUtils and GlobalTools do with nodes.

#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/GameUtils.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Notices.h"
#include "Classes/Economy/IAPUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/ModalLayer.h"
#include "engine/files/Files.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/ui/Widgets.h"

#include <cstdio>

namespace {

// Who has paid hears of it, or he would pay again.
void tellWhatWaits(const std::string& sku)
{
    constexpr int paidText = 3490, paidByAnotherText = 3491;
    const IAPUtils::Owed owed = IAPUtils::whoIsOwed(sku);
    if (owed != IAPUtils::Owed::nobody && notices.network)
        notices.network(
            {getStringWithId(owed == IAPUtils::Owed::player ? paidText : paidByAnotherText),
             Notices::NetworkNotice::told,
             {}});
}

} // namespace

void CommonUtils::makeNodeAutoResizeToItsParentWidthWithMargin(engine::Node* node, float margin)
{
    const engine::Node* parent = node->getParent();
    const float width = node->getContentSize().width;
    if (parent && width > parent->getContentSize().width)
        node->setScale((parent->getContentSize().width - 2 * margin) / width);
}

void CommonUtils::registerClassWithName(const std::string& name, engine::NodeReader* (*reader)())
{
    engine::registerNodeReader(name + "Reader", reader);
}

engine::Node* CommonUtils::registerClassWithNameAndCreateNodeFromCsb(
    const std::string& name, engine::NodeReader* (*reader)(), const std::string& sceneFile)
{
    registerClassWithName(name, reader);
    return engine::loadScene(sceneFile);
}

bool CommonUtils::isTouchedNode(const engine::Node* node, const engine::Touch& touch)
{
    const engine::Size size = node->getContentSize();
    return engine::Rect{0, 0, size.width, size.height}.contains(
        node->convertToNodeSpace(touch.location));
}

void CommonUtils::purchaseSkuWithCallback(const std::string& sku,
                                          const std::function<void(kPurchaseResult)>& done)
{
    engine::Ptr<Waiting> spinner = Waiting::create();
    if (engine::Scene* scene = engine::Director::get().getRunningScene())
        scene->addChild(spinner.get(), 999);
    ADSdk::getInstance().purchaseSku(sku, [sku, spinner, done](kPurchaseResult result) {
        spinner->removeFromParent();
        answer(done, result);
        if (result == kPurchaseResult::cancelled)
            tellWhatWaits(sku);
    });
}

engine::Scene* createScene(engine::Layer* layer)
{
    engine::Scene* scene = engine::Scene::create();
    scene->addChild(layer);
    return scene;
}

void enableButtonScaleAct(engine::Button* button, float scale)
{
    button->setPressedZoom(scale);
}

engine::Sprite* getBlurNode(engine::Node* node, engine::Size size)
{
    engine::RenderTexture* texture = engine::RenderTexture::create(size.width, size.height);
    const engine::Vec2 place = node->getPosition();
    node->setPosition({size.width / 2, size.height / 2});
    texture->begin();
    texture->render(node);
    texture->end();
    node->setPosition(place);
    engine::Sprite* picture = texture->getSprite();
    picture->setFlippedY(true);
    return picture;
}

void GameUtils::AddColorGray(engine::Sprite* sprite)
{
    if (sprite)
        sprite->setShader(engine::Shader::grey());
}

void GameUtils::removeColorGray(engine::Sprite* sprite)
{
    if (sprite)
        sprite->setShader(nullptr);
}

bool GameUtils::screenSnapshot()
{
    static int count = 0;
    char name[32];
    std::snprintf(name, sizeof name, "screenshot%02d.png", count++);
    return engine::Director::get().renderer().savePng(engine::files().writableFolder() + name);
}
