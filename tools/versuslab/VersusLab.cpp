/*
 * Runs whole matches on NetVersusSimulation, frame by frame, to measure or check them. The keys
 * come straight from two average players, through a VirtualMatch that gives each device its own
 * simulation, or from a log. The last two ways rest on the hash after each frame: the same keys
 * must give the same hashes, so the first unequal one shows where two runs parted.
 */
#include "tools/versuslab/VersusLab.h"

#include "tools/versuslab/AveragePlayer.h"

#include <array>
#include <istream>
#include <memory>
#include <sstream>

namespace {

// Milliseconds, the same as the frame time in VirtualMatch; if only one of them changed, the speed
// in LineResult would be wrong.
constexpr double frameTime = 17;
// A match that takes longer hangs.
constexpr int mostMinutes = 30;

FrameKeys asFrame(const std::optional<InputCmd_Raw>& keys)
{
    return keys ? FrameKeys{*keys} : FrameKeys{};
}

// "-" or five digits a snapshot, with commas between.
std::optional<FrameKeys> readKeys(const std::string& text)
{
    FrameKeys keys;
    if (text == "-")
        return keys;
    std::istringstream snapshots(text);
    for (std::string snapshot; std::getline(snapshots, snapshot, ',');) {
        if (snapshot.size() != 5 || snapshot.find_first_not_of("01") != std::string::npos)
            return std::nullopt;
        const auto key = [&](int at) { return std::uint8_t(snapshot[std::size_t(at)] - '0'); };
        keys.push_back({key(0), key(1), key(2), key(3), key(4)});
    }
    return keys;
}

} // namespace

void playMatch(const VersusRules& rules, unsigned seed, VersusTally& tally)
{
    NetVersusSimulation match(rules);
    // Match 1 takes the seeds 2 and 3, match 2 takes 4 and 5, so neighbouring matches don't share
    // a player's luck.
    AveragePlayer left(Side::left, 2 * seed), right(Side::right, 2 * seed + 1);
    VersusTally::LongStrokes* watched = nullptr; // the last stroke's kind, if it is counted
    Side hitter{};
    int frames = 0;
    for (; !match.isOver() && frames < mostMinutes * 3600; ++frames) {
        // Both players act on the state before the step, so neither sees what the other's keys of
        // this frame do.
        const FrameKeys leftKeys = asFrame(left.act(match));
        match.step(leftKeys, asFrame(right.act(match)));
        for (const CourtEvent& event : match.takeEvents()) {
            if (event.kind == CourtEvent::stroke) {
                ++tally.strokes;
                hitter = event.side;
                const std::int64_t above =
                    event.place.y - match.getCourt().players[int(hitter)].feet.y;
                // Forgotten at every stroke, so that a landing counts only for the stroke just
                // before it.
                watched = nullptr;
                if (event.act == 1 && event.quality >= 2) {
                    watched = &tally.longStrokes[above < toFixed(110)   ? 0
                                                 : above < toFixed(190) ? 1
                                                                        : 2];
                    ++watched->all;
                }
            } else if (event.kind == CourtEvent::landed) {
                ++tally.points;
                // The left half has negative x: a left hitter's stroke that lands at x = -5 is
                // short, a right hitter's there isn't.
                if (watched && (event.place.x < 0) == (hitter == Side::left))
                    ++watched->short_;
            }
        }
    }
    ++tally.matches;
    tally.frames += frames;
    tally.leftWins += match.getCourt().players[0].rounds > match.getCourt().players[1].rounds;
}

LineResult playOverLine(const VersusRules& rules, const LineQuality& line, unsigned seed)
{
    struct Phone {
        Phone(const VersusRules& rules, Side side, unsigned seed)
            : match(rules), player(side, seed, 4)
        {
        }
        NetVersusSimulation match;
        AveragePlayer player;
        std::vector<std::uint64_t> hashes;
        double ended = 0;
    };
    VirtualMatch link(line, seed);
    std::array<Phone, 2> phones{Phone(rules, Side::left, 2 * seed),
                                Phone(rules, Side::right, 2 * seed + 1)};
    // The keys a player presses go to its device's centre and reach the simulation only in a frame
    // that the centre hands out.
    link.onFrame = [&](Side side, const InputCmdCenterMgr::Frame& frame) {
        Phone& phone = phones[std::size_t(side)];
        phone.match.step(frame.left, frame.right);
        phone.match.takeEvents();
        phone.hashes.push_back(phone.match.getHash());
        if (const auto keys = phone.player.act(phone.match))
            link.get(side).centre.press(*keys);
        phone.ended = link.getTime();
        // A device that is over runs no more frames but still sends and receives, so the other can
        // get what it needs to finish.
        return !phone.match.isOver();
    };
    const auto isDecided = [&] { return phones[0].match.isOver() && phones[1].match.isOver(); };
    // Looks only once in a virtual second; the time run past the end does no harm, as each phone
    // notes its own last frame.
    while (!isDecided() && link.getTime() < mostMinutes * 60e3)
        link.runUntil(link.getTime() + 1000);

    LineResult result;
    result.isDecided = isDecided();
    const auto& [first, second] = phones;
    const std::size_t both = std::min(first.hashes.size(), second.hashes.size());
    for (std::size_t i = 0; i < both && result.firstDifference < 0; ++i)
        if (first.hashes[i] != second.hashes[i])
            result.firstDifference = int(i);
    result.isSameScore = true;
    for (const int side : {0, 1})
        result.isSameScore = result.isSameScore && first.match.getCourt().players[side].rounds ==
                                                       second.match.getCourt().players[side].rounds;
    result.seconds = first.ended / 1000;
    // 6000 frames are 102 s of play; if the last one ran at 120 s, the speed is 0.85.
    result.speed = double(first.hashes.size()) * frameTime / first.ended;
    result.longestStop =
        std::max(link.get(Side::left).longestStop, link.get(Side::right).longestStop);
    return result;
}

std::string replay(const VersusRules& rules, std::istream& log)
{
    std::string word;
    std::uint64_t digest = 0;
    if (!(log >> word >> std::hex >> digest) || word != "rules")
        return "not a match log";
    if (digest != rules.getDigest())
        return "played by other rules";

    NetVersusSimulation match(rules);
    std::string line;
    // Takes the rest of the header line, which the loop would otherwise read as frame 0 and
    // refuse.
    std::getline(log, line);
    for (int frame = 0; std::getline(log, line); ++frame) {
        // The program may have been stopped in the middle of its last line.
        if (log.eof())
            break;
        std::istringstream words(line);
        int number = -1;
        std::string leftKeys, rightKeys;
        std::uint64_t hash = 0;
        words >> number >> leftKeys >> rightKeys >> std::hex >> hash;
        const auto left = readKeys(leftKeys), right = readKeys(rightKeys);
        // A missing field makes the stream fail, and the frame numbers must run from 0 without a
        // gap.
        if (!words || number != frame || !left || !right)
            return "can't read frame " + std::to_string(frame);
        match.step(*left, *right);
        match.takeEvents();
        if (match.getHash() != hash)
            return "frame " + std::to_string(frame) + " differs";
    }
    return "";
}
