#include "Classes/Core/Settings.h"

#include "engine/files/PropertyList.h"

std::string getSetting(const std::string& name)
{
    static const std::map<std::string, std::string> settings =
        engine::readTexts("ResourcesV300/settings.xml");
    const auto found = settings.find(name);
    return found == settings.end() ? "" : found->second;
}

bool isWebPage(const std::string& address)
{
    return address.starts_with("https://") || address.starts_with("http://");
}
