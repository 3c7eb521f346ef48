#pragma once

#include "engine/host/HostCalls.h"

#include <functional>
#include <memory>
#include <string>

// A phone with a store where everybody pays, and that keeps its things in the folder. `paid` hears
// of each product that was sold, before the game does; `report` takes what the store tells the game
// then, or tells it at once when it is empty.
std::unique_ptr<engine::Host>
makeStorePhone(const std::string& folder, const std::function<void(const std::string& sku)>& paid,
               const std::function<void(std::function<void()> tell)>& report = {});
// What the store still keeps
int countKeptPurchases(const std::string& folder);
bool keepsPurchase(const std::string& folder, const std::string& product);
void forgetPurchase(const std::string& folder, const std::string& product);
