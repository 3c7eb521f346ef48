#include "Classes/Goals/TaskReceipt.h"

#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "engine/files/Preferences.h"

#include <cstdlib>

namespace {

// On the server the last payment's number and what it was for; here the last number noted.
const char *const receiptKey = "TaskReceipt", *const notedKey = "NotedTaskReceipt";

bool busy = false;

int getNoted()
{
    return engine::preferences().getInt(notedKey);
}

void setNoted(int number)
{
    engine::preferences().setInt(notedKey, number);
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
    UserDefaultNetDataCenter::setDataForKey(
        receiptKey, engine::Value(std::to_string(getNoted() + 1) + " " + what), {});
}

void TaskReceipt::settle(bool paid)
{
    busy = false;
    if (paid)
        setNoted(getNoted() + 1);
}

std::string TaskReceipt::getUnsettled()
{
    const std::string receipt = UserDefaultNetDataCenter::getDataForKey(receiptKey).asString();
    const int number = std::atoi(receipt.c_str());
    if (number == getNoted() + 1)
        return receipt.substr(receipt.find(' ') + 1);
    // The tasks of a new phone begin anew, the numbers don't.
    if (number > getNoted())
        setNoted(number);
    return "";
}

void TaskReceipt::resetWhenSwitchAccount()
{
    busy = false;
}
