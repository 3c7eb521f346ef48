#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <memory>
#include <string>

class CharacterData;
class PlayerAnimate;

namespace engine {
class TextField;
}

// Where the player chooses his name, and then his hair, skin and sex. He sees each choice at once,
// but keeps them only when the server has them: whoever leaves before is as he was.
class SetCharacter : public BaseLayer {
public:
    static SetCharacter* create() { return engine::make<SetCharacter>(); }
    bool init() override;
    void onClick(engine::Ref* sender, const std::string& name) override;
    void cleanup() override;

private:
    enum class NameState { none, usable, confirmed };
    struct Choices {
        std::string name, hairColor, skinColor;
        bool isMale = true;
    };
    static Choices choicesOf(const CharacterData& player);
    static void take(CharacterData& player, const Choices& choices);

    void nameChanged();
    void confirmName();
    void createPreview();
    void dressPreview();
    void showChoices();
    void chooseSex(bool male);
    void wearPantsOfSex();
    void save();
    void saved();

    std::shared_ptr<CharacterData> player;
    Choices before;
    std::string shownName; // the present one, as far as the field has room for it
    bool isSaved = false;
    NameState nameState = NameState::none;
    engine::Ptr<engine::Timeline> timeline;
    engine::TextField* nameField = nullptr; // a child
    PlayerAnimate* preview = nullptr;       // a child
    BackKeyEntry backKey;
};
