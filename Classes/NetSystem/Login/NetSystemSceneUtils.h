#pragma once

namespace engine {
class Scene;
}

class NetSystemSceneUtils {
public:
    // Entering it ends the account that played.
    static engine::Scene* getUserLoginScene(bool flag);
};
