#include "Classes/Scenes/Events/SpecialActivityCommonUtils.h"

#include "Classes/Core/Answer.h"
#include "Classes/Scenes/Events/SpecialActivityManager_abstract.h"
#include "Classes/Scenes/Shop/SellPopUps.h"
#include "engine/scene/Director.h"

using namespace NameSpace_SpecialActivity;

const SpecialActiviyModel& SpecialActivityCommonUtils::getSpecialActiviyModel()
{
    static const SpecialActiviyModel model = readSpecialActivity("Halloween2019");
    return model;
}

SpecialActivityCommonUtils::Type
SpecialActivityCommonUtils::getCurrentlyShouldShowSpecialActivityType()
{
    if (SpecialActivityManager_abstract::shouldShowSpecialActivityPackage_localLogic(
            SpecialActiviyChest::mainMenu))
        return special;
    return ChampionPackageLayerV5::shouldShowChampionPackage_localLogic() ? champion : none;
}

void SpecialActivityCommonUtils::showSpeicalActiviy(const std::function<void(bool)>& closed)
{
    constexpr int above = 99;
    switch (getCurrentlyShouldShowSpecialActivityType()) {
    case none:
        answer(closed, false);
        break;
    case champion: {
        auto* offer = ChampionPackageLayerV5::create();
        offer->setCloseCallback(closed);
        engine::Director::get().getRunningScene()->addChild(offer, above);
        break;
    }
    case special:
        SpecialActivityManager_abstract::showSpecialActivityPackage(nullptr, closed);
        break;
    }
}
