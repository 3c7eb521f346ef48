#include "Classes/Developer/Physics/PhysicsTools.h"

#include "Classes/Developer/DeveloperRow.h"
#include "Classes/Developer/Physics/Birdie.h"
#include "Classes/Developer/Physics/DrawBox2d.h"
#include "Classes/Match/GameLayer.h"
#include "Classes/Scenes/RunningSceneMgr.h"

using namespace engine;

namespace {

constexpr int aboveCourt = 50;
bool numbersShown = false;

DrawBox2d* createDrawing(b2World& world)
{
    DrawBox2d* drawing = DrawBox2d::create(world);
    drawing->settings.drawStats = drawing->settings.drawProfile = numbersShown;
    return drawing;
}

// Wherever it is touched, the shuttle begins to fly.
class OlderShuttle : public DeveloperWindow {
public:
    static OlderShuttle* create() { return make<OlderShuttle>(); }
    bool init() override;
    bool onTouchBegan(const Touch& touch) override;
    void update(float seconds) override;

private:
    static constexpr Vec2 impulse{12, 20};
    b2World world{{0, -50}};
    Birdie* birdie = nullptr; // a child
};

bool OlderShuttle::init()
{
    if (!open("DebugLayer_Shuttle.csb"))
        return false;
    const Size court = getContentSize();
    struct Box {
        kBodyType kind;
        float width, height, x, y;
    };
    for (const Box& box : {Box{kBodyType::floor, court.width, 20, court.width / 2, 170},
                           Box{kBodyType::wall, 20, 2000, 0, 1000},
                           Box{kBodyType::wall, 20, 2000, court.width, 1000},
                           Box{kBodyType::net, 4, 130, court.width / 2, 245}})
        addChild(Box2dSprite::createBox(box.kind, box.width, box.height, box.x, box.y, world));
    birdie = Birdie::create(world);
    addChild(birdie);
    addChild(createDrawing(world), aboveCourt);
    const auto touched = std::make_shared<TouchListener>();
    touched->swallow = true;
    touched->began = [this](const Touch& touch) { return onTouchBegan(touch); };
    Director::get().input().add(this, touched);
    scheduleUpdate();
    return true;
}

bool OlderShuttle::onTouchBegan(const Touch& touch)
{
    const Vec2 place = convertToNodeSpace(touch.location);
    birdie->setBox2dPosition(place, 0);
    const float side = place.x < getContentSize().width / 2 ? 1 : -1;
    birdie->getBody()->ApplyLinearImpulseToCenter({side * impulse.x, impulse.y}, true);
    return true;
}

void OlderShuttle::update(float)
{
    world.Step(1 / 60.0f, 8, 3);
    birdie->follow();
}

} // namespace

void switchPhysics()
{
    if (isPhysicsShown())
        GameLayer::addition = nullptr;
    else
        GameLayer::addition = [](GameLayer& match) {
            match.getBirdie()->getParent()->addChild(
                createDrawing(match.getMatch()->getEngine().getWorld()), aboveCourt);
        };
}

bool isPhysicsShown()
{
    return bool(GameLayer::addition);
}

void switchPhysicsNumbers()
{
    numbersShown = !numbersShown;
}

bool arePhysicsNumbersShown()
{
    return numbersShown;
}

void openOlderShuttle()
{
    RunningSceneMgr::addNodeToRunningScene(OlderShuttle::create(),
                                           EN_LOCAL_ZORDER_RUNNING_SCENE::common);
}
