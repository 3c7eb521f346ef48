#include "Classes/Core/TournamentBracket.h"

#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "engine/base/Log.h"

#include <algorithm>
#include <numeric>

using namespace NetModelSpace;

namespace {

using Bracket = TournamentBracket;
using Entrants = SocketSendMsgUtils_TournamentInfo::Entrants;
using Places = SocketSendMsgUtils_TournamentTeamInfo::Places;

const char* const event = "Global::tournamentPreLoad";

// The places that are taken once so many rounds were played.
int takenSlots(int round)
{
    return round > 6   ? Bracket::slotCount
           : round > 5 ? Bracket::finalPair
           : round > 4 ? Bracket::last4
           : round > 3 ? Bracket::last8
                       : Bracket::last16;
}

std::string nameOf(int opponent)
{
    const auto row = GameDataBaseManager::getInstance().getQuery(
        "select nickNameCn from AIDress where ID = " + std::to_string(opponent));
    return row.getStringField(0);
}

// False when the row lacks results.
bool fill(PlayerInfo& entrant, const TournamentInfoModel& row)
{
    if (row.scoreRounds.size() != entrant.results.size())
        return false;
    entrant.ID = row.nameId;
    entrant.rankPoints = row.rank;
    entrant.isMale = row.male != 0;
    entrant.name = nameOf(row.nameId);
    std::ranges::copy(row.scoreRounds, entrant.results.begin());
    return true;
}

} // namespace

TournamentBracket::TournamentBracket()
{
    slots.fill(nobody);
    std::iota(slots.begin(), slots.begin() + entrantCount, 0);
}

bool TournamentBracket::isBlank() const
{
    return std::ranges::all_of(entrants, [](const PlayerInfo& entrant) { return entrant.ID == 0; });
}

std::unique_ptr<TournamentBracket> TournamentBracket::create(int round, const Entrants& rows,
                                                             const Places& places)
{
    const int taken = takenSlots(round);
    if (rows.size() != entrantCount || int(places.size()) < taken - last16)
        return nullptr;
    auto bracket = std::make_unique<TournamentBracket>();
    for (std::size_t i = 0; i < entrantCount; ++i)
        if (!fill(bracket->entrants[i], rows[i]))
            return nullptr;
    for (int slot = last16; slot < taken; ++slot) {
        const int entrant = places[std::size_t(slot - last16)].teamid;
        if (entrant < 0 || entrant >= entrantCount)
            return nullptr;
        bracket->slots[std::size_t(slot)] = entrant;
    }
    return bracket;
}

void Global::tournamentPreLoad(const std::function<void(bool success)>& done)
{
    m_tournamentBracket.reset();
    m_tournamentRound = UserDefaultNetDataCenter::getDataForKey("tournamentPlayRound").asInt();
    if (m_tournamentRound < 0 || m_tournamentRound > TournamentBracket::roundCount) {
        m_tournamentRound = -1;
        answer(done, true);
        return;
    }
    SocketSendMsgUtils_TournamentInfo::sendMsg_getAllTournamentInfo(
        event, [done, round = m_tournamentRound](bool success, const Entrants& entrants) {
            if (!success) {
                answer(done, false);
                return;
            }
            SocketSendMsgUtils_TournamentTeamInfo::sendMsg_getAllTournamentTeamInfo(
                event, [done, round, entrants](bool success, const Places& places) {
                    if (success) {
                        In().m_tournamentBracket =
                            TournamentBracket::create(round, entrants, places);
                        success = In().m_tournamentBracket != nullptr;
                        if (!success)
                            engine::log("The server's tournament can't be one.");
                    }
                    answer(done, success);
                });
        });
}
