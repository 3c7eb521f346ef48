/*
 * Carries out the ways of making the save ready, which end in the controller's openDataBase unless
 * an earlier step fails. The result of doSomething only decides whether the data version is noted;
 * the reason for a failure is kept in the controller.
 */
#include "Classes/DataStore/InitDataStrategy.h"

#include "Classes/Core/GameDataManager.h"
#include "Classes/Core/VersionCodes.h"
#include "Classes/DataStore/GameDataVersionController.h"
#include "Classes/DataStore/OldLayout.h"

namespace {

bool openSave()
{
    GameDataVersionController& controller = GameDataVersionController::getInstance();
    // Somebody removed the save. Opening would make an empty file in its place.
    if (!GameDataVersionController::hasSave() && !controller.copyData_fromResourceToWritable())
        return false;
    return controller.openDataBase();
}

} // namespace

bool InitDataStrategy_newUser::doSomething()
{
    GameDataVersionController& controller = GameDataVersionController::getInstance();
    return controller.copyData_fromResourceToWritable() && controller.openDataBase();
}

bool InitDataStrategy_upgrade::doSomething()
{
    DataProblem problem = DataProblem::none;
    const int version = GameDataManager::getInstance().getVersionCode();
    // The order decides: an old layout that is there is migrated whatever the version, and an old
    // version without a save begins anew before isUnknown is asked. clearUp is reached only when
    // none of these cases applies.
    if (oldLayout::isThere())
        problem = oldLayout::migrate(version);
    else if (version < firstVersionOfToday && !GameDataVersionController::hasSave())
        problem = oldLayout::beginAnew(version);
    else if (oldLayout::isUnknown())
        problem = DataProblem::oldSave;
    else
        oldLayout::clearUp();
    if (problem == DataProblem::none)
        return openSave();
    GameDataVersionController::getInstance().setProblem(problem);
    return false;
}

bool InitDataStrategy_openDatabase::doSomething()
{
    // The result is dropped because false here means that no version is to be noted, after success
    // too. A failure shows in the controller's getProblem.
    openSave();
    return false;
}
