#include "Classes/Match/PlayOffLayer.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "Classes/Scenes/MainMenu/MenuGameMode5.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;

namespace {
const char* const sceneFile = "Promotion/PromotionStartLayer.csb";
}

bool PlayOffLayer::init()
{
    if (!Layer::init())
        return false;
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "play");
    backKey.push(Global::In().m_keyBackControl.get(), "closePlayOffLayer", [this] { close(); });
    onTap("CloseBtn", [this] { close(); });
    onTap("button", [this] { playCallBack(); });

    const auto& ranks = JsonConfig::rankDatas;
    const auto& player = Global::In().m_player;
    if (player && !ranks.empty()) {
        const std::size_t next = std::size_t(std::max(0, player->getRankLvl()));
        setTextWithLanguage(nodeNamed<Text>(getRootNode(), "rankNameText"),
                            ranks[std::min(next, ranks.size() - 1)].name);
    }
    return true;
}

void PlayOffLayer::close()
{
    if (isAsking)
        return;
    PreLoadAIWithPhysicalEnergy::forgetMatch();
    removeFromParent();
}

void PlayOffLayer::playCallBack()
{
    if (std::exchange(isAsking, true))
        return;
    Global::In().m_isPlayOff = true;
    // Again, after a match that didn't start.
    MenuGameMode5::setLoseRank();
    PreLoadAIWithPhysicalEnergy::preGetAIId();
    PreLoadAIWithPhysicalEnergy::preLoadOpponent(
        whileAlive(this, [](PlayOffLayer& layer, bool started) { layer.isAsking = started; }));
}
