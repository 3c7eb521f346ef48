/*
 * Draws the same 10000 moving pictures in two ways, offscreen. Both benchmarks take their movers
 * and pixels from the same functions, whose results are the same at each call, so they differ only
 * in the drawing. The engine's side sets position and rotation on Sprite nodes and lets the
 * Director turn once a frame; SDL's side clears, copies each picture and presents.
 */
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"
#include "engine/render/View.h"
#include "engine/scene/Director.h"

#include <SDL2/SDL.h>
#include <benchmark/benchmark.h>

// Ten thousand pictures of one sheet, all moving and turning: the engine's whole frame beside SDL's
// own renderer drawing the same, on the same graphics driver. Compare the CPU column: it is the
// main thread's time a frame.

namespace {

// The sheet is 64 pixels a side and a picture 16, so it holds 4 by 4 pictures.
constexpr int count = 10000, width = 1136, height = 640, side = 64, picture = 16;

struct Mover {
    float x, y, angle, speedX, speedY, turn;

    void move()
    {
        x += speedX;
        y += speedY;
        angle += turn;
        // The position is not pulled back to the edge. The next step is as long as the one that
        // led out, so it leads in again: from 1 at speed -2 to -1, then at speed 2 back to 1.
        if (x < 0 || x > width)
            speedX = -speedX;
        if (y < 0 || y > height)
            speedY = -speedY;
    }
};

std::vector<Mover> movers()
{
    std::vector<Mover> all;
    unsigned seed = 1;
    const auto random = [&seed](float most) {
        // Unsigned arithmetic wraps around by definition, so the row of numbers is the same on
        // each run.
        seed = seed * 1664525 + 1013904223;
        // The upper 24 bits over 2^24 give a fraction from 0 to just under 1, which a float holds
        // exactly. random(4) - 2 is thus a speed between -2 and 2 pixels a frame.
        return float(seed >> 8) / float(1 << 24) * most;
    };
    // The values in braces are computed from left to right, so each field gets the same number
    // each time.
    for (int i = 0; i < count; ++i)
        all.push_back({random(width), random(height), random(360), random(4) - 2, random(4) - 2,
                       random(10) - 5});
    return all;
}

std::vector<unsigned char> sheet()
{
    std::vector<unsigned char> pixels(side * side * 4);
    // Each fourth byte is the alpha, here opaque; the others are cut to eight bits, so byte 37 is
    // 259 - 256 = 3.
    for (std::size_t i = 0; i < pixels.size(); ++i)
        pixels[i] = i % 4 == 3 ? 255 : (unsigned char)(i * 7);
    return pixels;
}

void engineSprites(benchmark::State& state)
{
    using namespace engine;
    Director& director = Director::get();
    director.setView(View::createOffscreen({width, height}));
    director.setDesignSize({width, height});
    Scene* scene = Scene::create();
    director.replaceScene(scene);
    Texture* texture = Texture::fromPixels(side, side, sheet().data());
    std::vector<Mover> all = movers();
    std::vector<Sprite*> sprites;
    for (int i = 0; i < count; ++i) {
        SpriteFrame* frame = SpriteFrame::whole(texture);
        // Sprite 6 gets column 6 % 4 = 2 and row 6 / 4 % 4 = 1, so its picture starts at 32, 16.
        // Sprite 16 begins again with the first.
        frame->pixels = {float(i % 4 * picture), float(i / 4 % 4 * picture), picture, picture};
        frame->size = frame->stored = {picture, picture};
        sprites.push_back(Sprite::create(frame));
        scene->addChild(sprites.back());
    }
    // One frame off the clock takes the work that comes only once.
    director.turn(1 / 60.0f);

    for (auto _ : state) {
        for (std::size_t i = 0; i < count; ++i) {
            all[i].move();
            sprites[i]->setPosition(all[i].x, all[i].y);
            sprites[i]->setRotation(all[i].angle);
        }
        director.turn(1 / 60.0f);
    }
    state.counters["draw calls"] = director.renderer().drawCalls();
    director.shutDown();
}

void sdlSprites(benchmark::State& state)
{
    // Override priority wins over a driver set in the environment. Hints for the renderer must be
    // there before it is created.
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    SDL_Window* window = SDL_CreateWindow("", 0, 0, width, height, SDL_WINDOW_OPENGL);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
    if (!renderer) {
        state.SkipWithError(SDL_GetError());
        return;
    }
    // On a little-endian machine this format lies in memory as red, green, blue, alpha, which is
    // the order sheet() writes.
    SDL_Texture* texture =
        SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC, side, side);
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    SDL_UpdateTexture(texture, nullptr, sheet().data(), side * 4);
    std::vector<Mover> all = movers();

    for (auto _ : state) {
        SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
        SDL_RenderClear(renderer);
        for (int i = 0; i < count; ++i) {
            Mover& mover = all[std::size_t(i)];
            mover.move();
            const SDL_Rect from{i % 4 * picture, i / 4 % 4 * picture, picture, picture};
            // SDL wants the upper left corner, while a mover's position is the middle, hence half
            // a picture, 8 pixels, off each. With no centre given it turns about the middle.
            const SDL_FRect to{mover.x - picture / 2, mover.y - picture / 2, picture, picture};
            SDL_RenderCopyExF(renderer, texture, &from, &to, mover.angle, nullptr, SDL_FLIP_NONE);
        }
        // Batched copies are handed to the driver here at the latest, so this belongs in the timed
        // part.
        SDL_RenderPresent(renderer);
    }
    // In reverse order of creation: the texture belongs to the renderer, and the renderer to the
    // window.
    SDL_DestroyTexture(texture);
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

BENCHMARK(engineSprites)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(sdlSprites)->Unit(benchmark::kMillisecond)->UseRealTime();

} // namespace
