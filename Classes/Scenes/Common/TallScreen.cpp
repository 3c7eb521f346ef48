#include "Classes/Scenes/Common/TallScreen.h"

#include "engine/scene/Node.h"

#include <algorithm>

void growCards(engine::Node& row, float cardHeight)
{
    constexpr float largest = 1.5f;
    const engine::Size room = row.getContentSize();
    const float scale = std::clamp(room.height / cardHeight, 1.0f, largest);
    row.setScale(scale);
    row.setContentSize({room.width / scale, cardHeight});
    row.setPositionY(row.getPositionY() + (room.height - cardHeight * scale) / 2);
}
