// The screens before a region: the choice of it, what it pays, and whom the player plays for.

#include "Classes/Career/WorldCupCareer.h"
#include "Classes/Core/GameUtils.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Shop/IapNewSystemUtil.h"
#include "Classes/Scenes/WorldCup/WorldCupLayer.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Scrolling.h"

using namespace engine;
using Career = WorldCupCareer;

namespace {

constexpr int regionText = 497, rankText = 89, completeText = 533, prizeFirstText = 3425,
              noneLeftText = 3426;
constexpr int openedBy[] = {0, 503, 557, 558};
constexpr int titleSize = 32, explainSize = 30;
constexpr float cardStep = 0.25f;

Node* cardOf(Node* root, int region)
{
    return nodeNamed(root, "Button_" + std::to_string(region));
}

void setNumber(Node* root, const char* name, int number)
{
    nodeNamed<Text>(root, name)->setString(std::to_string(number));
}

void setGray(Sprite* sprite, bool gray)
{
    gray ? GameUtils::AddColorGray(sprite) : GameUtils::removeColorGray(sprite);
}

} // namespace

void WorldCupLayer::initSelectDifflculty()
{
    for (int region = 0; region < WorldCupRules::regionCount; ++region)
        initRegion(region);
}

void WorldCupLayer::initRegion(int region)
{
    const auto rows = GameDataBaseManager::getInstance().getWorldCupData();
    if (region >= int(rows.size()))
        return;
    const WorldCupProgress progress = Career::getProgress();
    auto* card = nodeNamed<Button>(getRootNode(), "Button_" + std::to_string(region));
    const bool hasPrize = progress.completed == region;
    const bool isLocked = region > progress.regionsOpen;

    card->setPressedZoom(0.05f);
    card->addClickListener([this, region](Ref*) { DiffBtnClicked(region); });
    localizeText(nodeNamed<Text>(card, "Title_label"), getStringWithId(regionText + region),
                 titleSize);
    setNumber(card, "currency_label", rows[std::size_t(region)].CoinNeed);
    auto* info = nodeNamed<Button>(card, "info_btn");
    info->addClickListener([this, region](Ref*) { infoBtnClicked(region); });
    info->setVisible(!hasPrize);
    nodeNamed(card, "fee")->setVisible(!hasPrize);
    nodeNamed(card, "sp_reward")->setVisible(!hasPrize);
    nodeNamed(card, "lock")->setVisible(isLocked);
    setGray(card->getRendererNormal(), isLocked);
    for (const char* name : {"sp_reward", "sp_currency"})
        setGray(nodeNamed<Sprite>(card, name), isLocked);

    Node* panel = nodeNamed(card, "Prize_Panle");
    panel->setVisible(hasPrize);
    if (!hasPrize)
        return;
    const Career::RegionPrize prize = Career::getRegionPrize();
    localizeText(nodeNamed<Text>(panel, "Rank_Text"),
                 getStringWithId(rankText) + ":" + std::to_string(prize.place));
    nodeNamed<Text>(panel, "rewardt_0")->setString("X" + std::to_string(prize.pieces));
    nodeNamed<Text>(panel, "rewardt_1")->setString("X" + std::to_string(prize.coins));
    auto* cup = nodeNamed<ImageView>(panel, "curCup_im");
    cup->setVisible(prize.place <= 3);
    if (prize.place <= 3)
        cup->loadTexture(getTrophyOf(prize.place));
    nodeNamed<Button>(panel, "Prize_btn")->addClickListener([this](Ref*) { PrizeClicked(); });
}

void WorldCupLayer::DiffBtnClicked(int region)
{
    SoundUtils::playSfx_commonButtonClicked();
    switch (Career::getEntry(region)) {
    case Career::Entry::locked:
        explain(getStringWithId(openedBy[region]));
        return;
    case Career::Entry::tooPoor: {
        const auto rows = GameDataBaseManager::getInstance().getWorldCupData();
        IapNewSystemUtil::popUpTipsWhenNotEnoughCoins_withCountOfCoinsToConsume(
            rows[std::size_t(region)].CoinNeed, this);
        return;
    }
    case Career::Entry::open:
        chosenRegion = region;
        chooseCard(region, teams);
        return;
    case Career::Entry::prizeWaits:
        explain(getStringWithId(prizeFirstText));
        return;
    case Career::Entry::noneLeft:
        explain(getStringWithId(noneLeftText));
        return;
    }
}

void WorldCupLayer::infoBtnClicked(int region)
{
    SoundUtils::playSfx_commonButtonClicked();
    setCurInfoData(region);
    chosenRegion = region;
    chooseCard(region, rewards);
}

// The others make room, and it comes to the middle.
void WorldCupLayer::chooseCard(int region, CURTYPE next)
{
    setBlocked(true);
    for (int other = 0; other < WorldCupRules::regionCount; ++other)
        if (other != region)
            cardOf(getRootNode(), other)->runAction(easeBackIn(scaleTo(cardStep, 1, 0)));
    Node* card = cardOf(getRootNode(), region);
    const Vec2 before = card->getPosition();
    const Vec2 middle = {card->getParent()->getContentSize().width / 2, before.y};
    card->runAction(sequence({delay(cardStep), moveTo(cardStep, middle), delay(cardStep),
                              call([this, card, before, next] {
                                  card->setPosition(before);
                                  showLayer(next);
                              })}));
}

void WorldCupLayer::PrizeClicked()
{
    if (waiting)
        return;
    waiting = true;
    Career::collectRegion(whileAlive(this, [](WorldCupLayer& layer, bool success) {
        layer.waiting = false;
        if (!success)
            return;
        SoundUtils::playSfx_getRewardsButtonClicked();
        layer.showStage();
    }));
}

void WorldCupLayer::setCurInfoData(int region)
{
    const auto rows = GameDataBaseManager::getInstance().getWorldCupData();
    if (region < 0 || region >= int(rows.size()))
        return;
    const WorldCupData& row = rows[std::size_t(region)];
    const struct {
        const char* node;
        int pieces, coins;
    } awards[] = {{"Award_1_0", row.MedalTop1, row.CoinTop1},
                  {"Award_2_0", row.MedalTop2, row.CoinTop2},
                  {"Award_3_0", row.MedalTop3, row.CoinTop3}};
    for (const auto& [node, pieces, coins] : awards) {
        Node* award = nodeNamed(getRootNode(), node);
        setNumber(award, "Medal_label", pieces);
        setNumber(award, "coin_label", coins);
    }
}

void WorldCupLayer::showinfo()
{
    const int region = Career::getProgress().region;
    if (region < 0)
        return;
    setCurInfoData(region);
    showLayer(rewards);
}

// Nations

void WorldCupLayer::initSelectTeam()
{
    auto* pages = nodeNamed<PageView>(getRootNode(), "PageView");
    auto* model = nodeNamed<Widget>(pages, "page_0");
    bool hasComplete = false;
    for (const WorldCupTeamUnlock& nation : Career::getNations()) {
        Widget* page = model->clone();
        nodeNamed<ImageView>(page, "banner_im")
            ->loadTexture("WorldCup/banner/" + nation.TeamName + ".png");
        localizeText(nodeNamed<Text>(page, "Cname_Text"),
                     WorldCupMap::getCountryName(pages->getPageCount() - 1));
        pages->addPage(page);
        hasComplete |= Career::isComplete(nation);
    }
    pages->removeItem(0);
    pages->addEventListener([this](Ref*, int) {
        dressFor(shownTeam = nodeNamed<PageView>(getRootNode(), "PageView")->getCurrentPageIndex());
        CutShowUnlock();
    });
    if (hasComplete)
        localizeText(nodeNamed<Text>(getRootNode(), "unlock_btn_text"),
                     getStringWithId(completeText));
}

void WorldCupLayer::setcurTeam(int team)
{
    standAt("player");
    shownTeam = team;
    nodeNamed<PageView>(getRootNode(), "PageView")->setCurrentPageIndex(team);
    dressFor(team);
    CutShowUnlock();
}

void WorldCupLayer::moveBannarBtnClicked(int step)
{
    auto* pages = nodeNamed<PageView>(getRootNode(), "PageView");
    const int count = pages->getPageCount();
    if (count == 0)
        return;
    shownTeam = (shownTeam + step + count) % count;
    pages->scrollToPage(shownTeam);
    dressFor(shownTeam);
    CutShowUnlock();
}

void WorldCupLayer::CutShowClicked()
{
    Node* pages = nodeNamed(getRootNode(), "PageView");
    nodeNamed(getRootNode(), "page_1")->setVisible(pages->isVisible());
    pages->setVisible(!pages->isVisible());
}

void WorldCupLayer::CutShowUnlock()
{
    const auto nations = Career::getNations();
    if (shownTeam < 0 || shownTeam >= int(nations.size()))
        return;
    const WorldCupTeamUnlock& nation = nations[std::size_t(shownTeam)];
    const bool won[] = {nation.WEST, nation.SEA, nation.EAST, nation.WORLD};
    for (int region = 0; region < WorldCupRules::regionCount; ++region) {
        const std::string number = std::to_string(region);
        setGray(nodeNamed<Sprite>(getRootNode(), "unlock_color_" + number), !won[region]);
        nodeNamed(nodeNamed(getRootNode(), "area_" + number), "Image")->setVisible(won[region]);
    }
}

void WorldCupLayer::SelectTeamBtnClicked()
{
    if (waiting || chosenRegion < 0)
        return;
    waiting = true;
    Career::enterRegion(chosenRegion, shownTeam,
                        whileAlive(this, [](WorldCupLayer& layer, bool success) {
                            layer.waiting = false;
                            if (!success)
                                return;
                            layer.chosenRegion = -1;
                            layer.showLayer(levels);
                        }));
}
