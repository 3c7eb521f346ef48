#include "Classes/Scenes/Common/PopUpConfirmButton.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"

using namespace engine;

void PopUpConfirmButton::initAfterLoadFromCsb(int index, const PopUpConfirmInfo& info,
                                              PopUpConfirmButtonProtocol* delegate)
{
    auto* button = nodeNamed<Button>(this, "ContainerButton");
    auto* text = nodeNamed<Text>(this, "DescText");
    button->addClickListener([this](Ref* sender) { buttonClicked(sender); });
    button->setPressedZoom(0.1f);
    playTimeline(this, "ResourcesV300/ANIMATIONS/T/PopUpConfirmButton.csb", "StartAnim");

    if (!info.icon.name.empty()) {
        auto* icon = nodeNamed<Sprite>(this, "DescIocn");
        icon->setPicture(info.icon.name);
        icon->setScale(info.icon.scale);
    } else {
        nodeNamed(this, "PanelOfIcon")->setVisible(false);
        text->setAnchorPoint({0.5f, 0.5f});
        text->setAlignment(Align::centre);
        LayoutComponent layout(text);
        layout.setVerticalFixed();
        layout.setHorizontalCentred();
    }
    this->index = index;
    this->delegate = delegate;
    action = info.action;
    updateBtnWithInfo(button, text, info.caption, info.style);
    if (!info.enabled) {
        button->setEnabled(false);
        text->setOpacity(150);
    }
}

void PopUpConfirmButton::buttonClicked(Ref* sender)
{
    const Ptr<PopUpConfirmButton> alive(this);
    SoundControl::sharedCenter().myPlayEffect("button");
    if (const auto act = action)
        act(sender);
    // The action may have closed the pop-up, which is the delegate.
    if (delegate && isRunning())
        delegate->popUpConfirmButtonCallback_buttonClicked(index);
}

void PopUpConfirmButton::updateBtnWithInfo(Button* button, Text* text, const std::string& caption,
                                           EN_POP_UP_BUTTON_STYLE style)
{
    const char* picture = style == EN_POP_UP_BUTTON_STYLE::technique ? "Button_Ability_Technic.png"
                          : style == EN_POP_UP_BUTTON_STYLE::redBuy  ? "Buy-Button_RED.png"
                                                                     : nullptr;
    if (button && picture)
        button->loadTextures(picture, picture);
    localizeText(text, caption, 30);
}
