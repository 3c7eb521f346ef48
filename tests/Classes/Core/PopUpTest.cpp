#include "Classes/Core/Global.h"
#include "Classes/NetSystem/Connection/NetExceptionHandler_common.h"
#include "Classes/Scenes/Common/ModalLayer.h"
#include "Classes/Scenes/Common/PopUpConfirmLayer.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Start/CsbNodeRegistMgr.h"
#include "Classes/Start/ShownNotices.h"
#include "engine/audio/Audio.h"
#include "engine/base/Events.h"
#include "tests/engine/Stage.h"

using namespace engine;

namespace {

class PopUps : public Stage {
protected:
    void SetUp() override
    {
        playNoSound();
        Stage::SetUp();
        files().setWritableFolder(folder.path + "saved");
        write("PopUpConfirm.csb", "scene 1136 640\n"
                                  "panel box  size 1136 640  touch\n"
                                  "  button CloseBtn  at 50 50  size 90 90\n"
                                  "  button NO  at 150 50  size 90 90\n"
                                  "    text Txt\n"
                                  "  button YES  at 250 50  size 90 90\n"
                                  "    text Txt\n"
                                  "  text popupText\n  text Txt_Title\n  text Txt_Tips\n  text Or\n"
                                  "  panel \"Close Panel\"\n");
        write("PopUpConfirm_v1.csb", "scene 1136 640\n"
                                     "button CloseBtn  at 50 50  size 90 90\n"
                                     "text popupText\ntext Txt_Title\ntext Txt_Tips\n"
                                     "panel PanelOfButtons  at 0 200  size 1000 100\n");
        write("PopUpConfirmButton.csb", "scene 0 0 class PopUpConfirmButton\n"
                                        "button ContainerButton  size 90 90\n"
                                        "  panel PanelOfIcon\n    sprite DescIocn\n"
                                        "  text DescText\n");
        std::filesystem::create_directories(folder.path + "ResourcesV300/ANIMATIONS/T");
        files().copy(folder.path + "PopUpConfirm_v1.csb",
                     folder.path + "ResourcesV300/PopUpConfirm_v1.csb");
        files().copy(folder.path + "PopUpConfirmButton.csb",
                     folder.path + "ResourcesV300/ANIMATIONS/T/PopUpConfirmButton.csb");
        CsbNodeRegistMgr::registCsbNodes();
        showNotices();
        Global::In().m_keyBackControl = std::make_unique<KeyBackControl>();
    }
    void TearDown() override
    {
        Stage::TearDown();
        Global::destroyInstance();
    }
    std::vector<int> told;
};

TEST_F(PopUps, AnyButtonOrTheBackKeyClosesAQuestionAndTellsWhich)
{
    std::vector<EN_POP_UP_LAYER_BUTTON_TAG> told;
    const std::pair<float, EN_POP_UP_LAYER_BUTTON_TAG> buttons[] = {{50, PopUpLayer::closed},
                                                                    {150, PopUpLayer::no},
                                                                    {250, PopUpLayer::yes},
                                                                    {-1, PopUpLayer::closed}};
    for (const auto& [x, tag] : buttons) {
        PopUpLayer* popUp = PopUpLayer::create(4);
        popUp->buttonCallBack = [&](auto which) { told.push_back(which); };
        scene->addChild(popUp);
        frames(1);
        if (x < 0)
            Global::In().m_keyBackControl->keyBackCalled();
        else
            tap({x, 50});
        EXPECT_EQ(told, std::vector{tag});
        told.clear();
        frames(1);
        EXPECT_TRUE(scene->getChildren().empty());
        EXPECT_EQ(Global::In().m_keyBackControl->count(), 0u);
    }
}

TEST_F(PopUps, AnOwnerMayRemoveThePopUpInItsCallback)
{
    PopUpLayer* popUp = PopUpLayer::create(4);
    popUp->buttonCallBack = [&](auto) { scene->removeAllChildren(); };
    scene->addChild(popUp);
    tap({250, 50});
    PopUpConfirmLayer* list = PopUpConfirmLayer::create(1, 1, {PopUpConfirmInfo{}});
    list->setCallBackFunc([&](int) { scene->removeAllChildren(); });
    scene->addChild(list);
    tap({50, 50});
    EXPECT_TRUE(scene->getChildren().empty());
}

TEST_F(PopUps, ChoicesStandAboutTheMiddleAndTellTheirNumberAfterTheirAction)
{
    const std::vector<std::vector<float>> places = {{}, {500}, {405, 595}, {310, 500, 690}};
    for (std::size_t count = 0; count < places.size(); ++count) {
        SCOPED_TRACE(count);
        std::vector<PopUpConfirmInfo> infos(count);
        for (auto& info : infos) {
            info.width = 100;
            info.gapRatio = 0.9f;
            info.action = [&](Ref*) { told.push_back(-1); };
        }
        PopUpConfirmLayer* popUp = PopUpConfirmLayer::create(1, 1, infos);
        popUp->setCallBackFunc([&](int which) { told.push_back(which); });
        scene->addChild(popUp);
        frames(1);
        std::vector<float> found;
        for (const Node* button : findByName(popUp, "PanelOfButtons")->getChildren())
            found.push_back(button->getPositionX());
        EXPECT_EQ(found, places[count]);
        if (count)
            tap({places[count].back(), 250});
        else
            Global::In().m_keyBackControl->keyBackCalled(); // as if closed
        EXPECT_EQ(told, count ? (std::vector{-1, int(count)}) : std::vector{0});
        told.clear();
    }
}

TEST_F(PopUps, EachTellsItsOwnerOnceThatItIsGone)
{
    int gone = 0;
    const auto heard = CustomEvents::get().add("CE_PUCL_x", [&](const CustomEvent& event) {
        ++gone;
        EXPECT_FALSE(*static_cast<bool*>(event.data));
    });
    PopUpLayerNew* popUp = PopUpLayerNew::create("a", "b");
    popUp->setDeallocDiapatchEventName("CE_PUCL_x");
    scene->addChild(popUp);
    frames(1);
    popUp->removeFromParent();
    frames(1);
    EXPECT_EQ(gone, 1);
}

TEST_F(PopUps, ANoticeOfTheConnectionKeepsTheBackKeyFromTheScreenBelow)
{
    int below = 0;
    KeyBackControl& keys = *Global::In().m_keyBackControl;
    keys.pushKeyBackCallFunc("exitGame", [&] { ++below; });
    NetExceptionHandler_common::popUpExceptionTips_badNetworkConditionAndDoNothing(402, "test");
    keys.keyBackCalled();
    frames(1);
    EXPECT_EQ(below, 0);
    keys.keyBackCalled();
    EXPECT_EQ(below, 1);
    NetExceptionHandler_common::askToReconnect(1070, {});
    keys.keyBackCalled(); // leads to the login
    EXPECT_EQ(below, 1);
}

TEST_F(PopUps, AnIncompleteSceneFileCostsAPictureAndNotTheGame)
{
    write("PopUpConfirm.csb", "scene 1136 640\n");
    forgetScenes();
    for (int type = 0; type <= 31; ++type)
        scene->addChild(PopUpLayer::create(type));
    frames(2);
    scene->addChild(PopUpLayerNew::create("a", "b"));
    scene->addChild(SmallPopUp::create(14));
    frames(2);
    NotificationCentre::get().post("restoreFinished");
    frames(300);
}

TEST_F(PopUps, AReplyAfterTheScreenIsGoneStillChangesTheData)
{
    int kept = 0, shown = 0;
    Node* screen = Node::create();
    const auto reply = keepThenShow(
        screen, [&](int coins) { kept += coins; }, [&](Node&, int) { ++shown; });
    reply(5);
    drainAutoreleased();
    reply(5);
    EXPECT_EQ(kept, 10);
    EXPECT_EQ(shown, 1);
}

TEST_F(PopUps, AMaskLetsOnlyTouchesInItsHoleThrough)
{
    MaskLayer* mask = MaskLayer::create();
    const auto taken = [&](Vec2 place) { return mask->onTouchBegan({0, place, place, place}); };
    mask->drawRectangle({500, 500}, {300, 300});
    EXPECT_TRUE(taken({300, 300}));
    mask->drawCircle(100, {300, 300});
    EXPECT_FALSE(taken({350, 300}));
    EXPECT_TRUE(taken({400, 300}));
    mask->setVisible(false);
    EXPECT_TRUE(taken({350, 300}));
}

} // namespace
