#include "Classes/Developer/Versus/NetVersusPopUpLayer.h"

#include "engine/scene/Director.h"

namespace {
constexpr int aboveAll = 2000;
constexpr auto plain = EN_POP_UP_BUTTON_STYLE::plain;
} // namespace

NetVersusPopUpLayer* NetVersusPopUpLayer::create(const std::string& text, const std::string& title,
                                                 const std::string& yesText,
                                                 const std::string& noText)
{
    auto* popUp = engine::make<NetVersusPopUpLayer>(title, text);
    if (noText.empty())
        popUp->showOnlyYesBtnWithInfo(yesText, plain);
    else
        popUp->showYesAndNoBtnsWithInfos(yesText, plain, noText, plain);
    popUp->closeOnBackKey();
    return popUp;
}

void NetVersusPopUpLayer::tell(const std::string& title, const std::string& text)
{
    if (engine::Scene* scene = engine::Director::get().getRunningScene())
        scene->addChild(create(text, title, "OK", ""), aboveAll);
}
