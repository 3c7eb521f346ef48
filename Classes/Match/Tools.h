#pragma once

#include "engine/ui/Widgets.h"

#include <string>

// Small makers of nodes for the match and the screens around it.
class Tools {
public:
    // From a sheet or a picture file; placed in the parent, if there is one.
    static engine::Sprite* createSprite(const std::string& picture, engine::Vec2 place = {},
                                        engine::Node* parent = nullptr);
    // One picture for every state; it grows under the finger.
    static engine::Button* createScaleButton(const std::string& picture, engine::Vec2 place,
                                             engine::Node* parent, engine::ClickCallback clicked);
};
