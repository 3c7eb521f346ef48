#pragma once

namespace engine {
class Node;
}

// Offers to a player who can't pay what he is short of: coins for diamonds, tickets for either, and
// diamonds from the store. Each opens a pop-up over the running scene, or in the given node.
class IapNewSystemUtil {
public:
    // Callers name the price; nothing happens when he can pay it.
    static void popUpTipsWhenNotEnoughCoins_withCountOfCoinsToConsume(int price, engine::Node*);
    static void popUpTipsWhenNotEnoughTickets_withCountOfTicketsToConsume(int price, engine::Node*);
    static void popUpTipsWhenNotEnoughDiamonds_withCountOfDiamondsToConsume(int price,
                                                                            engine::Node*);

    // The offers themselves: so many coins or tickets, or packs that hold so many diamonds.
    static void popUpTipsWhenNotEnoughCoins_withCountOfLackedCoins(int coins, engine::Node* parent);
    static void popUpTipsWhenNotEnoughTickets_withCountOfLackedTickets(int tickets,
                                                                       engine::Node* parent);
    static void popUpTipsWhenNotEnoughDiamonds_withCountOfLackedDiamonds(int diamonds,
                                                                         engine::Node* parent);
};
