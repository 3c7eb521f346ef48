#pragma once

#include "Classes/Character/Dress.h"
#include "Classes/Character/Equip.h"
#include "Classes/Character/Skill.h"
#include "Classes/Character/TalentDataManager.h"
#include "Classes/Match/Simulation/AIDataModels.h"
#include "Classes/Match/Simulation/MatchData.h"

#include <array>
#include <functional>
#include <memory>
#include <string>

struct PlayerDressData;
namespace engine {
class Skeleton;
}

// Somebody who plays: the player, or a computer opponent. Who he is, what he wears, and what that
// makes of him in a match.
class CharacterData : public std::enable_shared_from_this<CharacterData> {
public:
    using Done = std::function<void(bool success)>;

    CharacterData();

    // The player
    void initData();
    // After a change of what he wears or has learned.
    void refreshTalentEffect();
    // Bought after a lost set. Ends with the next refresh.
    void setBoosterEnable(bool enable, int level);
    // What he looks like, stored here or on the server.
    void saveSet() const;
    void saveSet_network(const Done& done) const;

    // A computer opponent: from the tables' rows of these numbers, or from the server. Whoever
    // makes him gives him his rank points.
    int behaviourId = 1, propertyId = 1, dressId = 1;
    void initLocalAIData();
    void getAIDataFromServer(const Done& done);
    // One number for its looks, its strength and its play.
    void initAIData(int ID, int points);
    void initAIProperty(int ID, int points);
    void initAIDress(int ID);

    // Somebody who plays on another phone. Clothes that aren't known here are a beginner's.
    void wear(const PlayerDressData& dress);

    std::string name;
    bool isMale = false;
    // "black", "brown" or "white"; "black", "yellow" or "orange"
    std::string skinColor, hairColor;
    int rankPoints = 0;
    int getRankLvl() const;
    // Percent on top of what a match brings. No talent gives any so far.
    float coinBonus = 0, expBonus = 0;

    Equip& worn(EquipType kind) { return equips.at(static_cast<std::size_t>(kind)); }
    const Equip& worn(EquipType kind) const { return equips.at(static_cast<std::size_t>(kind)); }
    Skill skill;
    void useSkill(int ID);

    // His figure on the screen, which is dressed at once and whenever his clothes change. It
    // belongs to the screen; null lets go of it. The body is in Scenes/DressingRoom/Figure.cpp.
    void setAnimate(engine::Skeleton* figure);
    // Puts an item on for good, and recounts what the player's items give him.
    void useEquip(const Equip& item);
    // Only shows it, until the next one, or until it is taken off. Under an outfit only other
    // outfits show.
    void tryEquip(const Equip& item);
    // The same, but a worn outfit makes room for it.
    void tryEquipBelowOutfit(const Equip& item);
    void takeOffTryEquip();
    // A national team's suit over everything.
    void setWorldCupDress(int skinID);
    void clearWorldCupDress();
    // The shop's picture of an item of that name, as he would wear it.
    std::string getFileNameShop(EquipType kind, const std::string& item) const;

    // As a match needs him.
    const Participant& getParticipant() const { return match; }

private:
    void initTalentValue();
    void caculateAllTalentEffect();
    void takeDress(const NetModelSpace::AIPropertyDress& dress);
    void takeProperty(const NetModelSpace::AIProperty& property);

    Looks getLooks() const { return {isMale, skinColor, hairColor}; }
    void dressBelowOutfit();
    void dressAll();
    void showEquip(const Equip& item, bool overOutfit);
    bool wearsOutfit() const { return worn(EquipType::Skin).getEquipID() != outfit::none; }

    std::array<Equip, itemKindCount> equips; // by EquipType
    TalentSums talentSums{};
    Participant match;

    // Changes his figure; empty while he has none.
    std::function<void(const Dress&)> putOn;
    EquipType tried = EquipType::none;
    int worldCupDress = outfit::none;
};
