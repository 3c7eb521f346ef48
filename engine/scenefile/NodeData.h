#pragma once

#include "engine/base/Geometry.h"
#include "engine/render/Font.h"
#include "engine/scenefile/Timeline.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {

// How a node follows its parent's size. Places are those of the design, from which both the
// layout pass and the tracks of a timeline find where the node belongs in the present parent.
struct LayoutRules {
    // The parent's room as designed: the loader knows it, once the parent has its picture.
    Size designParent, designSize;
    Vec2 designPlace;
    bool left = false, right = false, top = false, bottom = false;
    bool centreX = false, centreY = false;
    std::optional<float> percentX, percentY, percentWidth, percentHeight;

    Size sizeIn(Size parent, Size present) const;
    bool resizes() const;
    // Where a place of the design lies now.
    Vec2 placeIn(Size parent, Vec2 anchor, Vec2 place) const;
    void resize(Node* node, Size parent) const;
    void apply(Node* node, Size parent) const;
};

enum class NodeKind {
    node,
    panel,
    button,
    text,
    image,
    sprite,
    field,
    list,
    scroll,
    page,
    bar,
    slider,
    check,
    particle,
    file
};

// One node of a scene file, as it was read.
struct NodeData {
    NodeKind kind = NodeKind::node;
    std::string name, className, source;

    Vec2 place, scale{1, 1};
    std::optional<Vec2> anchor;
    std::optional<Size> size, inner;
    float rotation = 0;
    int z = 0, tag = -1, opacity = 255;
    bool hidden = false;
    std::optional<Color> color;
    // The text id, or any words that code reads.
    std::string extension;
    std::shared_ptr<LayoutRules> rules;

    // Normal, pressed, disabled; track, filled part and knob of a slider
    std::string pictures[3];

    std::string string, placeHolder;
    TextStyle text;
    bool shrink = false;
    std::optional<Color> titleColor;
    std::optional<float> zoom;

    std::optional<bool> touch;
    bool pass = false;
    bool clip = false, bounce = false, fromRight = false;
    int direction = 0; // as in engine::Direction; 0 when the file doesn't say
    float margin = 0;
    std::optional<float> percent;
    int maxLength = 0;
    std::string click, touched, event;

    std::vector<NodeData> children;
};

struct Timeline::Data {
    enum class Property { place, scale, rotation, opacity, color, visible, picture };
    struct Key {
        float frame = 0;
        float values[3] = {0, 0, 0};
        std::string picture;
        // Towards this key; null is linear.
        Easing easing = nullptr;
        // Keeps the former value until this key.
        bool hold = false;
    };
    struct Track {
        // Names from the outside in; empty for the root.
        std::vector<std::string> path;
        Property property = Property::place;
        std::vector<Key> keys;
    };
    struct Animation {
        std::string name;
        int first = 0, last = 0;
    };
    struct Event {
        int frame = 0;
        std::string name;
    };
    std::vector<Track> tracks;
    std::vector<Animation> animations;
    std::vector<Event> events;
    float speed = 1;
    int duration = 0;
};

struct SceneData {
    NodeData root;
    std::vector<std::string> sheets;
    std::shared_ptr<Timeline::Data> timeline;
};

// Null, with the file's name, the line and the reason in `error`, when the text is no scene.
std::shared_ptr<const SceneData> parseScene(const std::string& text, const std::string& fileName,
                                            std::string& error);

// The parsed file, kept for the next time. Null, and logged, when it is missing or broken.
std::shared_ptr<const SceneData> findScene(const std::string& file);

} // namespace engine
