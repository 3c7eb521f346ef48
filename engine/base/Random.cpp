#include "engine/base/Random.h"

#include <atomic>
#include <random>

namespace engine {

namespace {
// Another luck in each run, until somebody seeds it.
std::atomic<std::uint64_t> state48{std::uint64_t(std::random_device()()) << 16 | 0x330E};

std::atomic<std::uint64_t>& displayState()
{
    static std::atomic<std::uint64_t> state{std::random_device()()};
    return state;
}
} // namespace

float randomFloat()
{
    // A counter whose steps are scrambled: any thread may draw, and none waits.
    std::uint64_t z = displayState().fetch_add(0x9E3779B97F4A7C15) + 0x9E3779B97F4A7C15;
    z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
    z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
    return static_cast<float>((z ^ (z >> 31)) >> 40) / static_cast<float>(1 << 24);
}

void seedRandomFloat(unsigned seed)
{
    displayState() = seed;
}

void srand48(std::int32_t seed)
{
    state48 = std::uint64_t(static_cast<std::uint32_t>(seed)) << 16 | 0x330E;
}

std::int32_t lrand48()
{
    constexpr std::uint64_t mask = (std::uint64_t(1) << 48) - 1;
    std::uint64_t now = state48, next;
    do
        next = (now * 0x5DEECE66D + 11) & mask;
    while (!state48.compare_exchange_weak(now, next));
    return static_cast<std::int32_t>(next >> 17);
}

} // namespace engine
