#include "Classes/Match/PlayerStateBar.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/GameConfig.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Match/Simulation/PlayerControl.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "Classes/Scenes/Common/Screen.h"

using namespace engine;

namespace {

constexpr Color fresh{30, 144, 255, 255}, tired{251, 155, 33, 255}, exhausted{255, 0, 0, 255};
constexpr Color skillOff{159, 180, 212, 255}, skillOn{255, 255, 255, 255};
constexpr float drainShare = 0.06f;
constexpr float widest = 1.775f;

// On wider screens the ground of the bars reaches on to the screen's edge.
void reachEdge(Node* ground)
{
    if (m_screenSize.width / m_screenSize.height <= widest)
        return;
    const Size size = ground->getContentSize();
    ground->setContentSize({size.width + (m_screenSize.width - 1136) / 2, size.height});
}

} // namespace

void PlayerStateBar::initNode(Node* panel, const CharacterData& who)
{
    skill = nodeNamed<LoadingBar>(panel, "skillBar");
    endurance = nodeNamed<LoadingBar>(panel, "enduranceBar");
    enduranceSlow = nodeNamed<LoadingBar>(panel, "enduranceBarSlow");
    reachEdge(nodeNamed(panel, "enduranceBg"));

    const std::string name = who.skill.getName();
    skillButton = nodeNamed<Button>(panel, "skillBtn");
    skillButton->loadTextures("SkillOFF-" + name + ".png", "SkillOFF-" + name + ".png",
                              "Skill-" + name + ".png");
    skillName = nodeNamed<Text>(panel, "skillName");
    localizeText(skillName, who.skill.getMutiLanguageName());
    skillName->setTextColor(skillOff);

    if (auto* light = LoadEffect::createEffect("VFX_lightning.csb")) {
        light->playLoop("start");
        light->setScale(0.8f);
        light->setPosition(skillButton->getPosition());
        light->setVisible(false);
        panel->addChild(light);
        lightning = light;
    }
}

void PlayerStateBar::ajustEnduranceBar(const PlayerControl& control)
{
    skill->setPercent(control.getSkillEnergy());
    const float now = control.getEnduranceShown();
    const float slow = enduranceSlow->getPercent();
    endurance->setPercent(now);
    endurance->setColor(now < cfg_exhaustedState * 100 ? exhausted
                        : now < cfg_fatigueState * 100 ? tired
                                                       : fresh);
    enduranceSlow->setPercent(slow > now ? slow - (slow - now) * drainShare : now);
}

void PlayerStateBar::turnONSkill(bool on)
{
    skillButton->setEnabled(!on);
    skillName->setTextColor(on ? skillOn : skillOff);
    if (lightning)
        lightning->setVisible(on);
}
