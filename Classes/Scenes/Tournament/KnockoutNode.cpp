#include "Classes/Scenes/Tournament/KnockoutNode.h"

#include "Classes/Match/VersusScreen.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {

constexpr int faded = 150, awaited = 215;

void setWords(Node* bar, const char* name, const std::string& words)
{
    if (auto* text = findOfKind<Text>(bar, name))
        text->setString(words);
}

} // namespace

void KnockoutNode::initWithData(const TournamentBracket& bracket, int entrant, int opponent,
                                int round, const std::string& whoComes)
{
    if (entrant == TournamentBracket::nobody) {
        bar->loadTexture("Info-Bar.png");
        bar->setOpacity(whoComes.empty() ? faded : awaited);
        setWords(bar, "idnametext", whoComes);
        for (const char* text : {"RANK", "scoreText"})
            setWords(bar, text, "");
        return;
    }
    const auto result = [&](int who) {
        return who == TournamentBracket::nobody
                   ? 0
                   : bracket.entrants[std::size_t(who)].results[std::size_t(round)];
    };
    const PlayerInfo& who = bracket.entrants[std::size_t(entrant)];
    const int own = result(entrant), other = result(opponent);
    const bool isPlayer = entrant == TournamentBracket::player, isOut = own < other;
    bar->loadTexture(isPlayer ? "Info-Bar-blue.png" : isOut ? "Info-Bar-red.png" : "Info-Bar.png");
    bar->setOpacity(isOut ? faded : 255);
    setWords(bar, "idnametext", isPlayer ? getShownPlayerName() : who.name);
    setWords(bar, "RANK", std::to_string(who.rankPoints));
    setWords(bar, "scoreText", own + other > 0 ? std::to_string(own) : "");
}
