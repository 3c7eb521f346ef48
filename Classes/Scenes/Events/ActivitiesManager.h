#pragma once

#include "Classes/DataStore/ItemTables.h"

#include <string>

namespace engine {
class Node;
}

// How the game is decorated: a set for each festival, and New Year's for the rest of the year.
struct ActivitiesBase {
    // "" for none: the menu's picture, the hall of ranked matches by its pictures' name, and what
    // moves in that hall
    std::string mainMenuBackground{}, matchHall{}, matchAnimation{};
    EquipType specialKind = EquipType::none; // an item that belongs to the festival
    int specialItem = 0;

    int getSpecialEquip(EquipType kind) const { return kind == specialKind ? specialItem : 0; }
};

class ActivitiesManager {
public:
    static const ActivitiesBase& getCurrent();
    static bool hasActivitesMainMenuBg() { return !getCurrent().mainMenuBackground.empty(); }
    static bool hasSpecialDress(EquipType kind) { return getCurrent().getSpecialEquip(kind) != 0; }

    // Hangs what belongs to these days on the main menu.
    static void decorate(engine::Node* menu);
};
