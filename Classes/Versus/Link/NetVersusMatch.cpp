#include "Classes/Versus/Link/NetVersusMatch.h"

#include "Classes/Core/Settings.h"
#include "Classes/Versus/Link/CrossPlatformCommonUtil.h"
#include "Classes/Versus/Link/MatchLog.h"
#include "Classes/Versus/Link/UDP_badminton.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"

#include <algorithm>
#include <atomic>
#include <cinttypes>
#include <mutex>

namespace {

constexpr std::chrono::milliseconds frameTime(17);
constexpr int lostTicks = 6000 / 17 + 1;
constexpr int unservedFrames = 30000 / 17 + 1;

// Of both phones the one that is done first stays until the other one can be done, too.
constexpr std::chrono::milliseconds farewellTurn(40);
constexpr int farewellTurns = 10, mostFarewellTurns = 50;

// Older sounds and effects would all come at once when the player returns from a call. The words
// that open a set outlast a court that is slow to appear.
constexpr double newsLasts = 500, openingLasts = 3000;

double now()
{
    return engine::monotonicSeconds() * 1000;
}

} // namespace

struct NetVersusMatch::Inside {
    struct Heard {
        CourtEvent event;
        double time;

        bool isOld(double now) const
        {
            return now - time > (event.kind == CourtEvent::setStarts ? openingLasts : newsLasts);
        }
    };

    Inside(std::shared_ptr<const VersusRules> rules, Side mine, const SocketAddress& here,
           const SocketAddress& peer)
        : rules(std::move(rules)), simulation(*this->rules), centre(mine), line(here, peer)
    {
        news.before = news.court = simulation.getCourt();
    }

    void play();
    bool tryFrame();
    void publish();
    void countLost();
    void sayFarewell();
    bool decide(End how);
    void endThreads(const std::shared_ptr<Inside>& self);

    const std::shared_ptr<const VersusRules> rules;
    NetVersusSimulation simulation; // the playing thread's alone
    std::unique_ptr<MatchLog> log;
    int frame = 0, ticks = 0, frameAtCheck = 0;
    const int framesATurn = NetVersusMatch::framesATurn;

    InputCmdCenterMgr centre;
    UDP_badminton line;
    BadmintonSubThreadMgr threads;
    std::atomic<End> how = End::none;
    std::atomic<bool> finished = false;

    std::mutex mutex;
    News news;
    std::vector<Heard> events;
    double courtTime = now();
};

void NetVersusMatch::Inside::play()
{
    SteadyTurns turns(threads, frameTime * framesATurn);
    while (turns.next())
        for (int i = 0; i < framesATurn; ++i) {
            if (tryFrame() && simulation.isOver()) {
                decide(End::played);
                sayFarewell();
                return;
            }
            countLost();
        }
}

bool NetVersusMatch::Inside::tryFrame()
{
    const auto keys = centre.next(now());
    if (!keys)
        return false;
    simulation.step(keys->left, keys->right);
    if (log)
        log->add(frame, *keys, simulation.getHash());
    ++frame;
    publish();
    return true;
}

void NetVersusMatch::Inside::publish()
{
    const double time = now();
    const std::lock_guard lock(mutex);
    news.before = news.court;
    news.court = simulation.getCourt();
    news.lost = 0;
    courtTime = time;
    std::erase_if(events, [&](const Heard& heard) { return heard.isOld(time); });
    for (const CourtEvent& event : simulation.takeEvents())
        events.push_back({event, time});
}

void NetVersusMatch::Inside::countLost()
{
    if (++ticks % lostTicks != 0)
        return;
    if (frame == frameAtCheck) {
        const std::lock_guard lock(mutex);
        ++news.lost;
    }
    frameAtCheck = frame;
}

void NetVersusMatch::Inside::sayFarewell()
{
    SteadyTurns turns(threads, farewellTurn);
    int known = 0;
    for (int turn = 0; turn < mostFarewellTurns && known < farewellTurns && turns.next(); ++turn)
        if (centre.getNewestAcknowledged() >= frame - 1)
            ++known;
}

bool NetVersusMatch::Inside::decide(End end)
{
    End before = End::none;
    return how.compare_exchange_strong(before, end);
}

void NetVersusMatch::Inside::endThreads(const std::shared_ptr<Inside>& self)
{
    threads.markEndAndWaitAllSubThreadIsReturned([self] { self->finished = true; });
}

std::shared_ptr<NetVersusMatch> NetVersusMatch::start(std::shared_ptr<const VersusRules> rules,
                                                      Side mine, const SocketAddress& here,
                                                      const SocketAddress& peer)
{
    const std::uint64_t digest = rules->getDigest();
    engine::log("a match with %s by rules %" PRIx64, peer.getIpString().c_str(), digest);
    auto inside = std::make_shared<Inside>(std::move(rules), mine, here, peer);
    if (!inside->line.isOpen())
        return nullptr;
    if (const std::string path = getSetting("matchLog"); !path.empty())
        inside->log = std::make_unique<MatchLog>(path, digest);
    CrossPlatformCommonUtil::startPing(peer.getIpString(),
                                       [weak = std::weak_ptr(inside)](float ping) {
                                           const auto match = weak.lock();
                                           if (!match)
                                               return;
                                           match->centre.pinged(double(ping), now());
                                           const std::lock_guard lock(match->mutex);
                                           match->news.ping = int(ping);
                                       });
    BadmintonSubThreadMgr& threads = inside->threads;
    threads.createSubThreadAndDetach(
        [inside] { inside->line.receive(inside->centre, inside->threads); });
    threads.createSubThreadAndDetach(
        [inside] { inside->line.send(inside->centre, inside->threads); });
    threads.createSubThreadAndDetach([inside] {
        inside->play();
        inside->endThreads(inside);
    });
    return std::shared_ptr<NetVersusMatch>(new NetVersusMatch(std::move(inside)));
}

NetVersusMatch::NetVersusMatch(std::shared_ptr<Inside> inside) : inside(std::move(inside)) {}

NetVersusMatch::~NetVersusMatch()
{
    CrossPlatformCommonUtil::stopPing();
    end(End::left);
}

int NetVersusMatch::countUnserved(const CourtState& court, Side mine)
{
    return court.server == mine ? 0 : court.framesUnserved / unservedFrames;
}

void NetVersusMatch::press(const InputCmd_Raw& keys)
{
    inside->centre.press(keys);
}

NetVersusMatch::News NetVersusMatch::takeNews()
{
    const double time = now();
    const std::lock_guard lock(inside->mutex);
    News news = inside->news;
    news.way = float(std::min(1.0, (time - inside->courtTime) / double(frameTime.count())));
    for (const Inside::Heard& heard : inside->events)
        if (!heard.isOld(time))
            news.events.push_back(heard.event);
    inside->events.clear();
    news.stalled = inside->centre.isStalled();
    news.ending = inside->how != End::none;
    if (inside->finished)
        news.end = inside->how;
    return news;
}

NetVersusMatch::Line NetVersusMatch::getLine() const
{
    const auto [datagrams, bytes] = inside->line.getReceived();
    return {inside->centre.getEstimate(), datagrams, bytes};
}

void NetVersusMatch::end(End how)
{
    inside->decide(how);
    inside->endThreads(inside);
}
