#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include "engine/render/Texture.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

class Node;

struct Vertex {
    float x, y;
    float u, v;
    // Multiplied by the alpha
    std::uint8_t r, g, b, a;
};

// A pair of vertex and fragment programs; attributes position 0, colour 1, texture coordinates 2.
class Shader : public Ref {
public:
    static Shader* fromFiles(const std::string& vertexFile, const std::string& fragmentFile);
    static Shader* standard();
    static Shader* grey();
    unsigned program = 0;
    int viewUniform = -1;
    ~Shader() override;
};

enum class Blend { normal, add };

// Collects quads and triangles and draws those of one texture, program and mode together. Nodes
// hand over vertices in world space (design units).
class Renderer {
public:
    Renderer();
    ~Renderer();

    // A frame, `size` large, its lower left corner at the space's origin.
    void picture(const SpriteFrame& frame, const Transform& toWorld, Color tint, float opacity,
                 Shader* shader = nullptr, Blend blend = Blend::normal);
    // The same stretched to `size`, the frame's slices kept at their own size.
    void sliced(const SpriteFrame& frame, Size size, const Transform& toWorld, Color tint,
                float opacity, Shader* shader = nullptr);
    // A filled rectangle in the space.
    void fill(Rect rect, const Transform& toWorld, Color color, float opacity);
    // Plain triangles; a null texture gives flat colour. Vertices are in world space.
    void triangles(Texture* texture, const Vertex* vertices, std::size_t count,
                   Shader* shader = nullptr, Blend blend = Blend::normal);
    void quad(Texture* texture, const Vertex (&corners)[4], Shader* shader = nullptr,
              Blend blend = Blend::normal);

    // Clips to a rectangle of the world; clips nest.
    void pushClip(Rect world);
    void popClip();
    // Draws `content` only where `stencil` drew with more alpha than the threshold (or only where
    // it did not).
    void stencilled(const std::function<void()>& stencil, const std::function<void()>& content,
                    bool inverted, float alphaThreshold);
    // Draws this node after all others, by its global z.
    void later(float globalZ, std::function<void()> draw);

    void begin(Size framePixels, Size design);
    // Sends everything, the late nodes last.
    void end();
    // Everything drawn until endTexture() goes into the texture.
    void beginTexture(Texture* target, Size design);
    void endTexture();
    void flush();

    // The last frame
    int drawCalls() const;
    // What the player would see, straight RGBA from the top row down.
    std::vector<unsigned char> readPixels(int& width, int& height);
    bool savePng(const std::string& path);
    // The first error of the graphics driver since the last call; empty when there was none.
    std::string takeError();

private:
    struct Machinery;
    std::unique_ptr<Machinery> m;
};

} // namespace engine
