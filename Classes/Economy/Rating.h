#pragma once

#include <functional>

// The player rates the game in the store, or doesn't want to. Only the first time he gets coins for
// it, on whichever phone that was.
class Rating {
public:
    static bool isDone();
    // Somebody was asked, after such an event.
    static void reportAsked(const char* when);
    // `thanked` hears that he got his coins.
    static void answerWith(bool rates, const std::function<void()>& thanked = {});
};
