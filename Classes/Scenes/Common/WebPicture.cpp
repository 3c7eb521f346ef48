#include "Classes/Core/Answer.h"
#include "Classes/NetSystem/Connection/HttpGetImg.h"
#include "engine/render/Texture.h"

using namespace engine;

void HttpGetImg::getHttpTexture(const std::string& link, std::function<void(Texture* texture)> done)
{
    getBufferOfHttpImg(link, [done](const std::optional<std::string>& bytes) {
        answer(done, bytes ? Texture::fromImage({bytes->begin(), bytes->end()}) : nullptr);
    });
}
