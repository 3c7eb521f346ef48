/*
 * Gives layers and scenes the design size when they are made, numbers the scenes, and draws colour
 * layers.
 */
#include "engine/scene/Layer.h"

#include "engine/render/Renderer.h"
#include "engine/scene/Director.h"

namespace engine {

bool Layer::init()
{
    setContentSize(Director::get().getWindowSize());
    return true;
}

ColorLayer* ColorLayer::create(Color color)
{
    auto* layer = make<ColorLayer>();
    layer->setColor(color);
    layer->setOpacity(color.a);
    return layer;
}

void ColorLayer::draw(Renderer& renderer, const Transform& toWorld, float opacity)
{
    if (opacity <= 0)
        return;
    const Size size = getContentSize();
    Color color = getColor();
    // The colour's alpha became the node's opacity in create() and arrives through opacity, so it
    // must not count twice.
    color.a = 255;
    renderer.fill({0, 0, size.width, size.height}, toWorld, color, opacity);
}

bool Scene::init()
{
    static int made = 0;
    serial = ++made;
    setContentSize(Director::get().getWindowSize());
    return true;
}

} // namespace engine
