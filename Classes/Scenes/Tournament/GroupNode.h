#pragma once

#include "Classes/Core/TournamentBracket.h"
#include "engine/scene/Node.h"

class LoadEffect;

// The table of one group of the tournament.
class GroupNode : public engine::Node {
public:
    static GroupNode* create() { return engine::make<GroupNode>(); }
    bool init();
    // After so many rounds
    void initWithData(const TournamentBracket& bracket, int group, int played);

private:
    LoadEffect* table = nullptr; // a child
};
