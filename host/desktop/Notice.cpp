#include "host/desktop/Notice.h"

#include "Classes/Scenes/Common/Screen.h"
#include "engine/host/Application.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"
#include "host/desktop/Window.h"

#include <utility>

using namespace engine;

namespace {

struct NoGame : Application {
    bool launched() override { return true; }
    void enteredBackground() override {}
    void enteringForeground() override {}
};

} // namespace

bool showNotice(const std::string& words)
{
    constexpr Color night{10, 26, 60, 255};
    constexpr float letter = 30, width = 640;
    initScreen();
    const Size screen = Director::get().getWindowSize();
    const Vec2 middle{screen.width / 2, screen.height / 2};

    Panel* ground = Panel::create();
    ground->setContentSize(screen);
    ground->setBackgroundColor(night);
    ImageView* card = ImageView::create("Kit/PopUp-Plain.png");
    card->setPosition(middle);
    ground->addChild(card);
    Text* text = Text::create(words, "", letter);
    text->setAlignment(Align::centre);
    text->setTextArea({width, 0});
    text->setPosition(middle + Vec2{0, 60});
    ground->addChild(text);

    bool isRead = false;
    Button* button = Button::create("Kit/Button-Sun-M.png", "Kit/Button-Sun-M-Down.png");
    button->setTitleText("OK");
    button->getTitle()->setFontSize(letter);
    button->setPosition(middle - Vec2{0, 90});
    button->addClickListener([&isRead](Ref*) {
        // A second click in the same frame would close the game that follows.
        if (!std::exchange(isRead, true))
            closeWindow();
    });
    ground->addChild(button);

    Scene* scene = Scene::create();
    scene->addChild(ground);
    Director::get().replaceScene(scene);
    NoGame none;
    runWindow(none);
    return isRead;
}
