#include "Classes/DataStore/InitDataStrategy.h"

#include "Classes/DataStore/GameDataVersionController.h"

bool InitDataStrategy_newUser::doSomething()
{
    GameDataVersionController& controller = GameDataVersionController::getInstance();
    return controller.copyData_fromResourceToWritable() && controller.openDataBase();
}

bool InitDataStrategy_upgrade::doSomething()
{
    // NOT_BUILT_YET: the upgrade of older saves; they are refused and stay as they are.
    GameDataVersionController::getInstance().setProblem(DataProblem::oldSave);
    return false;
}

bool InitDataStrategy_openDatabase::doSomething()
{
    GameDataVersionController& controller = GameDataVersionController::getInstance();
    // Somebody removed the save. Opening would make an empty file in its place.
    if (!GameDataVersionController::hasSave())
        controller.copyData_fromResourceToWritable();
    if (controller.getProblem() == DataProblem::none)
        controller.openDataBase();
    return false;
}
