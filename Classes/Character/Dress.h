#pragma once

#include <string>
#include <vector>

// What a figure has to change to look as wanted: pictures for slots, and slots shown or hidden.
struct DressChange {
    std::string slot, attachment, picture; // without a picture only `alpha` changes
    float alpha = 1;
    bool operator==(const DressChange&) const = default;
};
using Dress = std::vector<DressChange>;

// The looks of a person, as stored: "white", "brown" or "black"; "black", "yellow" or "orange".
struct Looks {
    bool isMale = true;
    std::string skinColor, hairColor;
};

// An item's design name, and whom it is made for (0 anybody, 1 men, 2 women).
struct WornItem {
    std::string name;
    int sex = 0;
};

// Outfits by the ID of their item; every other one but 0 is a national team's.
namespace outfit {
constexpr int none = 0, newYear = 1, christmas = 2, halloween = 18, snowman = 19, blueVitality = 20;
// What the Halloween outfit has on its feet, among the shoes.
constexpr int halloweenShoes = 5;
} // namespace outfit

// A skin colour, or a festive costume, which leaves some of the body as it is.
Dress bodyDress(const std::string& colour, bool isMale);
std::string headPicture(const std::string& name, const Looks& looks);
Dress headDress(const std::string& name, const Looks& looks);
Dress shirtDress(const std::string& name, bool isMale);
Dress pantsDress(const std::string& name, bool shorts);
Dress pantsDress(const WornItem& pants);
// Without a skin colour shoes never show a foot.
Dress shoesDress(const std::string& name, const std::string& skinColor = "");
Dress socksDress(const std::string& name);
Dress racketDress(const std::string& name);
// Goes over everything else. `shoes` is the item outfit::halloweenShoes.
Dress outfitDress(int skinID, const WornItem& skin, const Looks& looks, const std::string& shoes);
