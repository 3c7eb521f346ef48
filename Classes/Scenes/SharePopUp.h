#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <string>

// Asks the player to show a success to his friends.
class SharePopUp : public BaseLayer {
public:
    enum ShareType { localWins, promotion, tournament, winsInAll, winsInARow, fiveToZero };

    // How often it has happened; for a promotion the rank index, for a tournament its difficulty
    // from 1 on.
    static SharePopUp* create(ShareType type, int value)
    {
        return engine::make<SharePopUp>(type, value);
    }
    bool init(ShareType type, int value);

private:
    using Layer::init;
    void showSuccess();
    void share();

    ShareType type = localWins;
    int value = 0;
    BackKeyEntry backKey;
};
