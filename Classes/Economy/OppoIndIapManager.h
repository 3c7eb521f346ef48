#pragma once

#include <map>
#include <string>

// What another store has to be told of a product.
struct OppoIndPayInfo {
    std::string attachString; // the product
    int priceAmount = 0;
    std::string productNameString, productDescString;
    std::string priceLable = "₹";
    bool consumable = false;
};

// Purchases in that store. What is bought there is handed out like anything else.
class OppoIndIapManager {
public:
    // By product, from "OppoIndIap.json"; read again while there is none.
    static const std::map<std::string, OppoIndPayInfo>& getOppoIndPayInfoMap();
    // Nothing happens for a product that the store doesn't have.
    static void buyStuffWithSkuString(const std::string& sku);
    // "" for such a product.
    static std::string getPrice(const std::string& sku);
    // Another one for each order.
    static std::string getOrderString(const std::string& sku);
    static std::string getCurrentDateString(); // 20200105090807
};
