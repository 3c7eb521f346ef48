#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

// Thanks who played the season, once, in the week after it.
class LevelActivitySummary : public BaseLayer {
public:
    static bool isCanPopOut();
    static void createAndAddToScene(const std::function<void()>& closed);
    static LevelActivitySummary* create() { return engine::make<LevelActivitySummary>(); }
    bool init() override;

private:
    void closeAction();
    std::function<void()> onClosed;
    BackKeyEntry backKey;
};
