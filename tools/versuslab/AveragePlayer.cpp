/*
 * Chooses one player's keys for a simulated match, frame by frame. Each call of act lets decide
 * look at the court: he serves while no shuttle is shown, and otherwise waits out a reaction time,
 * runs to a foreseen spot with a drawn error and perhaps strikes. The wait is counted in calls, so
 * act has to be called once per frame. All chance comes from one seeded generator, whose draws
 * depend on the order of calls.
 */
#include "tools/versuslab/AveragePlayer.h"

#include <cstdlib>
#include <utility>

namespace {

constexpr std::int64_t home = toFixed(320), runningSpeed = toFixed(6);
// From the feet to where the racket meets the shuttle best
constexpr std::int64_t reach = toFixed(70);
constexpr std::int64_t sloppy = toFixed(8);
constexpr int strokeLead = 8, smashLead = 22;

} // namespace

int AveragePlayer::draw(int least, int most)
{
    // Both ends are included: draw(6, 18) takes a remainder by 13 and gives 6 to 18.
    return least + int(random() % unsigned(most - least + 1));
}

std::optional<InputCmd_Raw> AveragePlayer::act(const NetVersusSimulation& match)
{
    const InputCmd_Raw keys = decide(match);
    if (std::exchange(held, keys) == keys)
        return std::nullopt;
    return keys;
}

InputCmd_Raw AveragePlayer::decide(const NetVersusSimulation& match)
{
    const CourtState& court = match.getCourt();
    const std::int64_t forward = side == Side::left ? 1 : -1;
    const std::int64_t feet = court.players[int(side)].feet.x;
    InputCmd_Raw keys;
    if (!court.shuttleShown) {
        const bool isMine = (court.shuttle.x < 0) == (side == Side::left);
        // Drawn anew when a flight towards him has ended, and after each serve, so an unanswered
        // serve key is pressed again later.
        if (std::exchange(isComing, false) || wait == 0)
            wait = draw(30, 80);
        if (--wait == 0 && isMine)
            serve(keys);
        return keys;
    }

    const auto next = match.predictShuttle(1);
    const bool comes = next && (next->x - court.shuttle.x) * forward < 0;
    if (std::exchange(isComing, comes) != comes) {
        wait = draw(6, 18);
        // Two draws added give -90 to 90 with small errors more often. It stays for the whole
        // flight, or he would tremble about the spot.
        error = toFixed(draw(-45, 45) + draw(-45, 45));
    }
    if (wait > 0) {
        --wait;
        keys.left = held.left;
        keys.right = held.right;
        return keys;
    }
    const auto place = comes ? findPlace(match) : std::nullopt;
    runTo(place ? *place + error : -forward * home, feet, keys);
    if (comes)
        strike(match, keys);
    return keys;
}

void AveragePlayer::serve(InputCmd_Raw& keys)
{
    (draw(0, 1) ? keys.shortHit : keys.longHit) = 1;
}

void AveragePlayer::runTo(std::int64_t place, std::int64_t from, InputCmd_Raw& keys) const
{
    // Keys count late, so he lets go early: with a delay of 4 the slack is 8 + 4 * 6 / 2 = 20.
    if (std::abs(place - from) > sloppy + delay * runningSpeed / 2)
        (place < from ? keys.left : keys.right) = 1;
}

// Where to stand for the first good height of the shuttle that can still be reached.
std::optional<std::int64_t> AveragePlayer::findPlace(const NetVersusSimulation& match) const
{
    const std::int64_t forward = side == Side::left ? 1 : -1;
    const FixedPoint_Vec2 feet = match.getCourt().players[int(side)].feet;
    std::optional<std::int64_t> last;
    for (int frames = strokeLead + delay;; ++frames) {
        const auto shuttle = match.predictShuttle(frames);
        if (!shuttle || shuttle->y < toFixed(190 + 30))
            return last;
        if (shuttle->x * forward > toFixed(-30) || shuttle->y > toFixed(190 + 270))
            continue;
        // Kept even if out of reach, so that he at least runs towards the last good spot.
        last = shuttle->x - forward * reach;
        if (std::abs(*last - feet.x) <= (frames - delay) * runningSpeed)
            return last;
    }
}

void AveragePlayer::strike(const NetVersusSimulation& match, InputCmd_Raw& keys)
{
    const std::int64_t forward = side == Side::left ? 1 : -1;
    const FixedPoint_Vec2 feet = match.getCourt().players[int(side)].feet;
    const auto isMet = [&](int frames, int lowest, int highest) {
        const auto shuttle = match.predictShuttle(frames + delay);
        if (!shuttle || shuttle->x * forward > 0)
            return false;
        const std::int64_t ahead = (shuttle->x - feet.x) * forward;
        const std::int64_t above = shuttle->y - feet.y;
        return ahead >= toFixed(-40) && ahead <= toFixed(150) && above >= toFixed(lowest) &&
               above <= toFixed(highest);
    };
    // High ones are smashed now and then, from the jump's top.
    if (isMet(smashLead, 250, 400) && draw(0, 15) == 0) {
        keys.smash = 1;
        return;
    }
    // One chance in four per frame within reach, so the moment varies and he may miss altogether.
    if (isMet(strokeLead, 35, 280) && draw(0, 3) == 0)
        (draw(0, 9) < 6 ? keys.longHit : keys.shortHit) = 1;
}
