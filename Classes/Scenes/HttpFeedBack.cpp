#include "Classes/Scenes/HttpFeedBack.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/NetSystem/Connection/HttpUtils.h"
#include "Classes/NetSystem/Connection/NetRequestAnim_singleton.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "engine/base/Clock.h"
#include "engine/net/Http.h"
#include "engine/ui/Widgets.h"

#include <ctime>

using namespace engine;

namespace {

constexpr int placeHolderText = 477, thanksText = 667, refusedText = 652;
const char* const sceneFile = "PopUpFeedback.csb";

} // namespace

std::string DatetimeToString(std::int64_t time)
{
    const std::time_t seconds = time;
    std::tm local{};
    localtime_r(&seconds, &local);
    char text[32];
    std::snprintf(text, sizeof text, "%d-%d %d:%02d", local.tm_mon + 1, local.tm_mday,
                  local.tm_hour, local.tm_min);
    return text;
}

bool HttpFeedBack::init()
{
    if (!Layer::init())
        return false;
    SoundUtils::playSfx_popUp();
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "ON");
    nodeNamed<TextField>(getRootNode(), "feedbackText")
        ->setPlaceHolder(getStringWithId(placeHolderText));

    onTap("sendBtn", [this] { sendBtnCallBack(); });
    onTap("closeBtn", [this] { keyBackCallBack(); });
    return true;
}

void HttpFeedBack::onEnter()
{
    BaseLayer::onEnter();
    addKeyboardEventListener();
}

std::string HttpFeedBack::getMessage() const
{
    std::string ticked;
    const char* const problems[] = {"loseData_", "login_", "crash_"};
    for (int i = 0; i < 3; ++i)
        if (nodeNamed<CheckBox>(getRootNode(), "CheckBox_" + std::to_string(i + 1))->isSelected())
            ticked += problems[i];
    const std::string words = nodeNamed<TextField>(getRootNode(), "feedbackText")->getString();
    if (ticked.empty() && words.empty())
        return "";
    return DatetimeToString(std::int64_t(secondsSince1970())) +
           "_imei:" + ADSdk::getInstance().getImei() + "_" + ticked + words;
}

void HttpFeedBack::keyBackCallBack()
{
    // His words stay until they have arrived.
    if (!sending)
        removeFromParent();
}

void HttpFeedBack::sendBtnCallBack()
{
    const std::string message = getMessage();
    if (message.empty()) {
        showThanks();
        return;
    }
    ADSdk::getInstance().sendEventMap("feedback", {{"info", message}});
    if (!HttpUtils::hasServer()) {
        showThanks();
        return;
    }
    sending = true;
    const auto endAnimation = NetRequestAnim_singleton::getInstance().startRequestAnim(
        EN_REQUEST_ANIM_TYPE::sendingMessage);
    HttpRequest* request = HttpRequest::create(HttpRequest::Method::post,
                                               HttpUtils::getServiceUrl("Server_FeedBack.Index"),
                                               "feedback=" + escapeUrl(message), "feedback");
    const auto answered = whileAlive(this, [](HttpFeedBack& layer, bool sent) {
        layer.sending = false;
        if (sent)
            layer.showThanks();
        else
            // The words stay, for another try.
            layer.getParent()->addChild(SmallPopUp::create(refusedText, -1, 3), 1);
    });
    request->completed = [answered, endAnimation](const HttpReply& reply) {
        endAnimation();
        answered(reply.success);
    };
    sendHttp(request);
}

void HttpFeedBack::showThanks()
{
    getParent()->addChild(SmallPopUp::create(thanksText, -1, 3));
    removeFromParent();
}
