#pragma once

#include "engine/render/Font.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Node.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {

using TouchCallback = std::function<void(Ref*, TouchPhase)>;
using ClickCallback = std::function<void(Ref*)>;
using EventCallback = std::function<void(Ref*, int)>;

// A copy of any node with its children; widgets come without their listeners.
Node* cloneNode(const Node& node);

// A node that fingers meet. A click is a touch that began and ended inside it. It takes what it
// meets from those below, unless told otherwise. A later listener of one type replaces the earlier
// one.
class Widget : public Node {
public:
    static Widget* create() { return make<Widget>(); }
    bool init() override;

    // A disabled widget is met by no finger, and looks disabled.
    void setEnabled(bool enabled);
    bool isEnabled() const { return enabled; }
    // Looks enabled or disabled, whatever it does
    virtual void setBright(bool bright) { this->bright = bright; }
    void setTouchEnabled(bool enabled);
    bool isTouchEnabled() const { return touchEnabled; }
    void setSwallowTouches(bool swallow);
    bool isHighlighted() const { return highlighted; }

    void addClickListener(ClickCallback clicked) { onClick = std::move(clicked); }
    void addTouchListener(TouchCallback touched) { onTouch = std::move(touched); }
    void addEventListener(EventCallback event) { onEvent = std::move(event); }

    // With its children, pictures, texts and sizes, but without listeners.
    virtual Widget* clone() const;

    // The touch itself; tutorials call began without a finger.
    virtual bool onTouchBegan(const Touch& touch);
    virtual void onTouchMoved(const Touch& touch);
    virtual void onTouchEnded(const Touch& touch);
    virtual void onTouchCancelled(const Touch& touch);
    void onEnter() override;
    void onExit() override;
    void cleanup() override;

protected:
    virtual void setHighlighted(bool highlighted) { this->highlighted = highlighted; }
    // A finger came down beside this widget.
    virtual void onTouchedElsewhere() {}
    virtual Widget* createClone() const { return Widget::create(); }
    virtual void copyTo(Widget& copy) const;
    virtual void copyChildrenTo(Widget& copy) const;
    void sendEvent(int event);

    ClickCallback onClick;
    TouchCallback onTouch;
    EventCallback onEvent;
    bool enabled = true, bright = true, touchEnabled = false, swallow = true, highlighted = false;
    TouchHandle touchListener;

private:
    void listen();
    void tell(TouchPhase phase);
    void dropFinger();
    void finishTouch(const Touch& touch, bool cancelled);
    // The finger that it follows, and how many of its own handlers are running.
    int finger = 0, handling = 0;
    bool held = false;
    // The view around it that is dragged from here.
    Weak<class ScrollView> dragged;
};

class Text : public Widget {
public:
    static Text* create() { return make<Text>(); }
    static Text* create(const std::string& text, const std::string& font, float size);

    void setString(const std::string& utf8);
    const std::string& getString() const { return string; }
    // Everything at once.
    void set(const std::string& utf8, const TextStyle& style, bool shrink);
    void setFontName(const std::string& font);
    const std::string& getFontName() const { return style.font; }
    void setFontSize(float size);
    float getFontSize() const { return style.size; }
    // Another alphabet wants its own font and size. The design stays known, so that the next
    // language starts from there.
    void setLanguageFont(const std::string& font, float size);
    const std::string& getDesignFont() const { return designFont; }
    float getDesignSize() const { return designSize; }
    void setTextColor(Color color) { textColor = color; }
    void setLetterColor(std::size_t index, Color color);
    // They stay when the words change.
    void clearLetterColors() { letterColors.clear(); }
    void setAlignment(Align align, AlignVertical vertical = AlignVertical::centre);
    // 0 is free. The text shrinks to fit when `shrink` is set (scene files do so for labels).
    void setTextArea(Size area);
    Size getTextArea() const { return style.area; }
    void setContentSize(Size area) override { setTextArea(area); }
    void enableOutline(Color color, float width);
    void enableShadow(Color color, Vec2 offset);
    void disableEffects();
    // What the text itself takes
    Size getRenderedSize() const;
    // Behind the last letter, on its base line
    Vec2 getTextEnd() const { return layout.getEnd(); }

    void draw(Renderer& renderer, const Transform& toWorld, float opacity) override;

protected:
    Widget* createClone() const override { return Text::create(); }
    void copyTo(Widget& copy) const override;

private:
    void arrange();
    std::string string, designFont;
    float designSize = TextStyle().size;
    TextStyle style;
    Color textColor;
    bool shrink = false;
    std::vector<std::pair<std::size_t, Color>> letterColors;
    TextLayout layout;
};

// A picture; with a forced size it stretches, its slices kept.
class ImageView : public Widget {
public:
    static ImageView* create() { return make<ImageView>(); }
    static ImageView* create(const std::string& picture);
    bool init() override;
    void loadTexture(const std::string& picture);
    // Off: the size follows the picture.
    void setForcedSize(bool forced);
    void setContentSize(Size size) override;
    void setColor(Color color) override;
    void setFlippedX(bool flipped) { sprite->setFlippedX(flipped); }
    const std::string& getPicture() const { return picture; }
    void draw(Renderer& renderer, const Transform& toWorld, float opacity) override;

protected:
    Widget* createClone() const override { return ImageView::create(); }
    void copyTo(Widget& copy) const override;

private:
    void arrange();
    Ptr<Sprite> sprite;
    std::string picture;
    bool forced = false;
};

// Pictures for normal, pressed and disabled (the pressed one and the disabled one may be missing),
// a title, and a zoom while pressed that always returns to the scale the button had.
class Button : public Widget {
public:
    static Button* create() { return make<Button>(); }
    static Button* create(const std::string& normal, const std::string& pressed = "",
                          const std::string& disabled = "");
    bool init() override;
    void loadTextures(const std::string& normal, const std::string& pressed = "",
                      const std::string& disabled = "");
    void loadTextureNormal(const std::string& picture);
    void loadTexturePressed(const std::string& picture);
    // Stretches the pictures to this size.
    void setContentSize(Size size) override;
    void setForcedSize(bool forced);

    void setTitleText(const std::string& text);
    const std::string& getTitleText() const;
    void setTitleFontName(const std::string& font);
    void setTitleColor(Color color);
    Text* getTitle();

    void setPressedZoom(float step) { zoom = step; }
    // These draw the pictures; they are no children.
    Sprite* getRendererNormal() { return renderer(0); }
    void visit(Renderer& renderer, const Transform& parentToWorld, float parentOpacity) override;
    void draw(Renderer& renderer, const Transform& toWorld, float opacity) override;

protected:
    Widget* createClone() const override { return Button::create(); }
    void copyTo(Widget& copy) const override;

private:
    Sprite* renderer(int which);
    void load(int which, const std::string& picture);
    void arrange();
    Ptr<Sprite> sprites[3];
    std::string pictures[3];
    Ptr<Text> title;
    float zoom = 0.05f, grown = 0;
    bool forced = false;
};

class LoadingBar : public Widget {
public:
    static LoadingBar* create(const std::string& picture = "");
    void loadTexture(const std::string& picture);
    // Clamped to 0 to 100; "not a number" counts as 0.
    void setPercent(float percent);
    float getPercent() const { return percent; }
    // Fills from the right instead of the left.
    void setFromRight(bool fromRight);
    void setContentSize(Size size) override;
    void draw(Renderer& renderer, const Transform& toWorld, float opacity) override;

protected:
    Widget* createClone() const override { return LoadingBar::create(); }
    void copyTo(Widget& copy) const override;

private:
    Ptr<SpriteFrame> frame;
    float percent = 100;
    bool fromRight = false, forced = false;
};

// A panel: a place with an optional colour, that may clip its children.
class Panel : public Widget {
public:
    static Panel* create() { return make<Panel>(); }
    bool init() override;
    void setBackgroundColor(Color color);
    // Wraps within 0 to 255.
    void setBackgroundOpacity(int opacity) { background.a = std::uint8_t(opacity); }
    int getBackgroundOpacity() const { return background.a; }
    void setBackgroundPicture(const std::string& picture);
    void setClipping(bool clip) { clipping = clip; }
    bool clipsTouches() const override { return clipping; }
    void visit(Renderer& renderer, const Transform& parentToWorld, float parentOpacity) override;
    void draw(Renderer& renderer, const Transform& toWorld, float opacity) override;

protected:
    Widget* createClone() const override { return Panel::create(); }
    void copyTo(Widget& copy) const override;
    Color background{0, 0, 0, 0};
    Ptr<SpriteFrame> frame;
    bool clipping = false;
};

class Slider : public Widget {
public:
    static Slider* create() { return make<Slider>(); }
    bool init() override;
    void loadTextures(const std::string& track, const std::string& filled, const std::string& knob);
    // The event (0) comes for changes by the player only.
    void setPercent(float percent);
    float getPercent() const { return percent; }
    void setContentSize(Size size) override;
    bool onTouchBegan(const Touch& touch) override;
    void onTouchMoved(const Touch& touch) override;
    void draw(Renderer& renderer, const Transform& toWorld, float opacity) override;

protected:
    Widget* createClone() const override { return Slider::create(); }
    void copyTo(Widget& copy) const override;

private:
    void follow(const Touch& touch);
    Ptr<SpriteFrame> frames[3];
    float percent = 0;
    bool forced = false;
};

// Events: 0 selected, 1 unselected
class CheckBox : public Widget {
public:
    static CheckBox* create() { return make<CheckBox>(); }
    static CheckBox* create(const std::string& box, const std::string& tick);
    bool init() override;
    void loadTextures(const std::string& box, const std::string& tick);
    void setSelected(bool selected);
    bool isSelected() const { return selected; }
    void setContentSize(Size size) override;
    void onTouchEnded(const Touch& touch) override;
    void draw(Renderer& renderer, const Transform& toWorld, float opacity) override;

protected:
    Widget* createClone() const override { return CheckBox::create(); }
    void copyTo(Widget& copy) const override;

private:
    void arrange();
    Ptr<Sprite> box, tick;
    bool selected = false, forced = false;
};

// What the player writes: in one line, or in more where the field is high enough. Of a text that is
// too long the end shows. Events, after the text has changed: 0 the keyboard opened, 1 it
// closed, 2 text inserted, 3 deleted.
class TextField : public Widget, public Input::TextTarget {
public:
    static TextField* create() { return make<TextField>(); }
    bool init() override;
    ~TextField() override;
    void setString(const std::string& utf8);
    const std::string& getString() const { return string; }
    void setPlaceHolder(const std::string& text);
    const std::string& getPlaceHolder() const { return placeHolder; }
    // In characters; 0 is free.
    void setMaxLength(int characters) { maxLength = characters; }
    void setFontName(const std::string& font);
    void setFontSize(float size);
    void setLanguageFont(const std::string& font, float size);
    void setTextColor(Color color);
    void setAlignment(Align align);
    void setContentSize(Size size) override;
    void openKeyboard();
    void closeKeyboard();
    void insertText(const char* utf8) override;
    void deleteBackward() override;
    void onTouchEnded(const Touch& touch) override;
    void onExit() override;
    Text* getLabel() const { return label.get(); }
    void draw(Renderer& renderer, const Transform& toWorld, float opacity) override;

protected:
    void onTouchedElsewhere() override { closeKeyboard(); }
    Widget* createClone() const override { return TextField::create(); }
    void copyTo(Widget& copy) const override;

private:
    void showString();
    void arrange();
    bool hasKeyboard() const;
    std::string string, placeHolder;
    Ptr<Text> label;
    Color textColor;
    Align align = Align::left;
    int maxLength = 0;
    bool overflows = false;
};

} // namespace engine
