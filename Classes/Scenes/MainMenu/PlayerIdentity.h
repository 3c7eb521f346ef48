#pragma once

#include <string>

namespace engine {
class ImageView;
}

// Anybody's name without signs that no font here has; a guest's for who has none left.
std::string nameToShow(const std::string& name, int userId);

// How the player is shown to himself: by his account's name and picture, by those of his character,
// or as a guest, as the server allows.
std::string shownPlayerName();
void showPlayerPicture(engine::ImageView* picture, float side);
