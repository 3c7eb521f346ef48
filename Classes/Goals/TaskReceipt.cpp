#include "Classes/Goals/TaskReceipt.h"

#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "engine/files/Preferences.h"

#include <random>

namespace {

// On the server the last payment's number and what it was for; here the number of the one that is
// not noted yet. The numbers are drawn, as the account may pay on another phone, too.
const char *const receiptKey = "TaskReceipt", *const underWayKey = "TaskReceiptUnderWay";
// Older versions counted the payments, and kept the last number noted.
const char* const countedKey = "NotedTaskReceipt";

bool busy = false;

std::string getUnderWay()
{
    const engine::Preferences& kept = engine::preferences();
    const int counted = kept.getInt(countedKey, -1);
    return kept.getString(underWayKey, counted < 0 ? "" : std::to_string(counted + 1));
}

void setUnderWay(const std::string& number)
{
    engine::preferences().setString(underWayKey, number);
    engine::preferences().flush();
}

} // namespace

bool TaskReceipt::isBusy()
{
    return busy;
}

void TaskReceipt::send(const std::string& what)
{
    busy = true;
    const std::string number = std::to_string(std::random_device()() >> 1);
    setUnderWay(number);
    UserDefaultNetDataCenter::setDataForKey(receiptKey, engine::Value(number + " " + what), {});
}

void TaskReceipt::settle(bool paid)
{
    busy = false;
    if (paid)
        setUnderWay("");
}

std::string TaskReceipt::getUnsettled()
{
    const std::string receipt = UserDefaultNetDataCenter::getDataForKey(receiptKey).asString();
    const std::string number = getUnderWay();
    return !number.empty() && receipt.starts_with(number + " ") ? receipt.substr(number.size() + 1)
                                                                : "";
}

void TaskReceipt::resetWhenSwitchAccount()
{
    busy = false;
}
