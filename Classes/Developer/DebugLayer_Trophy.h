#pragma once

#include "Classes/Developer/DeveloperRow.h"

// Counts any number of times towards any kind of trophy.
class DebugLayer_Trophy : public DeveloperWindow {
public:
    static DebugLayer_Trophy* create() { return engine::make<DebugLayer_Trophy>(); }
    bool init() override;
};
