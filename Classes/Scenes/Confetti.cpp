#include "Classes/Scenes/Confetti.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Scenes/Common/Screen.h"
#include "engine/render/Renderer.h"

#include <array>
#include <cmath>

using namespace engine;

namespace {

constexpr int count = 110;
constexpr float margin = 20;
constexpr Color colors[] = {{255, 209, 46}, {41, 199, 255},  {255, 90, 78},
                            {79, 220, 74},  {176, 107, 255}, {255, 255, 255}};

float between(float low, float high)
{
    return low + (high - low) * float(CommonUtils::getRandomInt(0, 1000)) / 1000;
}

} // namespace

bool Confetti::init(float seconds)
{
    end = seconds;
    pieces.resize(count);
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        pieces[i].color = colors[i % std::size(colors)];
        // The first ones fly in together, from above.
        drop(pieces[i], m_screenSize.height * between(1, 2));
    }
    scheduleUpdate();
    return true;
}

void Confetti::drop(Piece& piece, float height) const
{
    piece.place = {between(0, m_screenSize.width), height};
    piece.speed = between(120, 260);
    piece.sway = between(10, 45);
    piece.turn = between(0, 6.3f);
    piece.spin = between(2, 6);
    piece.size = between(6, 12);
}

void Confetti::update(float seconds)
{
    time += seconds;
    bool falls = false;
    for (Piece& piece : pieces) {
        piece.place.y -= piece.speed * seconds;
        piece.turn += piece.spin * seconds;
        if (piece.place.y < -margin && time < end)
            drop(piece, m_screenSize.height + margin);
        falls |= piece.place.y >= -margin;
    }
    if (!falls)
        removeFromParent();
}

void Confetti::draw(Renderer& renderer, const Transform& toWorld, float opacity)
{
    std::array<Vertex, std::size_t(6) * count> vertices;
    std::size_t used = 0;
    for (const Piece& piece : pieces) {
        // A sheet that turns shows its side, its edge, and its darker back.
        const float flip = std::cos(piece.turn * 1.7f);
        const float x = std::cos(piece.turn) * piece.size, y = std::sin(piece.turn) * piece.size;
        const Vec2 middle = piece.place + Vec2{std::sin(piece.turn) * piece.sway, 0};
        const Vec2 along = {x, y}, across = {-y * 0.6f * flip, x * 0.6f * flip};
        Color color = piece.color;
        if (flip < 0) {
            color.r = std::uint8_t(color.r * 3 / 4);
            color.g = std::uint8_t(color.g * 3 / 4);
            color.b = std::uint8_t(color.b * 3 / 4);
        }
        color = multiplied(color, opacity);
        const Vec2 corners[] = {middle - along - across, middle + along - across,
                                middle + along + across, middle - along + across};
        for (const int corner : {0, 1, 2, 0, 2, 3}) {
            const Vec2 place = toWorld.apply(corners[corner]);
            vertices[used++] = {place.x, place.y, 0, 0, color.r, color.g, color.b, color.a};
        }
    }
    renderer.triangles(nullptr, vertices.data(), used);
}
