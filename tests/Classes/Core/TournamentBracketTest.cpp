#include "Classes/Core/TournamentBracket.h"
#include "tests/Classes/AnsweringServer.h"

using Bracket = TournamentBracket;

namespace {

struct Rows {
    SocketSendMsgUtils_TournamentInfo::Entrants entrants;
    SocketSendMsgUtils_TournamentTeamInfo::Places places;

    Rows()
    {
        for (int i = 0; i < Bracket::entrantCount; ++i)
            entrants.push_back({i / 4, i, 100 + i, i % 2, i ^ 1, {1, 2, 0, 1, 2, 2, 2}});
        for (int i = 0; i < 30; ++i)
            places.push_back({16, i, i});
    }
};

} // namespace

TEST_F(Answered, ABracketIsFilledAsFarAsItWasPlayed)
{
    const struct {
        int round, filled;
    } cases[] = {{0, 32}, {2, 32}, {3, 32}, {4, 48}, {5, 56}, {6, 60}, {7, 62}};
    Rows rows;
    for (const auto& [round, filled] : cases) {
        SCOPED_TRACE(round);
        const auto bracket = Bracket::create(round, rows.entrants, rows.places);
        ASSERT_TRUE(bracket);
        EXPECT_EQ(bracket->entrants[5].results[1], 2);
        EXPECT_NE(bracket->slots[filled - 1], Bracket::nobody);
        if (filled < Bracket::slotCount) {
            EXPECT_EQ(bracket->slots[filled], Bracket::nobody);
        }
    }
}

TEST_F(Answered, ABracketThatCantBeIsNone)
{
    const std::pair<const char*, void (*)(Rows&)> wrongs[] = {
        {"an entrant too few", [](Rows& rows) { rows.entrants.pop_back(); }},
        {"an entrant too many", [](Rows& rows) { rows.entrants.push_back(rows.entrants[0]); }},
        {"a result too few", [](Rows& rows) { rows.entrants[9].scoreRounds.pop_back(); }},
        {"a place for nobody", [](Rows& rows) { rows.places[3].teamid = 32; }},
        {"a place too few", [](Rows& rows) { rows.places.resize(15); }},
    };
    ASSERT_TRUE(Bracket::create(4, Rows().entrants, Rows().places));
    for (const auto& [name, spoil] : wrongs) {
        Rows rows;
        spoil(rows);
        EXPECT_FALSE(Bracket::create(4, rows.entrants, rows.places)) << name;
    }
}

TEST_F(Answered, NobodyIsAskedAboutATournamentThatDoesntRun)
{
    bool loaded = false;
    const auto load = [&] {
        loaded = false;
        Global::In().tournamentPreLoad([&](bool success) { loaded = success; });
        pass(0.1f);
    };
    load();
    EXPECT_TRUE(loaded);
    EXPECT_TRUE(server.asked("1001").empty());
    EXPECT_EQ(Global::In().m_tournamentRound, -1);

    UserDefaultNetDataCenter::setDataForKeyLocal("tournamentPlayRound", engine::Value(0));
    server.answer("1001", R"({"tournamentInfoModels":[]})");
    load();
    EXPECT_FALSE(loaded);
    EXPECT_FALSE(Global::In().m_tournamentBracket);
}
