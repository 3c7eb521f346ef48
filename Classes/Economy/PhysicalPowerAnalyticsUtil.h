#pragma once

// Tells the statistics where stamina goes and how it comes back.
class PhysicalPowerAnalyticsUtil {
public:
    // Where the player met the offer
    enum EN_Actionpoint_popup { fromMain, fromMatch, fromTournament, fromWorldCup };
    // How he left it
    enum EN_Actionpoint_popup_process { closed, byDiamonds, byVideo, byShare };
    enum Actionpoint_cost { match, tournament, worldCup };

    static void Event_Ap_recover(EN_Actionpoint_popup place, EN_Actionpoint_popup_process process);
    static void Event_Ap_cost(Actionpoint_cost cost, int amount);
};
