#pragma once

#include <string>

// What a row of visits came to
struct StoreBooks {
    int purchases = 0, codes = 0, kills = 0, changes = 0; // of the player who is logged in
    std::string problem;                                  // "" when the books agree
};

// Three players share two phones and buy in the store over a line that fails. Their game ends at
// any moment, most of all while they pay, and they change places without waiting for what they
// bought. In the end everybody has what he paid, to the coin. Each visit is a process of its own.
StoreBooks keepStoreBooks(unsigned seed, int visits = 24);
