#pragma once

#include "tools/versuslab/LineQuality.h"

#include <memory>
#include <string>

// Stands between two games on one machine as a bad line does. The host's game announces its rooms
// to the relay alone, which repeats them; whoever joins there is passed on. Both games take the
// relay for the other one.
class Relay {
public:
    // How the last match went. A game that didn't send though its turn had come was kept waiting by
    // the machine, not by the line: such time doesn't count.
    struct Pace {
        int frames = 0;
        double seconds = 0, longestStop = 0, machineLate = 0;

        double getSpeed() const; // 1 is real time
    };

    // From the host's address and its own. Empty when one of its ports there is taken.
    static std::unique_ptr<Relay> start(const std::string& host, const std::string& own,
                                        const LineQuality& line, unsigned seed);
    ~Relay();

    Pace getPace();

private:
    struct Inside;
    explicit Relay(std::shared_ptr<Inside> inside);

    std::shared_ptr<Inside> inside; // its threads' too
};
