#include "Classes/Core/Settings.h"

#include "engine/files/PropertyList.h"

namespace {

std::map<std::string, std::string>& settings()
{
    static std::map<std::string, std::string> settings =
        engine::readTexts("ResourcesV300/settings.xml");
    return settings;
}

} // namespace

std::string getSetting(const std::string& name)
{
    const auto found = settings().find(name);
    return found == settings().end() ? "" : found->second;
}

void setSetting(const std::string& name, const std::string& value)
{
    settings()[name] = value;
}

bool isWebPage(const std::string& address)
{
    return address.starts_with("https://") || address.starts_with("http://");
}
