#include "Classes/Economy/PhysicalPowerAnalyticsUtil.h"

#include "Classes/Platform/FacebookAnalytics.h"

namespace {

constexpr int recoverEvent = 46, costEvent = 47;
constexpr int placeParameter = 61, processParameter = 62, costParameter = 63;

// As the statistics spell them.
const char* const places[] = {"main", "match", "tournment", "worldcup"};
const char* const processes[] = {"close", "diamond", "ads", "share"};
const char* const costs[] = {"match", "tournment", "worldcup"};

void report(int event, int value, const std::vector<AnalyticData>& more)
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(event, aboutPlayer(more),
                                                                     value);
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
