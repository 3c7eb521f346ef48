#include "Classes/Scenes/Tournament/TournamentDifficutyLayer.h"

#include "Classes/Career/CaculateTools.h"
#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/ModalLayer.h"
#include "Classes/Scenes/Common/Screen.h"
#include "Classes/Scenes/Shop/IapNewSystemUtil.h"
#include "Classes/Scenes/Tournament/TournamentLayer.h"
#include "engine/files/Preferences.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;

namespace {

const char* const sceneFile = "ANIMATIONS/ANIMATION/Pop-up_Difficulty.csb";
constexpr const char* difficultyKey = "currentDifficulty";
constexpr int firstName = 537;
constexpr int champion = 3, closedChest = 29;

constexpr int hardest = int(TournamentCareer::tournamentCostCoin.size()) - 1;

} // namespace

bool TournamentDifficutyLayer::init()
{
    if (!Layer::init())
        return false;
    addChild(ModalLayer::create({0, 0, 0, 200}));
    backKey.push(Global::In().m_keyBackControl.get(), "TournamentDifficutyLayer",
                 [this] { removeFromParent(); });
    initRootNode(sceneFile, false);
    getRootNode()->setPosition(m_screenSize.width / 2, m_screenSize.height / 2);
    timeline = playTimeline(getRootNode(), sceneFile, "start");
    difficulty =
        std::clamp(UserDefaultNetDataCenter::getDataForKey(difficultyKey).asInt(), 0, hardest);

    onTap("CloseBtn", [this] { removeFromParent(); });
    onTap("HelpBtn", [this] { helpCallBack(); });
    onTap("PlayBtn", [this] { playCallBack(); });
    onTap("lessBtn", [this] { change(-1); });
    onTap("MoreBtn", [this] { change(1); });
    if (const auto& player = Global::In().m_player)
        nodeNamed<Text>(getRootNode(), "rankNumTxt")->setString(std::to_string(player->rankPoints));
    resetDifficulty();
    return true;
}

void TournamentDifficutyLayer::change(int by)
{
    difficulty = std::clamp(difficulty + by, 0, hardest);
    resetDifficulty();
}

void TournamentDifficutyLayer::resetDifficulty()
{
    Node* root = getRootNode();
    const auto set = [root](const char* name, const std::string& words) {
        nodeNamed<Text>(root, name)->setString(words);
    };
    const auto index = std::size_t(difficulty);
    preferences().setInt(difficultyKey, difficulty);
    nodeNamed<Button>(root, "lessBtn")->setEnabled(difficulty > 0);
    nodeNamed<Button>(root, "MoreBtn")->setEnabled(difficulty < hardest);
    set("Num_Coins", "0-" + std::to_string(TournamentCareer::getMostCoins(difficulty)));
    set("costCoinText", std::to_string(TournamentCareer::tournamentCostCoin[index]));
    setTextWithLanguage(nodeNamed<Text>(root, "difficultyText"), firstName + difficulty, 35);
    nodeNamed<Sprite>(root, "cup")
        ->setPicture("Tournament/Cup-" + std::to_string(difficulty) + ".png");
    showChest();
    for (const char* panel : {"DifficultyPanel", "RewardPanel"})
        for (int star = 0; star <= hardest; ++star)
            nodeNamed(nodeNamed(root, panel), "Star" + std::to_string(star))
                ->setVisible(star <= difficulty);
}

void TournamentDifficutyLayer::showChest()
{
    Node* place = nodeNamed(getRootNode(), "ChestRewardNode");
    place->removeAllChildren();
    const int chest = CaculateTools::caculateTournamentChest(champion);
    nodeNamed<Text>(getRootNode(), "Num_Chest")->setString(chest < 0 ? "" : "x1");
    if (chest < 0)
        return;
    if (LoadEffect* shown = LoadEffect::create(
            OpenChestDataManager::getChestInfoModelWithId(chest).getChestStyleCsbFilePath())) {
        shown->stopAt(closedChest);
        shown->setScale(0.22f);
        place->addChild(shown);
    }
}

void TournamentDifficutyLayer::helpCallBack()
{
    helpShown = !helpShown;
    timeline->play(helpShown ? "help" : "start", false);
}

void TournamentDifficutyLayer::playCallBack()
{
    const int price = TournamentCareer::tournamentCostCoin[std::size_t(difficulty)];
    if (GameDataBaseManager::getInstance().getUserInfo().CoinsNum < price) {
        IapNewSystemUtil::popUpTipsWhenNotEnoughCoins_withCountOfCoinsToConsume(price, nullptr);
        return;
    }
    // Whoever isn't charged plays no tournament, and may try again.
    TournamentCareer::enter(difficulty,
                            whileAlive(this, [](TournamentDifficutyLayer& layer, bool success) {
                                if (success)
                                    layer.startTournament();
                            }));
}

void TournamentDifficutyLayer::startTournament()
{
    SoundUtils::playSfx_getRewardsButtonClicked();
    getParent()->addChild(TournamentLayer::create(false));
    removeFromParent();
}
