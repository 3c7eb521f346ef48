// The end of a match between two phones: the winner takes the stake.

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Match/MatchEnd.h"
#include "Classes/Match/MatchModes.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Loading.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {

constexpr int brokenOffText = 3321;
constexpr float brokenOffSeconds = 2;

} // namespace

void MatchEnd::gameOverLocalNet()
{
    if (result.aborted) {
        // Nobody has won, and nothing is settled.
        if (background) {
            // Their own animation shows them.
            for (const char* winners : {"scoreBoard", "ScoreTxt", "shine"})
                nodeNamed(background, winners)->setOpacity(0);
            nodeNamed<ImageView>(background, "resultRibbon")
                ->loadTexture("GameUI/Ribbon-Night.png");
            setTextWithLanguage(nodeNamed<Text>(background, "resultText"), brokenOffText);
        }
        runAction(
            sequence({delay(brokenOffSeconds), call([] { Loading::fadeTo(Layers::mainMenu); })}));
        return;
    }
    const bool won = result.isWon();
    showResult(won);
    reckon(MatchReckoning::versus, result.mode);
    const char* name = getMatchMode(result.mode).name;
    if (won)
        ADSdk::getInstance().finishedLevel(name);
    else
        ADSdk::getInstance().failedLevel(name);
}
