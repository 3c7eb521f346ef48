#pragma once

#include "Classes/DataStore/PlayerRecord.h"
#include "Classes/Scenes/MainMenu/MainMenuWidget.h"

namespace engine {
class Text;
}

// How much the player has of one currency, and the way to more of it once the shop is open.
class UserTreasureNode : public MainMenuWidget {
public:
    void initAfterLoadFromCsb() override;
    void refreshUI();

private:
    virtual int amountOf(const UserInfo& player) const = 0;
    virtual bool isOpenedForBought() const;
    void show(int amount);

    engine::Text* number = nullptr; // a child
    int shown = -1;                 // while it runs, the last number on the way
};

template <int UserInfo::*Amount> class TreasureNodeOf : public UserTreasureNode {
public:
    static TreasureNodeOf* create() { return engine::make<TreasureNodeOf>(); }

private:
    int amountOf(const UserInfo& player) const override { return player.*Amount; }
};

using CoinsNode = TreasureNodeOf<&UserInfo::CoinsNum>;
using DiamondsNode = TreasureNodeOf<&UserInfo::DiamondsNum>;
using TicketsNode = TreasureNodeOf<&UserInfo::TicketsNum>;

// Blocks are won, never sold.
class BlocksNode : public TreasureNodeOf<&UserInfo::BlocksNum> {
public:
    static BlocksNode* create() { return engine::make<BlocksNode>(); }

private:
    bool isOpenedForBought() const override { return false; }
};
