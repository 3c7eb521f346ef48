// Takes a picture of one scene file as a new player would see it, for whoever draws it. What the
// file names and the package lacks is logged. `tools/shot` builds what changed and runs this.

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Scenes/Common/Screen.h"
#include "Classes/Start/CsbNodeRegistMgr.h"
#include "Classes/Start/ShownNotices.h"
#include "engine/audio/Audio.h"
#include "engine/files/Files.h"
#include "engine/host/HostCalls.h"
#include "engine/render/Renderer.h"
#include "engine/render/View.h"
#include "engine/scene/Director.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/scenefile/Timeline.h"
#include "tools/matchlab/Lab.h"

#include <cstdio>
#include <cstdlib>

using namespace engine;

namespace {

const char* const usage =
    "shot SCENE PICTURE.png [--play ANIMATION] [--frame N] [--language N] [--size WxH] [--at X,Y]\n"
    "  SCENE       Title, Title.csb or package/scenes/Title.scene\n"
    "  --play      the end of this animation; by itself that of the first one\n"
    "  --frame     this frame instead, counted from the start of the animation given\n"
    "  --language  0 English, 1 Chinese\n"
    "  --size      the screen in pixels, 1136x640 unless said\n"
    "  --at        where the scene's corner lies; by itself screens fill the window, and smaller\n"
    "              scenes stand in its middle\n";

struct Options {
    std::string scene, picture, animation;
    Size frameSize{1136, 640};
    Vec2 place{-1, -1};
    int language = 0, frame = -1;
};

bool read(int count, char** words, Options& options)
{
    if (count < 3 || count % 2 == 0)
        return false;
    options.scene = words[1];
    options.picture = words[2];
    for (int i = 3; i + 1 < count; i += 2) {
        const std::string option = words[i];
        const char* value = words[i + 1];
        if (option == "--size") {
            if (std::sscanf(value, "%fx%f", &options.frameSize.width, &options.frameSize.height) !=
                2)
                return false;
        } else if (option == "--at") {
            if (std::sscanf(value, "%f,%f", &options.place.x, &options.place.y) != 2)
                return false;
        } else if (option == "--language") {
            options.language = std::atoi(value);
        } else if (option == "--play") {
            options.animation = value;
        } else if (option == "--frame") {
            options.frame = std::atoi(value);
        } else {
            return false;
        }
    }
    return true;
}

// The game's name for a scene, however the author wrote it.
std::string fileOf(std::string scene)
{
    const std::string folder = "package/scenes/", ending = ".scene";
    if (const auto at = scene.find(folder); at != std::string::npos)
        scene.erase(0, at + folder.size());
    if (scene.ends_with(ending))
        scene.erase(scene.size() - ending.size());
    return scene.ends_with(".csb") ? scene : scene + ".csb";
}

void place(Node* root, const Options& options)
{
    const Size window = Director::get().getWindowSize(), own = root->getContentSize();
    if (options.place.x >= 0) {
        root->setPosition(options.place);
    } else if (own.width >= 1136) {
        root->setContentSize(window);
        doLayout(root);
    } else {
        root->setPosition((window.width - own.width) / 2, (window.height - own.height) / 2);
    }
}

void hold(Node* root, const std::string& file, const Options& options)
{
    Timeline* timeline = Timeline::create(file);
    root->runAction(timeline);
    const auto names = timeline->getAnimationNames();
    std::string animation = options.animation;
    if (animation.empty() && options.frame < 0 && !names.empty())
        animation = names[0];
    if (!animation.empty() && !timeline->hasAnimation(animation)) {
        std::fprintf(stderr, "no animation %s; there are:", animation.c_str());
        for (const std::string& name : names)
            std::fprintf(stderr, " %s", name.c_str());
        std::fprintf(stderr, "\n");
    }
    const auto [first, last] = timeline->getAnimationRange(animation);
    timeline->gotoFrameAndPause(options.frame < 0 ? last : first + options.frame);
}

} // namespace

int main(int count, char** words)
{
    Options options;
    if (!read(count, words, options)) {
        std::fprintf(stderr, "%s", usage);
        return 2;
    }
    playNoSound();
    setHost(std::make_unique<StandInHost>());
    const Lab newPlayer;
    CsbNodeRegistMgr::registCsbNodes();
    showNotices();
    MultiLanguageUtils::setCurrentLanguageType(MyLanguageType(options.language));

    auto& director = Director::get();
    director.setView(View::createOffscreen(options.frameSize));
    initScreen();
    Scene* scene = Scene::create();
    const std::string file = fileOf(options.scene);
    Node* root = loadScene(file);
    if (!root)
        return 1;
    place(root, options);
    handelWithFile(root);
    scene->addChild(root);
    director.replaceScene(scene);
    director.turn(1 / 60.0f);
    hold(root, file, options);
    director.turn(1 / 60.0f);
    const bool saved = director.renderer().savePng(options.picture);
    director.shutDown();
    return saved ? 0 : 1;
}
