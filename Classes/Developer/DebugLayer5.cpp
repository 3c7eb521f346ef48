#include "Classes/Developer/DebugLayer5.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Developer/Data/CsvToXml.h"
#include "Classes/Developer/Data/DebugLayer_Effects.h"
#include "Classes/Developer/DebugLayer.h"
#include "Classes/Developer/DebugLayer_DailyTask.h"
#include "Classes/Developer/DebugLayer_Trophy.h"
#include "Classes/Developer/OlderMenu/MainLayer.h"
#include "Classes/Developer/Physics/PhysicsTools.h"
#include "Classes/Developer/SocketIo/WSocketIOUtils.h"
#include "Classes/Developer/Versus/NetVersusPopUpLayer.h"
#include "Classes/Developer/Versus/VersusTools.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "Classes/Scenes/RunningSceneMgr.h"
#include "Classes/Scenes/Version/ChooseVersionLayer.h"
#include "Classes/Scenes/Version/NewVersionCompensateLayer.h"
#include "engine/files/Files.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

#include <cctype>

using namespace engine;

namespace {

// A row of the drawer. `isOn` is for what can be switched on and off.
struct Tool {
    const char* name;
    void (*open)();
    bool (*isOn)() = nullptr;
};

template <class Screen, auto... wanted> void addToScene()
{
    RunningSceneMgr::addNodeToRunningScene(Screen::create(wanted...),
                                           EN_LOCAL_ZORDER_RUNNING_SCENE::common);
}

void makeLanguages()
{
    const int made = CsvToXml::hanelAllLanuguae();
    NetVersusPopUpLayer::tell("Language files", "Made " + std::to_string(made) +
                                                    " from the CSV files in " +
                                                    files().writableFolder());
}

const Tool tools[] = {
    {"Player", addToScene<DebugLayer>},
    {"Daily task", addToScene<DebugLayer_DailyTask>},
    {"Trophy system", addToScene<DebugLayer_Trophy>},
    {"Versus tools", switchVersusTools, areVersusToolsShown},
    {"Versus by address", openVersusAddresses},
    {"Socket.IO test", openSocketIoTest},
    {"Version choice", addToScene<ChooseVersionLayer, false>},
    {"Version notice", addToScene<NewVersionCompensateLayer, false>},
    {"Match physics", switchPhysics, isPhysicsShown},
    {"Physics numbers", switchPhysicsNumbers, arePhysicsNumbersShown},
    {"Older shuttle", openOlderShuttle},
    {"Effects", addToScene<DebugLayer_Effects>},
    {"Language files", makeLanguages},
    {"Older menu", openOlderMenu},
};

constexpr int columns = 4, rows = 5;
constexpr Vec2 firstRow{157, 400}, step{262, -80};
static_assert(std::size(tools) <= columns * rows, "the drawer is full");

// "Daily task" is "Button_dailyTask".
std::string buttonName(const char* tool)
{
    std::string name = "Button_";
    bool begins = false;
    for (const char* letter = tool; *letter; ++letter) {
        const auto code = static_cast<unsigned char>(*letter);
        if (std::isalnum(code))
            name += char(letter == tool ? std::tolower(code) : begins ? std::toupper(code) : code);
        begins = !std::isalnum(code);
    }
    return name;
}

void showState(Button& button, const Tool& tool)
{
    const std::string face = tool.isOn && tool.isOn() ? "Kit/Button-Green-M" : "Kit/Button-Night-M";
    button.loadTextures(face + ".png", face + "-Down.png");
}

Button* createButton(const Tool& tool)
{
    Button* button = Button::create();
    button->setName(buttonName(tool.name));
    showState(*button, tool);
    button->setContentSize({250, 76});
    button->setTitleText(tool.name);
    button->getTitle()->setFontSize(25);
    button->addClickListener([&tool](Ref* sender) {
        const Ptr<Button> alive(static_cast<Button*>(sender));
        tool.open();
        showState(*alive, tool);
    });
    return button;
}

} // namespace

bool DebugLayer5::init()
{
    if (!Layer::init())
        return false;
    initRootNode("DebugLayer5.csb", true);
    onTap("closeBtn", [] { MainLayer5::open(); });
    Node* list = nodeNamed(getRootNode(), "tools");
    int place = 0;
    for (const Tool& tool : tools) {
        Button* button = createButton(tool);
        button->setPosition(firstRow.x + step.x * float(place % columns),
                            firstRow.y + step.y * float(place / columns));
        list->addChild(button);
        ++place;
    }
    return true;
}

void DebugLayer5::onEnter()
{
    BaseLayer::onEnter();
    addKeyboardEventListener();
    if (KeyBackControl* keys = Global::In().m_keyBackControl.get()) {
        keys->clear();
        backKey.push(keys, "developers", [this] { closeTopmost(); });
    }
}

void DebugLayer5::closeTopmost()
{
    // Some of the game's own screens never expected the key.
    BaseLayer* topmost = this;
    for (Node* node : getParent()->getChildren())
        if (auto* screen = dynamic_cast<BaseLayer*>(node))
            topmost = screen;
    if (topmost != this)
        topmost->removeFromParent();
    else
        MainLayer5::open();
}

void addDeveloperTools()
{
    addRoomDetails();
    MainLayer5::addition = [](MainLayer5& menu) {
        Button* button = Button::create("Kit/Button-Night-S.png", "Kit/Button-Night-S-Down.png");
        button->setName("developerBtn");
        button->setScale(0.6f);
        button->setTitleText("DEV");
        button->setPosition(346, 44);
        button->addClickListener(
            [](Ref*) { Director::get().replaceScene(createScene(DebugLayer5::create())); });
        nodeNamed(menu.getRootNode(), "UserProfileNode")->addChild(button);
    };
}
