#include "Classes/Events/SpecialActivityCommonUtils.h"

#include "Classes/Core/Answer.h"
#include "Classes/Scenes/Shop/SellPopUps.h"
#include "engine/scene/Director.h"

SpecialActivityCommonUtils::Type
SpecialActivityCommonUtils::getCurrentlyShouldShowSpecialActivityType()
{
    return ChampionPackageLayerV5::shouldShowChampionPackage_localLogic() ? champion : none;
}

void SpecialActivityCommonUtils::showSpeicalActiviy(const std::function<void(bool)>& closed)
{
    constexpr int above = 99;
    if (getCurrentlyShouldShowSpecialActivityType() == none) {
        answer(closed, false);
        return;
    }
    auto* offer = ChampionPackageLayerV5::create();
    offer->setCloseCallback(closed);
    engine::Director::get().getRunningScene()->addChild(offer, above);
}
