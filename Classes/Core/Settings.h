#pragma once

#include <string>

// Hosts, pages and tokens of whoever runs the game, by their names in "settings.xml"; "" for one
// that is not set. Main thread only.
std::string getSetting(const std::string& name);
// Until the program ends.
void setSetting(const std::string& name, const std::string& value);

// A page's address may come from files and servers, and only web pages may open.
bool isWebPage(const std::string& address);
