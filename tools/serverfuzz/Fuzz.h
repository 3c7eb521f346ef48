#pragma once

#include <string>

// Plays one account with messages that are good, spoilt in one place or in several, or garbage, and
// looks after each that the reply is one a client can read and the account is whole. What was
// wrong, with the message that showed it; "" when nothing was. The folder must be empty.
std::string fuzzServer(const std::string& folder, const std::string& designData, int messages,
                       unsigned seed);
