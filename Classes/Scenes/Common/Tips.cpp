#include "Classes/Scenes/Common/Tips.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {
constexpr int closedFrame = 101;
}

LoadEffect* Tips::getTipsNode()
{
    if (!bubble)
        setBubble(LoadEffect::createAnimate("ANM_Tips_" + std::to_string(kind) + ".csb"));
    return bubble.get();
}

LoadEffect* TipsAuto::getTipsNode()
{
    if (!bubble)
        setBubble(LoadEffect::createAnimate("ANM_Tips_auto.csb"));
    return bubble.get();
}

void Tips::setBubble(LoadEffect* made)
{
    bubble = made;
    if (made)
        addChild(made);
}

void Tips::initNode(int kind, bool startClosed, float delay)
{
    SoundControl::sharedCenter().myPlayEffect("Tips");
    if (bubble)
        bubble->removeFromParent();
    bubble = nullptr;
    this->kind = kind;
    initNode_tips(startClosed, delay);
}

void Tips::initNode_tips(bool startClosed, float delay)
{
    LoadEffect* shown = getTipsNode();
    if (!shown)
        return;
    if (!startClosed) {
        shown->playThenLoop("ON", "Open");
        return;
    }
    shown->stopAt(closedFrame);
    runAction(sequence({engine::delay(delay), call([this] { delayOpen(); })}));
}

void Tips::delayOpen()
{
    if (bubble)
        bubble->playThenLoop("ON", "Open");
}

void Tips::setWords(const std::string& words)
{
    LoadEffect* shown = getTipsNode();
    if (!shown)
        return;
    auto* text = nodeNamed<Text>(shown, "TipsText");
    localizeText(text, words);
    // The bubbles' line is thinner than titles.
    if (text->getFontName() == "ResourcesV300/font/BUILT TITLING SB.TTF")
        text->setFontName("ResourcesV300/font/built titling rg.ttf");
}

void Tips::closeAfter(float seconds)
{
    runAction(sequence({delay(seconds), call([this] { close(); })}));
}

void Tips::setTips(int kind, int textId, float delay, float seconds)
{
    initNode(kind, true, delay);
    setWords(getStringWithId(textId));
    closeAfter(seconds);
}

void Tips::setTips(int kind, int textId, bool startClosed)
{
    setTips(kind, getStringWithId(textId), startClosed);
}

void Tips::setTips(int kind, const std::string& words, bool startClosed)
{
    initNode(kind, startClosed);
    setWords(words);
}

void Tips::setTipsWithAutoClose(int kind, int textId, float seconds, bool startClosed)
{
    setTipsWithAutoClose(kind, getStringWithId(textId), seconds, startClosed);
}

void Tips::setTipsWithAutoClose(int kind, const std::string& words, float seconds, bool startClosed)
{
    setTips(kind, words, startClosed);
    // A pending opening goes, too.
    stopAllActions();
    closeAfter(seconds);
}

void Tips::open()
{
    LoadEffect* shown = getTipsNode();
    if (!shown || shown->getCurAnimation() == "Open" || shown->getCurAnimation() == "ON")
        return;
    SoundControl::sharedCenter().myPlayEffect("Tips");
    shown->playThenLoop("ON", "Open");
    stopAllActions();
    closeAfter(3);
}

void Tips::close()
{
    if (LoadEffect* shown = getTipsNode())
        shown->play("OFF");
}

void Tips::closeInstantly()
{
    if (!bubble)
        return;
    stopAllActions();
    bubble->stopAt(closedFrame);
}

void Tips::closeAndDelete()
{
    stopAllActions();
    LoadEffect* shown = getTipsNode();
    if (!shown) {
        removeFromParent();
        return;
    }
    shown->play("OFF");
    shown->deleteInEnd(false);
    shown->setEndCallBack([this] { removeFromParent(); });
}
