#include "Classes/Developer/Data/DebugLayer_Effects.h"

#include "Classes/Developer/Data/EffectAnimation.h"
#include "Classes/Developer/Versus/NetVersusPopUpLayer.h"

using namespace engine;

bool DebugLayer_Effects::init()
{
    if (!open("DebugLayer_Effects.csb"))
        return false;
    Node* list = nodeNamed(getRootNode(), "rows");
    DeveloperRow(list, "Panel_file", "Scene file")
        .addField("TextField_file", "", 560)
        ->setString("VFX/VFX/VFX_Hits.csb");
    DeveloperRow(list, "Panel_first", "From frame").addField("TextField_first");
    DeveloperRow(list, "Panel_last", "To frame").addField("TextField_last", "end");
    DeveloperRow speed(list, "Panel_speed", "Speed in %");
    speed.addField("TextField_speed", "100");
    speed.addButton("Button_play", "Play", [this] { play(false); });
    speed.addButton("Button_loop", "Loop", [this] { play(true); });
    return true;
}

void DebugLayer_Effects::play(bool loop)
{
    if (effect)
        effect->removeSelf();
    const std::string& file = getField("Panel_file")->getString();
    effect = EffectAnimation::create(file);
    if (!effect) {
        NetVersusPopUpLayer::tell("Effects", "There is no scene file \"" + file + "\".");
        return;
    }
    nodeNamed(getRootNode(), "stage")->addChild(effect);
    const int last = getNumber("Panel_last"), percent = getNumber("Panel_speed");
    const float speed = percent > 0 ? float(percent) / 100 : 1;
    if (last > 0)
        effect->playFromTo(getNumber("Panel_first"), last, speed, loop);
    else
        effect->playAnimation(loop, speed);
}
