#include "Classes/Scenes/SharePopUp.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/ModalLayer.h"
#include "Classes/Scenes/Common/Screen.h"
#include "engine/ui/Widgets.h"

#include <iterator>

using namespace engine;

namespace {

// What shows, and the names under which it is counted: the number follows them.
struct Occasion {
    const char *node, *numberText, *attribution, *label;
};
const Occasion occasions[] = {
    {"localWin", "timesTxt", "network", "wifi_"},
    {"playOff", "timesTxt", "challenge", "rankWin_"},
    {"tournament", "", "tournament1", "tournamentChampion_"},
    {"continueWin", "infoTextCW", "wins", "leijiwin_"},
    {"continueWin", "infoTextCW", "wins", "lianSheng_"},
    {"fiveToZero", "", "match5----", "perfectWin_"},
};

constexpr int greatText = 1561;
constexpr int winsText = 278, winsTextSize = 30;
constexpr int shareEvent = 42;
constexpr Color veil = {0, 0, 0, 200};
constexpr float secondsAfterSharing = 0.5f;
enum Step { shown = 1, pressed, shared };

int numberOf(SharePopUp::ShareType type, int value)
{
    return type == SharePopUp::promotion ? getLvlRank(value + 1) : value;
}

void report(SharePopUp::ShareType type, int value, Step step)
{
    const Occasion& occasion = occasions[type];
    std::string name = occasion.attribution;
    if (type != SharePopUp::tournament)
        name += std::to_string(numberOf(type, value));
    Global::In().sendBothEvent(name + "_" + std::to_string(step));

    const char* const actions[] = {"show", "click", "success"};
    const int counted = type == SharePopUp::promotion ? value + 1 : value;
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        shareEvent,
        aboutPlayer({{54, occasion.label + std::to_string(counted)}, {55, actions[step - shown]}}),
        0);
}

} // namespace

bool SharePopUp::init(ShareType type, int value)
{
    LoadEffect* picture = LoadEffect::createAnimate("Pop-up_Share.csb");
    if (!Layer::init() || !picture)
        return false;
    this->type = type;
    this->value = value;
    addChild(ModalLayer::create(veil));
    backKey.push(Global::In().m_keyBackControl.get(), "clickCallBack",
                 [this] { removeFromParent(); });
    m_rootNode = picture;
    addChild(picture);
    picture->setPosition(m_screenSize.width / 2, m_screenSize.height / 2);
    picture->play("Play");
    onTap("Share_Btn", [this] { share(); });
    onTap("Ignore_Btn", [this] { removeFromParent(); });

    const bool possible = ADSdk::getInstance().getSwitchCn("share");
    for (const char* name : {"Share_Btn", "Txt_Tips"})
        nodeNamed(picture, name)->setVisible(possible);
    if (!possible) {
        nodeNamed(picture, "Ignore_Btn")->setPositionX(0);
        setTextWithLanguage(nodeNamed<Text>(picture, "ignoreText"), greatText);
    }
    showSuccess();
    report(type, value, shown);
    return true;
}

void SharePopUp::showSuccess()
{
    for (const Occasion& occasion : occasions)
        nodeNamed(getRootNode(), occasion.node)->setVisible(false);
    const Occasion& occasion = occasions[type];
    Node* node = nodeNamed(getRootNode(), occasion.node);
    node->setVisible(true);
    if (!*occasion.numberText)
        return;
    auto* text = nodeNamed<Text>(node, occasion.numberText);
    if (type == winsInAll || type == winsInARow)
        localizeText(text, getNumString(value) + " " + getStringWithId(winsText), winsTextSize);
    else
        text->setString(getNumString(numberOf(type, value)));
}

void SharePopUp::share()
{
    // A second share would count twice.
    nodeNamed<Button>(getRootNode(), "Share_Btn")->setEnabled(false);
    ADSdk::getInstance().shareWithCallBack(
        type, value,
        keepThenShow(
            this,
            [type = type, value = value](bool success) {
                if (!success)
                    return;
                TaskCommonUtils::updateNormalDailyTaskProgress_shareCompleted();
                report(type, value, shared);
            },
            [](SharePopUp& popUp, bool success) {
                if (success)
                    popUp.runAction(sequence({delay(secondsAfterSharing), removeSelf()}));
                else
                    nodeNamed<Button>(popUp.getRootNode(), "Share_Btn")->setEnabled(true);
            }));
    report(type, value, pressed);
}
