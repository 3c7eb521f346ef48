/*
 * Builds the rules once and shares them, read-only, among the tests.
 */
#pragma once

#include "tools/versuslab/MadeRules.h"

inline const VersusRules& getTestRules()
{
    static const VersusRules rules = makeVersusRules(AREAS);
    return rules;
}
