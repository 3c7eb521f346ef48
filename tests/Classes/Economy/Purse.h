#pragma once

#include "tests/Classes/Online.h"

// A player with a certain sum, on both ends.
struct Purse : Online {
    void own(int coins, int diamonds)
    {
        const engine::Json before = onServer("204");
        engine::Json change = engine::Json::object();
        change.set("CoinsNum", coins - before["CoinsNum"].asInt());
        change.set("DiamondsNum", diamonds - before["DiamondsNum"].asInt());
        change.set("TicketsNum", -before["TicketsNum"].asInt());
        server->run(player, "206", change);
        UserInfo* here = data().getUserInfoPtr_forNetwork();
        here->CoinsNum = coins;
        here->DiamondsNum = diamonds;
        here->TicketsNum = 0;
        here->BlocksNum = before["BlocksNum"].asInt();
    }
    void expectSameOnBothEnds()
    {
        const UserInfo here = data().getUserInfo();
        const engine::Json there = onServer("204");
        EXPECT_EQ(here.CoinsNum, there["CoinsNum"].asInt());
        EXPECT_EQ(here.DiamondsNum, there["DiamondsNum"].asInt());
        EXPECT_EQ(here.TicketsNum, there["TicketsNum"].asInt());
        EXPECT_EQ(here.BlocksNum, there["BlocksNum"].asInt());
    }
    void expectBoth(int coins, int diamonds, int tickets)
    {
        EXPECT_EQ(data().getUserInfo().CoinsNum, coins);
        EXPECT_EQ(data().getUserInfo().DiamondsNum, diamonds);
        EXPECT_EQ(data().getUserInfo().TicketsNum, tickets);
        expectSameOnBothEnds();
    }
};
