#pragma once

#include "Classes/Scenes/Common/PopUpLayer.h"

// What the tools say or ask, in words that no table of texts holds. Any button closes it, and so
// does the back key.
class NetVersusPopUpLayer : public PopUpLayerNew {
public:
    // Without words for it there is no second button.
    static NetVersusPopUpLayer* create(const std::string& text, const std::string& title,
                                       const std::string& yesText, const std::string& noText);
    void setButtonClickedCallback(std::function<void(Tag)> clicked)
    {
        setButtonClickCallBackFunc(std::move(clicked));
    }

    // Shows a notice over everything.
    static void tell(const std::string& title, const std::string& text);
};
