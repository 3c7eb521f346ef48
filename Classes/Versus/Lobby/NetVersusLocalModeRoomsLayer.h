#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"
#include "Classes/Versus/Rooms/RoomKeeper.h"

#include <vector>

namespace engine {
class ListView;
} // namespace engine
class NetVersusLoadingSpinner;

// The rooms of phones nearby. The player joins one, or opens his own, for which he chooses the
// stake; once both are there their match begins.
class NetVersusLocalModeRoomsLayer : public BaseLayer {
public:
    static NetVersusLocalModeRoomsLayer* create()
    {
        return engine::make<NetVersusLocalModeRoomsLayer>();
    }
    bool init() override;
    // What the program adds to each row before it is listed; nothing for players. The own room has
    // no address.
    static inline std::function<void(engine::Node& row, const RoomKeeper::Room& room, bool isOwn)>
        addition;

    // All that are open now. Rows that stay keep their places.
    void showRooms(const std::vector<RoomKeeper::Room>& open);

    // What the button does
    void host();
    // Joins the room there, though its calls may never arrive here.
    void joinAt(const std::string& address);

private:
    void addBetNum(int delta);
    void showHelp(int page);
    void close();

    // The own room
    void hosted(RoomKeeper::Answer answer);
    // False when somebody has just sat down.
    bool cancel();

    // Others'
    void join(const RoomKeeper::Room& room);
    void refused(const RoomKeeper::Room& room, RoomKeeper::Answer answer);

    void showWhatStands();
    void addRow(const RoomKeeper::Room& room, bool isOwn, std::function<void()> tapped);
    void wait(bool on);

    RoomKeeper keeper;
    std::vector<RoomKeeper::Room> rooms; // in the list's order
    // Opening or open; the list then shows only that room.
    bool isHosting = false;
    int bet = 0, helpPage = closedHelp;
    static constexpr int closedHelp = -1;

    engine::ListView* list = nullptr; // children
    NetVersusLoadingSpinner* spinner = nullptr;
    engine::Ptr<engine::Timeline> timeline;
    BackKeyEntry backKey;
};
