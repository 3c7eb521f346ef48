#pragma once

#include <iterator>

// What a player can have, by the numbers that are stored and sent. The game, its server and the
// tool that makes the package all read this list.
struct ItemKindWords {
    const char* table;    // "Head" has the tables HeadInfo, UserHeadInfo and HeadLevelInfo
    const char* pictures; // begins the names of its pictures, and the keys of its shown names
};
inline constexpr ItemKindWords itemKindWords[] = {
    {"Racket", "Racket"}, {"Head", "Body"},   {"Shirt", "Shirt"}, {"Pants", "Pants"},
    {"Socks", "Socks"},   {"Shoes", "Shoes"}, {"Skin", "Body"},   {"Skill", "Skill"},
};

// The others come before these two: six pieces that are worn together, then whole outfits.
constexpr int skinKind = int(std::size(itemKindWords)) - 2, skillKind = skinKind + 1;
