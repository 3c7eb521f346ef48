#include "Classes/Character/Dress.h"

namespace {

Dress picture(const std::string& slot, const std::string& path)
{
    return {{slot, slot, "equips/" + path}};
}

Dress both(const std::string& left, const std::string& right, const std::string& path)
{
    return {{left, left, "equips/" + path + "-L.png"}, {right, right, "equips/" + path + "-R.png"}};
}

Dress together(std::initializer_list<Dress> parts)
{
    Dress all;
    for (const Dress& part : parts)
        all.insert(all.end(), part.begin(), part.end());
    return all;
}

Dress shirtPicture(const std::string& name)
{
    return picture("body_shirt", "Shirts/Shirt-" + name + ".png");
}

} // namespace

Dress bodyDress(const std::string& colour, bool isMale)
{
    const char* const slots[] = {
        "body",       "left_backarm",   "left_forearm",    "left_hand",
        "left_leg",   "left_leg_thigh", "right_backarm",   "right_forearm",
        "right_hand", "right_leg",      "right_leg_thigh", "right_hand_Close",
    };
    Dress dress;
    for (const std::string name : slots) {
        const bool isHand = name.find("hand") != std::string::npos;
        if ((colour == "Christmas" && isHand) || (colour == "Snowman" && !isHand))
            continue;
        const std::string slot = name == "right_hand_Close" ? "right_hand" : name;
        const std::string file = name == "body" && isMale ? "bodyMale" : name;
        dress.push_back({slot, name, "equips/" + colour + "/" + file + ".png"});
    }
    if (colour == "white" || colour == "brown" || colour == "black")
        dress.push_back(
            {"face", "face", "equips/" + colour + (isMale ? "/faceM.png" : "/faceF.png")});
    return dress;
}

std::string headPicture(const std::string& name, const Looks& looks)
{
    const std::string start = looks.isMale ? "equips/Heads/M-" : "equips/Heads/F-";
    if (name == "Halloween")
        return start + "black-Halloween.png";
    if (name == "Snowman")
        return start + "snowman.png";
    return start + looks.hairColor + "-" + name + ".png";
}

Dress headDress(const std::string& name, const Looks& looks)
{
    return {{"hair", "hair", headPicture(name, looks)}};
}

Dress shirtDress(const std::string& name, bool isMale)
{
    return shirtPicture(!isMale && name == "Basic" ? "Woman-Basic" : name);
}

Dress pantsDress(const std::string& name, bool shorts)
{
    Dress dress;
    if (shorts)
        dress = together({both("leg_left_short", "leg_right_short", "Pants/Short-" + name),
                          picture("body_pelvis", "Pants/Short-" + name + "-M.png")});
    else
        dress = picture("body_female_skirt", "Pants/Skirt-" + name + ".png");
    const float leg = shorts ? 1 : 0;
    dress.push_back({"body_female_skirt", "", "", 1 - leg});
    dress.push_back({"leg_left_short", "", "", leg});
    dress.push_back({"leg_right_short", "", "", leg});
    return dress;
}

Dress pantsDress(const WornItem& pants)
{
    return pantsDress(pants.name, pants.sex < 2);
}

Dress shoesDress(const std::string& name, const std::string& skinColor)
{
    std::string file = "Shoes/Shoes-" + name;
    if (name == "FlipFlap")
        file += skinColor == "black" ? "B" : skinColor == "brown" ? "BR" : "";
    return both("left_shoe", "right_shoe", file);
}

Dress socksDress(const std::string& name)
{
    return both("left_socks", "right_socks", "Socks/Socks-" + name);
}

Dress racketDress(const std::string& name)
{
    return picture("racket", "Rackets/Racket-" + name + ".png");
}

Dress outfitDress(int skinID, const WornItem& skin, const Looks& looks, const std::string& shoes)
{
    const bool male = looks.isMale;
    const std::string& name = skin.name;
    switch (skinID) {
    case outfit::none:
        return {};
    case outfit::newYear:
        return together({headDress(name, looks),
                         shirtPicture(male ? "NewYear-man" : "NewYear-Woman"),
                         pantsDress(name, male), shoesDress(name), socksDress(name),
                         racketDress(name), bodyDress("NewYear", male)});
    case outfit::christmas:
        return together({headDress(name, looks), shirtPicture(male ? "SANTA" : "SANTA-Woman"),
                         pantsDress(skin), shoesDress(name), socksDress(name), racketDress(name),
                         bodyDress("Christmas", male)});
    case outfit::halloween:
        return together({headDress("Halloween", looks),
                         shirtPicture(male ? "Halloween" : "Halloween-Woman"), pantsDress(skin),
                         shoesDress(shoes), socksDress(name), racketDress(name),
                         bodyDress("Halloween", male)});
    case outfit::snowman:
        return together({headDress("Snowman", looks),
                         shirtPicture(male ? "Snowman-M" : "Snowman-F"),
                         socksDress(male ? "Snowman-M" : "Snowman-F"), shoesDress(name),
                         pantsDress(skin), racketDress(name), bodyDress("Snowman", male)});
    case outfit::blueVitality: {
        Dress dress = together({shirtPicture(male ? "BlueVitalityM" : "BlueVitalityF"),
                                headDress(name, looks), shoesDress(name, looks.skinColor),
                                pantsDress(name, male)});
        if (male)
            for (const std::string slot : {"left_backarm", "right_backarm"})
                dress.push_back(
                    {slot, slot, "equips/" + name + "/" + slot + "-" + looks.skinColor + ".png"});
        return dress;
    }
    default:
        return together({shirtDress(name, male), pantsDress(name, male), shoesDress(name),
                         socksDress(name), racketDress(name)});
    }
}
