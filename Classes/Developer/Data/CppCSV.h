#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

// A small table in a CSV file of the writable folder. Cells hold no commas and no quotes, and an
// empty one is left out: those behind it move up. A last line needs its line feed to count.
class CppCSV {
public:
    CppCSV() = default;
    explicit CppCSV(const std::string& file) { LoadCSV(file); }
    bool LoadCSV(const std::string& file);
    // "": where it was loaded from
    bool SaveCSV(const std::string& file = "");

    // Rows and columns count from 0. Null, or false with `value` as it was, where no cell is.
    const std::string* GetStringValue(unsigned row, unsigned column) const;
    bool GetIntValue(unsigned row, unsigned column, int& value) const;
    bool GetFloatValue(unsigned row, unsigned column, float& value) const;

private:
    std::vector<std::vector<std::string>> rows;
    std::string path;
};
