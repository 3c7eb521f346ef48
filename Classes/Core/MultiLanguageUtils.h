#pragma once

#include <map>
#include <optional>
#include <string>

namespace engine {
class Node;
class Text;
} // namespace engine

// The languages, in the order of their stored numbers.
enum class MyLanguageType { en, cn, hk, fr, ge, sp, kr, jp, id, count };
constexpr int languageCount = static_cast<int>(MyLanguageType::count);

// The texts of the current language: every visible text is looked up by a number. Set on the main
// thread, before any thread that reads texts starts.
class MultiLanguageUtils {
public:
    static MyLanguageType getCurrentLanguageType();
    // Reads the dictionaries, unless it is the current language already.
    static void setCurrentLanguageType(MyLanguageType language);
    static std::string getCurrentLanguageTypeString();
    // By its code, such as "en"; only one that the package has words for.
    static std::optional<MyLanguageType> findLanguage(const std::string& code);
    // In English where the language lacks it; "" for an unknown id or key.
    static std::string getStringWithId(int id);
    static std::string getEquipName(const std::string& key);
};

std::string getStringWithId(int id);
std::string getEquipName(const std::string& key);
std::string getCharacterName(bool male, const std::string& key);
std::string getCsbWithLanguage(const std::string& name);
// The page that a share of this kind leads to.
std::string getShareUrl(int kind, int number);

namespace fonts {
// For Latin letters
constexpr const char *title = "ResourcesV300/font/BUILT TITLING SB.TTF",
                     *regular = "ResourcesV300/font/built titling rg.ttf";
} // namespace fonts
// The current language's font, and a size in it that looks as large as this size in Latin letters.
std::string getFont();
int getFontSize(int size);

// Nodes: in Scenes/Common/Localize.cpp

// Font, text and size; size 0 keeps the size that the text was designed with.
void setTextWithLanguage(engine::Text* text, int id, int size = 0);
// Words instead of an id; a size below 1 keeps the designed one.
void localizeText(engine::Text* text, const std::string& words, int size = 0);

// Gives all texts below the node, as they came from a scene file, the language's words and font.
void handelWithFile(engine::Node* node);
namespace MultiLanguage {
// The words only
void handelWithFile(engine::Node* node);
} // namespace MultiLanguage
