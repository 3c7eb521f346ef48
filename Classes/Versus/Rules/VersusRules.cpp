#include "Classes/Versus/Rules/VersusRules.h"

#include "Classes/Versus/Rules/Fnv.h"

std::uint64_t VersusRules::getDigest() const
{
    Fnv digest;
    for (const auto& [rect, ratio] : areas)
        for (const std::int64_t number :
             {rect.origin.x, rect.origin.y, rect.size.width, rect.size.height, ratio.defaultSpeed})
            digest.add(number);
    for (const auto& line : lines) {
        digest.add(static_cast<std::int64_t>(line.size()));
        for (const auto& [distance, launch] : line)
            for (const std::int64_t number : {distance, launch.impulse.x, launch.impulse.y})
                digest.add(number);
    }
    return digest.get();
}
