#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"
#include "Classes/Scenes/MainMenu/MainMenuWidget.h"

// A guest's way to keep his progress with a social account, and to the diamonds that he gets for
// it once. It stays hidden: whoever wants to offer it shows it.
class GuestBindNode : public MainMenuWidget {
public:
    static GuestBindNode* create() { return engine::make<GuestBindNode>(); }
    void initAfterLoadFromCsb() override;

private:
    void checkThirdPartyBtnUIState();
    void bindThirdPartyBtnClicked();
};

// What its pop-ups share: a button for the social network of the player's country.
class BindPopUp : public BaseLayer {
protected:
    bool open(const char* sceneFile, const char* name, std::function<void()> confirmed);
    void deleteSelf();

private:
    BackKeyEntry backKey;
};

// Binds the account.
class PopUpConfirmBindTips : public BindPopUp {
public:
    static PopUpConfirmBindTips* create() { return engine::make<PopUpConfirmBindTips>(); }
    bool init() override;

private:
    void thirdPartyLogin_Bind();
};

// Pays for it.
class PopUpConfirmGetBindRewards : public BindPopUp {
public:
    static PopUpConfirmGetBindRewards* create()
    {
        return engine::make<PopUpConfirmGetBindRewards>();
    }
    bool init() override;

private:
    void receiveRewards();
};
