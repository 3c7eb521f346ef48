#pragma once

#include <string>

// What the store sells, by the game's own product ids, and what it costs. Global has these under
// its own name.
namespace storeProducts {

// The store's texts for prices, as kept on the device: a missing one is that of the design.
void initPurchase();
// As the player sees it; "" for a product that can't be bought.
std::string getPrice(const std::string& sku);
// In whole dollars, for the statistics.
int getPriceInUSD(const std::string& sku);
// The advertiser hears that a purchase began.
void sendPurchaseStart(const std::string& sku);

// Keeps the store's own prices on the device, with the sign of their currency.
void askHostForPrices();
// As the store of one country showed a price in dollars.
std::string getPriceInRupiah(const std::string& dollars);
// Gives what two products of earlier builds held.
void finishOldProduct(const std::string& sku);

} // namespace storeProducts
