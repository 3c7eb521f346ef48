#include "Classes/Scenes/Events/SpecialActivity_Christmas2019DoubleGems.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Events/EventDates.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;

namespace {
const char* const sceneFile = "SpecialActivity_Christmas2019DoubleGems.csb";
constexpr int timeText = 804, dateSize = 22;
constexpr float besideWords = 6, besideDates = 2.5f;
} // namespace

bool SpecialActivity_Christmas2019DoubleGems::init(std::function<void(bool)> closed)
{
    if (!Layer::init())
        return false;
    onClose = std::move(closed);
    SoundUtils::playSfx_popUp();
    backKey.push(Global::In().m_keyBackControl.get(), "SpecialActivity_Christmas2019DoubleGems",
                 [this] { close(false); });
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "On");
    onTap("CloseBtn", [this] { close(false); });
    onTap("ContainerButton", [this] { close(true); });

    const EventDays days = getDays(Festival::christmas);
    const auto date = [&](int day) {
        return std::to_string(days.year) + "." + std::to_string(days.month) + "." +
               std::to_string(day);
    };
    auto* dates = nodeNamed<Text>(getRootNode(), "DescText01");
    localizeText(dates, getStringWithId(timeText) + date(days.first) + "-" + date(days.last),
                 dateSize);
    CommonUtils::makeNodeAutoResizeToItsParentWidthWithMargin(dates, besideDates);
    // Both lines as large as the longer one may be.
    Node* const lines[] = {nodeNamed(getRootNode(), "TextBuyGems"),
                           nodeNamed(getRootNode(), "TextDoubleGems")};
    for (Node* line : lines)
        CommonUtils::makeNodeAutoResizeToItsParentWidthWithMargin(line, besideWords);
    const float scale = std::min(lines[0]->getScaleX(), lines[1]->getScaleX());
    for (Node* line : lines)
        line->setScale(scale);
    return true;
}

void SpecialActivity_Christmas2019DoubleGems::close(bool toShop)
{
    const Ptr<SpecialActivity_Christmas2019DoubleGems> alive(this);
    SoundUtils::playSfx_commonButtonClicked();
    backKey.remove();
    removeFromParent();
    if (toShop)
        DispatchMessageManager::dispatchMessage_MainLayer(DispatchMessageManager::openShop);
    answer(std::exchange(onClose, nullptr), toShop);
}
