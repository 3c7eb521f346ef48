#pragma once

#include "Classes/Economy/IapDiamondsModel.h"
#include "Classes/Scenes/Common/PopUpConfirmButton.h"

// One way to get what the player lacks, in the row of the pop-up that offers it. Its button buys,
// and the pop-up closes when the answer is there. Each kind has its own scene file.
class IapNew_abstract : public CsbNode_abstract, public PopUpConfirmNodeProtocol {
public:
    void initAfterLoadFromCsbFile(int index, PopUpConfirmButtonProtocol* delegate) override;
    engine::Size getAppearanceSize() override;
    float getHorizontalGap() override { return getAppearanceSize().width / 4; }
    void setMyDelegate(PopUpConfirmButtonProtocol* delegate) override { popUp = delegate; }
    PopUpConfirmButtonProtocol* getMyDelegate() override { return popUp; }

protected:
    // Buys, then closes the pop-up.
    virtual void buttonClicked_willDestroySelf() = 0;
    void close();
    void setText(const char* name, const std::string& words);
    void showPrice(int amount, bool inDiamonds);

private:
    int index = 0;
    PopUpConfirmButtonProtocol* popUp = nullptr;
};

// The coins that are missing, for diamonds.
class IapCoinsLargePileNode : public IapNew_abstract {
public:
    static IapCoinsLargePileNode* create() { return engine::make<IapCoinsLargePileNode>(); }
    static IapCoinsLargePileNode* load(int coins);

protected:
    void buttonClicked_willDestroySelf() override;

private:
    int coins = 0;
};

// A pack from the store.
class IapDiamonds_abstract : public IapNew_abstract {
public:
    void setIapDiamondsModel(const IapDiamondsModel& model);

protected:
    void buttonClicked_willDestroySelf() override;

private:
    IapDiamondsModel model{};
};

class IapDiamondsSmallPileNode : public IapDiamonds_abstract {
public:
    static IapDiamondsSmallPileNode* create() { return engine::make<IapDiamondsSmallPileNode>(); }
    static IapDiamondsSmallPileNode* load(const IapDiamondsModel& model);
};

// The better one says why.
class IapDiamondsLargePileNode : public IapDiamonds_abstract {
public:
    static IapDiamondsLargePileNode* create() { return engine::make<IapDiamondsLargePileNode>(); }
    static IapDiamondsLargePileNode* load(const IapDiamondsModel& model);
};

// The tickets that are missing, for coins, or for diamonds if he hasn't got as many coins.
class IapTalentsPileNode : public IapNew_abstract {
public:
    static IapTalentsPileNode* create() { return engine::make<IapTalentsPileNode>(); }
    static IapTalentsPileNode* load(int tickets);

protected:
    void buttonClicked_willDestroySelf() override;

private:
    int tickets = 0, price = 0;
    bool inDiamonds = false;
};

// The shop's chest of tickets.
class IapTalentsChestNode : public IapNew_abstract {
public:
    static IapTalentsChestNode* create() { return engine::make<IapTalentsChestNode>(); }
    static IapTalentsChestNode* load();

protected:
    void buttonClicked_willDestroySelf() override;
};
