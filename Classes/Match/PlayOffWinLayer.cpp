#include "Classes/Match/PlayOffWinLayer.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Scenes/PlayGroundMgr.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;

namespace {
const char *const sceneFile = "Promotion/PromotionSuccessLayer.csb",
                  *const starFile = "Promotion/PromotionStar.csb";
constexpr int aboveTheLayer = 220;
} // namespace

bool PlayOffWinLayer::init()
{
    if (!Layer::init())
        return false;
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "play");
    for (const char* star : {"FileNode_1", "FileNode_2"})
        playTimeline(nodeNamed(getRootNode(), star), starFile, "play", true);
    SoundControl::sharedCenter().myPlayEffect("Crowd-Cheering");
    backKey.push(Global::In().m_keyBackControl.get(), "closePlayOffWinLayer",
                 [this] { playUpgradeAnim(); });
    onTap("button", [this] { playUpgradeAnim(); });

    const auto& ranks = JsonConfig::rankDatas;
    const auto& player = Global::In().m_player;
    if (player && !ranks.empty()) {
        const int level = std::clamp(player->getRankLvl(), 1, int(ranks.size()));
        setTextWithLanguage(nodeNamed<Text>(getRootNode(), "rankNameText"),
                            ranks[std::size_t(level - 1)].name);
    }
    if (!PlayGroundMgr::isRankLevelLargerThanTotalCountOfPlayGround())
        nodeNamed<Sprite>(getRootNode(), "contentSprite")
            ->setPicture(PlayGroundMgr::getPlayGroundFrameName());
    return true;
}

void PlayOffWinLayer::setUpgradeAnimFinishedCallback(std::function<void()> arrived,
                                                     std::function<void()> finished, Node* twin)
{
    onArrival = std::move(arrived);
    onFinished = std::move(finished);
    target = twin;
}

void PlayOffWinLayer::playUpgradeAnim()
{
    if (started)
        return;
    started = true;
    if (!PlayGroundMgr::isRankLevelLargerThanTotalCountOfPlayGround()) {
        flyArena();
        return;
    }
    const Ptr<PlayOffWinLayer> alive(this);
    answer(onFinished);
    removeFromParent();
}

void PlayOffWinLayer::flyArena()
{
    for (const char* name : {"bottom-Promotion", "holderPanel"})
        nodeNamed(getRootNode(), name)->setVisible(false);
    nodeNamed(getRootNode(), "bgBlack")->setOpacity(0);

    auto* shown = nodeNamed<Sprite>(getRootNode(), "contentSprite");
    shown->setVisible(false);
    Sprite* flying = Sprite::create(PlayGroundMgr::getPlayGroundFrameName());
    flying->setScale(shown->getScale());
    flying->setPosition(shown->convertToWorldSpaceAR({0, 0}));
    Director::get().getRunningScene()->addChild(flying, aboveTheLayer);

    const Vec2 place = target ? target->convertToWorldSpaceAR({0, 0}) : Vec2{};
    const float scale = target ? target->getScale() : 1;
    const auto arrive = [](PlayOffWinLayer& layer) { answer(layer.onArrival); };
    const auto finish = [](PlayOffWinLayer& layer) {
        answer(layer.onFinished);
        layer.removeFromParent();
    };
    flying->runAction(
        sequence({easeBackIn(together({moveTo(0.5f, place), scaleTo(0.5f, scale / 10)})),
                  call(whileAlive(this, arrive)), easeElasticOut(scaleTo(0.8f, scale), 0.3f),
                  call(whileAlive(this, finish)), removeSelf()}));
}
