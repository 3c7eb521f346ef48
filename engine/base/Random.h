#pragma once

#include <cstdint>

namespace engine {

// Uniform from 0 up to, not including, 1. For display and reaction times; never for anything that
// two devices must agree on.
float randomFloat();
void seedRandomFloat(unsigned seed);

// The C library's 48-bit generator, our own copy, so that every platform draws alike. One state for
// the whole process: some callers seed it, and others draw from what they left.
void srand48(std::int32_t seed);
// From 0 to 2^31 - 1.
std::int32_t lrand48();

} // namespace engine
