#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Events/NationalDay2019.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <functional>

// The holiday's tasks, and above them the chests that their points open.
class NationalDayLayer : public BaseLayer {
public:
    static NationalDayLayer* create(std::function<void()> closed = {})
    {
        return engine::make<NationalDayLayer>(std::move(closed));
    }
    bool init(std::function<void()> closed);

private:
    using BaseLayer::init;
    void refresh();
    void refreshTask(int task);
    void refreshChest(int chest);
    void claim(int task, bool watchedVideo);
    void watchVideo(int task);
    void open(int chest);
    void close();

    std::function<void()> onClose;
    BackKeyEntry backKey;
    std::string timePattern;
    int shownPoints = -1;
    bool busy = false;
};
