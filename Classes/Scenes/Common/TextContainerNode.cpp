#include "Classes/Scenes/Common/TextContainerNode.h"

namespace {

constexpr int firstTag = 100;

}

bool TextContainerNode::init()
{
    if (!Node::init())
        return false;
    ground = engine::ColorLayer::create({100, 0, 0, 125});
    addChild(ground);
    return true;
}

void TextContainerNode::appendText(engine::Text* text)
{
    const engine::Size row = getContentSize(), size = text->getContentSize();
    text->setAnchorPoint({0, 0.5f});
    text->setAlignment(engine::Align::left, engine::AlignVertical::centre);
    text->setTag(firstTag + count++);
    text->setPosition(row.width, size.height / 2);
    addChild(text);
    setContentSize({row.width + size.width, size.height});
    ground->setContentSize(getContentSize());
}

engine::Text* TextContainerNode::getTextAtIndex(int index) const
{
    if (index < 0 || index >= count)
        return nullptr;
    return dynamic_cast<engine::Text*>(getChildByTag(firstTag + index));
}

void TextContainerNode::removeChildTextAtIndex(int index)
{
    engine::Text* removed = getTextAtIndex(index);
    if (!removed)
        return;
    const float width = removed->getContentSize().width;
    for (int i = index; i < count; ++i)
        if (engine::Text* text = getTextAtIndex(i))
            text->setPositionX(text->getPosition().x - width);
    removed->removeFromParent();
}
