#pragma once

#include <functional>
#include <string>

class HttpGetImg {
public:
    // Keeps the picture of a web link as "<name>.png" among the player's files. Links come from
    // outside: other kinds of them, odd names and very large files are refused.
    static void getHttpImgWithSaveName(const std::string& link, const std::string& name,
                                       std::function<void(bool success)> done);
};
