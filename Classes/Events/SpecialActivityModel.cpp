#include "Classes/Events/SpecialActivityModel.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"

#include <algorithm>
#include <array>
#include <iterator>

namespace NameSpace_SpecialActivity {

namespace {

// In the order of the kinds.
constexpr std::array<const char*, 3> currencies = {"Coins", "Diamonds", "Tickets"};
constexpr std::array<const char*, 7> clothes = {"Racket", "Head", "Shirt", "Pant",
                                                "Sock",   "Shoe", "Skin"};

template <std::size_t count>
int find(const std::array<const char*, count>& words, const std::string& word)
{
    const auto found = std::ranges::find(words, word);
    return found == words.end() ? -1 : int(std::distance(words.begin(), found));
}

} // namespace

IAPPacks SpecialActiviyModel::getPack() const
{
    IAPPacks pack{
        speicalActiviyLayer.speicalActiviyUI.analysis, "countOfBought" + name + "Package", {}};
    for (const RewardCurrency& reward : speicalActiviyLayer.rewardCurrencys)
        if (const int kind = find(currencies, reward.rewardCurrencyType);
            kind >= 0 && reward.count > 0)
            pack.items.push_back({.kind = IAPItem::Kind(kind), .amount = reward.count});
    for (const RewardEquip& reward : speicalActiviyLayer.rewardEquips)
        if (const int kind = find(clothes, reward.rewardEquipType); kind >= 0)
            pack.items.push_back(
                {.kind = IAPItem::equip, .equipType = kind, .equipId = reward.equipId});
    return pack;
}

SpecialActiviyModel readSpecialActivity(const std::string& name)
{
    const std::string file = "ResourcesV300/SpecialActivity_" + name + ".json";
    SpecialActiviyModel model;
    try {
        model = engine::readModel<SpecialActiviyModel>(engine::files().readText(file));
    } catch (const engine::ModelError& error) {
        engine::log("%s: %s", file.c_str(), error.what());
        model = {};
    }
    model.name = name;
    return model;
}

} // namespace NameSpace_SpecialActivity
