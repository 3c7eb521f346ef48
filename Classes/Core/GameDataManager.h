#pragma once

#include <string>

// The data version of the player's save, and preferences that are on disk when their setter
// returns.
class GameDataManager {
public:
    static GameDataManager& getInstance();
    static void releaseInstance();

    // Which build's layout the player's database follows. 0 means that there is no save yet.
    int getVersionCode() const { return version; }
    void setVersionCode(int code) { setIntegerForKey("version", version = code); }

    // These begin at 0 or false in each run.
    int getCurrVideoTime() const { return videoTime; }
    void setCurrVideoTime(int time) { setIntegerForKey("currvideotime", videoTime = time); }
    int getCurrLoginTime() const { return loginTime; }
    void setCurrLoginTime(int time) { setIntegerForKey("currlogintime", loginTime = time); }
    bool getGameShock() const { return shock; }
    void setGameShock(bool on) { setBoolForKey("game_shock", shock = on); }
    bool getGameElec() const { return electricity; }
    void setGameElec(bool on) { setBoolForKey("game_elec", electricity = on); }
    bool getGameSoundVoice() const { return sound; }
    void setGameSoundVoice(bool on) { setBoolForKey("sound_voice", sound = on); }
    bool getGameMusicVoice() const { return music; }
    void setGameMusicVoice(bool on) { setBoolForKey("music_voice", music = on); }

    static void setIntegerForKey(const std::string& key, int value);
    static void setBoolForKey(const std::string& key, bool value);
    static void setStringForKey(const std::string& key, const std::string& value);
    static void setFloatForKey(const std::string& key, float value);
    static void setDoubleForKey(const std::string& key, double value);
    static int getIntegerForKey(const std::string& key, int otherwise);
    static bool getBoolForKey(const std::string& key, bool otherwise);
    static std::string getStringForKey(const std::string& key, const std::string& otherwise);
    static float getFloatForKey(const std::string& key, float otherwise);
    static double getDoubleForKey(const std::string& key, double otherwise);

private:
    GameDataManager();
    int version, videoTime = 0, loginTime = 0;
    bool shock = false, electricity = false, sound = false, music = false;
};
