#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"

// What greets the newcomer before his first lesson, and what ends the last one: a picture and one
// button, which closes it and goes on.
class TutorialPopUp : public BaseLayer {
public:
    static TutorialPopUp* create(const char* sceneFile, std::function<void()> next)
    {
        return engine::make<TutorialPopUp>(sceneFile, std::move(next));
    }
    bool init(const char* sceneFile, std::function<void()> next);

private:
    using BaseLayer::init;
};

namespace TutorialWelcomeLayer {
TutorialPopUp* create(std::function<void()> next);
}
namespace TutorialOverLayer {
// Shows the player the coins with which he starts, too.
TutorialPopUp* create(std::function<void()> next);
} // namespace TutorialOverLayer
