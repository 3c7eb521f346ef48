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

void HttpGetImg::getHttpImgWithSaveName(const std::string& link, const std::string& name,
                                        std::function<void(bool success)> done)
{
    if (!isWebPage(link) || !isPlainName(name)) {
        answer(done, false);
        return;
    }
    HttpRequest* request = HttpRequest::create(HttpRequest::Method::get, link);
    request->completed = [name, done](const HttpReply& reply) {
        answer(done, reply.success && reply.body.size() <= largestPicture &&
                         files().write(files().writableFolder() + name + ".png", reply.body));
    };
    sendHttp(request);
}
