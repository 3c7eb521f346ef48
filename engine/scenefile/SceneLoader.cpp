#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/scenefile/NodeData.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/ui/Scrolling.h"

#include <unordered_map>

namespace engine {
namespace {

std::unordered_map<std::string, std::function<NodeReader*()>>& readers()
{
    static std::unordered_map<std::string, std::function<NodeReader*()>> all;
    return all;
}

std::unordered_map<std::string, std::shared_ptr<const SceneData>>& parsedFiles()
{
    static std::unordered_map<std::string, std::shared_ptr<const SceneData>> all;
    return all;
}

// A file that holds itself would never end.
int filesOpen = 0;
constexpr int mostFilesOpen = 16;

Node* buildFile(const std::string& file, CallbackHandler* handler);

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
    case NodeKind::file:
        if (Node* nested = buildFile(data.source, handler)) {
            nested->nestedFile = true;
            return nested;
        }
        return Node::create();
    case NodeKind::node:
    case NodeKind::particle:
        break;
    }
    return Node::create();
}

void applyWidget(Widget* widget, const NodeData& data)
{
    const bool listens = !data.click.empty() || !data.touched.empty();
    if (data.touch || listens)
        widget->setTouchEnabled(data.touch.value_or(true));
    if (data.pass)
        widget->setSwallowTouches(false);
}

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
    if (auto* list = dynamic_cast<ListView*>(panel))
        list->setItemsMargin(data.margin);
}

void applyButton(Button* button, const NodeData& data)
{
    button->loadTextures(data.pictures[0], data.pictures[1], data.pictures[2]);
    if (data.size)
        button->setContentSize(*data.size);
    if (data.zoom)
        button->setPressedZoom(*data.zoom);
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
    if (data.kind == NodeKind::file)
        return;
    if (auto* widget = dynamic_cast<Widget*>(node))
        applyWidget(widget, data);
}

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

Node* createNode(const NodeData& data, CallbackHandler* handler)
{
    if (!data.className.empty()) {
        const auto found = readers().find(data.className + "Reader");
        NodeReader* reader = found == readers().end() ? nullptr : found->second();
        if (reader)
            return reader->createNodeWithFlatBuffers(&data);
        logMissing("node class", data.className);
    }
    Node* node = createPlain(data, handler);
    if (node)
        applyCommon(node, data);
    return node;
}

Node* build(const NodeData& data, CallbackHandler* handler)
{
    Node* node = createNode(data, handler);
    if (!node)
        return nullptr;
    applyKind(node, data);

    CallbackHandler* inner = handler;
    if (!data.children.empty())
        if (auto* own = dynamic_cast<CallbackHandler*>(node))
            inner = own;
    auto* list = data.children.empty() ? nullptr : dynamic_cast<ListView*>(node);
    for (const NodeData& child : data.children) {
        Node* made = build(child, inner);
        if (!made)
            continue;
        if (auto* item = list ? dynamic_cast<Widget*>(made) : nullptr)
            list->pushBackCustomItem(item);
        else
            node->addChild(made, child.z, -1);
    }
    bindCallbacks(node, data, handler);
    // What lies in a nested file was designed for that file's own size.
    if (data.kind == NodeKind::file && data.size)
        doLayout(node);
    return node;
}

Node* buildFile(const std::string& file, CallbackHandler* handler)
{
    if (filesOpen >= mostFilesOpen) {
        log("%s: scene files that hold each other", file.c_str());
        return nullptr;
    }
    const auto scene = findScene(file);
    if (!scene)
        return nullptr;
    for (const std::string& sheet : scene->sheets)
        Pictures::get().addSheet(sheet);
    ++filesOpen;
    Node* root = build(scene->root, handler);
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
    parsedFiles().clear();
}

Node* loadScene(const std::string& file, CallbackHandler* handler)
{
    return buildFile(file, handler);
}

} // namespace engine
