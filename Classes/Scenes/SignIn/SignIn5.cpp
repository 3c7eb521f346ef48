#include "Classes/Scenes/SignIn/SignIn5.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/NewDay.h"
#include "Classes/Scenes/SignIn/SignInPrize.h"
#include "engine/base/TextPattern.h"
#include "engine/ui/Widgets.h"

#include <cctype>

using namespace engine;

namespace {

const char* const sceneFile = "SignIn/SignInLayer.csb";
constexpr int daysText = 3470, totalText = 831;
constexpr int dayEvent = 133, dayParameter = 152, milestoneEvent = 134, totalParameter = 154;
constexpr Color digitColor = {145, 255, 8}, usedUpColor = {200, 200, 200};

std::string numbered(const char* name, int number)
{
    return name + std::to_string(number);
}

bool isCollecting()
{
    return WWebSocketUtils::isWaitingFor("SignInPrize::getReward");
}

void report(int event, int parameter, int value)
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        event, {{parameter, std::to_string(value)}}, 0);
}

void showWithGreenDigits(Text* text, const std::string& words)
{
    localizeText(text, words);
    std::size_t letter = 0;
    for (const char c : words) {
        if (std::isdigit(static_cast<unsigned char>(c)))
            text->setLetterColor(letter, digitColor);
        // The other bytes of a letter
        letter += (c & 0xc0) != 0x80;
    }
}

} // namespace

bool SignIn5::init(std::function<void()> closed)
{
    if (!Layer::init())
        return false;
    this->closed = std::move(closed);
    backKey.push(Global::In().m_keyBackControl.get(), "closeSignIn", [this] { close(); });
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "ON");
    showPrizes();
    refreshSignState();
    NewDay::whenBegun(this, [this] { refreshSignState(); });
    onTap("getBtn", [this] { collectToday(); });
    onTap("closeBtn", [this] { close(); });
    return true;
}

void SignIn5::showPrizes()
{
    for (int day = 0; day < signInDays; ++day)
        signInPrizes[day].showAt(nodeNamed(getRootNode(), numbered("item", day)));
    for (int milestone = 0; milestone < signInMilestones; ++milestone) {
        signInMilestonePrizes[milestone].showAt(
            nodeNamed(getRootNode(), numbered("milestone", milestone)));
        localizeText(nodeNamed<Text>(getRootNode(), numbered("dayCnt", milestone)),
                     fillText(getStringWithId(daysText), signedDaysTotalReward[milestone]));
        onTap(numbered("btn", milestone), [this, milestone] { collectMilestone(milestone); });
    }
}

void SignIn5::refreshSignState()
{
    const SignInState state = SignInState::read();
    for (int day = 0; day < signInDays; ++day) {
        Node* item = nodeNamed(getRootNode(), numbered("item", day));
        for (const char* sign : {"dotSigned", "darkCover"})
            nodeNamed(item, sign)->setVisible(day < state.week);
        nodeNamed(item, "today")->setVisible(state.mayCollectToday() && day == state.week);
    }
    for (int milestone = 0; milestone < signInMilestones; ++milestone)
        showMilestone(milestone, state.reached(milestone), state.hasTaken(milestone));
    nodeNamed(getRootNode(), "progressSp")->setScaleX(signInProgress(state.total));
    showTotal(state.total);

    nodeNamed<Button>(getRootNode(), "getBtn")->setEnabled(state.mayCollectToday());
    nodeNamed<Text>(getRootNode(), "getText")
        ->setTextColor(state.mayCollectToday() ? Color() : usedUpColor);
}

void SignIn5::showMilestone(int milestone, bool reached, bool taken)
{
    Node* root = getRootNode();
    const bool waits = reached && !taken;
    nodeNamed(root, numbered("dotSigned", milestone))->setVisible(reached && taken);
    Node* cover = nodeNamed(root, numbered("darkCoverTop", milestone));
    cover->setVisible(reached && taken);
    auto* button = nodeNamed<Button>(root, numbered("btn", milestone));
    button->setVisible(waits);
    button->setEnabled(waits);

    Node* lights = nodeNamed(root, "lightNode");
    Node* glow = lights->getChildByTag(milestone);
    if (glow && !waits)
        glow->removeFromParent();
    if (glow || !waits)
        return;
    if (LoadEffect* light = LoadEffect::createEffect("VFX_Light_Yellow.csb")) {
        light->setPosition(cover->getPosition());
        light->setScale(0.32f);
        lights->addChild(light, 0, milestone);
        light->playLoop("Loop");
    }
}

void SignIn5::showTotal(int days)
{
    const std::string words = fillText(getStringWithId(totalText), days);
    const auto comma = words.find(',');
    Node* panel = nodeNamed(getRootNode(), "arrowPanel");
    showWithGreenDigits(nodeNamed<Text>(panel, "firstLine"), words.substr(0, comma));
    showWithGreenDigits(nodeNamed<Text>(panel, "secondLine"),
                        comma == std::string::npos ? "" : words.substr(comma + 1));
}

void SignIn5::collectToday()
{
    const SignInState state = SignInState::read();
    if (!state.mayCollectToday() || isCollecting() || NewDay::comesFirst())
        return;
    nodeNamed<Button>(getRootNode(), "getBtn")->setEnabled(false);
    signInPrizes[state.week].getPrize(keepThenShow(
        this,
        [day = state.week](bool success) {
            if (success)
                report(dayEvent, dayParameter, day);
        },
        [](SignIn5& panel, bool) { panel.refreshSignState(); }));
}

void SignIn5::collectMilestone(int milestone)
{
    // What is taken is kept as one word, which the next request would write over. A finger may also
    // have lain on the button while the prize came.
    const SignInState state = SignInState::read();
    if (isCollecting() || !state.reached(milestone) || state.hasTaken(milestone))
        return;
    std::string taken = state.taken;
    taken[milestone] = '1';
    nodeNamed<Button>(getRootNode(), numbered("btn", milestone))->setEnabled(false);
    WWebSocketUtils::sendTogether(
        "SignInPrize::getReward_total",
        [&] {
            UserDefaultNetDataCenter::setDataForKey("SignDaysReward", Value(taken), {});
            signInMilestonePrizes[milestone].getPrize({});
        },
        keepThenShow(
            this,
            [](bool success) {
                if (success)
                    report(milestoneEvent, totalParameter, SignInState::read().total);
            },
            [](SignIn5& panel, bool) { panel.refreshSignState(); }));
}

void SignIn5::close()
{
    const Ptr<SignIn5> alive(this);
    backKey.remove();
    if (const auto tell = closed)
        tell();
    removeFromParent();
}
