#pragma once

#include <functional>
#include <optional>
#include <string>

namespace engine {
class Texture;
}

// Pictures of web links. These come from outside: other kinds of them, odd names and very large
// files are refused.
class HttpGetImg {
public:
    // Nothing when there is none.
    static void
    getBufferOfHttpImg(const std::string& link,
                       std::function<void(const std::optional<std::string>& bytes)> done);
    // Null when it is no picture. In Scenes/Common/WebPicture.cpp.
    static void getHttpTexture(const std::string& link,
                               std::function<void(engine::Texture* texture)> done);
    // Keeps it as "<name>.png" among the player's files.
    static void getHttpImgWithSaveName(const std::string& link, const std::string& name,
                                       std::function<void(bool success)> done);
};
