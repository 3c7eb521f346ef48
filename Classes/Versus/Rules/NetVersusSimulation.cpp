#include "Classes/Versus/Rules/NetVersusSimulation.h"

#include "Classes/Versus/Rules/EasyEngine.h"
#include "Classes/Versus/Rules/GameScoreManager.h"
#include "Classes/Versus/Rules/NetVersusCharacter.h"

#include <utility>

namespace {

// From the shuttle at rest to the next point
constexpr int framesOfRest = 50;

// The shuttle in the server's hand
constexpr std::int64_t serviceReach = toFixed(75), serviceHeight = toFixed(332);
constexpr std::int64_t firstShuttle = toFixed(180);

} // namespace

struct NetVersusSimulation::State : CharacterEntityProtocol {
    explicit State(const VersusRules& rules) : rules(&rules) { startPoint(); }

    // For the characters
    const VersusRules& getRules() const override { return *rules; }
    bool isServiceGameState() const override { return isService; }
    FixedPoint_Vec2 getBadmintonBallPos() const override { return court.shuttle; }
    std::optional<FixedPoint_Vec2> predictBadmintonBallPosInFrames(int frames) const override;
    FixedPoint_Vec2 getMeetingPlace(int frames) const override;
    void hitBall(Side side, const Stroke& stroke) override;
    void tell(const CourtEvent& event) override { events.push_back(event); }

    void step(const FrameKeys& left, const FrameKeys& right);
    void startPoint();
    void startAnotherBall();
    void updatePhysics();
    void ballHitGround(FixedPoint_Vec2 place);
    void showPlayers();
    std::uint64_t getHash() const;

    NetVersusCharacter& get(Side side) { return characters[static_cast<std::size_t>(side)]; }

    const VersusRules* rules;
    CourtState court;
    std::vector<CourtEvent> events{{.kind = CourtEvent::setStarts}};
    std::array<NetVersusCharacter, 2> characters{NetVersusCharacter(Side::left),
                                                 NetVersusCharacter(Side::right)};
    bool isService = true;

    EasyEngine flight;
    EN_HIT_ACT_TYPE lastAct = EN_HIT_ACT_TYPE::none;
    std::size_t replayIndex = 0; // the flight's next point
    bool isFlying = false;
    int restFrames = -1; // since the shuttle lies still; -1 while it doesn't

    // Of the last point
    Side pointWinner = Side::left;
    EN_COMPETITION_RESULT result = EN_COMPETITION_RESULT::goesOn;
    int serviceOverDelay = 0;

    bool isOver = false;
};

void NetVersusSimulation::State::step(const FrameKeys& left, const FrameKeys& right)
{
    ++court.frame;
    if (isOver)
        return;
    if (restFrames >= 0 && ++restFrames == framesOfRest)
        startAnotherBall();
    if (isOver)
        return;

    for (NetVersusCharacter& character : characters)
        character.updateEndurance(*this);
    if (isService) {
        ++court.framesUnserved;
        court.shuttle.x = get(court.server).getPlayer().feet.x +
                          (court.server == Side::left ? serviceReach : -serviceReach);
    }
    get(Side::left).handleCmd(left, *this);
    get(Side::right).handleCmd(right, *this);
    for (NetVersusCharacter& character : characters)
        character.simulateOneFrame(*this);
    if (isFlying)
        updatePhysics();
    showPlayers();
}

void NetVersusSimulation::State::showPlayers()
{
    for (std::size_t i = 0; i < characters.size(); ++i)
        court.players[i] = characters[i].getPlayer();
}

void NetVersusSimulation::State::startPoint()
{
    isService = true;
    court.framesUnserved = 0;
    court.shuttleShown = false;
    court.shuttle = {court.server == Side::left ? -firstShuttle : firstShuttle, serviceHeight};
    for (const Side side : {Side::left, Side::right})
        get(side).resetCharacter(side == court.server, *this);
    showPlayers();
}

void NetVersusSimulation::State::startAnotherBall()
{
    restFrames = -1;
    if (result == EN_COMPETITION_RESULT::matchWon) {
        isOver = true;
        return;
    }
    Side next = pointWinner;
    if (result == EN_COMPETITION_RESULT::roundWon) {
        int played = 0;
        for (NetVersusCharacter& character : characters) {
            played += character.getPlayer().rounds;
            character.getPlayer().score = 0;
        }
        next = played % 2 == 0 ? Side::left : Side::right;
        tell({.kind = CourtEvent::setStarts, .value = played});
    }
    if (std::exchange(court.server, next) != next)
        tell({.kind = CourtEvent::serviceOver, .side = next, .value = serviceOverDelay});
    startPoint();
}

void NetVersusSimulation::State::hitBall(Side side, const Stroke& stroke)
{
    isService = false;
    court.framesUnserved = 0;
    court.shuttleShown = true;
    for (NetVersusCharacter& character : characters)
        character.reverseRoundToHitBall();
    lastAct = stroke.act;
    flight.caculateTrace(court.shuttle, stroke.speed, stroke.stepRatio);
    replayIndex = 0;
    isFlying = true;
    tell({.kind = CourtEvent::stroke,
          .side = side,
          .act = static_cast<int>(stroke.act),
          .quality = static_cast<int>(stroke.quality),
          .place = court.shuttle});
}

void NetVersusSimulation::State::updatePhysics()
{
    const auto& trace = flight.getTrace();
    if (replayIndex == trace.size()) {
        replayIndex = 0;
        isFlying = false;
        restFrames = 0;
        return;
    }
    court.shuttle = trace[replayIndex];
    if (replayIndex++ == static_cast<std::size_t>(flight.getGroundIndex()))
        ballHitGround(court.shuttle);
}

void NetVersusSimulation::State::ballHitGround(FixedPoint_Vec2 place)
{
    constexpr CompetitionFormat format;
    const int act = static_cast<int>(lastAct);
    const Side flewTo = get(Side::left).isMyTurnToHit() ? Side::left : Side::right;
    tell({.kind = CourtEvent::landed,
          .side = getOther(flewTo),
          .act = act,
          .value = flight.isNetTouched(),
          .place = place});

    const Landing landing = calculateWhoWinOneScore(place.x, flewTo);
    if (landing.isOut)
        tell({.kind = CourtEvent::out, .side = getOther(flewTo), .place = place});

    pointWinner = landing.winner;
    CourtState::Player& winner = get(pointWinner).getPlayer();
    const CourtState::Player& other = get(getOther(pointWinner)).getPlayer();
    ++winner.score;
    result = calculateCompetitionResult(format, {winner.score, winner.rounds}, other.score);
    tell({.kind = CourtEvent::point,
          .side = pointWinner,
          .act = act,
          .value = static_cast<int>(result)});
    if (result != EN_COMPETITION_RESULT::goesOn) {
        ++winner.rounds;
        serviceOverDelay = 500;
        return;
    }

    const auto next = calculateCompetitionSpecialPoint(format, {winner.score, winner.rounds},
                                                       {other.score, other.rounds});
    serviceOverDelay = 0;
    if (next == EN_COMPETITION_SPECIAL_POINT::none)
        return;
    serviceOverDelay = landing.isOut ? 1000 : 750;
    tell({.kind = CourtEvent::specialPoint, .side = pointWinner, .value = static_cast<int>(next)});
}

// Between two points this still looks at the last flight, from its start: the swings shown then
// depend on it.
std::optional<FixedPoint_Vec2>
NetVersusSimulation::State::predictBadmintonBallPosInFrames(int frames) const
{
    const std::size_t index = replayIndex + static_cast<std::size_t>(frames);
    if (frames < 0 || index >= flight.getTrace().size())
        return std::nullopt;
    return flight.getTrace()[index];
}

FixedPoint_Vec2 NetVersusSimulation::State::getMeetingPlace(int frames) const
{
    if (!isFlying)
        return court.shuttle;
    return predictBadmintonBallPosInFrames(frames).value_or(flight.getTrace().back());
}

std::uint64_t NetVersusSimulation::State::getHash() const
{
    Fnv hash;
    for (const std::int64_t number : {std::int64_t(court.frame), court.shuttle.x, court.shuttle.y,
                                      std::int64_t(court.shuttleShown)})
        hash.add(number);
    for (const NetVersusCharacter& character : characters)
        character.addTo(hash);
    for (const std::int64_t number :
         {std::int64_t(isService), std::int64_t(court.server),
          std::int64_t(flight.getTrace().size()), std::int64_t(flight.getGroundIndex()),
          std::int64_t(flight.isNetTouched()), std::int64_t(lastAct), std::int64_t(replayIndex),
          std::int64_t(isFlying), std::int64_t(restFrames), std::int64_t(pointWinner),
          std::int64_t(result), std::int64_t(serviceOverDelay), std::int64_t(isOver)})
        hash.add(number);
    return hash.get();
}

NetVersusSimulation::NetVersusSimulation(const VersusRules& data)
    : state(std::make_unique<State>(data))
{
}
NetVersusSimulation::NetVersusSimulation(const NetVersusSimulation& other)
    : state(std::make_unique<State>(*other.state))
{
}
NetVersusSimulation& NetVersusSimulation::operator=(const NetVersusSimulation& other)
{
    *state = *other.state;
    return *this;
}
NetVersusSimulation::~NetVersusSimulation() = default;

void NetVersusSimulation::step(const FrameKeys& left, const FrameKeys& right)
{
    state->step(left, right);
}
const CourtState& NetVersusSimulation::getCourt() const
{
    return state->court;
}
std::vector<CourtEvent> NetVersusSimulation::takeEvents()
{
    return std::exchange(state->events, {});
}
std::optional<FixedPoint_Vec2> NetVersusSimulation::predictShuttle(int frames) const
{
    return state->predictBadmintonBallPosInFrames(frames);
}
bool NetVersusSimulation::isOver() const
{
    return state->isOver;
}
std::uint64_t NetVersusSimulation::getHash() const
{
    return state->getHash();
}
