#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <functional>

class LoadEffect;

// A week of gifts at a glance. The daily tasks only show it; in its other mode the day's gift is
// collected here, twice as much for a video.
class SignIn : public BaseLayer {
public:
    static SignIn* create(bool viewOnly) { return engine::make<SignIn>(viewOnly); }
    ~SignIn() override;
    bool init(bool viewOnly);
    // Runs when it is gone.
    void setClosedCallback(const std::function<void()>& callback) { closed = callback; }

    struct Gift {
        int amount;
        bool diamonds;
    };
    // From 1 to 7; nothing for any other day.
    static Gift giftOf(int day, bool withVideo);

private:
    using Layer::init;
    void showGifts(bool viewOnly);
    void offerVideo();
    void showVideoReady(bool ready);
    void collect(bool withVideo);
    static void grant(int day, bool withVideo, const std::function<void(bool success)>& done);

    int day = 0;
    bool collecting = false;
    std::function<void()> closed;
    LoadEffect* videoSign = nullptr; // a child
    BackKeyEntry backKey;
};
