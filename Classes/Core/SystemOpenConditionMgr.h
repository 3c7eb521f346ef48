#pragma once

// From which player level each part of the game is open.
class SystemOpenConditionMgr {
public:
#define OPENS_AT(system, level)                                                                    \
    static int getOpenUserLevel_##system()                                                         \
    {                                                                                              \
        return level;                                                                              \
    }                                                                                              \
    static bool isOpened_##system()                                                                \
    {                                                                                              \
        return isReached(level);                                                                   \
    }

    OPENS_AT(EquipSystem, 3)
    OPENS_AT(SkillSystem, 3)
    OPENS_AT(TalentSystem, 3)
    OPENS_AT(SignInSystem, 3)
    OPENS_AT(ShopSystem, 4)
    OPENS_AT(StartPkgSystem, 4)
    OPENS_AT(Christmas2019, 4)
    OPENS_AT(TrophySystem, 5)
    OPENS_AT(DailyTaskSystem, 5)
    OPENS_AT(ChampPkgSystem, 5)
    OPENS_AT(TournamentSystem, 6)
    OPENS_AT(LocalNetVersusSystem, 6)
    OPENS_AT(LevelActivity_SpringFestival2020, 6)
    OPENS_AT(TutorialMiddleHit, 7)
    OPENS_AT(WorldCupSystem, 9)
    OPENS_AT(TutorialQualityHit, 10)

#undef OPENS_AT

private:
    static bool isReached(int level);
};
