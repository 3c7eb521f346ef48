#pragma once

#include "Classes/Character/TalentModel.h"

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

// What the player gains by talents and items, by TalentType.
using TalentSums = std::array<float, talentTypeCount>;

// Hears what changes in the lists of talents: their screen.
class TalentDataRefreshProtocol {
public:
    virtual void learnTalentDataRefreshedCallback(const TalentModel& learnt) = 0;
    virtual void switchTalentDataTypeSucceed() = 0;

protected:
    ~TalentDataRefreshProtocol() = default;
};

// The player's talents: those he can still learn, one by one, and those he has, by type. Learning
// here neither takes his money nor asks the server. Main thread only.
class TalentDataManager {
public:
    static TalentDataManager& getInstance();
    static void releaseInstance();

    // From the server; without it the player has none.
    void initFromDataBase() { initFromDataBase_network(); }
    void initFromDataBase_network();
    void initFromDataBase_local();
    // Takes the place of what was there.
    void handleGroup(const std::vector<TalentModel>& talents);

    // The list that the screen shows.
    enum EN_TANLENT_DATA_TYPE { none = -1, unlearned, learned };
    EN_TANLENT_DATA_TYPE getTalentDataType() const { return shown; }
    void setTalentDataType(EN_TANLENT_DATA_TYPE type);
    void switchToUnlearnedTalentType() { setTalentDataType(unlearned); }
    void switchToLearnedTalentType() { setTalentDataType(learned); }
    void switchTalentType() { setTalentDataType(shown == learned ? unlearned : learned); }
    // Null when none was chosen yet. Any change of the lists ends what it points to.
    std::vector<TalentModel>* getCurrentTalentData();
    int getCurrentCountOfModels();
    bool isCurrentCountOfModelsOddNumber() { return getCurrentCountOfModels() % 2 == 1; }
    // Not owned; null when the screen goes.
    void setDelegate(TalentDataRefreshProtocol* screen) { delegate = screen; }

    // False when there is no such talent to learn.
    bool learnTalent(int ID);
    // The player has seen it: a talent or a group of the lists.
    void activateTalent(TalentModel& talent);
    const TalentModel* getLearnedTalentModelWithType(int type) const;

    int getCountOfLearnedTalents() const;
    int getCountOfUnLearnedTalents() const { return static_cast<int>(unlearnedTalents.size()); }
    int getCountOfUnlockedTalentsByLevel(int level) const;
    bool hasNewTalentUnlockedAfterCharacterUpgrade(int before, int now) const;
    bool isAnyLeanedTalentsHasNotBeenClicked() const;
    void accumulateLearnedTalentValuesForSameType(TalentSums& sums) const;

    // Tells the server which talents the player has seen since.
    void uploadTalentsActiveStateToServer_network();

    static void updateModelIntoDatabase(const TalentModel& talent);

private:
    void addTalentModelToLearnedVector(const TalentModel& talent);
    void forEachTalent(const std::function<void(TalentModel&)>& visit);

    TalentDataRefreshProtocol* delegate = nullptr;
    EN_TANLENT_DATA_TYPE shown = none;
    std::vector<TalentModel> learnedGroups, unlearnedTalents;
};
