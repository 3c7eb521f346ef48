#pragma once

#include <functional>
#include <string>

// A video that gives the player something for watching it to its end.
struct RewardedVideo {
    std::string placement; // where the host's ads know it
    std::string reward;    // what the statistics call the reward
    // Tokens that are sent when the player wants to see it, and when it is offered; "" for none
    std::string tokenSetting, offerTokenSetting = "";

    // Whether it can be shown now; tells the statistics that it is offered.
    bool offer() const;
    // Some hosts want the player asked first: `begins` runs once he agreed. `watched` runs at the
    // end, late or never, and must not need the screen that asked.
    void play(const std::function<void()>& begins, const std::function<void()>& watched) const;

private:
    void report(const char* step) const;
    void start(const std::function<void()>& watched) const;
};
