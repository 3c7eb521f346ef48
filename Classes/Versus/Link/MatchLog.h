#pragma once

#include "Classes/Versus/Link/InputCmdCenterMgr.h"

#include <fstream>
#include <string>

// A match as text: the digest of its rules, then a line a frame with its number, both players' keys
// and the hash of the court. Both phones write the same bytes.
class MatchLog {
public:
    MatchLog(const std::string& path, std::uint64_t digest) : file(path)
    {
        file << "rules " << std::hex << digest << std::dec << '\n';
    }
    void add(int number, const InputCmdCenterMgr::Frame& frame, std::uint64_t hash)
    {
        file << number;
        for (const FrameKeys* player : {&frame.left, &frame.right}) {
            file << ' ';
            if (player->empty())
                file << '-';
            for (std::size_t i = 0; i < player->size(); ++i) {
                const InputCmd_Raw& keys = (*player)[i];
                file << (i ? "," : "") << int(keys.left) << int(keys.right) << int(keys.shortHit)
                     << int(keys.longHit) << int(keys.smash);
            }
        }
        file << ' ' << std::hex << hash << std::dec << '\n';
    }

private:
    std::ofstream file;
};
