#pragma once

namespace engine {
class Node;
}

// For a row of cards that the scene file stretches with the window: on a high one the cards become
// larger, up to half as large again, and the row stands in the middle of its room. Call it before
// the row is filled.
void growCards(engine::Node& row, float cardHeight);
