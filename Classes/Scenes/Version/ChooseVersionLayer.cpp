#include "Classes/Scenes/Version/ChooseVersionLayer.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_userDefault.h"
#include "Classes/Scenes/Common/Screen.h"
#include "engine/files/Preferences.h"
#include "engine/render/Sprite.h"
#include "engine/render/Texture.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

using namespace engine;
using Version = CommonUtils::EN_WELCOME_SCENE_VERSION;

namespace {

const std::string indent = "    ", paragraph = "\n\n" + indent;
constexpr int bannerTexts[] = {483, 484}, contentTexts[] = {486, 487};
constexpr int tutorialDone = 4;
constexpr float foldingTime = 0.3f, timeUntilNext = 1, pictureTime = 0.12f;

// Takes the page away after one of its buttons, which is not to be pressed twice.
void fold(BaseLayer* screen, const char* button)
{
    nodeNamed<Button>(screen->getRootNode(), button)->setEnabled(false);
    Node* page = nodeNamed(screen->getRootNode(), "ContainerLayout");
    page->runAction(easeSineIn(scaleTo(foldingTime, 1, 0)));
}

void next(Node* screen, std::function<void()> work)
{
    screen->runAction(sequence({delay(timeUntilNext), call(std::move(work))}));
}

} // namespace

Scene* ChooseVersionLayer::createScene()
{
    return ::createScene(create(true));
}

bool ChooseVersionLayer::init(bool atStart)
{
    if (!Layer::init())
        return false;
    isAtStart = atStart;
    initRootNode("ChooseVersion/ChooseVersion.csb", true);
    localizeText(nodeNamed<Text>(getRootNode(), "TopBannerText"),
                 getStringWithId(bannerTexts[0]) + getStringWithId(bannerTexts[1]));
    localizeText(nodeNamed<Text>(getRootNode(), "ContentText"),
                 indent + getStringWithId(contentTexts[0]) + paragraph +
                     getStringWithId(contentTexts[1]));
    onTap("BetaVersionButton", [this] { betaVersionButtonClicked(); });
    onTap("OldVersionButton", [this] { oldVersionButtonClicked(); });
    constexpr const char* shownKey = "UserDefaults_CountOfShowChooseVersion";
    preferences().setInt(shownKey, preferences().getInt(shownKey) + 1);
    preferences().flush();
    return true;
}

void ChooseVersionLayer::betaVersionButtonClicked()
{
    fold(this, "BetaVersionButton");
    next(this, [this] {
        addChild(ChooseVersionConfirmationLayer::create());
        nodeNamed(getRootNode(), "ContainerLayout")->setScale(1);
        nodeNamed<Button>(getRootNode(), "BetaVersionButton")->setEnabled(true);
    });
}

void ChooseVersionLayer::oldVersionButtonClicked()
{
    fold(this, "OldVersionButton");
    next(this, [this] {
        if (isAtStart)
            CommonUtils::loadWelcomeScene(Version::old);
        else
            removeFromParent();
    });
}

Scene* ChooseVersionConfirmationLayer::createScene()
{
    return ::createScene(create());
}

bool ChooseVersionConfirmationLayer::init()
{
    if (!Layer::init())
        return false;
    initRootNode("ChooseVersion/ChooseVersionConfirmation.csb", true);
    onTap("BeSureButton", [this] { beSureButtonClicked(); });
    onTap("ReconsiderButton", [this] { reconsiderButtonClicked(); });
    return true;
}

void ChooseVersionConfirmationLayer::beSureButtonClicked()
{
    fold(this, "BeSureButton");
    SocketSendMsgUtils_userDefault::sendMsg_userDefaultSet(
        "chooseV",
        {WPair("tutorialProgress", tutorialDone), WPair("showSkill_oneMatch", true),
         WPair("UserDefault_isSureToChooseBetaVersion", true)},
        whileAlive(this, [](ChooseVersionConfirmationLayer& layer, bool success) {
            if (success)
                next(&layer, [] {
                    Director::get().replaceScene(ChooseVersionTransitionLayer::createScene());
                });
            else // he may try again
                layer.reconsiderButtonClicked();
        }));
}

void ChooseVersionConfirmationLayer::reconsiderButtonClicked()
{
    fold(this, "ReconsiderButton");
    next(this, [this] { removeFromParent(); });
}

Scene* ChooseVersionTransitionLayer::createScene()
{
    return ::createScene(create());
}

bool ChooseVersionTransitionLayer::init()
{
    if (!Layer::init())
        return false;
    Sprite* picture = Sprite::create("Kit/Background-Blue.png");
    picture->setPosition(m_screenSize.width / 2, m_screenSize.height / 2);
    addChild(picture);
    // The other version brings its own.
    Pictures::get().removeAll();
    runAction(sequence(
        {delay(pictureTime), call([] { CommonUtils::loadWelcomeScene(Version::current); })}));
    return true;
}
