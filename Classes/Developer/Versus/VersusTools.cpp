#include "Classes/Developer/Versus/VersusTools.h"

#include "Classes/Developer/Versus/DebugChartRenderNode.h"
#include "Classes/Developer/Versus/DebugLayerNetVersus.h"
#include "Classes/Developer/Versus/DebugRenderNode.h"
#include "Classes/Developer/Versus/PopUpConfirm_NetVersus.h"
#include "Classes/Scenes/Common/Screen.h"
#include "Classes/Scenes/RunningSceneMgr.h"
#include "Classes/Versus/Court/CourtView.h"
#include "Classes/Versus/Court/GameLayerNetVersus.h"
#include "Classes/Versus/Lobby/NetVersusLocalModeRoomsLayer.h"
#include "Classes/Versus/Rooms/IpTypeAdresses.h"
#include "Classes/Versus/VersusData.h"
#include "engine/base/Clock.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;

namespace {

using Duration = DebugLayerNetVersus::Duration;
using Measure = DebugLayerNetVersus::Measure;

constexpr const char* viewsName = "versusTools";
constexpr int viewsZ = 5, courtZ = 10;
// Each phone sends two datagrams every 40 ms.
constexpr double sentEachSecond = 50;

// A figure that is taken once a second
class Series {
public:
    void add(double value)
    {
        if (newest.size() == longest)
            newest.pop_front();
        newest.push_back(value);
        sum += value;
        ++count;
    }
    void show(DebugLayerNetVersus& panel, Measure measure) const
    {
        constexpr std::pair<Duration, std::size_t> durations[] = {
            {Duration::Realtime, 1},
            {Duration::LatestShortDuration, 5},
            {Duration::LatestMiddleDuration, 15},
            {Duration::LatestLongDuration, longest}};
        for (const auto& [duration, seconds] : durations) {
            const std::size_t number = std::min(seconds, newest.size());
            double total = 0;
            for (std::size_t i = newest.size() - number; i < newest.size(); ++i)
                total += newest[i];
            panel.refreshText(measure, duration, std::uint64_t(total / double(number)));
        }
        panel.refreshText(measure, Duration::TotalAverage, std::uint64_t(sum / count));
    }

private:
    static constexpr std::size_t longest = 60;
    std::deque<double> newest;
    double sum = 0;
    int count = 0;
};

std::string describe(const CourtEvent& event, int frame)
{
    constexpr const char* names[] = {"steps",      "swings",       "stroke", "missed",
                                     "landed",     "out",          "point",  "special point",
                                     "set starts", "service over", "tired"};
    std::string text = std::to_string(frame) + (event.side == Side::left ? " left " : " right ") +
                       names[event.kind];
    for (const auto& [name, number] :
         {std::pair(", act ", event.act), {", quality ", event.quality}, {", value ", event.value}})
        if (number != 0)
            text += name + std::to_string(number);
    return text;
}

// All of the views over one match
class VersusViews : public Node {
public:
    static VersusViews* create(const GameLayerNetVersus& match) { return make<VersusViews>(match); }
    bool init(const GameLayerNetVersus& match);
    void show(const GameLayerNetVersus& match, const NetVersusMatch::News& news);

private:
    using Node::init;
    void measure(const NetVersusMatch::Line& line);

    DebugRenderNode* court = nullptr; // the court's child, the others are this one's
    DebugChartRenderNode* chart = nullptr;
    DebugLayerNetVersus* panel = nullptr;

    NetVersusMatch::Line before;
    double measured = monotonicSeconds();
    Series latency, lost, traffic;
};

bool VersusViews::init(const GameLayerNetVersus& match)
{
    setName(viewsName);
    if (const auto rules = loadVersusRules()) {
        court = DebugRenderNode::create(rules);
        court->setPositionX(m_screenSize.width / 2);
        match.getView().getWorld()->addChild(court, courtZ);
    }
    chart = DebugChartRenderNode::create();
    chart->setPosition((m_screenSize.width - DebugChartRenderNode::width) / 2 + 150,
                       m_screenSize.height - 110 - DebugChartRenderNode::height);
    addChild(chart);
    panel = DebugLayerNetVersus::create([this](bool on) {
        chart->setVisible(on);
        if (court)
            court->setVisible(on);
    });
    addChild(panel);
    return true;
}

void VersusViews::show(const GameLayerNetVersus& match, const NetVersusMatch::News& news)
{
    if (court)
        court->show(news);
    const NetVersusMatch::Line line = match.getMatch().getLine();
    chart->drawChart(line.latency);
    measure(line);
    panel->setCurrentSimulateFrameIndex(news.court.frame);
    for (const CourtEvent& event : news.events)
        panel->appendDetailsText(describe(event, news.court.frame));
}

void VersusViews::measure(const NetVersusMatch::Line& line)
{
    const double now = monotonicSeconds(), seconds = now - measured;
    if (seconds < 1)
        return;
    const auto& pings = line.latency.getInstantValueCollector();
    if (!pings.empty())
        latency.add(pings.back().value);
    lost.add(std::max(0.0, sentEachSecond - double(line.datagrams - before.datagrams) / seconds));
    traffic.add(double(line.bytes - before.bytes) / seconds);
    before = line;
    measured = now;
    if (!pings.empty())
        latency.show(*panel, Measure::Latency);
    lost.show(*panel, Measure::LostPkg);
    traffic.show(*panel, Measure::RecvTraffic);
}

void showRoomDetails(Node& row, const RoomKeeper::Room& room, bool isOwn)
{
    Node* details = loadScene("Csb/ExtraDebugInfoPanel.csb");
    if (!details)
        return;
    const Size size = row.getContentSize();
    const float height = details->getContentSize().height;
    details->setContentSize({size.width, height});
    doLayout(details);
    nodeNamed(&row, "NetVersusRoomNode")->setPositionY(height);
    row.setContentSize({size.width, size.height + height});
    row.addChild(details);

    // A room's call names neither the kind of phone nor its hardware, and ends when it is taken.
    const std::pair<const char*, std::string> labels[] = {
        {"PlatformTypeLabel", "UNDEFINED"},
        {"StatusLabel", "AVAILABLE"},
        {"MacAdressLabel", isOwn ? "SelfMacAdress" : "SomeMacAdress"},
        {"IpAdressLabel",
         isOwn ? IpTypeAdresses::choose(LocalNetwork::get().interfaces).ip : room.address},
        {"UniqueUserIdLabel", std::to_string(room.host.uniqueUserId)},
        {"CodeVersionLabel", std::to_string(room.host.version)}};
    for (const auto& [name, words] : labels)
        nodeNamed<Text>(details, name)->setString(words);
    if (isOwn)
        nodeNamed<Panel>(details, "ExtraDebugInfoPanel")->setBackgroundColor({160, 40, 40});
}

} // namespace

void switchVersusTools()
{
    if (areVersusToolsShown()) {
        GameLayerNetVersus::watcher = nullptr;
        return;
    }
    GameLayerNetVersus::watcher = [](GameLayerNetVersus& match, const NetVersusMatch::News& news) {
        auto* views = findOfKind<VersusViews>(&match, viewsName);
        if (!views) {
            views = VersusViews::create(match);
            match.addChild(views, viewsZ);
        }
        views->show(match, news);
    };
}

bool areVersusToolsShown()
{
    return GameLayerNetVersus::watcher != nullptr;
}

void addRoomDetails()
{
    NetVersusLocalModeRoomsLayer::addition = showRoomDetails;
}

void openVersusAddresses()
{
    RunningSceneMgr::addNodeToRunningScene(PopUpConfirm_NetVersus::create(),
                                           EN_LOCAL_ZORDER_RUNNING_SCENE::common);
}
