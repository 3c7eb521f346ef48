/*
 * Draws nodes into a texture that a child sprite shows: begin points the renderer at the texture,
 * render visits a node with no transform of its own parents, and end goes back, so begin and end
 * must come in pairs around the drawing.
 */
#include "engine/files/Files.h"
#include "engine/render/Image.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Director.h"

namespace engine {

RenderTexture* RenderTexture::create(float width, float height)
{
    auto* node = make<RenderTexture>();
    // A size below one pixel still gives a texture of one.
    const int across = std::max(1, int(width)), up = std::max(1, int(height));
    const std::vector<unsigned char> empty(std::size_t(across) * up * 4);
    node->texture = Texture::fromMultiplied(across, up, empty.data());
    node->sprite = Sprite::create(node->texture.get());
    node->addChild(node->sprite.get());
    return node;
}

void RenderTexture::begin()
{
    const Size size{float(texture->width), float(texture->height)};
    Director::get().renderer().beginTexture(texture.get(), size);
}

void RenderTexture::render(Node* node)
{
    node->visit(Director::get().renderer(), {}, 1);
}

void RenderTexture::end()
{
    Director::get().renderer().endTexture();
}

bool RenderTexture::saveToFile(const std::string& name)
{
    // readPixels divides by alpha again, so the file gets straight colours.
    const Image image{texture->width, texture->height,
                      Director::get().renderer().readPixels(texture.get())};
    return writePng(files().writableFolder() + name, image);
}

} // namespace engine
