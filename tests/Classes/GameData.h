#pragma once

#include "tests/Classes/AccountData.h"

// With what a match takes from the tables.
struct GameData : AccountData {
    void SetUp() override
    {
        AccountData::SetUp();
        Global::In().preHandelGameCoinfig();
    }
};
