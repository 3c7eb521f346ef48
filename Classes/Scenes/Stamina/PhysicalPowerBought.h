#pragma once

#include "Classes/Economy/PhysicalPowerAnalyticsUtil.h"
#include "Classes/Scenes/Common/CsbNode.h"
#include "Classes/Scenes/Common/PopUpConfirmButton.h"

// One way to get stamina back, as a choice of the pop-up that offers them. The pop-up closes once
// it was taken.
class PhysicalPowerBought_abstract : public CsbNode_abstract, public PopUpConfirmNodeProtocol {
public:
    void initAfterLoadFromCsbFile(int index, PopUpConfirmButtonProtocol* delegate) override;
    engine::Size getAppearanceSize() override;
    float getHorizontalGap() override { return 0.32f * getAppearanceSize().width; }
    void setMyDelegate(PopUpConfirmButtonProtocol* delegate) override { popUp = delegate; }
    PopUpConfirmButtonProtocol* getMyDelegate() override { return popUp; }

    void setActionpointPopup(PhysicalPowerAnalyticsUtil::EN_Actionpoint_popup opener)
    {
        place = opener;
    }

protected:
    virtual void describe() = 0;
    virtual void take() = 0;
    void closePopUp();
    void setEnabled(bool enabled);

    PhysicalPowerAnalyticsUtil::EN_Actionpoint_popup place = PhysicalPowerAnalyticsUtil::fromMain;

private:
    PopUpConfirmButtonProtocol* popUp = nullptr;
    int index = 0;
};

class PhysicalPowerBought_diamonds : public PhysicalPowerBought_abstract {
public:
    static PhysicalPowerBought_diamonds* create()
    {
        return engine::make<PhysicalPowerBought_diamonds>();
    }

private:
    void describe() override;
    void take() override;
};

class PhysicalPowerBought_video : public PhysicalPowerBought_abstract {
public:
    static PhysicalPowerBought_video* create() { return engine::make<PhysicalPowerBought_video>(); }

private:
    void describe() override;
    void take() override;
};

class PhysicalPowerBought_share : public PhysicalPowerBought_abstract {
public:
    static PhysicalPowerBought_share* create() { return engine::make<PhysicalPowerBought_share>(); }

private:
    void describe() override;
    void take() override;
};
