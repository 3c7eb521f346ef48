#pragma once

#include <string>
#include <vector>

// What a talent or an item improves, by the number in the tables. All are percentages, unless said
// otherwise.
enum class TalentType : int {
    endurance,
    recovery,
    savedByGood, // of a stroke's cost
    costOfStrokes,
    costOfSmash,
    costOfMoving,
    costOfBad,
    perfectThreatRate,   // points added
    badMissRate,         // points added
    badSmashSuccessRate, // points added
    energyOfPerfect,
    speed,
    acceleration,
    energyPerSecond = 17, // points of the skill bar
};
constexpr int talentTypeCount = 18;

// A talent as designed.
struct TalentBaseModel {
    int ID = 0;
    std::string Name, Desc;
    int Type = 0;
    float Value = 0;
    int UnlockType = 0, UnlockValue = 0;
    int BuyType = 0, BuyValue = 0; // 0 tickets, 1 diamonds
    int ShowSwitch = 0;
};

// One talent, or all that the player has learned of one type. A group looks like the talent that
// came to it last.
class TalentModel {
public:
    static TalentModel group(int type);

    TalentBaseModel base; // ID -1: a group
    bool ownState = false;

    bool isGroup() const { return base.ID == -1; }
    int getTalentType() const { return base.Type; }
    // A group's is the sum.
    float getTalentVaule() const;

    // Whether the player has seen it; of a group, all.
    bool getActiveState() const;
    // A group passes it on to its talents, and stores what changes.
    void setActiveState(bool seen);
    // How often it was set. Loading is the first time.
    int getActiveStateChangedCount() const { return changedCount; }
    void setActiveStateChangedCount(int count) { changedCount = count; }

    // One of another type is ignored.
    void addTalentModel(const TalentModel& talent);
    std::vector<TalentModel>& getChildren() { return children; }
    const std::vector<TalentModel>& getChildren() const { return children; }

private:
    bool activeState = false;
    int changedCount = 0;
    std::vector<TalentModel> children;
};
