/*
 * Checks the scoring rules as plain functions of their arguments: who wins a point from where the
 * shuttle lands, whether that point ends a set or the match, and what is announced before the next
 * one. The default format serves all cases: five points with a lead of two, or nine points, win a
 * set, and the second set won ends the match.
 */
#include "Classes/Versus/Rules/GameScoreManager.h"

#include <gtest/gtest.h>

namespace {

using Result = EN_COMPETITION_RESULT;
using Special = EN_COMPETITION_SPECIAL_POINT;
constexpr CompetitionFormat format;

struct Place {
    std::int64_t x;
    // Whoever it flew to loses a point that lands in his half, up to and including 530. One step
    // farther is out and he wins it. At 0 the direction of flight decides.
    Side flewTo, winner;
    bool isOut;
};

TEST(GameScoreManager, APointGoesToWhoeverTheLandingFavours)
{
    const Place places[] = {
        {toFixed(-10), Side::left, Side::right, false},
        {toFixed(-530), Side::left, Side::right, false},
        {toFixed(-530) - 1, Side::left, Side::left, true},
        {toFixed(10), Side::left, Side::left, false}, // not over the net
        {0, Side::left, Side::right, false},
        {0, Side::right, Side::left, false},
        {toFixed(-10), Side::right, Side::right, false},
        {toFixed(530), Side::right, Side::left, false},
        {toFixed(530) + 1, Side::right, Side::right, true},
    };
    for (const Place& place : places) {
        const Landing landing = calculateWhoWinOneScore(place.x, place.flewTo);
        EXPECT_EQ(landing.winner, place.winner) << place.x;
        EXPECT_EQ(landing.isOut, place.isOut) << place.x;
    }
}

TEST(GameScoreManager, ASetNeedsALeadOfTwoOrNinePoints)
{
    // The tally holds the winner's points and the sets he won before this one; the last argument
    // is the other player's points.
    EXPECT_EQ(calculateCompetitionResult(format, {5, 0}, 3), Result::roundWon);
    EXPECT_EQ(calculateCompetitionResult(format, {5, 0}, 4), Result::goesOn);
    EXPECT_EQ(calculateCompetitionResult(format, {6, 0}, 4), Result::roundWon);
    EXPECT_EQ(calculateCompetitionResult(format, {9, 0}, 8), Result::roundWon);
    EXPECT_EQ(calculateCompetitionResult(format, {5, 1}, 0), Result::matchWon);
}

struct Announced {
    Tally left, right;
    Special point;
};

// At 4:4 nothing is announced, since 5:4 would not end the set; at 8:8 either player can end it
// with the ninth point. It is a match point only if the one who can win the set already has one.
TEST(GameScoreManager, AnnouncesWhatTheNextPointMayEnd)
{
    const Announced cases[] = {
        {{0, 0}, {0, 0}, Special::none},      {{3, 0}, {3, 0}, Special::none},
        {{4, 0}, {3, 0}, Special::gamePoint}, {{4, 0}, {4, 0}, Special::none},
        {{5, 0}, {4, 0}, Special::gamePoint}, {{4, 1}, {3, 0}, Special::matchPoint},
        {{4, 0}, {3, 1}, Special::gamePoint}, {{0, 1}, {4, 1}, Special::matchPoint},
        {{8, 0}, {8, 0}, Special::gamePoint}, {{8, 0}, {8, 1}, Special::matchPoint},
    };
    for (const auto& [left, right, point] : cases)
        EXPECT_EQ(calculateCompetitionSpecialPoint(format, left, right), point)
            << left.score << ":" << right.score << " in set " << left.rounds + right.rounds + 1;
}

} // namespace
