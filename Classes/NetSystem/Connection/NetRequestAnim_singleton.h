#pragma once

#include "engine/base/Ref.h"

#include <functional>

enum class EN_REQUEST_ANIM_TYPE : int { sendingMessage = 1, connecting = 2 };

// Counts the requests that the player waits for, and covers the screen while there are any. The
// count goes to the server with every message. Main thread only.
class NetRequestAnim_singleton {
public:
    static NetRequestAnim_singleton& getInstance();
    static void destroyInstance();

    // The result ends this one request, however late: once the count began anew it does nothing.
    std::function<void()> startRequestAnim(EN_REQUEST_ANIM_TYPE type);
    void endRequestAnim(EN_REQUEST_ANIM_TYPE type);
    int getCountOfRequest() const { return countOfRequest; }
    void reset();

private:
    void setCountOfRequest(int count);
    void show();
    void hide();

    int countOfRequest = 0;
    bool isConnecting = false;
    engine::Weak<engine::Ref> waitingLayer;
    // The number of the screen that it covers; 0 is none.
    int covered = 0;
};
