#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Core/PopUpDealloc.h"
#include "Classes/Scenes/Common/BaseLayer.h"
#include "Classes/Scenes/Common/PopUpConfirmButton.h"

// A notice without buttons that goes by itself. The type chooses its words.
class SmallPopUp : public BaseLayer {
public:
    static SmallPopUp* create(int popUpType);
    static SmallPopUp* create(int textId, int titleId, float seconds);
    bool init(int popUpType);
    bool init(int textId, int titleId, float seconds);
    ~SmallPopUp() override;
    void close();

private:
    using Layer::init;
    void build();
    void closeAfter(float seconds);
    engine::Ptr<engine::Timeline> timeline;
};

// A question with a close, a yes and a no button. The type chooses its words. Any button closes it,
// and so does the back key.
class PopUpLayer : public BaseLayer, public PopUpButtonTags {
public:
    static PopUpLayer* create(int popUpType);
    // A negative id leaves what the file shows.
    static PopUpLayer* create(int textId, int titleId, int yesId, int noId);
    bool init(int popUpType);
    bool init(int textId, int titleId, int yesId, int noId);
    ~PopUpLayer() override;

    void btnCallBack(engine::Ref* sender, Tag tag);
    // The owner's; empty is fine.
    std::function<void(Tag)> buttonCallBack;

private:
    using Layer::init;
    void build();
    void setTexts(int textId, int titleId, int yesId, int noId);
    void showOnlyYes(int captionId);
    void offerDiamonds();
    void diamondBtnCallBack();
    BackKeyEntry backKey;
};

// The same with words of the caller.
class PopUpLayerNew : public BaseLayer,
                      public PopUpButtonTags,
                      public PopUpConfirmDeallocCallbackProtocol {
public:
    static PopUpLayerNew* create(const std::string& title, const std::string& text);
    virtual bool init(const std::string& title, const std::string& text);
    ~PopUpLayerNew() override;

    // Above the words, for a pop-up without a title
    void showSign(const std::string& picture);
    // Otherwise the key is the screen's below.
    void closeOnBackKey();
    // The screen below keeps its light and its touches, and what stands at its lower edge shows.
    void standAside();
    void hideYesAndNoBtns();
    void showOnlyYesBtnWithInfo(const std::string& caption, EN_POP_UP_BUTTON_STYLE style);
    void showYesAndNoBtnsWithInfos(const std::string& yesCaption, EN_POP_UP_BUTTON_STYLE yesStyle,
                                   const std::string& noCaption, EN_POP_UP_BUTTON_STYLE noStyle);
    void setDeallocDiapatchEventName(const std::string& name) override;
    void setButtonClickCallBackFunc(std::function<void(Tag)> clicked) override
    {
        onClicked = std::move(clicked);
    }

private:
    using Layer::init;
    void btnClickCallBack(Tag tag);
    engine::Button* m_yes = nullptr;
    engine::Button* m_no = nullptr;
    std::function<void(Tag)> onClicked;
    std::string deallocEvent;
    BackKeyEntry backKey;
};
