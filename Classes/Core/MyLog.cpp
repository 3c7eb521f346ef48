#include "Classes/Core/MyLog.h"

#include "engine/files/Files.h"

std::ofstream myLog::file;
std::vector<std::string> DebugString;

void myLog::initLogSetting()
{
    file.close();
    file.open(engine::files().writableFolder() + "log.txt", std::ios::trunc);
}

void myLog::saveToFile()
{
    file.close();
}
