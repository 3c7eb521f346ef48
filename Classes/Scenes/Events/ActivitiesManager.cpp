#include "Classes/Scenes/Events/ActivitiesManager.h"

#include "Classes/Events/EventDates.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "engine/render/Sprite.h"

using namespace engine;

namespace {

const ActivitiesBase newYear = {};
const ActivitiesBase christmas = {};
const ActivitiesBase halloween = {.mainMenuBackground = "Background-Arena-7.png",
                                  .matchHall = "Halloween",
                                  .matchAnimation = "Halloween/Halloween.csb",
                                  .specialKind = EquipType::Skin,
                                  .specialItem = 18};
const ActivitiesBase moonFestival = {.mainMenuBackground = "Background-Arena-6.png",
                                     .matchHall = "MoonFestival",
                                     .specialKind = EquipType::Head,
                                     .specialItem = 11};

void hang(Node* menu, const char* name, const char* picture, Vec2 place)
{
    Node* holder = findByName(menu, name);
    if (!holder)
        return;
    Sprite* twigs = Sprite::create(picture);
    twigs->setPosition(place);
    holder->addChild(twigs, 5);
}

} // namespace

const ActivitiesBase& ActivitiesManager::getCurrent()
{
    return isToday(Festival::christmas)      ? christmas
           : isToday(Festival::halloween)    ? halloween
           : isToday(Festival::moonFestival) ? moonFestival
                                             : newYear;
}

void ActivitiesManager::decorate(Node* menu)
{
    if (&getCurrent() == &christmas) {
        hang(menu, "UserProfileNode", "Festival/FirPlate.png", {284, 14});
        hang(menu, "matchBtn", "Festival/FirButton.png", {213, 146});
    }
}
