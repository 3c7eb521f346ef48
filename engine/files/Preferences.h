#pragma once

#include "engine/base/Value.h"

#include <condition_variable>
#include <map>
#include <mutex>
#include <string>
#include <thread>

namespace engine {

// Small values that outlive the process, in one XML file. A value set is there for the next get at
// once, and on disk a moment later. A value set as one type reads as another where it converts: the
// text "12" is the int 12. Any thread may use it.
class Preferences {
public:
    explicit Preferences(std::string path);
    // Writes what is not yet written.
    ~Preferences();
    Preferences(const Preferences&) = delete;
    Preferences& operator=(const Preferences&) = delete;

    bool getBool(const std::string& key, bool otherwise = false) const;
    int getInt(const std::string& key, int otherwise = 0) const;
    float getFloat(const std::string& key, float otherwise = 0) const;
    double getDouble(const std::string& key, double otherwise = 0) const;
    std::string getString(const std::string& key, const std::string& otherwise = "") const;

    void setBool(const std::string& key, bool value);
    void setInt(const std::string& key, int value);
    void setFloat(const std::string& key, float value);
    void setDouble(const std::string& key, double value);
    void setString(const std::string& key, const std::string& value);
    void remove(const std::string& key);

    // Returns when everything set so far is in the file.
    void flush();

    std::string path() const;
    // Goes on with the file of another name (without ".xml") in the same folder.
    void switchTo(const std::string& name);

private:
    // As written in the file: the element's name and the value's text.
    struct Entry {
        std::string type, text;
        bool operator==(const Entry&) const = default;
    };

    void load();
    void set(const std::string& key, Entry entry);
    Value find(const std::string& key) const;
    std::string asXml() const;
    bool writeChanges();
    void writeInTurn();

    mutable std::mutex mutex;
    // Held while a file is written, so that an older state never replaces a newer one. Taken before
    // the other.
    std::mutex writing;
    std::condition_variable changed;
    std::map<std::string, Entry> entries;
    std::string file;
    bool dirty = false, ending = false;
    std::thread writer;
};

// The game's store, a file of this name in the writable folder; opened on first use.
constexpr const char* preferencesFile = "UserDefault.xml";
Preferences& preferences();
// Opens it in another folder, which ends with "/", until it is closed. Nothing may be using it.
void openPreferencesIn(const std::string& folder);
// Writes and closes it; the next use opens it again, in the folder that is the writable one then.
// Nothing else may be using it.
void closePreferences();

} // namespace engine
