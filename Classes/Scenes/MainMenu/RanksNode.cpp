#include "Classes/Scenes/MainMenu/RanksNode.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;

void RanksNode::initAfterLoadFromCsb()
{
    const auto& player = Global::In().m_player;
    const int levels = int(JsonConfig::rankDatas.size());
    if (!player || levels == 0)
        return;
    const int points = player->rankPoints, level = std::clamp(player->getRankLvl(), 1, levels);
    const int next = getLvlRank(std::min(level + 1, levels));
    const bool isHighest = level == levels;
    onTap("Button", 0.05f, [this] { clicked(); });
    setTextWithLanguage(nodeNamed<Text>(this, "rankNameText"),
                        JsonConfig::rankDatas[std::size_t(level - 1)].name);
    nodeNamed<Text>(this, "Text")
        ->setString(isHighest ? getNumString(points)
                              : getNumString(points) + "/" + getNumString(next));
    nodeNamed<LoadingBar>(this, "rankLoadingBar")
        ->setPercent(next > 0 ? std::min(100.0f, float(points) * 100 / float(next)) : 0);
}
