// What the player reads is there in every language that the game speaks.

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataVersionController.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "engine/base/Log.h"
#include "tests/Classes/PackageLanguages.h"
#include "tests/Classes/Screens.h"

#include <gmock/gmock.h>

namespace {

using PackageTexts = Screens;

TEST_F(PackageTexts, NoneIsMissingWhereCodeChoosesIt)
{
    // Another test may have left its own texts in one of them.
    MultiLanguageUtils::setCurrentLanguageType(MyLanguageType::jp);
    for (const auto language : packageLanguages()) {
        MultiLanguageUtils::setCurrentLanguageType(language);
        engine::forgetMissingNames();
        EXPECT_EQ(CommonUtils::getLocalizedTimeString_daysOrSeconds(86401)[0], '2') << "days";
        for (int type = 0; type <= 31; ++type) {
            PopUpLayer::create(type);
            SmallPopUp::create(type);
        }
        for (int type = 0; type <= talentTypeCount; ++type) {
            getStringWithId(CommonUtils::getLocalizedTalentTypeStringId(type));
            getStringWithId(CommonUtils::getLocalizedTalentTypeDescriptionStringId(type));
        }
        for (const auto problem :
             {DataProblem::oldSave, DataProblem::damaged, DataProblem::notWritable})
            getStringWithId(static_cast<int>(problem));
        for (const ItemKind& kind : itemKinds())
            for (const auto& [ID, item] : data().getItems(kind.type).base) {
                Equip equip;
                equip.init(kind.type, ID);
                EXPECT_NE(equip.getMutiLanguageName(), "");
            }
        for (const auto& [ID, row] : data().getSkillInfo().base) {
            Skill skill;
            skill.init(ID);
            EXPECT_NE(skill.getMutiLanguageName(), "");
        }
        EXPECT_THAT(engine::missingNames(),
                    testing::Not(testing::Contains(testing::StartsWith("text: "))));
    }
}

} // namespace
