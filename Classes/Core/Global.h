#pragma once

#include "Classes/Core/GameMode.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>

class CharacterData;
class KeyBackControl;
class TaskCenter;
struct TournamentBracket;
struct PlayerInfo;
struct ChestRewardData;
struct MatchTables;
enum class EquipType;
namespace engine {
class CppSQLite3Query;
}

// What the whole game shares of the running session: the mode that is played, the player and his
// opponent. Filled in stages by the start of the game; ends with the account, and the next use
// makes a new one. Main thread only, but for the loading of tables while the welcome scene shows.
class Global {
public:
    static Global& In();
    static void destroyInstance();
    ~Global();

    // After each login, in this order.
    void initData();
    void preHandelGameCoinfig();
    void initPlayerData();
    void preHandelTask();
    void preHandelTask_network(const std::function<void(bool success)>& done);
    // Begins a new day, if there is one. What is kept here only starts anew even if the server
    // refuses.
    void initDays(const std::function<void(bool success)>& done);

    bool isOffLineMode() const { return m_isOffLine; }
    void setOffLineMode(bool offline) { m_isOffLine = offline; }
    bool isPlayerMale() const;
    void setPlayerRankPoints(int points);

    // How far participants reach follows the player's level and the mode: again before each match.
    void checkHitAreaConfig() { loadHitAreaConfig(); }
    void loadHitAreaConfig();
    // All that a match takes from the tables.
    static MatchTables getMatchTables();

    // By the server's clock.
    static int getTimeNowSecondsSince1970_COMMON();
    // 1 on the day when the account was made, up to 7; then 0.
    int getDaysFromCreateAccount();

    // The game speaks Chinese, whatever the phone does.
    static int getDefaultLanguageType();
    static void initLanguage();

    enum class EN_OPERATING_SYSTEM_TYPE { androidGlobal, android, ios, windows };
    static std::string getOsTypeString(EN_OPERATING_SYSTEM_TYPE type);
    // An attribution event, by its name in "adjustKey.xml".
    static void sendBothEvent(const std::string& name);
    // Asks the host to remind the player of the game while he is away.
    static void setPushForPlay();

    // The store's products, see Economy/StoreProducts.h
    static void initPurchase();
    static std::string getPrice(const std::string& sku);
    static int getPriceInUSD(const std::string& sku);
    static void sendAjustPurchaseStartEvent(const std::string& sku);

    // What earlier builds asked for; nothing calls these today. See Start/OlderBuilds.cpp.
    // The advertiser learns of a purchase from the store.
    static void sendAjustPurchaseSuccessEvent(const std::string&) {}
    static void getPriceListener();
    static void finishPurchase(const std::string& sku);
    // An item for sale that the player lacks; -1: there is none.
    static std::pair<EquipType, int> hasEquipToBuy();
    static void uploadEquipID(int ID);
    void startChristmasGame();
    static void initPlayerInfo(PlayerInfo& entrant, const engine::CppSQLite3Query& row);

    // What a chest holds; the player gets it with the call. Count 0: there is no such item.
    ChestRewardData getEquipFromQuality(int quality);
    ChestRewardData getEquipFromId(EquipType kind, int ID);

    GameMode m_gameMode = GameMode::training;
    bool m_isPlayOff = false; // the next ranked match is the one for promotion
    bool m_isNewDay = false;
    // By how many levels the opponent is stronger than the last rank's.
    int m_aiLevelOverflow = 0;

    // How many rounds of the running tournament the player has played; -1 without one.
    int m_tournamentRound = 0;
    std::unique_ptr<TournamentBracket> m_tournamentBracket; // null without one
    // Both, from the server.
    void tournamentPreLoad(const std::function<void(bool success)>& done);

    std::shared_ptr<CharacterData> m_player, m_opponent;
    std::unique_ptr<TaskCenter> m_taskCenter;
    // Null before the first login.
    std::unique_ptr<KeyBackControl> m_keyBackControl;

private:
    Global();
    friend std::default_delete<Global>;

    bool m_isOffLine = false;
};

// The same day, not before eight in the morning.
std::int64_t getFixedTime(std::int64_t seconds);

// The main menu's music.
extern std::string musicTrack;
