#pragma once

#include "Classes/Core/Answer.h"
#include "Classes/Core/KeyBackControl.h"
#include "Classes/Core/PopUpDealloc.h"
#include "Classes/Scenes/Common/PopUpConfirmButton.h"
#include "engine/scene/Layer.h"

#include <vector>

// Asks the player to choose: a title, a text, a close button and a row of choices. It closes with
// the first choice, and tells which: 0 is the close button or the back key, 1 the first choice.
class PopUpConfirmLayer : public engine::Layer,
                          public PopUpConfirmButtonProtocol,
                          public PopUpConfirmDeallocCallbackProtocol {
public:
    using Callback = std::function<void(int index)>;

    static PopUpConfirmLayer* create(int textId, int titleId,
                                     const std::vector<PopUpConfirmInfo>& infos);
    static PopUpConfirmLayer* create(const std::string& text, const std::string& title,
                                     const std::vector<PopUpConfirmInfo>& infos);
    // One button, "OK"
    static PopUpConfirmLayer* create(const std::string& text, const std::string& title,
                                     const std::function<void(engine::Ref*)>& action);
    // Mind the order: the title comes first here. Negative ids show nothing.
    static PopUpConfirmLayer*
    createWithNodeVector(int titleId, int textId, int tipId,
                         const std::vector<PopUpConfirmNodeProtocol*>& nodes);
    ~PopUpConfirmLayer() override;

    virtual void setCallBackFunc(Callback chosen) { onChosen = std::move(chosen); }
    void setDeallocDiapatchEventName(const std::string& name) override;
    // The first choice is yes, the second no.
    void
    setButtonClickCallBackFunc(std::function<void(EN_POP_UP_LAYER_BUTTON_TAG)> clicked) override
    {
        setCallBackFunc(
            [clicked](int index) { answer(clicked, EN_POP_UP_LAYER_BUTTON_TAG(index)); });
    }

    virtual bool init(int textId, int titleId, const std::vector<PopUpConfirmInfo>& infos);
    virtual bool init(int titleId, int textId, int tipId,
                      const std::vector<PopUpConfirmNodeProtocol*>& nodes);
    virtual void closeBtnCallBack() { closeAction(0); }
    virtual void closeAction(int index);
    void popUpConfirmButtonCallback_buttonClicked(int index) override { closeAction(index); }

private:
    using Layer::init;
    bool commonInit(int textId, int titleId, int tipId);
    Callback onChosen;
    std::string deallocEvent;
    BackKeyEntry backKey;
    engine::Text* title = nullptr;
    engine::Text* body = nullptr;
};
