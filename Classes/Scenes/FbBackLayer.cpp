#include "Classes/Scenes/FbBackLayer.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {
constexpr int titleText = 469, placeHolderText = 494;
constexpr int thanks = 21, noticeZ = 99;
} // namespace

bool FbBackLayer::init()
{
    if (!Layer::init())
        return false;
    initRootNode("FbBackLayer.csb", true);
    setTextWithLanguage(nodeNamed<Text>(getRootNode(), "Txt_Title"), titleText);
    nodeNamed<TextField>(getRootNode(), "TextField")
        ->setPlaceHolder(getStringWithId(placeHolderText));
    onTap("Close_Btn", [this] { removeFromParent(); });
    onTap("ok_btn", [this] { sendMailCallBack(); });
    return true;
}

void FbBackLayer::sendMailCallBack()
{
    auto* field = nodeNamed<TextField>(getRootNode(), "TextField");
    field->closeKeyboard();
    const std::string words = field->getString();
    if (words.empty())
        return;
    addChild(SmallPopUp::create(thanks), noticeZ);
    ADSdk::getInstance().sendSuggestion(words);
    field->setString("");
}
