#pragma once

#include "engine/base/Ref.h"

class NetVersusLocalModeRoomsLayer;

// Base of the screens from which a match against a phone nearby starts.
class RoomsLayerContainer_abstract {
public:
    virtual ~RoomsLayerContainer_abstract();

protected:
    // Opens the rooms over the running scene; one screen at a time.
    void searchPlayersLayerNew(int z);

private:
    engine::Weak<NetVersusLocalModeRoomsLayer> roomsLayer;
};
