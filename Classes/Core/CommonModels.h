#pragma once

#include "engine/base/Geometry.h"

#include <string>

namespace CommonModels {

// A picture and how large it is shown; "" is none.
struct ImageNameWithScale {
    std::string name;
    float scale = 1;
    // 0: a sprite frame
    int textureSource = 0;
    engine::Size size() const { return {scale, scale}; }
};

} // namespace CommonModels
