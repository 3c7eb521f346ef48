#pragma once

#include "Classes/Economy/PhysicalPowerAnalyticsUtil.h"

namespace engine {
class Node;
}

// What stamina tells the player: that it is full again, or that there is too little.
class PhysicalPowerSystemUtils {
public:
    static void addLocalNotification();
    static void removeLocalNotification();

    // Offers the ways to get more: in Scenes/Stamina/StaminaOffer.cpp. Without a parent it stands
    // on the running scene.
    static void
    popUpTipsWhenNotEnoughPowerValue(PhysicalPowerAnalyticsUtil::EN_Actionpoint_popup place,
                                     engine::Node* parent);
};
