#include "Classes/NetSystem/Connection/HttpGetImg.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/Settings.h"
#include "engine/files/Files.h"
#include "engine/net/Http.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr std::size_t largestPicture = 5 << 20;

bool isPlainName(const std::string& name)
{
    return !name.empty() && std::all_of(name.begin(), name.end(), [](unsigned char c) {
        return std::isalnum(c) || c == '_' || c == '-';
    });
}

} // namespace

void HttpGetImg::getBufferOfHttpImg(
    const std::string& link, std::function<void(const std::optional<std::string>& bytes)> done)
{
    if (!isWebPage(link)) {
        answer(done, std::nullopt);
        return;
    }
    HttpRequest* request = HttpRequest::create(HttpRequest::Method::get, link);
    request->completed = [done](const HttpReply& reply) {
        const bool good = reply.success && reply.body.size() <= largestPicture;
        answer(done, good ? std::optional(reply.body) : std::nullopt);
    };
    sendHttp(request);
}

void HttpGetImg::getHttpImgWithSaveName(const std::string& link, const std::string& name,
                                        std::function<void(bool success)> done)
{
    if (!isPlainName(name)) {
        answer(done, false);
        return;
    }
    getBufferOfHttpImg(link, [name, done](const std::optional<std::string>& bytes) {
        answer(done, bytes && files().write(files().writableFolder() + name + ".png", *bytes));
    });
}
