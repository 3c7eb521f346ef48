#include "Classes/Scenes/MainMenu/SetCharacter.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Settings.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Goals/TutorialTools.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {

const char* const sceneFile = "CharacterV1.csb";
constexpr int nameText = 2;
constexpr int waitingFrame = 38; // in which the screen waits for a name
constexpr EAnalyticsEventId lessonStep = 4, characterSaved = 43;

bool isUsable(const std::string& name)
{
    return name.find_first_not_of(' ') != std::string::npos;
}

// For developers: a name that skips the lessons.
bool skipsLessons(const std::string& name)
{
    const std::string secret = getSetting("skipLessonsName");
    return !secret.empty() && name == secret;
}

} // namespace

SetCharacter::Choices SetCharacter::choicesOf(const CharacterData& player)
{
    return {player.name, player.hairColor, player.skinColor, player.isMale};
}

void SetCharacter::take(CharacterData& player, const Choices& choices)
{
    player.name = choices.name;
    player.hairColor = choices.hairColor;
    player.skinColor = choices.skinColor;
    player.isMale = choices.isMale;
}

bool SetCharacter::init()
{
    player = Global::In().m_player;
    if (!Layer::init() || !player)
        return false;
    before = choicesOf(*player);
    SoundControl::sharedCenter().myPlayBackgroundMusic(musicTrack, true);
    initRootNode(sceneFile, true);
    timeline = playTimeline(getRootNode(), sceneFile, "Start");
    backKey.push(Global::In().m_keyBackControl.get(), "closeSetCharacter",
                 [this] { removeFromParent(); });

    nameField = nodeNamed<TextField>(getRootNode(), "nameInput");
    nameField->setAlignment(Align::centre);
    nameField->setPlaceHolder(getStringWithId(nameText));
    nameField->addEventListener([this](Ref*, int event) {
        // A new name takes the old one's place; who writes none keeps it.
        constexpr int opened = 0, closed = 1;
        if (event == opened && nameField->getString() == shownName)
            nameField->setString("");
        else if (event == closed && nameField->getString().empty())
            nameField->setString(shownName);
        nameChanged();
    });
    if (m_tutorialStep != 0 && isUsable(player->name)) {
        // Who only wants other looks keeps it with one tap.
        nameField->setString(player->name);
        shownName = nameField->getString();
        nameState = NameState::usable;
        constexpr float untilItStands = 0.65f;
        runAction(sequence({delay(untilItStands), call([this] {
                                if (nameState == NameState::usable)
                                    timeline->play("EnterAName", true);
                            })}));
    }
    showChoices();
    createPreview();
    return true;
}

void SetCharacter::cleanup()
{
    if (!isSaved && player)
        take(*player, before);
    BaseLayer::cleanup();
}

void SetCharacter::nameChanged()
{
    if (nameState == NameState::confirmed)
        return;
    const bool usable = isUsable(nameField->getString());
    if (usable == (nameState == NameState::usable))
        return;
    nameState = usable ? NameState::usable : NameState::none;
    if (!usable) {
        timeline->gotoFrameAndPause(waitingFrame);
        return;
    }
    timeline->play("EnterAName", true);
}

void SetCharacter::createPreview()
{
    Node* place = nodeNamed(getRootNode(), "player");
    preview = PlayerAnimate::create();
    preview->addShadow();
    place->addChild(preview);
    dressPreview();
    preview->displayAnimation(GameAnimationType::idle, true);
}

void SetCharacter::dressPreview()
{
    if (preview)
        player->setAnimate(preview->getSkeleton());
}

// What is chosen can't be chosen again.
void SetCharacter::showChoices()
{
    const auto mark = [](Node* where, const char* button, bool chosen) {
        nodeNamed<Button>(where, button)->setEnabled(!chosen);
    };
    Node* skins = nodeNamed(getRootNode(), "skin");
    for (const char* colour : {"yellow", "orange", "black"})
        mark(nodeNamed(getRootNode(), "hair"), colour, player->hairColor == colour);
    for (const char* colour : {"white", "brown", "black"})
        mark(skins, colour, player->skinColor == colour);
    mark(getRootNode(), "male", player->isMale);
    mark(getRootNode(), "female", !player->isMale);
}

void SetCharacter::onClick(Ref* sender, const std::string& click)
{
    const std::string chosen = static_cast<Node*>(sender)->getName();
    if (click == "cilckPanel") {
        nameField->openKeyboard();
    } else if (click == "close") {
        SoundUtils::playSfx_closeButtonClicked();
        removeFromParent();
    } else if (click == "confirm") {
        SoundUtils::playSfx_commonButtonClicked();
        if (nameState == NameState::usable)
            confirmName();
        else
            save();
    } else {
        SoundUtils::playSfx_Selected();
        if (click == "gender")
            chooseSex(chosen == "male");
        else
            (click == "hair" ? player->hairColor : player->skinColor) = chosen;
        showChoices();
        dressPreview();
    }
}

void SetCharacter::confirmName()
{
    nameState = NameState::confirmed;
    nameField->closeKeyboard();
    // The field has room for less than a guest's name.
    if (nameField->getString() != shownName)
        player->name = nameField->getString();
    localizeText(nodeNamed<Text>(getRootNode(), "idnametext"), player->name);
    nodeNamed(getRootNode(), "cilckPanel")->setVisible(false);
    timeline->play("Character", false);

    if (skipsLessons(player->name)) {
        TutorialTools::finishAll();
        TutorialTools::saveTutorialProgress({});
    }
    if (m_tutorialStep != 0)
        return;
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(lessonStep,
                                                                     {{5, "character_name"}}, 0);
    ADSdk::getInstance().sendAdjustEvent(getSetting("characterNameToken"));
}

void SetCharacter::chooseSex(bool male)
{
    player->isMale = male;
    if (m_tutorialStep == 0)
        wearPantsOfSex();
}

// Before the first match nobody has chosen any pants: they follow the sex.
void SetCharacter::wearPantsOfSex()
{
    Equip others, pants;
    others.init(EquipType::Pants, player->isMale ? 1 : 0);
    others.setUseState(false);
    pants.init(EquipType::Pants, player->isMale ? 0 : 1);
    player->worn(EquipType::Pants) = pants;
    pants.setUseState_network(true, whileAlive(this, [](SetCharacter& layer, bool success) {
                                  if (success)
                                      layer.dressPreview();
                              }));
}

void SetCharacter::save()
{
    WWebSocketUtils::sendTogether(
        "SetCharacterSaveCharacter",
        [this] {
            if (TutorialTools::finishProgress(0))
                TutorialTools::saveTutorialProgress({});
            player->saveSet_network({});
        },
        // The server has them, even if the player has left in the meantime.
        keepThenShow(
            this,
            [player = player, choices = choicesOf(*player)](bool success) {
                if (success)
                    take(*player, choices);
            },
            [](SetCharacter& layer, bool success) {
                if (success)
                    layer.saved();
            }));
}

void SetCharacter::saved()
{
    isSaved = true;
    nodeNamed<Button>(getRootNode(), "ConfirmBtn")->setEnabled(false);
    DispatchMessageManager::dispatchMessage_UserNameChanged();
    DispatchMessageManager::dispatchMessage_RefreshPlayerDress();
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        characterSaved,
        aboutPlayer(
            {{56, player->isMale ? "m" : "fm"}, {57, player->hairColor}, {58, player->skinColor}}),
        0);
    removeFromParent();
}
