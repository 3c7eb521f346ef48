/*
 * Builds the node tree of a scene file. findScene() parses a file once and keeps the result;
 * buildFile() takes that result and has build() make the root, which then makes its children
 * through addChildren(), and so on down. A line that names another file leads back into
 * buildFile(), with a shared counter limiting the depth. A node comes either from the reader
 * registered for its class or from createPlain(), then gets the properties of its kind, its
 * children and its callbacks, in that order. The parsed data outlives the build, and its layout
 * rules are shared with the nodes made from it.
 */
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/scenefile/NodeData.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/ui/Scrolling.h"

#include <unordered_map>

namespace engine {
namespace {

// Made on first use, so that a reader may be registered by a static initialiser in another source
// file, before main() runs.
std::unordered_map<std::string, std::function<NodeReader*()>>& readers()
{
    static std::unordered_map<std::string, std::function<NodeReader*()>> all;
    return all;
}

// Keyed by full path, so two names that lead to one file share an entry. An entry may be null
// after a failed parse.
std::unordered_map<std::string, std::shared_ptr<const SceneData>>& parsedFiles()
{
    static std::unordered_map<std::string, std::shared_ptr<const SceneData>> all;
    return all;
}

// A file that holds itself would never end.
int filesOpen = 0;
// Sixteen files may be open inside each other; the seventeenth is refused by buildFile().
constexpr int mostFilesOpen = 16;

// `className` makes the file's root one of that class.
Node* buildFile(const std::string& file, CallbackHandler* handler,
                const std::string& className = "");
Node* build(const NodeData& data, CallbackHandler* handler, const std::string& className);

// Null for no name, and for an unknown one.
NodeReader* findReader(const std::string& className)
{
    if (className.empty())
        return nullptr;
    // The class "Shop" is looked up as "ShopReader". The factory runs at each lookup that
    // succeeds, and nothing here deletes what it returns. For an unknown class build() goes on
    // with the plain node of the line's kind.
    const auto found = readers().find(className + "Reader");
    if (found != readers().end())
        return found->second();
    logMissing("node class", className);
    return nullptr;
}

// Kinds that hold other nodes stand on their lower left corner, the rest on their middle. It
// matters only where the file gives no anchor.
Vec2 usualAnchor(NodeKind kind)
{
    switch (kind) {
    case NodeKind::node:
    case NodeKind::panel:
    case NodeKind::list:
    case NodeKind::scroll:
    case NodeKind::page:
    case NodeKind::file:
        return {0, 0};
    default:
        return {0.5f, 0.5f};
    }
}

// Called by build() for nodes made without a reader, and by readers through
// setPropsWithFlatBuffers(). Most values are set only where they differ from the default, so that
// what the node already has survives. Name, position and layout rules are always taken from this
// line, even for a nested file, whose root loses its own.
void applyCommon(Node* node, const NodeData& data)
{
    node->setCascadeOpacity(true);
    node->setName(data.name);
    if (data.tag != -1)
        node->setTag(data.tag);
    if (!data.extension.empty())
        node->setExtensionText(data.extension);
    // A nested file keeps what it says itself, unless the outer one says otherwise.
    const bool nested = data.kind == NodeKind::file;
    if (data.anchor || !nested)
        node->setAnchorPoint(data.anchor.value_or(usualAnchor(data.kind)));
    if (data.size)
        node->setContentSize(*data.size);
    node->setPosition(data.place);
    if (!nested || data.scale != Vec2{1, 1})
        node->setScale(data.scale.x, data.scale.y);
    if (data.rotation != 0)
        node->setRotation(data.rotation);
    if (data.hidden)
        node->setVisible(false);
    if (data.opacity != 255)
        node->setOpacity(data.opacity);
    if (data.color)
        node->setColor(*data.color);
    if (data.z)
        node->setLocalZOrder(data.z);
    node->layoutRules = data.rules;
}

Node* createPlain(const NodeData& data, CallbackHandler* handler)
{
    switch (data.kind) {
    case NodeKind::panel:
        return Panel::create();
    case NodeKind::button:
        return Button::create();
    case NodeKind::text:
        return Text::create();
    case NodeKind::image:
        return ImageView::create();
    case NodeKind::sprite:
        return Sprite::create();
    case NodeKind::field:
        return TextField::create();
    case NodeKind::list:
        return ListView::create();
    case NodeKind::scroll:
        return ScrollView::create();
    case NodeKind::page:
        return PageView::create();
    case NodeKind::bar:
        return LoadingBar::create();
    case NodeKind::slider:
        return Slider::create();
    case NodeKind::check:
        return CheckBox::create();
    case NodeKind::file: {
        // A missing file leaves its place, and what its class does there.
        if (!findScene(data.source)) {
            NodeReader* reader = findReader(data.className);
            return reader ? reader->createNodeWithFlatBuffers(&data) : Node::create();
        }
        // The class on the outer line is handed down and replaces the one that the nested file
        // names for its root. The result is null when too many files are open, and the entry then
        // gets no node.
        Node* nested = buildFile(data.source, handler, data.className);
        if (nested)
            nested->nestedFile = true;
        return nested;
    }
    case NodeKind::node:
    case NodeKind::particle:
        break;
    }
    return Node::create();
}

void applyWidget(Widget* widget, const NodeData& data)
{
    // A click or touch name turns touches on by itself, but an explicit setting in the file wins,
    // even when it is false. With neither, the widget keeps its own default.
    const bool listens = !data.click.empty() || !data.touched.empty();
    if (data.touch || listens)
        widget->setTouchEnabled(data.touch.value_or(true));
    if (data.pass)
        widget->setSwallowTouches(false);
}

// Serves plain panels and the scrolling views derived from them. Clipping is only ever switched on
// here, and a direction of 0 leaves the view's own.
void applyPanel(Panel* panel, const NodeData& data)
{
    if (data.color)
        panel->setBackgroundColor(*data.color);
    if (!data.pictures[0].empty())
        panel->setBackgroundPicture(data.pictures[0]);
    if (data.clip)
        panel->setClipping(true);
    auto* scroll = dynamic_cast<ScrollView*>(panel);
    if (!scroll)
        return;
    if (data.direction)
        scroll->setDirection(Direction(data.direction));
    scroll->setBounce(data.bounce);
    if (data.inner) {
        // The jump depends on the inner size, so it comes second. Without an inner size in the
        // file, addChildren() measures the children later and jumps then.
        scroll->setInnerContainerSize(*data.inner);
        scroll->jumpToTop();
    }
    if (auto* list = dynamic_cast<ListView*>(panel))
        list->setItemsMargin(data.margin);
}

void applyButton(Button* button, const NodeData& data)
{
    button->loadTextures(data.pictures[0], data.pictures[1], data.pictures[2]);
    // applyCommon() may have set this size already; setting it again after the pictures gives the
    // file's size the last word. The other kinds with pictures do the same.
    if (data.size)
        button->setContentSize(*data.size);
    if (data.zoom)
        button->setPressedZoom(*data.zoom);
    // A font without words still sets up the title, so that code can fill it in later in the
    // file's style. With neither, the title and its colour are left alone.
    if (data.string.empty() && data.text.font.empty())
        return;
    button->getTitle()->set(data.string, data.text, data.shrink);
    if (data.titleColor)
        button->setTitleColor(*data.titleColor);
}

void applyField(TextField* field, const NodeData& data)
{
    field->setFontName(data.text.font);
    field->setFontSize(data.text.size);
    field->setAlignment(data.text.align);
    field->setMaxLength(data.maxLength);
    if (data.titleColor)
        field->setTextColor(*data.titleColor);
    field->setPlaceHolder(data.placeHolder);
    field->setString(data.string);
}

// Sets what only this kind of node has. The casts matter for panels above all: isOfKind() lets a
// custom node that is no Panel pass for one when the line asks for nothing a panel does, and
// applyPanel() is then skipped.
void applyKind(Node* node, const NodeData& data)
{
    switch (data.kind) {
    case NodeKind::panel:
    case NodeKind::list:
    case NodeKind::scroll:
    case NodeKind::page:
        if (auto* panel = dynamic_cast<Panel*>(node))
            applyPanel(panel, data);
        break;
    case NodeKind::button:
        if (auto* button = dynamic_cast<Button*>(node))
            applyButton(button, data);
        break;
    case NodeKind::text:
        if (auto* text = dynamic_cast<Text*>(node)) {
            text->set(data.string, data.text, data.shrink);
            if (data.color)
                text->setTextColor(*data.color);
            // The node was given the same colour before this call. It goes back to the default
            // here, so that the colour is held by the text colour alone.
            text->setColor({});
        }
        break;
    case NodeKind::image:
        if (auto* image = dynamic_cast<ImageView*>(node)) {
            image->loadTexture(data.pictures[0]);
            if (data.size)
                image->setContentSize(*data.size);
        }
        break;
    case NodeKind::sprite:
        if (auto* sprite = dynamic_cast<Sprite*>(node)) {
            if (!data.pictures[0].empty())
                sprite->setPicture(data.pictures[0]);
            if (data.size)
                sprite->setForcedSize(*data.size);
        }
        break;
    case NodeKind::field:
        if (auto* field = dynamic_cast<TextField*>(node))
            applyField(field, data);
        break;
    case NodeKind::bar:
        if (auto* bar = dynamic_cast<LoadingBar*>(node)) {
            bar->loadTexture(data.pictures[0]);
            if (data.size)
                bar->setContentSize(*data.size);
            bar->setFromRight(data.fromRight);
            if (data.percent)
                bar->setPercent(*data.percent);
        }
        break;
    case NodeKind::slider:
        if (auto* slider = dynamic_cast<Slider*>(node)) {
            slider->loadTextures(data.pictures[0], data.pictures[1], data.pictures[2]);
            if (data.size)
                slider->setContentSize(*data.size);
            if (data.percent)
                slider->setPercent(*data.percent);
        }
        break;
    case NodeKind::check:
        if (auto* check = dynamic_cast<CheckBox*>(node)) {
            check->loadTextures(data.pictures[0], data.pictures[1]);
            if (data.size)
                check->setContentSize(*data.size);
        }
        break;
    case NodeKind::node:
    case NodeKind::particle:
    case NodeKind::file:
        break;
    }
    // The root of a nested file got its touch settings from its own line when that file was built;
    // the outer line doesn't change them.
    if (data.kind == NodeKind::file)
        return;
    if (auto* widget = dynamic_cast<Widget*>(node))
        applyWidget(widget, data);
}

// The handler is the one in force around the node: a node that implements CallbackHandler answers
// for its children, not for itself. Without a handler, or on a node that is no widget, the names
// are passed over.
void bindCallbacks(Node* node, const NodeData& data, CallbackHandler* handler)
{
    if (!handler || (data.click.empty() && data.touched.empty() && data.event.empty()))
        return;
    auto* widget = dynamic_cast<Widget*>(node);
    if (!widget)
        return;
    // An empty answer binds nothing, and nobody further out is asked.
    if (!data.click.empty())
        if (auto clicked = handler->onLocateClickCallback(data.click))
            widget->addClickListener(std::move(clicked));
    if (!data.touched.empty())
        if (auto touched = handler->onLocateTouchCallback(data.touched))
            widget->addTouchListener(std::move(touched));
    if (!data.event.empty())
        if (auto event = handler->onLocateEventCallback(data.event))
            widget->addEventListener(std::move(event));
}

// Whether a node of a custom class can be what its line says: draw a button's pictures, hold a
// list's rows.
bool isOfKind(Node* node, const NodeData& data)
{
    switch (data.kind) {
    case NodeKind::node:
    case NodeKind::particle:
    case NodeKind::file:
        return true;
    case NodeKind::panel:
        // A custom class that is no Panel will do while the line gives only such things as place
        // and size. Once it has a colour, touch, clipping, a picture or a callback, the answer is
        // no, and build() puts a real panel inside.
        return dynamic_cast<Panel*>(node) ||
               !(data.color || data.touch || data.clip || !data.pictures[0].empty() ||
                 !data.click.empty() || !data.touched.empty() || !data.event.empty());
    case NodeKind::button:
        return dynamic_cast<Button*>(node);
    case NodeKind::text:
        return dynamic_cast<Text*>(node);
    case NodeKind::image:
        return dynamic_cast<ImageView*>(node);
    case NodeKind::sprite:
        return dynamic_cast<Sprite*>(node);
    case NodeKind::field:
        return dynamic_cast<TextField*>(node);
    case NodeKind::list:
        return dynamic_cast<ListView*>(node);
    case NodeKind::scroll:
        return dynamic_cast<ScrollView*>(node);
    case NodeKind::page:
        return dynamic_cast<PageView*>(node);
    case NodeKind::bar:
        return dynamic_cast<LoadingBar*>(node);
    case NodeKind::slider:
        return dynamic_cast<Slider*>(node);
    case NodeKind::check:
        return dynamic_cast<CheckBox*>(node);
    }
    return true;
}

// The room that the places of a node's children were designed for.
Size designRoom(Node* node, const NodeData& data)
{
    if (auto* scroll = dynamic_cast<ScrollView*>(node); scroll && data.kind == NodeKind::scroll)
        return scroll->getInnerContainerSize();
    return data.size.value_or(node->getContentSize());
}

// A scrolling view that isn't told its inner size is as large as what it holds.
void findInnerSize(ScrollView& scroll)
{
    Size all;
    // Takes the farthest right and top edges of the children, scale included, as the boxes are in
    // the container's space. Boxes reaching 300 by 200 and 500 by 150 give 500 by 200. What sticks
    // out to the left or below adds nothing.
    for (const Node* child : scroll.getInnerContainer()->getChildren()) {
        const Rect box = child->getBoundingBox();
        all = {std::max(all.width, box.x + box.width), std::max(all.height, box.y + box.height)};
    }
    scroll.setInnerContainerSize(all);
    scroll.jumpToTop();
}

void addChildren(Node* node, const NodeData& data, CallbackHandler* handler)
{
    if (data.children.empty())
        return;
    // From here down this node answers for callback names, and the former handler is not asked any
    // more.
    if (auto* own = dynamic_cast<CallbackHandler*>(node))
        handler = own;
    auto* list = dynamic_cast<ListView*>(node);
    for (const NodeData& child : data.children) {
        Node* made = build(child, handler, child.className);
        if (!made)
            continue;
        // Widgets become rows, which the list places; anything else in a list is an ordinary
        // child.
        if (auto* item = list ? dynamic_cast<Widget*>(made) : nullptr)
            list->pushBackCustomItem(item);
        else
            node->addChild(made, child.z, -1);
    }
    if (auto* scroll = dynamic_cast<ScrollView*>(node); scroll && !list && !data.inner)
        findInnerSize(*scroll);
    // Only now, because the inner size of a scroll view may have been found just above. The rules
    // are shared with the nodes just made, so they see the value too. They also belong to the
    // parsed file, so each build of it writes them again.
    const Size room = designRoom(node, data);
    for (const NodeData& child : data.children)
        if (child.rules)
            child.rules->designParent = room;
}

// The button, list or the like that a line describes, inside the node of its custom class: it has
// the line's name, too, and the line's children.
void addInside(Node* outer, const NodeData& data, CallbackHandler* handler)
{
    // One set of rules for every inner node, filling its outer node in both directions. Sharing is
    // possible because LayoutComponent changes a copy.
    static const auto whole = [] {
        auto rules = std::make_shared<LayoutRules>();
        rules->percentWidth = rules->percentHeight = 1;
        return rules;
    }();
    if (auto* own = dynamic_cast<CallbackHandler*>(outer))
        handler = own;
    Node* inside = createPlain(data, handler);
    inside->setCascadeOpacity(true);
    inside->setName(data.name);
    inside->setExtensionText(data.extension);
    inside->setAnchorPoint({0, 0});
    if (data.size)
        inside->setContentSize(*data.size);
    // Before applyKind(), which for a text moves the colour into the text colour and resets this
    // one.
    if (data.color)
        inside->setColor(*data.color);
    applyKind(inside, data);
    addChildren(inside, data, handler);
    bindCallbacks(inside, data, handler);
    outer->addChild(inside);
    // With a size in the file, the inner node follows the outer one at each layout pass. Without
    // one, the outer node takes the size that the inner one got from its picture or words.
    if (data.size)
        inside->layoutRules = whole;
    else
        outer->setContentSize(inside->getContentSize());
}

Node* build(const NodeData& data, CallbackHandler* handler, const std::string& className)
{
    // A nested file's class is that of the root inside it.
    NodeReader* reader = data.kind == NodeKind::file ? nullptr : findReader(className);
    Node* node = reader ? reader->createNodeWithFlatBuffers(&data) : createPlain(data, handler);
    if (!node)
        return nullptr;
    // A reader's node doesn't get the common properties here: its reader has to apply them, which
    // setPropsWithFlatBuffers() does.
    if (!reader)
        applyCommon(node, data);
    // The children and callbacks of the line go to the inner node, so the steps below must not run
    // again for the outer one.
    if (reader && !isOfKind(node, data)) {
        addInside(node, data, handler);
        return node;
    }
    applyKind(node, data);
    addChildren(node, data, handler);
    bindCallbacks(node, data, handler);
    // What lies in a nested file was designed for that file's own size.
    if (data.kind == NodeKind::file && data.size)
        doLayout(node);
    return node;
}

Node* buildFile(const std::string& file, CallbackHandler* handler, const std::string& className)
{
    if (filesOpen >= mostFilesOpen) {
        log("%s: scene files that hold each other", file.c_str());
        return nullptr;
    }
    // Holding the pointer keeps the data alive through the build, even if a reader or handler
    // calls forgetScenes() meanwhile.
    const auto scene = findScene(file);
    if (!scene)
        return nullptr;
    const AskedBy place(file);
    // Before the build, which loads pictures by name.
    for (const std::string& sheet : scene->sheets)
        Pictures::get().addSheet(sheet);
    // Counts only while the contents are built, so files side by side don't add up, only those
    // inside each other. A load that a reader starts during a build counts as well.
    ++filesOpen;
    Node* root = build(scene->root, handler, className.empty() ? scene->root.className : className);
    --filesOpen;
    return root;
}

} // namespace

void NodeReader::setPropsWithFlatBuffers(Node* node, const NodeData* data)
{
    if (node && data)
        applyCommon(node, *data);
}

void registerNodeReader(const std::string& name, std::function<NodeReader*()> factory)
{
    readers()[name] = std::move(factory);
}

std::shared_ptr<const SceneData> findScene(const std::string& file)
{
    const std::string path = files().fullPath(file);
    if (path.empty()) {
        logMissing("scene file", file);
        return nullptr;
    }
    // A failed parse leaves the entry null, so the next request reads the file again and logs the
    // error again. The reference stays valid if other entries are added, since an unordered_map
    // doesn't move its elements.
    auto& parsed = parsedFiles()[path];
    if (!parsed) {
        std::string error;
        parsed = parseScene(files().readText(path), file, error);
        if (!parsed)
            log("%s", error.c_str());
    }
    return parsed;
}

void forgetScenes()
{
    // Nodes already made keep their layout rules, which they hold by shared pointers of their own.
    parsedFiles().clear();
}

Node* loadScene(const std::string& file, CallbackHandler* handler)
{
    return buildFile(file, handler);
}

} // namespace engine
