#pragma once

#include "Classes/Core/CommonModels.h"
#include "Classes/Scenes/Common/CsbNode.h"
#include "engine/ui/Widgets.h"

#include <functional>
#include <string>

enum class EN_POP_UP_BUTTON_STYLE { plain, technique, redBuy };

// Hears which choice of a pop-up was taken: 1 is the first.
class PopUpConfirmButtonProtocol {
public:
    virtual ~PopUpConfirmButtonProtocol() = default;
    virtual void popUpConfirmButtonCallback_buttonClicked(int index) = 0;
};

// A choice that draws itself. It tells its delegate when the player takes it.
class PopUpConfirmNodeProtocol {
public:
    virtual ~PopUpConfirmNodeProtocol() = default;
    virtual void initAfterLoadFromCsbFile(int index, PopUpConfirmButtonProtocol* delegate) = 0;
    virtual engine::Size getAppearanceSize() = 0;
    virtual float getHorizontalGap() = 0;
    virtual float getVerticalPositionRatio() { return 0.5f; }
    virtual void setMyDelegate(PopUpConfirmButtonProtocol* delegate) = 0;
    virtual PopUpConfirmButtonProtocol* getMyDelegate() = 0;
};

// One standard choice. Neighbours stand width x (1 + gapRatio) apart.
struct PopUpConfirmInfo {
    std::string caption;
    EN_POP_UP_BUTTON_STYLE style = EN_POP_UP_BUTTON_STYLE::plain;
    std::function<void(engine::Ref*)> action;
    float width = 126, gapRatio = 0.5f;
    bool enabled = true;
    CommonModels::ImageNameWithScale icon;
};

// The button that shows one.
class PopUpConfirmButton : public CsbNode_abstract {
public:
    static PopUpConfirmButton* create() { return engine::make<PopUpConfirmButton>(); }
    void initAfterLoadFromCsb(int index, const PopUpConfirmInfo& info,
                              PopUpConfirmButtonProtocol* delegate);
    void buttonClicked(engine::Ref* sender);
    virtual void setMyDelegate(PopUpConfirmButtonProtocol* delegate) { this->delegate = delegate; }
    virtual PopUpConfirmButtonProtocol* getMyDelegate() { return delegate; }

    static void updateBtnWithInfo(engine::Button* button, engine::Text* text,
                                  const std::string& caption, EN_POP_UP_BUTTON_STYLE style);

private:
    std::function<void(engine::Ref*)> action;
    int index = -1;
    PopUpConfirmButtonProtocol* delegate = nullptr;
};
