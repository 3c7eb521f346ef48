#pragma once

#include "Classes/Events/SpecialActivityModel.h"
#include "engine/base/Geometry.h"

#include <functional>
#include <optional>

namespace engine {
class Node;
}

// When a season's package and its letter are offered, and what their trades change. All static:
// what the player took is on the server.
class SpecialActivityManager_abstract {
public:
    using Done = std::function<void(bool success)>;
    using Scene = NameSpace_SpecialActivity::SpecialActiviyChest::EN_SHOW_IN_SCENE;

    static bool isSpecialActivityWithInTimeRange();
    static bool isBoughtSpecialActivityPackage();
    static bool isOwnedAllEquipsInPackage();
    // Whether that scene has its chest.
    static bool shouldShowSpecialActivityPackage_localLogic(Scene scene);

    // Over the parent, or else the running scene. It flies out of that place of the world and back.
    static void showSpecialActivityPackage(engine::Node* parent,
                                           const std::function<void(bool bought)>& closed,
                                           std::optional<engine::Vec2> from = {});
    // Price, goods and the count of purchases in one message. False without enough money, too; then
    // an offer has opened.
    static void buy_network(const Done& done);

    static bool shouldPopOutMail();
    static void openSpecialActiviyMail(const std::function<void()>& closed);
    static void takeMail_network(const Done& done);
};
