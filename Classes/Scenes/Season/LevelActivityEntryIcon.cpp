#include "Classes/Scenes/Season/LevelActivityEntryIcon.h"

#include "Classes/Scenes/Season/LevelActivityUtils.h"
#include "engine/ui/Widgets.h"

void LevelActivityEntryIcon::initAfterLoadFromCsb()
{
    updateTimer();
    schedule("time", 1, [this](float) { updateTimer(); });
}

// While the end is far, the season's name stands there.
void LevelActivityEntryIcon::updateTimer()
{
    const std::string left = LevelActivityUtils::getTimeLeft();
    auto* time = nodeNamed<engine::Text>(this, "TimerText");
    time->setVisible(!left.empty());
    time->setString(left);
    nodeNamed(this, "Text")->setVisible(left.empty());
}
