#pragma once

namespace engine {
class Scene;
}

class NetSystemSceneUtils {
public:
    // Entering it ends the account that played.
    static engine::Scene* getUserLoginScene(bool flag);
    // For a login that led nowhere: the player is asked before the next one, or he would never get
    // to play offline. The code is the server's, or that of a lost connection.
    static engine::Scene* getUserLoginSceneAfter(int problem);
};
