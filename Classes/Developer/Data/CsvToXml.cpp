/*
 * Turns CSV tables into property list files, where the first cell of a row becomes the text under
 * a key. The public methods differ in the keys that they pass to convert(): the line's number, or
 * the type and name of an item from the old design database.
 */
#include "Classes/Developer/Data/CsvToXml.h"

#include "Classes/Developer/Data/CppCSV.h"
#include "engine/data/CppSQLite3.h"
#include "engine/files/Files.h"
#include "engine/files/PropertyList.h"

#include <filesystem>
#include <functional>
#include <vector>

namespace {

constexpr int textCount = 568;
const char* const languages[] = {"cn", "en", "fr", "sp", "ge", "jp", "id", "kr"};

bool convert(const std::string& name, int count, const std::function<std::string(int line)>& key)
{
    CppCSV table;
    if (!table.LoadCSV(name + ".csv"))
        return false;
    std::string xml = "<?xml version = \"1.0\" encoding = \"UTF-8\"?>\n"
                      "<plist version = \"1.0\">\n<dict>\n";
    // Row 0 is skipped. A missing row still gets its key, with an empty text.
    for (int line = 1; line <= count; ++line) {
        const std::string* cell = table.GetStringValue(unsigned(line), 0);
        xml += "<key>" + engine::escapeXml(key(line)) + "</key>\n<string>" +
               engine::escapeXml(cell ? *cell : "") + "</string>\n";
    }
    const std::string folder = engine::files().writableFolder() + "ResourcesV300/";
    // With an error code nothing is thrown; a folder that couldn't be made shows when the write
    // below fails.
    std::error_code problem;
    std::filesystem::create_directories(folder, problem);
    return engine::files().write(folder + name + ".xml", xml + "</dict>\n</plist>\n");
}

} // namespace

int CsvToXml::hanelAllLanuguae()
{
    int made = 0;
    // A language that fails is not counted, and the others are still made.
    for (const char* language : languages)
        made += handelFile(std::string("language_") + language, textCount);
    return made;
}

bool CsvToXml::handelFile(const std::string& name, int count)
{
    return convert(name, count, [](int line) { return std::to_string(line); });
}

bool CsvToXml::handelEquipNameFile(const std::string& name, int count)
{
    engine::CppSQLite3DB design;
    design.openToRead(engine::files().fullPath("ResourcesV300/badminton_v212.db"));
    std::vector<std::string> keys;
    for (auto item = design.execQuery("select * from equip "); !item.eof(); item.nextRow())
        keys.push_back(item.getStringField("type") + item.getStringField("name"));
    return convert(name, std::min(count, int(keys.size())),
                   [&keys](int line) { return keys[std::size_t(line - 1)]; });
}
