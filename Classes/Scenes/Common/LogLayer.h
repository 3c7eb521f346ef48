#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"
#include "engine/ui/Scrolling.h"

// Shows the lines of DebugString over the game, for developers.
class LogLayer : public BaseLayer {
public:
    static LogLayer* create() { return engine::make<LogLayer>(); }
    bool init() override;
    // Adds the lines that came since the last time.
    void readLine();
    void update(float) override { readLine(); }
    void onClick(engine::Ref* sender, const std::string& name) override;

private:
    engine::ListView* list = nullptr;
    int shown = 0;
    bool followsEnd = true;
};

// The button that opens and closes it.
class LogBtnLayer : public engine::Layer {
public:
    static LogBtnLayer* create() { return engine::make<LogBtnLayer>(); }
    bool init() override;
    void menuCallBack(engine::Ref* sender);

private:
    LogLayer* open = nullptr; // a child
};
