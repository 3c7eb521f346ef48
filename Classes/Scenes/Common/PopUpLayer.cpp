#include "Classes/Scenes/Common/PopUpLayer.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/NetSystem/Connection/OnlineParamCenter.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Screen.h"
#include "engine/base/Events.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

using namespace engine;

namespace {

constexpr int keep = -1; // what the file shows

void setText(Text* text, int id, int size)
{
    if (id != keep)
        setTextWithLanguage(text, id, size);
}

// In the language's font, at the text's own size
void setWords(Text* text, const std::string& words)
{
    text->setFontName(getFont());
    text->setString(words);
}

// A small notice's words take the title's room when there is none.
void fitNotice(Node* root)
{
    if (!nodeNamed<Text>(root, "TitleTxt")->getString().empty())
        return;
    nodeNamed(root, "popupText")->setPositionY(79);
    nodeNamed(root, "frame")->setContentSize({760, 104});
}

void centre(Node* node)
{
    if (const Node* parent = node->getParent())
        node->setPositionX(parent->getContentSize().width / 2);
}

// Small notices

constexpr int noTitle = -2;
constexpr int restoring = 14, restored = 12, codeAccepted = 26;

struct Notice {
    int type, title, text;
};
const Notice notices[] = {
    {4, noTitle, 113},         // general
    {6, 99, 122},              // the tournament goes on
    {7, 100, 123},             // the tournament's end
    {8, 99, 125},              //
    {9, 100, 124},             // the tournament's end
    {11, noTitle, 127},        //
    {restored, noTitle, 128},  //
    {13, 87, 136},             // the tournament's player
    {restoring, noTitle, 137}, // stays until the store has answered
    {15, noTitle, 233},        //
    {16, noTitle, 232},        //
    {19, noTitle, 286},        //
    {21, noTitle, 26},         // feedback sent
    {25, noTitle, 32},         // a wrong code
    {codeAccepted, noTitle, keep},
};

std::string descriptionOfPendingItem()
{
    for (const Itemdata& item : ADSdk::getInstance().getItemData())
        if (item.id == ADSdk::getInstance().m_pendingSku)
            return item.desc;
    return "";
}

// Questions

struct Question {
    int type, text, title = keep, yes = keep, no = keep;
};
const Question questions[] = {
    {1, 26},   {2, 206},  {3, 81},   {4, 287, keep, 288, 289}, {5, 170},  // settings
    {10, 142}, {17, 230}, {18, 231}, {20, 349, 344},           {24, 227}, // feedback
    {27, 51},                                                             // before a rewarded video
};

} // namespace

SmallPopUp* SmallPopUp::create(int popUpType)
{
    return make<SmallPopUp>(popUpType);
}

SmallPopUp* SmallPopUp::create(int textId, int titleId, float seconds)
{
    return make<SmallPopUp>(textId, titleId, seconds);
}

SmallPopUp::~SmallPopUp()
{
    NotificationCentre::get().removeObserver(this);
}

void SmallPopUp::build()
{
    Layer::init();
    SoundControl::sharedCenter().myPlayEffect("popUp");
    initRootNode("SmallPopUp.csb", true);
    timeline = playTimeline(m_rootNode, "SmallPopUp.csb", "On");
}

bool SmallPopUp::init(int popUpType)
{
    build();
    auto* title = nodeNamed<Text>(m_rootNode, "TitleTxt");
    auto* body = nodeNamed<Text>(m_rootNode, "popupText");
    for (const Notice& notice : notices) {
        if (notice.type != popUpType)
            continue;
        if (notice.title == noTitle)
            title->setString("");
        else
            setText(title, notice.title, 0);
        setText(body, notice.text, 0);
    }
    if (popUpType == codeAccepted) {
        body->setFontName("");
        body->setString(descriptionOfPendingItem());
    }
    fitNotice(m_rootNode);
    if (popUpType != restoring) {
        closeAfter(3);
        return true;
    }
    NotificationCentre::get().addObserver(this, "restoreFinished", [this](Ref*) {
        const Ptr<SmallPopUp> alive(this);
        if (Node* parent = getParent())
            parent->addChild(SmallPopUp::create(restored), 99);
        removeFromParent();
    });
    return true;
}

bool SmallPopUp::init(int textId, int titleId, float seconds)
{
    build();
    auto* body = nodeNamed<Text>(m_rootNode, "popupText");
    body->setTag(1);
    auto* title = nodeNamed<Text>(m_rootNode, "TitleTxt");
    if (titleId < 0)
        title->setString("");
    else
        setTextWithLanguage(title, titleId);
    setTextWithLanguage(body, textId);
    fitNotice(m_rootNode);
    closeAfter(seconds);
    return true;
}

void SmallPopUp::closeAfter(float seconds)
{
    runAction(sequence({delay(seconds), call([this] { close(); })}));
}

void SmallPopUp::close()
{
    timeline->play("Off", false);
    runAction(sequence({delay(0.8f), removeSelf()}));
}

PopUpLayer* PopUpLayer::create(int popUpType)
{
    return make<PopUpLayer>(popUpType);
}

PopUpLayer* PopUpLayer::create(int textId, int titleId, int yesId, int noId)
{
    return make<PopUpLayer>(textId, titleId, yesId, noId);
}

PopUpLayer::~PopUpLayer()
{
    NotificationCentre::get().removeObserver(this);
}

void PopUpLayer::build()
{
    Layer::init();
    SoundControl::sharedCenter().myPlayEffect("popUp");
    backKey.push(Global::In().m_keyBackControl.get(), "closePopUp",
                 [this] { btnCallBack(nullptr, closed); });
    initRootNode("PopUpConfirm.csb", true);
    playTimeline(m_rootNode, "PopUpConfirm.csb", "ON");
    const std::pair<const char*, Tag> buttons[] = {{"CloseBtn", closed}, {"NO", no}, {"YES", yes}};
    for (const auto& [name, tag] : buttons)
        nodeNamed<Button>(m_rootNode, name)->addClickListener([this, tag = tag](Ref* sender) {
            btnCallBack(sender, tag);
        });
}

void PopUpLayer::setTexts(int textId, int titleId, int yesId, int noId)
{
    const auto caption = [this](const char* button) {
        return nodeNamed<Text>(nodeNamed(m_rootNode, button), "Txt");
    };
    setText(nodeNamed<Text>(m_rootNode, "popupText"), textId, 35);
    setText(nodeNamed<Text>(m_rootNode, "Txt_Title"), titleId, 35);
    setText(caption("YES"), yesId, 30);
    setText(caption("NO"), noId, 30);
}

void PopUpLayer::showOnlyYes(int captionId)
{
    nodeNamed(m_rootNode, "NO")->setVisible(false);
    centre(nodeNamed(m_rootNode, "YES"));
    setTexts(keep, keep, captionId, keep);
}

bool PopUpLayer::init(int textId, int titleId, int yesId, int noId)
{
    build();
    const auto shown = [](int id) { return id < 0 ? keep : id; };
    setTexts(textId, shown(titleId), shown(yesId), shown(noId));
    return true;
}

bool PopUpLayer::init(int popUpType)
{
    build();
    auto* body = nodeNamed<Text>(m_rootNode, "popupText");
    switch (popUpType) {
    case 0:
        // The rate prompt: what the server allows it to promise.
        setText(body,
                OnlineParamCenter::getInstance().getOnlineParam().rateSwitch == "normal" ? 227 : 26,
                35);
        break;
    case 22: {
        const MyLanguageType language = MultiLanguageUtils::getCurrentLanguageType();
        MultiLanguageUtils::setCurrentLanguageType(MyLanguageType::cn);
        setTexts(352, 351, 305, 306);
        MultiLanguageUtils::setCurrentLanguageType(language);
        break;
    }
    case 23:
        nodeNamed(m_rootNode, "YES")->setVisible(false);
        nodeNamed(m_rootNode, "NO")->setVisible(false);
        setWords(body, getStringWithId(504) + getStringWithId(505));
        break;
    case 28:
        offerDiamonds();
        break;
    case 29: {
        const int wins = UserDefaultNetDataCenter::getDataForKey("winMatchV3X").asInt();
        showOnlyYes(347);
        setWords(body, (wins == 3   ? getStringWithId(87)
                        : wins == 8 ? getStringWithId(353)
                                    : "1VS1 ") +
                           getStringWithId(158));
        break;
    }
    case 30:
        showOnlyYes(347);
        setWords(body, getStringWithId(356) + getStringWithId(158));
        break;
    case 31:
        body->setString("Are you sure to quit?");
        break;
    default:
        for (const Question& question : questions)
            if (question.type == popUpType)
                setTexts(question.text, question.title, question.yes, question.no);
    }
    return true;
}

void PopUpLayer::offerDiamonds()
{
    backKey.remove();
    for (const char* name : {"Close Panel", "YES", "NO", "popupText"})
        nodeNamed(m_rootNode, name)->setVisible(false);
    auto* tips = nodeNamed<Text>(m_rootNode, "Txt_Tips");
    auto* either = nodeNamed<Text>(m_rootNode, "Or");
    setText(nodeNamed<Text>(m_rootNode, "Txt_Title"), 298, 35);
    setText(tips, 60, 35);
    setText(either, 568, 35);
    tips->setVisible(true);
    either->setVisible(true);

    // The owner finds the two by their tags, and gives their buttons its own action.
    for (const int which : {0, 1}) {
        LoadEffect* option = LoadEffect::create("ANIMATIONS/T/diamond_Node.csb");
        if (!option)
            continue;
        option->setPosition(m_screenSize.width / 2 + (which ? 100 : -100),
                            m_screenSize.height / 2 + 35);
        addChild(option, 111, 10 + which);
        auto* button = nodeNamed<Button>(option, "Button_1");
        button->setTag(which);
        if (which == 0) {
            button->addClickListener([this](Ref*) { diamondBtnCallBack(); });
            continue;
        }
        nodeNamed<Sprite>(option, "diamond_sp")->setPicture("shop_diamond_4.png");
        if (LoadEffect* video = LoadEffect::createAnimate("ANM_Icon_Video.csb")) {
            nodeNamed(option, "Node_2")->addChild(video);
            video->playLoop("Ready_Loop");
        }
    }
}

void PopUpLayer::diamondBtnCallBack()
{
    SoundControl::sharedCenter().myPlayEffect("button");
    removeFromParent();
}

void PopUpLayer::btnCallBack(Ref*, Tag tag)
{
    // The owner may remove it in the call.
    const Ptr<PopUpLayer> alive(this);
    SoundControl::sharedCenter().myPlayEffect("button");
    answer(buttonCallBack, tag);
    removeFromParent();
}

PopUpLayerNew* PopUpLayerNew::create(const std::string& title, const std::string& text)
{
    return make<PopUpLayerNew>(title, text);
}

PopUpLayerNew::~PopUpLayerNew()
{
    if (Director::get().getRunningScene())
        tellDealloc(deallocEvent);
}

void PopUpLayerNew::setDeallocDiapatchEventName(const std::string& name)
{
    deallocEvent = listenedDeallocEvent(name);
}

bool PopUpLayerNew::init(const std::string& title, const std::string& text)
{
    if (!Layer::init())
        return false;
    SoundControl::sharedCenter().myPlayEffect("popUp");
    initRootNode("PopUpConfirm.csb", true);
    playTimeline(m_rootNode, "PopUpConfirm.csb", "ON");
    m_yes = nodeNamed<Button>(m_rootNode, "YES");
    m_no = nodeNamed<Button>(m_rootNode, "NO");
    nodeNamed<Button>(m_rootNode, "CloseBtn")->addClickListener([this](Ref*) {
        btnClickCallBack(closed);
    });
    m_yes->addClickListener([this](Ref*) { btnClickCallBack(yes); });
    m_no->addClickListener([this](Ref*) { btnClickCallBack(no); });
    localizeText(nodeNamed<Text>(m_rootNode, "Txt_Title"), title, 35);
    localizeText(nodeNamed<Text>(m_rootNode, "popupText"), text, 35);
    if (title.empty()) {
        // A header without words would look forgotten.
        nodeNamed<ImageView>(m_rootNode, "frame")->loadTexture("Kit/PopUp-Plain.png");
        Node* body = nodeNamed(m_rootNode, "popupText");
        body->setPositionY(body->getPositionY() + 28);
    }
    // The caller sets the captions.
    setTextWithLanguage(nodeNamed<Text>(m_yes, "Txt"), 0, 30);
    setTextWithLanguage(nodeNamed<Text>(m_no, "Txt"), 0, 30);
    return true;
}

void PopUpLayerNew::btnClickCallBack(Tag tag)
{
    const Ptr<PopUpLayerNew> alive(this);
    SoundControl::sharedCenter().myPlayEffect("button");
    answer(onClicked, tag);
    removeFromParent();
}

void PopUpLayerNew::showSign(const std::string& picture)
{
    Node* body = nodeNamed(m_rootNode, "popupText");
    Sprite* sign = Sprite::create(picture);
    sign->setScale(1.5f);
    sign->setPosition(body->getPositionX(), 360);
    body->getParent()->addChild(sign);
    body->setPositionY(230);
}

void PopUpLayerNew::closeOnBackKey()
{
    backKey.push(Global::In().m_keyBackControl.get(), "closePopUp",
                 [this] { btnClickCallBack(closed); });
}

void PopUpLayerNew::standAside()
{
    nodeNamed(m_rootNode, "dim")->setVisible(false);
    Node* box = nodeNamed(m_rootNode, "box");
    box->setPositionY(box->getPositionY() + 45);
}

void PopUpLayerNew::hideYesAndNoBtns()
{
    m_yes->setVisible(false);
    m_no->setVisible(false);
}

void PopUpLayerNew::showOnlyYesBtnWithInfo(const std::string& caption, EN_POP_UP_BUTTON_STYLE style)
{
    m_no->setVisible(false);
    centre(m_yes);
    PopUpConfirmButton::updateBtnWithInfo(m_yes, nodeNamed<Text>(m_yes, "Txt"), caption, style);
}

void PopUpLayerNew::showYesAndNoBtnsWithInfos(const std::string& yesCaption,
                                              EN_POP_UP_BUTTON_STYLE yesStyle,
                                              const std::string& noCaption,
                                              EN_POP_UP_BUTTON_STYLE noStyle)
{
    PopUpConfirmButton::updateBtnWithInfo(m_yes, nodeNamed<Text>(m_yes, "Txt"), yesCaption,
                                          yesStyle);
    PopUpConfirmButton::updateBtnWithInfo(m_no, nodeNamed<Text>(m_no, "Txt"), noCaption, noStyle);
}
