#pragma once

#include <string>

// Makes the game's dictionaries from what translators send: NAME.csv in the writable folder becomes
// ResourcesV300/NAME.xml there. The line's number is the text's.
class CsvToXml {
public:
    // How many languages it made.
    static int hanelAllLanuguae();
    // False without the CSV file, or when the other one can't be written.
    static bool handelFile(const std::string& name, int count);
    // The names of items: the lines follow the items of the old design.
    static bool handelEquipNameFile(const std::string& name, int count);
};
