#include "Classes/Economy/PhysicalPowerAnalyticsUtil.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Platform/FacebookAnalytics.h"

namespace {

constexpr int recoverEvent = 46, costEvent = 47;
constexpr int levelParameter = 1, rankParameter = 2, placeParameter = 61, processParameter = 62,
              costParameter = 63;

// As the statistics spell them.
const char* const places[] = {"main", "match", "tournment", "worldcup"};
const char* const processes[] = {"close", "diamond", "ads", "share"};
const char* const costs[] = {"match", "tournment", "worldcup"};

void report(int event, int value, std::vector<AnalyticData> more)
{
    const auto& player = Global::In().m_player;
    more.insert(more.begin(), {{levelParameter,
                                std::to_string(GameDataBaseManager::getInstance().getUserLevel())},
                               {rankParameter, std::to_string(player ? player->getRankLvl() : 1)}});
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(event, more, value);
}

} // namespace

void PhysicalPowerAnalyticsUtil::Event_Ap_recover(EN_Actionpoint_popup place,
                                                  EN_Actionpoint_popup_process process)
{
    report(recoverEvent, 0,
           {{placeParameter, places[place]}, {processParameter, processes[process]}});
}

void PhysicalPowerAnalyticsUtil::Event_Ap_cost(Actionpoint_cost cost, int amount)
{
    report(costEvent, amount, {{costParameter, costs[cost]}});
}
