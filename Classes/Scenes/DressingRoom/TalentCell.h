#pragma once

#include "Classes/Scenes/Common/CsbNode.h"
#include "engine/ui/Scrolling.h"

#include <functional>

struct TalentBaseModel;
class TalentModel;

// One talent of the table. It shows how it stands to the player, and once it is chosen what it
// costs.
class TalentCell : public engine::Node {
public:
    enum EN_CELL_STATE { locked, isNew, seen, learnt };
    using Callback = std::function<void(TalentCell& cell)>;

    static TalentCell* create() { return engine::make<TalentCell>(); }
    // Once its scene file is loaded.
    void initAfterLoadFromCsb(const Callback& tapped, const Callback& bought);

    // By its place in the list that is shown
    void updateData(const TalentModel& talent, int index, bool selected);
    int getIndex() const { return index; }
    void playAnimation_start();

private:
    void setCellState(EN_CELL_STATE state, const TalentBaseModel& talent);
    int index = -1;
    engine::Ptr<engine::Timeline> timeline;
};

// A column of the table: two talents.
class TalentDoubleCell : public engine::TableCell {
public:
    static TalentDoubleCell* create() { return engine::make<TalentDoubleCell>(); }
    // From their scene file; null when it is missing.
    static TalentDoubleCell* load(const TalentCell::Callback& tapped,
                                  const TalentCell::Callback& bought);
    TalentCell* getTopCell() { return nodeNamed<TalentCell>(this, "top_talent_cell"); }
    TalentCell* getBottomCell() { return nodeNamed<TalentCell>(this, "bottom_talent_cell"); }
};

// By its level, whatever it costs
bool isUnlockedByLevel(const TalentBaseModel& talent);
