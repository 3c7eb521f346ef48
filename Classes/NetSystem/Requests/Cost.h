#pragma once

#include "engine/data/Model.h"

namespace NetModelSpace {

// What the server took.
struct Cost {
    int coinsNum = 0, ticketsNum = 0, diamondsNum = 0;
    MODEL_FIELDS(coinsNum, ticketsNum, diamondsNum)
};

} // namespace NetModelSpace
