#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"

class LevelActivityLevelDetails;

// A page of the season's map: its levels, and the links from each to the next. The map shows other
// pages on the same panel.
class LevelActivityLevelPanel : public BaseNode {
public:
    static constexpr engine::Size size = {864, 410};
    // In place of the level to animate, on the way from one level to the next.
    static constexpr int noneIsNext = -1;

    static LevelActivityLevelPanel* create(std::function<void(int level)> tapped)
    {
        return engine::make<LevelActivityLevelPanel>(std::move(tapped));
    }
    bool init(std::function<void(int level)> tapped);

    // A level whose end has still to be shown stands there as if it were to be played.
    void refreshUI(int section, int toAnimate);
    // Null for a level of another page.
    LevelActivityLevelDetails* getLevel(int level);
    void refreshLevel(int level, int toAnimate);
    // Fills its link.
    void playAnimProgressFromLevelToNext(int level);

private:
    using Node::init;
    int getPlace(int level) const;
    void layOut(int place);

    std::function<void(int level)> onTapped;
    int section = 0;
};
