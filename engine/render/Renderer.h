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

// A pair of vertex and fragment programs with the attributes a_position (0), a_color (1, multiplied
// by the alpha) and a_texCoord (2). The uniform vec4 u_view takes a place to the screen: times xy,
// plus zw. The picture is the uniform u_texture.
class Shader : public Ref {
public:
    static Shader* fromSource(const std::string& vertex, const std::string& fragment,
                              const std::string& name);
    static Shader* standard();
    static Shader* grey();
    // Leaves out what is not more opaque than the uniform u_threshold.
    static Shader* marking();
    unsigned program = 0;
    int viewUniform = -1, thresholdUniform = -1;
    ~Shader() override;

private:
    unsigned context = 0;
};

enum class Blend { normal, add };

// A vertex's colour: multiplied by its alpha and the opacity. Light that adds to what is there is a
// colour without alpha, so that it shares a draw call with the rest.
inline Color multiplied(Color color, float opacity, Blend blend = Blend::normal)
{
    if (color.a != 255 || opacity != 1) {
        const float alpha = float(color.a) * std::clamp(opacity, 0.0f, 1.0f);
        const float share = alpha / 255;
        color.r = std::uint8_t(float(color.r) * share + 0.5f);
        color.g = std::uint8_t(float(color.g) * share + 0.5f);
        color.b = std::uint8_t(float(color.b) * share + 0.5f);
        color.a = std::uint8_t(alpha + 0.5f);
    }
    if (blend == Blend::add)
        color.a = 0;
    return color;
}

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
    // Only a part (shares of the picture, from its lower left corner), where it lies when the whole
    // picture is `size` large.
    void part(const SpriteFrame& frame, Rect shares, Size size, const Transform& toWorld,
              Color tint, float opacity);
    // A filled rectangle in the space.
    void fill(Rect rect, const Transform& toWorld, Color color, float opacity);
    // Plain triangles, three vertices each, and quads, whose corners go around. A null texture
    // gives flat colour. Vertices are in world space.
    void triangles(Texture* texture, const Vertex* vertices, std::size_t count,
                   Shader* shader = nullptr, Blend blend = Blend::normal);
    void quad(Texture* texture, const Vertex (&corners)[4], Shader* shader = nullptr,
              Blend blend = Blend::normal);

    // Clips to a rectangle of the world; clips nest.
    void pushClip(Rect world);
    void popClip();
    // Whether something there could show.
    bool isInClip(Rect world) const;
    // Draws `content` only where `stencil` drew with more alpha than the threshold (or only where
    // it did not). From a threshold of 1 on the whole shape counts, whatever its alpha.
    void stencilled(const std::function<void()>& stencil, const std::function<void()>& content,
                    bool inverted, float alphaThreshold);
    // Draws this node (without its children) after all others, by its global z.
    void later(Node* node, const Transform& toWorld, float opacity);

    // Draws the late nodes now; end() does so for those that are left.
    void drawLate();

    void begin(Size framePixels, Size design);
    // Sends everything, the late nodes last.
    void end();
    // Everything drawn until endTexture() goes into the texture.
    void beginTexture(Texture* target, Size design);
    void endTexture();
    void flush();

    // Frame pixels a design unit
    float getScale() const;
    // Off where there is no graphics context: every call does nothing.
    bool isDrawing() const;

    // The last frame
    int drawCalls() const;
    // What the player would see, straight RGBA from the top row down.
    std::vector<unsigned char> readPixels(int& width, int& height);
    bool savePng(const std::string& path);
    // The same of a texture that was drawn into with beginTexture().
    std::vector<unsigned char> readPixels(Texture* drawn);
    // The first error of the graphics driver since the last call; empty when there was none.
    std::string takeError();

private:
    struct Machinery;
    std::unique_ptr<Machinery> m;
};

} // namespace engine
