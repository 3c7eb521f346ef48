#pragma once

#include "engine/base/Geometry.h"

#include <optional>

namespace engine {
class Node;
class Scene;
} // namespace engine

// Where a notice of this size may drop in, as the middle of its upper edge: as high as it can stand
// without covering a button or another notice, and as near to the middle. None while the player
// plays a rally, reads its result, opens a chest or lifts a cup, or when there is no room.
std::optional<engine::Vec2> findPlaceForTip(engine::Scene* scene, engine::Size size);
// One that already stands moves aside for buttons that come later, as when a panel opens.
void keepTipClear(engine::Node* tip, engine::Size size);

// Notices stand on the scene itself, this high.
constexpr int progressTipsZ = 1099;
