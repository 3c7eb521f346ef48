#include "Classes/Versus/Lobby/NetVersusLocalModeRoomItem.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Scenes/MainMenu/PlayerIdentity.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {
constexpr const char* sceneFile = "Csb/NetVersusLocalModeRoomItem.csb";
}

NetVersusLocalModeRoomItem*
NetVersusLocalModeRoomItem::createManually(const NetMessageOfPlayer& host, bool isOwn, float width,
                                           std::function<void()> tapped)
{
    auto* item = dynamic_cast<NetVersusLocalModeRoomItem*>(loadScene(sceneFile));
    if (!item)
        item = create();
    item->initAfterLoadFromCsb(host, isOwn, width, std::move(tapped));
    return item;
}

void NetVersusLocalModeRoomItem::initAfterLoadFromCsb(const NetMessageOfPlayer& host, bool isOwn,
                                                      float width, std::function<void()> tapped)
{
    setContentSize({width, getContentSize().height});
    doLayout(this);
    handelWithFile(this);
    nodeNamed<Text>(this, "nameTxt")->setString(nameToShow(host.name, host.uniqueUserId));
    nodeNamed<Text>(this, "rankNumTxt")->setString(std::to_string(host.ranks));
    nodeNamed<Text>(this, "goldNumTxt")->setString(std::to_string(host.bet));
    nodeNamed(this, "NetType")->setVisible(!isOwn);
    playTimeline(this, sceneFile, isOwn ? "host" : "join", true);

    auto* button = nodeNamed<Button>(this, isOwn ? "cancelBtn" : "joinBtn");
    enableButtonScaleAct(button, 0.1f);
    button->addClickListener([tapped = std::move(tapped)](Ref*) {
        // The row may go in the call, and what it holds with it.
        const auto act = tapped;
        SoundUtils::playSfx_commonButtonClicked();
        act();
    });
}
