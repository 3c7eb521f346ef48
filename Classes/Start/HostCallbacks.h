#pragma once

#include <string>

// What the host reports back. It calls on any thread of its own; the work is done later on the main
// thread, in the order of the calls.
namespace hostCallbacks {

void onNetStateChanged(std::string state);
void WatchedVedio();
void QueryRestoreFinished();
void RequestSendStuffOfLastPurchaseFinished();
void SendStuff(std::string storeProductId, bool restored);
void AdShowed();
void AdClosed();
void shareResult(bool success);
void RedemptionCodeResult(bool success, std::string storeProductId);
void getTaskReward(std::string kind, int amount);
// Empty for a login that failed.
void getLoginResult(std::string result);
void uploadThirdPartyUserName(std::string name);

} // namespace hostCallbacks
