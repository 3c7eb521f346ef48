#include "Classes/Core/MultiLanguageUtils.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/files/PropertyList.h"
#include "engine/ui/Widgets.h"

#include <cstdlib>
#include <functional>

namespace {

const std::string titleFont = "ResourcesV300/font/BUILT TITLING SB.TTF";
const std::string regularFont = "ResourcesV300/font/built titling rg.ttf";

struct Language {
    const char* code;
    const char* name;
    std::string font;
    float sizeFactor;
};
const Language languages[] = {
    {"en", "english", titleFont, 1},
    {"cn", "chinese", "ResourcesV300/font/cn.ttf", 0.825f},
    {"hk", "chineseHk", "ResourcesV300/font/hk.ttf", 0.86f},
    {"fr", "french", titleFont, 1},
    {"ge", "german", titleFont, 0.9f},
    {"sp", "spanish", titleFont, 1},
    {"kr", "korean", "ResourcesV300/font/kr.ttf", 0.8f},
    {"jp", "japanese", "ResourcesV300/font/jp.ttf", 0.7f},
    {"id", "indonesia", regularFont, 1},
};
static_assert(std::size(languages) == languageCount, "a language lacks its row");

MyLanguageType current = MyLanguageType::en;
bool loaded = false;
std::map<std::string, std::string> texts, equipNames;
// What stands in for a text that the current language lacks.
std::map<std::string, std::string> englishTexts, englishEquipNames;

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

// The words of these keep the Latin title font: they are names.
bool keepsTitleFont(const std::string& id)
{
    return id == "229" || id == "230" || id == "231";
}

void localizeFont(engine::Text* design, const std::string& id,
                  const std::function<void(const std::string& font, float size)>& set)
{
    if (keepsTitleFont(id)) {
        set(titleFont, design->getDesignSize());
        return;
    }
    const std::string font = getFont();
    const bool staysThin = design->getDesignFont() == regularFont && font == titleFont;
    set(staysThin ? regularFont : font, float(getFontSize(int(design->getDesignSize()))));
}

void localize(engine::Text* text, const std::string& id, bool withFont)
{
    if (withFont)
        localizeFont(text, id,
                     [&](const auto& font, float size) { text->setLanguageFont(font, size); });
    // Without a text, the scene file's own words are better than none.
    if (const std::string words = getStringWithId(std::atoi(id.c_str())); !words.empty())
        text->setString(words);
}

// The player's own words are in the field; the id is that of the hint.
void localize(engine::TextField* field, const std::string& id, bool withFont)
{
    if (withFont)
        localizeFont(field->getLabel(), id,
                     [&](const auto& font, float size) { field->setLanguageFont(font, size); });
    if (const std::string words = getStringWithId(std::atoi(id.c_str())); !words.empty())
        field->setPlaceHolder(words);
}

void localizeBelow(engine::Node* node, bool withFont)
{
    if (!node)
        return;
    for (engine::Node* child : node->getChildren()) {
        localizeBelow(child, withFont);
        const std::string& id = child->getExtensionText();
        if (id.empty())
            continue;
        const engine::AskedBy place(child->getName());
        if (auto* text = dynamic_cast<engine::Text*>(child))
            localize(text, id, withFont);
        else if (auto* button = dynamic_cast<engine::Button*>(child))
            localize(button->getTitle(), id, withFont);
        else if (auto* field = dynamic_cast<engine::TextField*>(child))
            localize(field, id, withFont);
    }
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
    const std::string textFile = "ResourcesV300/language_", nameFile = textFile + "name_";
    texts = engine::readTexts(textFile + code + ".xml");
    equipNames = engine::readTexts(nameFile + code + ".xml");
    englishTexts.clear();
    englishEquipNames.clear();
    if (code != "en") {
        englishTexts = engine::readTexts(textFile + "en.xml");
        englishEquipNames = engine::readTexts(nameFile + "en.xml");
    }
}

std::string MultiLanguageUtils::getCurrentLanguageTypeString()
{
    return language().name;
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
    // The page of the game itself is a setting of the same file.
    return find(links, links.contains(key) ? key : "default");
}

std::string getFont()
{
    return language().font;
}

int getFontSize(int size)
{
    return int(float(size) * language().sizeFactor);
}

void setTextWithLanguage(engine::Text* text, int id, int size)
{
    localizeText(text, getStringWithId(id), size);
}

void localizeText(engine::Text* text, const std::string& words, int size)
{
    if (!text)
        return;
    if (size >= 1)
        text->setFontSize(float(size));
    text->setLanguageFont(getFont(), float(getFontSize(int(text->getDesignSize()))));
    text->setString(words);
}

void handelWithFile(engine::Node* node)
{
    localizeBelow(node, true);
}

void MultiLanguage::handelWithFile(engine::Node* node)
{
    localizeBelow(node, false);
}
