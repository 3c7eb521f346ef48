#include "Classes/Scenes/Common/PopUpConfirmLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/NetSystem/Connection/GlobalDispachedEventListener.h"
#include "engine/base/Events.h"
#include "engine/scene/Director.h"

using namespace engine;

namespace {
const char* const sceneFile = "ResourcesV300/PopUpConfirm_v1.csb";
const char* const buttonFile = "ResourcesV300/ANIMATIONS/T/PopUpConfirmButton.csb";

// A row of one or two choices needs less room than words.
void narrow(Node* box, float width)
{
    const Size size = box->getContentSize();
    const float less = size.width - width;
    for (Node* child : box->getChildren())
        child->setPositionX(child->getPositionX() -
                            (child->getName() == "CloseBtn" ? less : less / 2));
    box->setContentSize({width, size.height});
    nodeNamed(box, "frame")->setContentSize({width, size.height});
}

// How many steps from the middle of the row a choice stands.
float stepsFromMiddle(std::size_t index, std::size_t count)
{
    return float(index) - float(count - 1) / 2;
}
} // namespace

std::string listenedDeallocEvent(const std::string& name)
{
    GlobalDispachedEventListener::listen();
    return name;
}

void tellDealloc(const std::string& name)
{
    if (name.empty())
        return;
    bool restarts = false;
    CustomEvents::get().dispatch(name, &restarts);
}

PopUpConfirmLayer* PopUpConfirmLayer::create(int textId, int titleId,
                                             const std::vector<PopUpConfirmInfo>& infos)
{
    return make<PopUpConfirmLayer>(textId, titleId, infos);
}

PopUpConfirmLayer* PopUpConfirmLayer::create(const std::string& text, const std::string& title,
                                             const std::vector<PopUpConfirmInfo>& infos)
{
    PopUpConfirmLayer* popUp = create(0, 0, infos);
    if (popUp) {
        popUp->body->setString(text);
        popUp->title->setString(title);
    }
    return popUp;
}

PopUpConfirmLayer* PopUpConfirmLayer::create(const std::string& text, const std::string& title,
                                             const std::function<void(Ref*)>& action)
{
    PopUpConfirmInfo info;
    info.caption = "OK";
    info.action = action;
    return create(text, title, std::vector{info});
}

PopUpConfirmLayer*
PopUpConfirmLayer::createWithNodeVector(int titleId, int textId, int tipId,
                                        const std::vector<PopUpConfirmNodeProtocol*>& nodes)
{
    return make<PopUpConfirmLayer>(titleId, textId, tipId, nodes);
}

PopUpConfirmLayer::~PopUpConfirmLayer()
{
    NotificationCentre::get().removeObserver(this);
    tellDealloc(deallocEvent);
}

void PopUpConfirmLayer::setDeallocDiapatchEventName(const std::string& name)
{
    deallocEvent = listenedDeallocEvent(name);
}

bool PopUpConfirmLayer::commonInit(int textId, int titleId, int tipId)
{
    if (!Layer::init())
        return false;
    SoundControl::sharedCenter().myPlayEffect("popUp");
    // Below may stand the main menu, where the key leaves the game.
    backKey.push(Global::In().m_keyBackControl.get(), "closePopUp", [this] { closeBtnCallBack(); });
    Node* root = loadScene(sceneFile);
    if (!root)
        root = Node::create();
    addChild(root);
    root->setContentSize(Director::get().getWindowSize());
    doLayout(root);
    playTimeline(root, sceneFile, "ON");
    nodeNamed<Button>(this, "CloseBtn")->addClickListener([this](Ref*) { closeBtnCallBack(); });

    title = nodeNamed<Text>(this, "Txt_Title");
    body = nodeNamed<Text>(this, "popupText");
    auto* tip = nodeNamed<Text>(this, "Txt_Tips");
    const auto show = [](Text* text, int id) {
        if (id < 0)
            text->setString("");
        else
            setTextWithLanguage(text, id, 35);
    };
    show(title, titleId);
    show(body, textId);
    show(tip, tipId);
    tip->setVisible(tipId >= 0);
    return true;
}

bool PopUpConfirmLayer::init(int textId, int titleId, const std::vector<PopUpConfirmInfo>& infos)
{
    if (!commonInit(textId, titleId, -1))
        return false;
    Node* panel = nodeNamed(this, "PanelOfButtons");
    const Size size = panel->getContentSize();
    for (std::size_t i = 0; i < infos.size(); ++i) {
        auto* button = dynamic_cast<PopUpConfirmButton*>(loadScene(buttonFile));
        if (!button)
            continue;
        const PopUpConfirmInfo& info = infos[i];
        button->initAfterLoadFromCsb(int(i) + 1, info, this);
        panel->addChild(button);
        button->setPosition(size.width / 2 +
                                info.width * (1 + info.gapRatio) * stepsFromMiddle(i, infos.size()),
                            size.height / 2);
    }
    return true;
}

bool PopUpConfirmLayer::init(int titleId, int textId, int tipId,
                             const std::vector<PopUpConfirmNodeProtocol*>& nodes)
{
    if (!commonInit(textId, titleId, tipId))
        return false;
    constexpr float widthOfTwo = 600;
    if (nodes.size() <= 2)
        narrow(nodeNamed(this, "box"), widthOfTwo);
    Node* panel = nodeNamed(this, "Center_Panel");
    const Size size = panel->getContentSize();
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        auto* node = dynamic_cast<Node*>(nodes[i]);
        if (!node)
            continue;
        nodes[i]->initAfterLoadFromCsbFile(int(i) + 1, this);
        panel->addChild(node);
        node->setPosition(size.width / 2 +
                              (nodes[i]->getAppearanceSize().width + nodes[i]->getHorizontalGap()) *
                                  stepsFromMiddle(i, nodes.size()),
                          size.height * nodes[i]->getVerticalPositionRatio());
    }
    return true;
}

void PopUpConfirmLayer::closeAction(int index)
{
    // The owner may remove it in the call.
    const Ptr<PopUpConfirmLayer> alive(this);
    SoundControl::sharedCenter().myPlayEffect("button");
    if (const auto chosen = onChosen)
        chosen(index);
    removeFromParent();
}
