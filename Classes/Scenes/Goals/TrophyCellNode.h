#pragma once

#include "engine/ui/Scrolling.h"

#include <functional>

struct UserTrophy;

// A trophy's row on the trophy screen. Below it unfold its three stages.
class TrophyCellNode : public engine::TableCell {
public:
    static TrophyCellNode* create() { return engine::make<TrophyCellNode>(); }
    static engine::Size sizeFor(const UserTrophy& trophy);
    bool init() override;

    void updateData(const UserTrophy& trophy);
    void setCollectCallback(std::function<void(TrophyCellNode&)> collect);
    // Where the score shows that a tap collects.
    engine::Vec2 getScorePlace();

private:
    void showStages(const UserTrophy& trophy);
    engine::Node* row = nullptr; // a child
};

class TrophyCommonTools {
public:
    static const char* getMedalPicture(int stage);
};
