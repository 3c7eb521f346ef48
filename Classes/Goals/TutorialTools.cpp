#include "Classes/Goals/TutorialTools.h"

#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"

bool TutorialTools::finishProgress(int step)
{
    if (m_tutorialStep != step)
        return false;
    nextStep();
    return true;
}

void TutorialTools::nextStep()
{
    if (m_tutorialStep < allDone)
        ++m_tutorialStep;
}

void TutorialTools::finishAll()
{
    m_tutorialStep = allDone;
}

void TutorialTools::saveTutorialProgress(const std::function<void(bool success)>& done)
{
    UserDefaultNetDataCenter::setDataForKey("tutorialProgress", engine::Value(m_tutorialStep),
                                            done);
}
