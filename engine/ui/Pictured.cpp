/*
 * Draws the widgets that consist mainly of pictures: an image, a panel, a loading bar, a slider
 * and a check box. The image and the check box keep sprites, which their init() makes, while the
 * others keep frames and hand them to the renderer in draw(). All but the panel take their size
 * from a picture until setContentSize() sets forced, after which the size stays. To follow a
 * picture they therefore call Node's setContentSize(), as their own would force the size.
 */
#include "engine/ui/Widgets.h"

namespace engine {

// Image view

ImageView* ImageView::create(const std::string& picture)
{
    ImageView* made = create();
    made->loadTexture(picture);
    return made;
}

bool ImageView::init()
{
    // The other methods use the sprite without a test, so it has to exist before any of them runs.
    sprite = Sprite::create();
    return Widget::init();
}

void ImageView::loadTexture(const std::string& picture)
{
    this->picture = picture;
    if (!picture.empty())
        sprite->setPicture(picture);
    arrange();
}

void ImageView::setForcedSize(bool forced)
{
    this->forced = forced;
    // The sprite needs its own size back here, since an unforced arrange() reads the frame's size
    // but doesn't resize the sprite.
    if (!forced && sprite->getFrame())
        sprite->setForcedSize(sprite->getFrame()->size);
    arrange();
}

void ImageView::setContentSize(Size size)
{
    forced = true;
    Node::setContentSize(size);
    arrange();
}

void ImageView::arrange()
{
    if (forced)
        sprite->setForcedSize(getContentSize());
    else if (sprite->getFrame())
        Node::setContentSize(sprite->getFrame()->size);
    const Size size = getContentSize();
    sprite->setPosition(size.width / 2, size.height / 2);
}

void ImageView::setColor(Color color)
{
    // Node keeps the colour for getColor(), while the sprite is what gets drawn with it.
    Node::setColor(color);
    sprite->setColor(color);
}

void ImageView::draw(Renderer& renderer, const Transform& toWorld, float opacity)
{
    sprite->visit(renderer, toWorld, opacity);
}

void ImageView::copyTo(Widget& copy) const
{
    Widget::copyTo(copy);
    auto& image = static_cast<ImageView&>(copy);
    image.picture = picture;
    if (SpriteFrame* frame = sprite->getFrame())
        image.sprite->setFrame(frame);
    image.forced = forced;
    // Comes last, as it reads both the frame and forced.
    image.arrange();
}

// Panel

bool Panel::init()
{
    return true;
}

void Panel::setBackgroundColor(Color color)
{
    background = color;
}

void Panel::setBackgroundPicture(const std::string& picture)
{
    // An empty name takes the picture away, and draw() then leaves it out.
    frame = picture.empty() ? nullptr : Pictures::get().find(picture);
}

void Panel::visit(Renderer& renderer, const Transform& parentToWorld, float parentOpacity)
{
    if (!clipping || !isVisible()) {
        Widget::visit(renderer, parentToWorld, parentOpacity);
        return;
    }
    // The box is in the parent's space, so it goes through parentToWorld and not through the
    // panel's own transform. The clip stands around the whole visit, and each push needs its pop,
    // or what is drawn later would be cut too.
    renderer.pushClip(parentToWorld.cover(getBoundingBox()));
    Widget::visit(renderer, parentToWorld, parentOpacity);
    renderer.popClip();
}

void Panel::draw(Renderer& renderer, const Transform& toWorld, float opacity)
{
    const Size size = getContentSize();
    // An alpha of 0 stands for no background.
    if (background.a)
        renderer.fill({0, 0, size.width, size.height}, toWorld, background, opacity);
    if (frame)
        renderer.sliced(*frame, size, toWorld, {}, opacity);
}

void Panel::copyTo(Widget& copy) const
{
    Widget::copyTo(copy);
    auto& panel = static_cast<Panel&>(copy);
    panel.background = background;
    panel.frame = frame;
    panel.clipping = clipping;
}

// The part of a picture that a bar shows: slices keep its round ends, others are cut.
namespace {
void drawShare(Renderer& renderer, const SpriteFrame& frame, Size size, float share, bool fromRight,
               const Transform& toWorld, Color tint, float opacity)
{
    if (share <= 0)
        return;
    const float ends = frame.slices[0] + frame.slices[1];
    // From the right, a share of 0.3 starts at 0.7 of the width, which is 140 in a bar of 200.
    const float start = fromRight ? 1 - share : 0;
    // With slices the bar is never narrower than both ends together: at a width of 200 and ends of
    // 30, a share of 0.05 is drawn 30 wide and not 10. Without slices a full bar is drawn whole,
    // and a lesser one shows just that part of the picture, unsqueezed.
    if (ends > 0 || share >= 1)
        renderer.sliced(frame, {std::max(size.width * share, ends), size.height},
                        toWorld * Transform{1, 0, 0, 1, size.width * start, 0}, tint, opacity);
    else
        renderer.part(frame, {start, 0, share, 1}, size, toWorld, tint, opacity);
}
} // namespace

// Loading bar

LoadingBar* LoadingBar::create(const std::string& picture)
{
    auto* made = make<LoadingBar>();
    if (!picture.empty())
        made->loadTexture(picture);
    return made;
}

void LoadingBar::loadTexture(const std::string& picture)
{
    frame = picture.empty() ? nullptr : Pictures::get().find(picture);
    if (frame && !forced)
        Node::setContentSize(frame->size);
}

void LoadingBar::setPercent(float percent)
{
    // NaN is sorted out first, because its comparisons are all false and clamp would pass it on.
    this->percent = std::isnan(percent) ? 0 : std::clamp(percent, 0.0f, 100.0f);
}

void LoadingBar::setFromRight(bool fromRight)
{
    this->fromRight = fromRight;
}

void LoadingBar::setContentSize(Size size)
{
    forced = true;
    Node::setContentSize(size);
}

void LoadingBar::draw(Renderer& renderer, const Transform& toWorld, float opacity)
{
    if (frame)
        drawShare(renderer, *frame, getContentSize(), percent / 100, fromRight, toWorld, getColor(),
                  opacity);
}

void LoadingBar::copyTo(Widget& copy) const
{
    Widget::copyTo(copy);
    auto& bar = static_cast<LoadingBar&>(copy);
    // The frame is handed over as it is, so the bar needn't remember the picture's name.
    bar.frame = frame;
    bar.percent = percent;
    bar.fromRight = fromRight;
    bar.forced = forced;
}

// Slider

bool Slider::init()
{
    setTouchEnabled(true);
    return Widget::init();
}

void Slider::loadTextures(const std::string& track, const std::string& filled,
                          const std::string& knob)
{
    // The order is fixed: draw() takes 0 as the track, 1 as the filled part and 2 as the knob. An
    // empty name removes that layer.
    const std::string* names[] = {&track, &filled, &knob};
    for (int i = 0; i < 3; ++i)
        frames[i] = names[i]->empty() ? nullptr : Pictures::get().find(*names[i]);
    // The track alone decides the natural size; a larger knob doesn't widen it.
    if (frames[0] && !forced)
        Node::setContentSize(frames[0]->size);
}

void Slider::setPercent(float percent)
{
    this->percent = std::isnan(percent) ? 0 : std::clamp(percent, 0.0f, 100.0f);
}

void Slider::setContentSize(Size size)
{
    forced = true;
    Node::setContentSize(size);
}

void Slider::follow(const Touch& touch)
{
    const float width = getContentSize().width;
    // Without a width there is no share to work out, and the division below would fail.
    if (width <= 0)
        return;
    const float before = percent;
    // At a width of 200, a touch at 50 gives 25. Beyond the ends the value is clamped, so dragging
    // further out changes nothing and sends no event.
    setPercent(convertToNodeSpace(touch.location).x / width * 100);
    if (percent != before)
        sendEvent(0);
}

bool Slider::onTouchBegan(const Touch& touch)
{
    // An event handler may drop the last other reference to the slider; this one keeps it alive
    // until the method is done.
    const Ptr<Slider> alive(this);
    const bool claimed = Widget::onTouchBegan(touch);
    // Follows at once, so a press on the track brings the knob there without a drag.
    follow(touch);
    return claimed;
}

void Slider::onTouchMoved(const Touch& touch)
{
    const Ptr<Slider> alive(this);
    Widget::onTouchMoved(touch);
    // Asked after the base call, so that a slider switched off during it no longer moves.
    if (isEnabled())
        follow(touch);
}

void Slider::draw(Renderer& renderer, const Transform& toWorld, float opacity)
{
    const Size size = getContentSize();
    if (frames[0])
        renderer.sliced(*frames[0], size, toWorld, getColor(), opacity);
    if (frames[1])
        drawShare(renderer, *frames[1], size, percent / 100, false, toWorld, getColor(), opacity);
    if (!frames[2])
        return;
    const Size knob = frames[2]->size;
    // Centres the knob on the value: at 25% of 200, a knob of 20 starts at 40. At 0 and 100 half
    // of it stands out over the end.
    const Transform place{
        1, 0, 0, 1, size.width * percent / 100 - knob.width / 2, (size.height - knob.height) / 2};
    renderer.picture(*frames[2], toWorld * place, getColor(), opacity);
}

void Slider::copyTo(Widget& copy) const
{
    Widget::copyTo(copy);
    auto& slider = static_cast<Slider&>(copy);
    std::copy(std::begin(frames), std::end(frames), slider.frames);
    slider.percent = percent;
    slider.forced = forced;
}

// Check box

CheckBox* CheckBox::create(const std::string& box, const std::string& tick)
{
    CheckBox* made = create();
    made->loadTextures(box, tick);
    return made;
}

bool CheckBox::init()
{
    // loadTextures(), arrange() and draw() use both sprites without a test, so they are made here,
    // even if no picture follows.
    box = Sprite::create();
    tick = Sprite::create();
    setTouchEnabled(true);
    return Widget::init();
}

void CheckBox::loadTextures(const std::string& box, const std::string& tick)
{
    if (!box.empty())
        this->box->setPicture(box);
    if (!tick.empty())
        this->tick->setPicture(tick);
    arrange();
}

void CheckBox::setSelected(bool selected)
{
    this->selected = selected;
}

void CheckBox::setContentSize(Size size)
{
    forced = true;
    Node::setContentSize(size);
    arrange();
}

// A forced size stretches the box alone; the tick keeps its own size and is just centred.
void CheckBox::arrange()
{
    if (forced)
        box->setForcedSize(getContentSize());
    else
        Node::setContentSize(box->getContentSize());
    const Size size = getContentSize();
    box->setPosition(size.width / 2, size.height / 2);
    tick->setPosition(size.width / 2, size.height / 2);
}

void CheckBox::onTouchEnded(const Touch& touch)
{
    // Keeps the box alive through the event, as the base call below still needs it.
    const Ptr<CheckBox> alive(this);
    // Highlighted as long as the finger would click.
    if (isHighlighted() && hit(touch.location)) {
        // Turned before the event, so that the handler reads the new state; 0 reports a tick set,
        // 1 a tick taken away.
        selected = !selected;
        sendEvent(selected ? 0 : 1);
    }
    // Comes after the test above, which needs the highlight as it was before the base class ends
    // the touch.
    Widget::onTouchEnded(touch);
}

void CheckBox::draw(Renderer& renderer, const Transform& toWorld, float opacity)
{
    box->visit(renderer, toWorld, opacity);
    if (selected)
        tick->visit(renderer, toWorld, opacity);
}

void CheckBox::copyTo(Widget& copy) const
{
    Widget::copyTo(copy);
    auto& other = static_cast<CheckBox&>(copy);
    other.box->setFrame(box->getFrame());
    other.tick->setFrame(tick->getFrame());
    other.selected = selected;
    other.forced = forced;
    // Needs the frames and forced in place, since it sizes the box by them.
    other.arrange();
}

} // namespace engine
