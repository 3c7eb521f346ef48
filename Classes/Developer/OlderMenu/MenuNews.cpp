#include "Classes/Developer/OlderMenu/MenuNews.h"

#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/SettingLayer.h"
#include "Classes/Scenes/Shop/SellPopUpManager.h"
#include "engine/ui/Scrolling.h"

using namespace engine;

namespace {
constexpr int menusAbove = 99, starterPackEntry = 0;
}

bool MenuNews::init(Node* menu, std::function<void()> showNotice)
{
    if (!Layer::init())
        return false;
    initRootNode("MenuNews.csb", false);
    const auto onGo = [this](const char* entry, const std::function<void()>& go) {
        nodeNamed<Button>(nodeNamed(getRootNode(), entry), "goBtn")->addClickListener([go](Ref*) {
            go();
        });
    };
    onGo("starterPackPanel", [menu] {
        SellPopUpManager::createSellPopUpLimitAndAddToParentWithLocalZorder(menu, menusAbove, {});
    });
    onGo("joinUsPanel", [menu] {
        SettingLayer* settings = SettingLayer::create();
        settings->communityBtnClicked();
        menu->addChild(settings, menusAbove);
    });
    onGo("importantNotice", std::move(showNotice));

    auto* list = nodeNamed<ListView>(getRootNode(), "ListView");
    list->removeLastItem();
    nodeNamed(getRootNode(), "info_on")->setVisible(false);
    if (UserDefaultNetDataCenter::getDataForKey("hasBuyStartPackage").asBool())
        list->removeItem(starterPackEntry);
    return true;
}
