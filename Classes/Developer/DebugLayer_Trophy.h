#pragma once

#include "Classes/Core/BaseLayer.h"

// Counts any number of times towards any kind of trophy.
class DebugLayer_Trophy : public BaseLayer {
public:
    static DebugLayer_Trophy* create() { return engine::make<DebugLayer_Trophy>(); }
    bool init() override;
};
