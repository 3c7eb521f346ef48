#include "Classes/Scenes/Common/LogLayer.h"

#include "Classes/Core/MyLog.h"
#include "engine/scene/Director.h"

#include <cstdio>

using namespace engine;

namespace {
constexpr float lineHeight = 60, letterSize = 30;
constexpr int opacityStep = 10;
} // namespace

bool LogLayer::init()
{
    if (!Layer::init())
        return false;
    initRootNode("LogLayer.csb", true);
    list = nodeNamed<ListView>(m_rootNode, "listView");
    list->setSwallowTouches(false);
    readLine();
    scheduleUpdate();
    return true;
}

void LogLayer::readLine()
{
    const float width = Director::get().getWindowSize().width;
    for (; shown < int(DebugString.size()); ++shown) {
        char number[16];
        std::snprintf(number, sizeof number, "%03d: ", shown);
        Text* line = Text::create(number + DebugString[std::size_t(shown)], "", letterSize);
        line->setTextArea({width, lineHeight});
        line->setAlignment(Align::left, AlignVertical::centre);
        line->setAnchorPoint({0, 1});
        line->setPosition(0, lineHeight);
        Panel* item = Panel::create();
        item->setContentSize({width, lineHeight});
        item->addChild(line);
        list->insertCustomItem(item, shown);
        if (followsEnd)
            list->setInnerContainerPosition({list->getInnerContainerPosition().x, 0});
    }
}

void LogLayer::onClick(Ref*, const std::string& name)
{
    if (name == "AlphaAdd") {
        list->setBackgroundOpacity(list->getBackgroundOpacity() - opacityStep);
    } else if (name == "pause") {
        Director::get().pause();
    } else if (name == "resume") {
        Director::get().resume();
    } else if (name == "rollAble") {
        followsEnd = !followsEnd;
    } else if (name == "clear") {
        list->removeAllItems();
        DebugString.clear();
        shown = 0;
    }
}

bool LogBtnLayer::init()
{
    if (!Layer::init())
        return false;
    Text* button = Text::create("SHOW_LOG", "", 32);
    button->setPosition(100, getContentSize().height - 50);
    button->setOpacity(100);
    button->setTouchEnabled(true);
    button->addClickListener([this](Ref* sender) { menuCallBack(sender); });
    addChild(button, 99);
    return true;
}

void LogBtnLayer::menuCallBack(Ref*)
{
    if (open) {
        open->removeFromParent();
        open = nullptr;
        return;
    }
    open = LogLayer::create();
    addChild(open);
}
