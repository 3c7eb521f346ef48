#include "Classes/Events/LevelActivityConfigDataMgr.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/SoundControl.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

#include <algorithm>

using namespace NameSpace_LevelActivity;

namespace {

struct Position {
    float x = 0, y = 0;
    MODEL_FIELDS(x, y)
};

struct Positions {
    std::vector<std::vector<Position>> levelActivityPositions;
    MODEL_FIELDS(levelActivityPositions)
};

template <class Model> Model readFile(const std::string& name)
{
    const std::string file = "ResourcesV300/LevelActivity" + name + ".json";
    try {
        return engine::readModel<Model>(engine::files().readText(file));
    } catch (const engine::ModelError& error) {
        engine::log("%s: %s", file.c_str(), error.what());
        return {};
    }
}

} // namespace

const LevelActiviyModel& LevelActivityConfigDataMgr::getLevelActiviyModel()
{
    static const LevelActiviyModel model = [] {
        auto found = readFile<LevelActiviyModel>(std::string("_") + getLevelActivityName());
        int& onAPage = found.levelActivityBasicInfo.countOfLevelsInSection;
        onAPage = std::max(1, onAPage);
        return found;
    }();
    return model;
}

engine::Vec2 LevelActivityConfigDataMgr::getLevelActivityPosition(int section, int place)
{
    static const auto layouts = readFile<Positions>("Positions").levelActivityPositions;
    if (layouts.empty())
        return {};
    const auto& layout = layouts[std::size_t(std::max(0, section)) % layouts.size()];
    if (layout.empty())
        return {};
    const Position& found = layout[std::size_t(std::max(0, place)) % layout.size()];
    return {found.x, found.y};
}

std::string LevelActivityConfigDataMgr::getUserDefaultKey(const std::string& what)
{
    return what + "_" + getLevelActivityName();
}

void LevelActivityConfigDataMgr::playBgMusic()
{
    const std::string& music = getLevelActiviyModel().levelActivityBasicInfo.bgMusicFile;
    SoundControl::sharedCenter().myPlayBackgroundMusic(music.empty() ? musicTrack : music);
}
