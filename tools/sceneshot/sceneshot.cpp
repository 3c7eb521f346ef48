// Takes a picture of one scene file as the player would see it, for whoever draws it.
//
// sceneshot SCENE.csb PICTURE.png [--package DIR] [--size 1136x640] [--language NUMBER]
//           [--at X,Y] [--play ANIMATION] [--frame NUMBER]

#include "Classes/Core/MultiLanguageUtils.h"
#include "engine/audio/Audio.h"
#include "engine/files/Files.h"
#include "engine/render/Renderer.h"
#include "engine/render/View.h"
#include "engine/scene/Director.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/scenefile/Timeline.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>

using namespace engine;

int main(int count, char** arguments)
{
    if (count < 3 || count % 2 == 0) {
        std::fprintf(stderr,
                     "sceneshot SCENE.csb PICTURE.png [--package DIR] [--size WxH] "
                     "[--language NUMBER] [--at X,Y] [--play ANIMATION] [--frame NUMBER]\n");
        return 2;
    }
    std::string package = PACKAGE_DIR, animation;
    Size size{1136, 640};
    Vec2 place{-1, -1};
    int language = 0, frame = -1;
    for (int i = 3; i + 1 < count; i += 2) {
        const std::string option = arguments[i];
        const char* value = arguments[i + 1];
        if (option == "--package")
            package = value;
        else if (option == "--size")
            std::sscanf(value, "%fx%f", &size.width, &size.height);
        else if (option == "--at")
            std::sscanf(value, "%f,%f", &place.x, &place.y);
        else if (option == "--language")
            language = std::atoi(value);
        else if (option == "--play")
            animation = value;
        else if (option == "--frame")
            frame = std::atoi(value);
    }

    playNoSound();
    files().setPackageRoot(package);
    files().setSearchPaths({"ResourcesV300"});
    MultiLanguageUtils::setCurrentLanguageType(MyLanguageType(language));
    auto& director = Director::get();
    director.setView(View::createOffscreen(size));
    director.setDesignSize(size);
    Scene* scene = Scene::create();
    Node* root = loadScene(arguments[1]);
    if (!root)
        return 1;
    // A small piece stands in the middle; a screen fills the window.
    const Size own = root->getContentSize();
    if (place.x >= 0) {
        root->setPosition(place);
    } else if (own.width >= 1136) {
        root->setContentSize(size);
        doLayout(root);
    } else {
        root->setPosition((size.width - own.width) / 2, (size.height - own.height) / 2);
    }
    handelWithFile(root);
    scene->addChild(root);
    director.replaceScene(scene);
    director.turn(1 / 60.0f);

    Timeline* timeline = Timeline::create(arguments[1]);
    root->runAction(timeline);
    if (!animation.empty()) {
        const auto [first, last] = timeline->getAnimationRange(animation);
        timeline->gotoFrameAndPause(frame < 0 ? last : first + frame);
    } else if (frame >= 0) {
        timeline->gotoFrameAndPause(frame);
    }
    director.turn(1 / 60.0f);
    const bool saved = director.renderer().savePng(arguments[2]);
    director.shutDown();
    return saved ? 0 : 1;
}
