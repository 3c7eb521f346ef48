#pragma once

#include "Classes/Scenes/Common/CsbNode.h"
#include "Classes/Versus/Rooms/RoomMessages.h"

#include <functional>

// A room as a row of the list. One that somebody else opened can be joined, the player's own one
// closed again.
class NetVersusLocalModeRoomItem : public CsbNode_abstract {
public:
    static NetVersusLocalModeRoomItem* create()
    {
        return engine::make<NetVersusLocalModeRoomItem>();
    }
    // Of that width. `tapped` joins or closes, and may take the row off the list.
    static NetVersusLocalModeRoomItem* createManually(const NetMessageOfPlayer& host, bool isOwn,
                                                      float width, std::function<void()> tapped);

private:
    void initAfterLoadFromCsb(const NetMessageOfPlayer& host, bool isOwn, float width,
                              std::function<void()> tapped);
};
