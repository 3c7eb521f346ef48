#pragma once

#include "Classes/Core/PopUpLayer.h"
#include "engine/scene/Director.h"

// Base of the screens from which a match against a phone nearby starts.
// NOT_BUILT_YET: the rooms of phones nearby; the player is told.
class RoomsLayerContainer_abstract {
public:
    virtual ~RoomsLayerContainer_abstract() = default;

protected:
    void searchPlayersLayerNew(int z)
    {
        constexpr int soonText = 1550;
        if (engine::Scene* scene = engine::Director::get().getRunningScene())
            scene->addChild(SmallPopUp::create(soonText, -1, 2), z);
    }
};
