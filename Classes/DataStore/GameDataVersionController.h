#pragma once

#include <string>

class InitDataStrategy_abstract;

// Why the player's data can't be used. The numbers are those of the texts that tell him.
enum class DataProblem { none, oldSave = 901, damaged = 902, notWritable = 903 };

// Installs and opens the player's database. A save is never overwritten or half installed: a new
// one appears whole or not at all, and a file that can't be used stays where it is, or is put aside
// when a new player's takes its place.
class GameDataVersionController {
public:
    static GameDataVersionController& getInstance();
    static void destroyInstance();

    void initData_upgradeChainSystem(InitDataStrategy_abstract& strategy);
    // After success of a strategy that brought the data up to date.
    void initData_cleanUp(bool upToDate);

    // All false when the player's data can't be used; getProblem tells why.
    bool copyData_fromResourceToWritable();
    bool copyDataBase_fromResourceToWritable();
    bool copyGameDataJson_fromResourceToWritable();
    // Brings the save up to date, too, when the package has changed since.
    bool openDataBase();
    // The next start of the game begins a new save; this one stays beside it under another name.
    bool putSaveAside();
    // The save from before the last change of layout takes this one's place, which stays under a
    // name with "beta". False: there is none, and nothing has changed.
    bool rollbackData();

    // Whether the player's database is there, and not empty.
    static bool hasSave();
    // Whether that is one of today's layout, but from before there was a server.
    static bool hasOfflineSave();
    DataProblem getProblem() const { return problem; }
    void setProblem(DataProblem found) { problem = found; }

    static std::string getDataBaseFileName() { return "razoruvor.ur"; }
    static std::string getDataBaseFilePath() { return "razoruvor.ur"; }

private:
    bool bringUpToDate(int fileVersion);

    DataProblem problem = DataProblem::none;
};
