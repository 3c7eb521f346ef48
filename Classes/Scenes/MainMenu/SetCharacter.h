#pragma once

#include "Classes/Core/BaseLayer.h"

// Where the player chooses his name and looks.
// NOT_BUILT_YET: that screen; it is empty, and touches go on to what is below.
class SetCharacter : public BaseLayer {
public:
    static SetCharacter* create() { return engine::make<SetCharacter>(); }
};
