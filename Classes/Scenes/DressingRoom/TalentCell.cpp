#include "Classes/Scenes/DressingRoom/TalentCell.h"

#include "Classes/Character/TalentModel.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"

using namespace engine;

namespace {

const char* const columnFile = "ANIMATIONS/T/TalentDoubleCell.csb";
const char* const cellFile = "ANIMATIONS/T/TalentCell.csb";
constexpr int lockedText = 377;

TalentCell::EN_CELL_STATE stateOf(const TalentModel& talent)
{
    if (talent.ownState)
        return TalentCell::learnt;
    if (!isUnlockedByLevel(talent.base))
        return TalentCell::locked;
    return talent.getActiveState() ? TalentCell::seen : TalentCell::isNew;
}

} // namespace

bool isUnlockedByLevel(const TalentBaseModel& talent)
{
    return talent.UnlockType == 0 &&
           GameDataBaseManager::getInstance().getUserLevel() >= talent.UnlockValue;
}

void TalentCell::initAfterLoadFromCsb(const Callback& tapped, const Callback& bought)
{
    const auto bind = [this](const char* name, const Callback& callback) {
        nodeNamed<Button>(this, name)->addClickListener([this, callback](Ref*) {
            const Ptr<TalentCell> alive(this);
            callback(*this);
        });
    };
    bind("BackgroundButton", tapped);
    bind("button", bought);
    enableButtonScaleAct(nodeNamed<Button>(this, "button"), 0.1f);
    timeline = playTimeline(this, cellFile, "normal");
}

void TalentCell::playAnimation_start()
{
    timeline->play("start", false);
}

void TalentCell::updateData(const TalentModel& talent, int place, bool selected)
{
    index = place;
    const TalentBaseModel& base = talent.base;
    nodeNamed<ImageView>(this, "Image_1")
        ->loadTexture("Talent_" + std::to_string(base.Type) + ".png");
    const EN_CELL_STATE state = stateOf(talent);
    setCellState(state, base);
    nodeNamed(this, "exclamationNode")
        ->setVisible(!selected &&
                     (state == isNew || (state == learnt && !talent.getActiveState())));

    nodeNamed(this, "PanelBorder")->setVisible(selected);
    const bool forSale = selected && (state == isNew || state == seen);
    nodeNamed(this, "button")->setVisible(forSale);
    nodeNamed(this, "nameTxt")->setVisible(state != locked && !forSale);
    if (!forSale)
        return;
    nodeNamed<Text>(this, "PriceTxt")->setString(getNumString(base.BuyValue));
    nodeNamed<Sprite>(this, "coin")
        ->setPicture(base.BuyType == 1 ? "diamondCOIN.png" : "smallICON_ticket.png");
}

void TalentCell::setCellState(EN_CELL_STATE state, const TalentBaseModel& talent)
{
    const bool isLocked = state == locked;
    nodeNamed(this, "lockedCard")->setVisible(isLocked);
    nodeNamed(this, "lockSprite")->setVisible(isLocked);
    nodeNamed(this, "learntCard")->setVisible(state == learnt);
    const bool byLevel = isLocked && talent.UnlockType == 0;
    nodeNamed(this, "lv")->setVisible(byLevel);
    if (byLevel)
        nodeNamed<Text>(this, "lv_number")->setString(getNumString(talent.UnlockValue));
    localizeText(nodeNamed<Text>(this, "nameTxt"),
                 getStringWithId(isLocked
                                     ? lockedText
                                     : CommonUtils::getLocalizedTalentTypeStringId(talent.Type)));
}

TalentDoubleCell* TalentDoubleCell::load(const TalentCell::Callback& tapped,
                                         const TalentCell::Callback& bought)
{
    auto* column = dynamic_cast<TalentDoubleCell*>(loadScene(columnFile));
    if (!column)
        return nullptr;
    column->getTopCell()->initAfterLoadFromCsb(tapped, bought);
    column->getBottomCell()->initAfterLoadFromCsb(tapped, bought);
    return column;
}
