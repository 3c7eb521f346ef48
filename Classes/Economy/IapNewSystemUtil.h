#pragma once

namespace engine {
class Node;
}

// Offers packs to a player who can't pay.
// NOT_BUILT_YET: store packs; there is nothing to offer.
class IapNewSystemUtil {
public:
    static void popUpTipsWhenNotEnoughCoins_withCountOfCoinsToConsume(int, engine::Node*) {}
    static void popUpTipsWhenNotEnoughTickets_withCountOfTicketsToConsume(int, engine::Node*) {}
    static void popUpTipsWhenNotEnoughDiamonds_withCountOfDiamondsToConsume(int, engine::Node*) {}
};
