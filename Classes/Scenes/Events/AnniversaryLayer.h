#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Events/AnniversaryActivity.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <functional>

// The anniversary's sign-in: a card a day, and a large chest for the last one.
class AnniversaryLayer : public BaseLayer {
public:
    static AnniversaryLayer* create(std::function<void()> closed = {})
    {
        return engine::make<AnniversaryLayer>(std::move(closed));
    }
    bool init(std::function<void()> closed);

private:
    using BaseLayer::init;
    void refresh();
    void refreshDay(int day);
    void sign(int day, const char* how);
    void signWithVideo(int day);
    void showPrize(int day, const std::vector<ChestRewardData>& rewards);
    void toggleHelp();
    void closeCallBack();

    std::function<void()> onClose;
    BackKeyEntry backKey;
    bool busy = false;
};
