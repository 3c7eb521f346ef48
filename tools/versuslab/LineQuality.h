#pragma once

#include <random>
#include <vector>

// What a line does to datagrams: shares that it loses and doubles, and how many milliseconds it
// takes; a wide span brings them out of order.
struct LineQuality {
    double lost = 0, doubled = 0, least = 2, most = 8;

    // How long each copy of the next datagram is on its way; none when it gets lost.
    std::vector<double> carry(std::mt19937& random) const
    {
        const auto number = [&random] { return double(random()) / 4294967296.0; };
        std::vector<double> copies(number() < lost ? 0 : number() < doubled ? 2 : 1);
        for (double& time : copies)
            time = least + (most - least) * number();
        return copies;
    }
};
