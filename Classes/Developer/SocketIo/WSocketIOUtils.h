#pragma once

#include "Classes/Developer/DeveloperRow.h"
#include "Classes/Developer/SocketIo/SocketIoClient.h"

// Tries out a Socket.IO server: connects to a typed address, and lists what comes. The game's own
// server isn't one.
class WSocketIOUtils : public DeveloperWindow {
public:
    static WSocketIOUtils* create() { return engine::make<WSocketIOUtils>(); }
    bool init() override;
    void onExit() override;

    void testXXX(const std::string& address);
    void disconnetSocketIoAndCleanUp();

private:
    void onMessage(const std::string& text);
    // Another client's end changes nothing.
    void closeSocket(const SocketIoClient* closed);
    void show(const std::string& line);

    engine::Ptr<SocketIoClient> client;
};

// For the developers' drawer
void openSocketIoTest();
