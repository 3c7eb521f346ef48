#pragma once

#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/Scenes/Common/BaseLayer.h"

// The player's record: who he is, how far, and what he has won.
class MenuProfile : public BaseLayer {
public:
    static MenuProfile* create() { return engine::make<MenuProfile>(); }
    bool init() override;

    // In per cent with two decimals; 0 before the first win.
    static std::string winRate(int wins, int matches);

private:
    void showRecord();
    void showPlayer();
    // Set up, but not offered: the login screen changes accounts.
    void prepareAccountButtons();
    void bindAccount(HttpUserInfo::EN_ACCOUNT_TYPE network);
    void accountBound();
};
