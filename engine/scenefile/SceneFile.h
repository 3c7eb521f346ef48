#pragma once

#include "engine/scene/Node.h"

#include <functional>
#include <string>

namespace engine {

// What a scene file says of one node; readers pass it on to applyProperties().
struct NodeData;

// Makes the node of a custom class. Derive from it, and override the creation.
class NodeReader {
public:
    virtual ~NodeReader() = default;
    // Name, tag, place, size, anchor, scale, rotation, visible, colour, opacity, z order, user
    // data.
    virtual void setPropsWithFlatBuffers(Node* node, const NodeData* data);
    // Null: the entry gets no node, and loading goes on.
    virtual Node* createNodeWithFlatBuffers(const NodeData* data) = 0;
};

// Under the class name followed by "Reader". Registering again replaces the entry.
void registerNodeReader(const std::string& name, std::function<NodeReader*()> factory);

// The tree of a scene file, autoreleased. Null, with a line in the log that names the file, line
// and reason, when it is missing or broken. Parsed files are kept, so that a second load is quick.
Node* loadScene(const std::string& file, CallbackHandler* handler = nullptr);

// The files changed on disk: the next load reads them again.
void forgetScenes();

// Checks a file without building it; the reason it is refused, or "".
std::string checkScene(const std::string& text, const std::string& fileName);

// Applies the file's rules (edges, percent, stretch) to a subtree for its present size. Works
// before the root is in a scene.
void doLayout(Node* root);

// Rules of one node, changeable by code; they apply at once.
class LayoutComponent {
public:
    explicit LayoutComponent(Node* node) : node(node) {}
    // Keeps the vertical place whatever the parent's height does
    void setVerticalFixed();
    void setHorizontalCentred();

private:
    Node* node;
};

} // namespace engine
