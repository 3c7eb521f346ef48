#pragma once

#include "Classes/Scenes/MainMenu/MainMenuWidget.h"

// Who plays: name, picture, level and the way to the next one.
class UserProfileNode : public MainMenuWidget {
public:
    static UserProfileNode* create() { return engine::make<UserProfileNode>(); }
    void initAfterLoadFromCsb() override;

private:
    void showName();
    void showPicture();
    void showLevel();
};
