#pragma once

#include <string>

namespace engine {
class ImageView;
}

// How the player is shown to himself: by his account's name and picture, by those of his character,
// or as a guest, as the server allows.
std::string shownPlayerName();
void showPlayerPicture(engine::ImageView* picture, float side);
