/*
 * Keeps a CSV file as rows of text cells that callers read by position. LoadCSV fills the rows and
 * remembers the path, SaveCSV writes them back, and the number getters convert what GetStringValue
 * finds.
 */
#include "Classes/Developer/Data/CppCSV.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/WStringUtils.h"
#include "engine/files/Files.h"

#include <cstdlib>

bool CppCSV::LoadCSV(const std::string& file)
{
    const std::string full = engine::files().writableFolder() + file;
    const auto text = engine::files().readBytes(full);
    if (!text)
        return false;
    // A missing file returns before this, so the rows and path of an earlier load stay.
    path = full;
    rows.clear();
    for (const std::string& line : split(*text, "\n"))
        rows.push_back(WStringUtils::split(line, ','));
    // What follows the last line feed
    rows.pop_back();
    return true;
}

bool CppCSV::SaveCSV(const std::string& file)
{
    if (!file.empty())
        path = engine::files().writableFolder() + file;
    std::string text;
    // A comma follows the last cell too: "a,b" is saved as "a,b,". Loading leaves out the empty
    // cell behind it, so two cells come back.
    for (const auto& row : rows) {
        for (const std::string& cell : row)
            text += cell + ",";
        text += "\n";
    }
    return engine::files().write(path, text);
}

// The pointer leads into `rows` and must not be used after the next LoadCSV.
const std::string* CppCSV::GetStringValue(unsigned row, unsigned column) const
{
    return row < rows.size() && column < rows[row].size() ? &rows[row][column] : nullptr;
}

bool CppCSV::GetIntValue(unsigned row, unsigned column, int& value) const
{
    const std::string* cell = GetStringValue(row, column);
    // Text that doesn't begin with a number gives 0 and still true, while "12abc" gives 12.
    if (cell)
        value = std::atoi(cell->c_str());
    return cell;
}

bool CppCSV::GetFloatValue(unsigned row, unsigned column, float& value) const
{
    const std::string* cell = GetStringValue(row, column);
    if (cell)
        value = static_cast<float>(std::atof(cell->c_str()));
    return cell;
}
