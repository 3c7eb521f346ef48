#include "Classes/Versus/Lobby/RoomsLayerContainer_abstract.h"

#include "Classes/Versus/Lobby/NetVersusLocalModeRoomsLayer.h"
#include "engine/scene/Director.h"

RoomsLayerContainer_abstract::~RoomsLayerContainer_abstract() = default;

void RoomsLayerContainer_abstract::searchPlayersLayerNew(int z)
{
    engine::Scene* scene = engine::Director::get().getRunningScene();
    const engine::Ptr<NetVersusLocalModeRoomsLayer> open = roomsLayer.get();
    if (!scene || (open && open->getParent()))
        return;
    auto* rooms = NetVersusLocalModeRoomsLayer::create();
    scene->addChild(rooms, z);
    roomsLayer = engine::Weak<NetVersusLocalModeRoomsLayer>(rooms);
}
