#pragma once

// The account, and what the service of server addresses told.
// NOT_BUILT_YET: that service; no country is known.
class HttpDataManager {
public:
    static bool isCountryCodeChina() { return false; }
};
