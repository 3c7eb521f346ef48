#pragma once

#include <string>

// Tasks are kept on the phone, but paid for on the server. A receipt lies there with each payment,
// so that a game that ended in between learns at its next start what was paid and not noted here.
// One payment at a time.
class TaskReceipt {
public:
    static bool isBusy();
    // Belongs into the batch that pays. `what` says what has to be noted then.
    static void send(const std::string& what);
    // The server has answered; a payment has been noted here.
    static void settle(bool paid);

    // What was paid and not noted, "" for nothing.
    static std::string getUnsettled();
    static void resetWhenSwitchAccount();
};
