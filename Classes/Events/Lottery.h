#pragma once

// The lucky wheel of Christmas.
// NOT_BUILT_YET: the wheel; it is not on.
class Lottery {
public:
    static Lottery& In()
    {
        static Lottery instance;
        return instance;
    }
    bool isActivityOn() const { return false; }
};
