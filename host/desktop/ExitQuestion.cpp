#include "host/desktop/ExitQuestion.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "engine/scene/Director.h"

namespace {
constexpr int question = 3450, stay = 3451, leave = 565;
constexpr int aboveAll = 999;
} // namespace

void askToExit(const std::function<void()>& exit)
{
    PopUpLayerNew* popUp = PopUpLayerNew::create("", getStringWithId(question));
    popUp->showYesAndNoBtnsWithInfos(getStringWithId(leave), EN_POP_UP_BUTTON_STYLE::redBuy,
                                     getStringWithId(stay), EN_POP_UP_BUTTON_STYLE::plain);
    popUp->setButtonClickCallBackFunc([exit](auto button) {
        if (button == PopUpLayerNew::yes)
            exit();
    });
    popUp->closeOnBackKey();
    engine::Director::get().getRunningScene()->addChild(popUp, aboveAll);
}
