#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <functional>

// Asks once for consent to the privacy policy, before a match against others.
class PrivacyCheckLayer : public BaseLayer {
public:
    // True when the player agreed before: go on. Else he is asked, and `goOn` runs once he agrees.
    static bool checkPrivacyState(std::function<void()> goOn);
    // Acts at once, or once he agrees.
    static void withConsent(const std::function<void()>& act)
    {
        if (checkPrivacyState(act))
            act();
    }

    static PrivacyCheckLayer* create(std::function<void()> goOn)
    {
        return engine::make<PrivacyCheckLayer>(std::move(goOn));
    }
    bool init(std::function<void()> goOn);

private:
    using Layer::init;
    void toggleTick();
    void agree();

    std::function<void()> goOn;
    bool ticked = true;
    engine::Node *tick = nullptr, *agreeButton = nullptr, *agreeOff = nullptr;
    BackKeyEntry backKey;
};
