#include "Classes/Match/Tools.h"

using namespace engine;

Sprite* Tools::createSprite(const std::string& picture, Vec2 place, Node* parent)
{
    Sprite* sprite = Sprite::create(picture);
    sprite->setPosition(place);
    if (parent)
        parent->addChild(sprite);
    return sprite;
}

Button* Tools::createScaleButton(const std::string& picture, Vec2 place, Node* parent,
                                 ClickCallback clicked)
{
    Button* button = Button::create(picture, picture, picture);
    button->setPosition(place);
    button->setPressedZoom(0.1f);
    button->addClickListener(std::move(clicked));
    parent->addChild(button);
    return button;
}
