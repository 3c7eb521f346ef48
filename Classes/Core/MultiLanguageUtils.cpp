#include "Classes/Core/MultiLanguageUtils.h"

#include "Classes/Core/Settings.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/files/Files.h"
#include "engine/files/PropertyList.h"

#include <algorithm>
#include <cstdlib>

namespace {

struct Language {
    const char* code;
    const char* name;
    std::string font;
    float sizeFactor;
};
const Language languages[] = {
    {"en", "english", fonts::title, 1},
    {"cn", "chinese", "ResourcesV300/font/cn.ttf", 0.825f},
    {"hk", "chineseHk", "ResourcesV300/font/hk.ttf", 0.86f},
    {"fr", "french", fonts::title, 1},
    {"ge", "german", fonts::title, 0.9f},
    {"sp", "spanish", fonts::title, 1},
    {"kr", "korean", "ResourcesV300/font/kr.ttf", 0.8f},
    {"jp", "japanese", "ResourcesV300/font/jp.ttf", 0.7f},
    {"id", "indonesia", fonts::regular, 1},
};
static_assert(std::size(languages) == languageCount, "a language lacks its row");

MyLanguageType current = MyLanguageType::en;
bool loaded = false;
std::map<std::string, std::string> texts, equipNames;
// What stands in for a text that the current language lacks.
std::map<std::string, std::string> englishTexts, englishEquipNames;

std::string textFile(const std::string& code)
{
    return "ResourcesV300/language_" + code + ".xml";
}

const Language& language()
{
    const auto index = std::size_t(current);
    return languages[index < std::size(languages) ? index : 0];
}

std::string find(const std::map<std::string, std::string>& dictionary, const std::string& key,
                 const std::map<std::string, std::string>& otherwise = {})
{
    const auto found = dictionary.find(key);
    if (found != dictionary.end())
        return found->second;
    engine::logMissing("text", key);
    const auto instead = otherwise.find(key);
    return instead == otherwise.end() ? "" : instead->second;
}

} // namespace

MyLanguageType MultiLanguageUtils::getCurrentLanguageType()
{
    return current;
}

void MultiLanguageUtils::setCurrentLanguageType(MyLanguageType type)
{
    if (loaded && type == current)
        return;
    current = type;
    loaded = true;
    const std::string code = language().code;
    texts = engine::readTexts(textFile(code));
    equipNames = engine::readTexts(textFile("name_" + code));
    englishTexts.clear();
    englishEquipNames.clear();
    if (code != "en") {
        englishTexts = engine::readTexts(textFile("en"));
        englishEquipNames = engine::readTexts(textFile("name_en"));
    }
}

std::string MultiLanguageUtils::getCurrentLanguageTypeString()
{
    return language().name;
}

std::optional<MyLanguageType> MultiLanguageUtils::findLanguage(const std::string& code)
{
    const auto* found = std::ranges::find(languages, code, &Language::code);
    if (found == std::end(languages) || !engine::files().exists(textFile(code)))
        return std::nullopt;
    return MyLanguageType(found - languages);
}

std::string MultiLanguageUtils::getStringWithId(int id)
{
    return find(texts, std::to_string(id), englishTexts);
}

std::string MultiLanguageUtils::getEquipName(const std::string& key)
{
    return find(equipNames, key, englishEquipNames);
}

std::string getStringWithId(int id)
{
    return MultiLanguageUtils::getStringWithId(id);
}

std::string getEquipName(const std::string& key)
{
    return MultiLanguageUtils::getEquipName(key);
}

std::string getCharacterName(bool male, const std::string& key)
{
    return find(engine::readTexts(male ? "male nameCn.xml" : "female nameCn.xml"), key);
}

std::string getCsbWithLanguage(const std::string& name)
{
    return name + ".csb";
}

std::string getShareUrl(int kind, int number)
{
    const auto links =
        engine::readTexts(current == MyLanguageType::hk ? "shareLinkHK.xml" : "shareLinkEn.xml");
    const auto numbered = [&](const char* name) {
        return std::string(name) + "_" + std::to_string(number);
    };
    const auto drawn = [](const std::string& name, int count) {
        return name + "_" + std::to_string(engine::lrand48() % count);
    };
    std::string key = "normalShare";
    switch (kind) {
    case 0:
        key = drawn(numbered("localGameWin"), 2);
        break;
    case 1:
        key = drawn(numbered("playOffWin"), 2);
        break;
    case 2:
        key = drawn("tournamentChampion", 3);
        break;
    case 3:
        key = numbered("matchWin");
        break;
    case 4:
        key = numbered("fiveToZero");
        break;
    default:
        break;
    }
    const auto link = links.find(key);
    return link == links.end() || link->second.empty() ? getSetting("shareLink") : link->second;
}

std::string getFont()
{
    return language().font;
}

int getFontSize(int size)
{
    return int(float(size) * language().sizeFactor);
}
