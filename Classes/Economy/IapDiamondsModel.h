#pragma once

#include <array>
#include <string>
#include <vector>

// The packs of diamonds that the store sells, by their numbers.
enum EN_BUY_DIAMONDS_TYPE {
    diamonds60 = 0,
    diamonds130 = 1,
    diamonds360 = 2,
    diamonds850 = 3,
    diamonds1600 = 4,
    diamonds4600 = 5
};

// One of them.
struct IapDiamondsModel {
    EN_BUY_DIAMONDS_TYPE type;
    int amount;
    const char* sku;
    const char* priceCode; // for the statistics
    int labelId;           // a text, or
    int morePercent;       // how much more it gives for the money

    std::string getLabel() const;
    std::string getPictureName() const;
    // A season may give the first pack of each kind twice.
    bool shouldShowChristmas2019DoubleGems() const;
    void setIsBoughtChristmas2019DoubleGems() const;
    int getAmountNow() const { return shouldShowChristmas2019DoubleGems() ? 2 * amount : amount; }
};

class FactoryOfIapDiamondsModel {
public:
    static const std::array<IapDiamondsModel, 6>& getAll();
    // Null for a product that is no such pack.
    static const IapDiamondsModel* findProduct(const std::string& sku);
    // For any other amount the smallest one.
    static const IapDiamondsModel& getWithAmount(int amount);
    // What to offer somebody who needs so many: the pack that is enough, and the next one.
    static std::vector<IapDiamondsModel> getIapDiamondsModelVector(int needed);
};
