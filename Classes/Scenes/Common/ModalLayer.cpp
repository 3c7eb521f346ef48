#include "Classes/Scenes/Common/ModalLayer.h"

#include "Classes/Scenes/Common/Screen.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Director.h"

#include <numbers>

using namespace engine;

bool ModalLayer::init(Color color)
{
    setColor(color);
    setOpacity(color.a);
    return ColorLayer::init();
}

void ModalLayer::onEnter()
{
    ColorLayer::onEnter();
    if (listener)
        return;
    listener = std::make_shared<TouchListener>();
    listener->swallow = true;
    listener->began = [this](const Touch& touch) { return onTouchBegan(touch); };
    Director::get().input().add(this, listener);
}

void ModalLayer::onExit()
{
    ColorLayer::onExit();
    Director::get().input().remove(listener.get());
    listener.reset();
}

bool MaskLayer::init()
{
    if (!ModalLayer::init({0, 0, 0, 0}))
        return false;
    stencil = DrawNode::create();
    stencil->setLineWidth(2);
    ClippingNode* clip = ClippingNode::create(stencil);
    clip->setInverted(true);
    clip->setAlphaThreshold(0);
    addChild(clip, 1);
    veil = ColorLayer::create({0, 0, 0, 190});
    clip->addChild(veil);
    return true;
}

void MaskLayer::drawCircle(float radius, Vec2 centre)
{
    this->radius = radius;
    this->centre = centre;
    std::vector<Vec2> corners;
    constexpr int count = 1000;
    for (int i = 0; i < count; ++i) {
        const float angle = float(i) * 2 * std::numbers::pi_v<float> / count;
        corners.push_back(centre + Vec2{std::cos(angle), std::sin(angle)} * radius);
    }
    stencil->clear();
    stencil->polygon(corners, {});
}

void MaskLayer::drawRectangle(Size size, Vec2 centre)
{
    const Vec2 half{size.width / 2, size.height / 2};
    stencil->clear();
    stencil->polygon({centre - half, centre + Vec2{half.x, -half.y}, centre + half,
                      centre + Vec2{-half.x, half.y}},
                     {});
}

void MaskLayer::setVisible(bool visible)
{
    if (veil)
        veil->setVisible(visible);
}

bool MaskLayer::onTouchBegan(const Touch& touch)
{
    return !veil->isVisible() || (touch.location - centre).length() >= radius;
}

bool Waiting::init(bool)
{
    Layer::init();
    const char* const file = "ANIMATIONS/ANIMATION/Loading_Spinner.csb";
    initRootNode(file, true);
    playTimeline(m_rootNode, file, "on", true);
    setPosition(m_screenSize.width / 2, m_screenSize.height / 2);
    return true;
}
