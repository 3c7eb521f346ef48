#include "Classes/Economy/IapDiamondsModel.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Events/Lottery.h"
#include "engine/files/Preferences.h"

#include <algorithm>

namespace {
std::string doubledKey(EN_BUY_DIAMONDS_TYPE type)
{
    return "IsBoughtChristmas2019DoubleGems" + std::to_string(type);
}
} // namespace

std::string IapDiamondsModel::getLabel() const
{
    return labelId ? getStringWithId(labelId) : "+" + std::to_string(morePercent) + "%";
}

std::string IapDiamondsModel::getPictureName() const
{
    return "shop_diamond_" + std::to_string(type) + ".png";
}

bool IapDiamondsModel::shouldShowChristmas2019DoubleGems() const
{
    return Lottery::In().isActivityOn() && !engine::preferences().getBool(doubledKey(type));
}

void IapDiamondsModel::setIsBoughtChristmas2019DoubleGems() const
{
    engine::preferences().setBool(doubledKey(type), true);
    engine::preferences().flush();
}

const std::array<IapDiamondsModel, 6>& FactoryOfIapDiamondsModel::getAll()
{
    static constexpr std::array<IapDiamondsModel, 6> packs = {{
        {diamonds60, 60, "p3_rkkd5528390.gems60.099", "099", 430, 0},
        {diamonds130, 130, "p3_rkkd5528390.gems130.199", "199", 0, 10},
        {diamonds360, 360, "p3_rkkd5528390.gems360.499", "499", 0, 20},
        {diamonds850, 850, "p3_rkkd5528390.gems850.999", "999", 0, 25},
        {diamonds1600, 1600, "p3_rkkd5528390.gems1600.1999", "1999", 0, 25},
        {diamonds4600, 4600, "p3_rkkd5528390.gems4600.4999", "4999", 299, 0},
    }};
    return packs;
}

const IapDiamondsModel* FactoryOfIapDiamondsModel::findProduct(const std::string& sku)
{
    const auto& packs = getAll();
    const auto found = std::ranges::find(packs, sku, &IapDiamondsModel::sku);
    return found == packs.end() ? nullptr : &*found;
}

const IapDiamondsModel& FactoryOfIapDiamondsModel::getWithAmount(int amount)
{
    const auto& packs = getAll();
    const auto found = std::ranges::find(packs, amount, &IapDiamondsModel::amount);
    return found == packs.end() ? packs[0] : *found;
}

std::vector<IapDiamondsModel> FactoryOfIapDiamondsModel::getIapDiamondsModelVector(int needed)
{
    const auto& packs = getAll();
    const auto first = std::find_if(packs.begin(), packs.end() - 1,
                                    [needed](const auto& pack) { return needed <= pack.amount; });
    return {first, std::min(first + 2, packs.end())};
}
