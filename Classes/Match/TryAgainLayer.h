#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <functional>

// What going on with a lost set costs: a video or diamonds. The third time in a match a drink comes
// with it, which brings strength back faster.
struct RetryPrice {
    bool isVideo = false, hasBooster = false;
    int diamonds = 0;
};
RetryPrice getRetryPrice(int retries, bool hasVideo, bool offline);

// Offers to go on with a lost match. To decline is possible only after some seconds; the offer
// itself stays as long as the player thinks.
class TryAgainLayer : public BaseLayer {
public:
    // How often he has taken it in this match.
    static TryAgainLayer* create(int retries) { return engine::make<TryAgainLayer>(retries); }
    bool init(int retries);
    ~TryAgainLayer() override;

    std::function<void(bool withBooster)> retryCallback;
    std::function<void()> declineCallback;

private:
    using Layer::init;
    void bindUI();
    void showBooster();
    void countDown();
    void decline();
    void watchVideoCallBack();
    void diamaondRetryCallBack();
    void retry(bool withBooster);

    int retries = 0, count = 5;
    bool hasDrink = false;
    RetryPrice price;
    bool isPaying = false;
    BackKeyEntry backKey;
};
