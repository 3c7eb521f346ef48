#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"

#include <cstdint>
#include <string>

// Where the player tells what went wrong. It goes to the statistics and to the service's people.
class HttpFeedBack : public BaseLayer {
public:
    static HttpFeedBack* create() { return engine::make<HttpFeedBack>(); }
    bool init() override;
    void onEnter() override;
    void keyBackCallBack() override;

private:
    void sendBtnCallBack();
    void showThanks();
    // The time, the device, and what was ticked and written; "" for nothing.
    std::string getMessage() const;

    bool sending = false;
};

// Month-day hour:minute
std::string DatetimeToString(std::int64_t time);
