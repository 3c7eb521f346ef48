#pragma once

#include "engine/base/Ref.h"

#include <string>
#include <vector>

// Rows "ID" of the two name files.
using EAnalyticsEventId = int;
using EventParamsId = int;

// One parameter of an event.
struct AnalyticData {
    AnalyticData(EventParamsId id, const std::string& value) : id(id), value(value) {}
    EventParamsId id;
    std::string value;
};

// One row of a name file. The game uses no more of it than the two names.
struct EventData {
    int ID = 0;
    std::string EventName, Describe, Key;
    int SumType = 0;
    std::vector<std::string> Parms;
};

// Sends events to the host. The game names events and parameters by number; the package's files
// give them their names. Main thread only.
class FacebookAnalytics : public engine::Ref {
public:
    static FacebookAnalytics& SharedAnalyticsController();
    static void PurgeAnalyticsController();

    // The common way to send an event.
    void AnalyticPushParam(EAnalyticsEventId event, const std::vector<AnalyticData>& parameters,
                           int value);
    // Sends it as a map of names and texts, too.
    void AnalyticPushParamWithUmeng(EAnalyticsEventId event,
                                    const std::vector<AnalyticData>& parameters, int value);

    // The same in steps.
    void AnalyticParamsBegin(EAnalyticsEventId event);
    void PushAnalytic(EventParamsId parameter, const std::string& value);
    void AnalyticParamsSumEnd(int value = 0);

    // "" for an unknown number.
    std::string getEventName(EAnalyticsEventId event);
    std::string getEventParamName(EventParamsId parameter);
    std::string GetParamsJson();

    enum swichJson { eventFile, parameterFile };
    std::vector<EventData> getEventJson(swichJson file);

private:
    std::vector<AnalyticData> m_paramList;
    std::string m_eventName;
};

// The player's level and rank, which most events begin with, and `more` after them.
std::vector<AnalyticData> aboutPlayer(std::vector<AnalyticData> more);
