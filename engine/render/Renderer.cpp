/*
 * Collects quads into batches and sends them to OpenGL ES in as few draw calls as their order
 * allows. A frame runs from begin to end; quad is the way in for all pictures, triangles and
 * fills, room picks the batch, and send uploads and draws. Nothing is sent before end unless a
 * flush, a stencil or a texture target needs it, so a frame equal to the shown one can be left
 * out. Scale, clips, stencil and target are shared state, and batches that depend on them must be
 * sent before they change. Colours are multiplied by alpha throughout.
 */
#include "engine/render/Renderer.h"

#include "engine/base/Log.h"
#include "engine/render/Graphics.h"
#include "engine/render/Image.h"
#include "engine/scene/Node.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <utility>

namespace engine {

namespace {

// Quads share one list of corners, whose numbers have 16 bits.
constexpr std::size_t quadsAtOnce = 65536 / 4;
// How far back a picture may join others of its texture.
constexpr std::size_t openBatches = 24;
// Each column has one bit in a 32-bit row of Coverage, so this can't grow without a wider row.
constexpr int cells = 32;
// Looking where so many are costs more than a draw call.
constexpr std::size_t manyVertices = 4000;

struct Box {
    float left, right, low, high;
    // Boxes that only touch do not meet, so tiles laid edge to edge can still share a batch.
    bool meets(const Box& other) const
    {
        return left < other.right && other.left < right && low < other.high && other.low < high;
    }
};

// Reads the first corner before the loop, so count must be at least 1.
Box boxOf(const Vertex* corners, std::size_t count)
{
    Box box{corners->x, corners->x, corners->y, corners->y};
    for (const Vertex* at = corners; at != corners + count; ++at) {
        box.left = std::min(box.left, at->x);
        box.right = std::max(box.right, at->x);
        box.low = std::min(box.low, at->y);
        box.high = std::max(box.high, at->y);
    }
    return box;
}

// A width of -1 means no clip at all, while a width of 0 is a clip that lets nothing through.
struct ClipBox {
    int x = 0, y = 0, width = -1, height = -1;
    bool on() const { return width >= 0; }
    bool operator==(const ClipBox&) const = default;
};

// Which cells of the screen something covers: a coarse but quick way to see that two things do not
// overlap.
struct Coverage {
    std::array<std::uint32_t, cells> rows{};

    void add(const Coverage& other)
    {
        for (int i = 0; i < cells; ++i)
            rows[i] |= other.rows[i];
    }
    bool meets(const Coverage& other) const
    {
        std::uint32_t both = 0;
        for (int i = 0; i < cells; ++i)
            both |= rows[i] & other.rows[i];
        return both != 0;
    }
};

// A run of quads with the same texture, shader and clip, which needs one draw call unless it is
// very long. The vertices come in fours, as overlaps, cover and send rely on.
struct Batch {
    Ptr<Texture> texture;
    Shader* shader = nullptr;
    ClipBox clip;
    std::unique_ptr<Vertex[]> vertices;
    std::size_t count = 0, capacity = 0;
    // Of the vertices up to `covered`; the rest is added when somebody asks.
    Coverage coverage;
    std::size_t covered = 0;

    // Both may have lost their texture: the pointer is compared only.
    const Texture* source = nullptr;
    // Compares the vertices byte by byte, so the cheap tests come first; equal counts also keep
    // memcmp within both arrays.
    bool draws(const Batch& other) const
    {
        return source == other.source && shader == other.shader && clip == other.clip &&
               count == other.count &&
               std::memcmp(vertices.get(), other.vertices.get(), count * sizeof(Vertex)) == 0;
    }

    // Returns unfilled room that the caller must write at once, because the next add may move the
    // vertices. Quads ask for 4 at a time, so the capacity goes 256, 512, 1024 and so on.
    Vertex* add(std::size_t more)
    {
        if (count + more > capacity) {
            capacity = std::max<std::size_t>(capacity * 2, std::max<std::size_t>(more, 256));
            auto larger = std::make_unique_for_overwrite<Vertex[]>(capacity);
            std::copy_n(vertices.get(), count, larger.get());
            vertices = std::move(larger);
        }
        Vertex* at = vertices.get() + count;
        count += more;
        return at;
    }
};

// The sure way, where the quick one found something.
bool overlaps(const Batch& batch, const Box& box)
{
    // Compares surrounding boxes, not the shapes: a turned quad may be found to overlap when it
    // doesn't, which costs a draw call but never the right order.
    for (std::size_t i = 0; i < batch.count; i += 4)
        if (boxOf(&batch.vertices[i], 4).meets(box))
            return true;
    return false;
}

// What the present frame buffer holds, from the top row down.
std::vector<unsigned char> readRows(int width, int height)
{
    std::vector<unsigned char> pixels(std::size_t(width) * height * 4), upward(pixels.size());
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, upward.data());
    const std::size_t row = std::size_t(width) * 4;
    // OpenGL gives the lowest row first, so the rows are turned over: with a height of 3, row 0
    // comes from row 2.
    for (int y = 0; y < height; ++y)
        std::memcpy(&pixels[y * row], &upward[(height - 1 - y) * row], row);
    return pixels;
}

// A node put off until the end of the frame. The order settles equal heights, since std::sort may
// swap equals.
struct Late {
    Node* node;
    std::size_t order;
    Transform toWorld;
    float opacity;
};

} // namespace

struct Renderer::Machinery {
    bool drawing = false, drawingLate = false;
    unsigned context = 0;
    unsigned corners = 0, buffer = 0;
    Ptr<Texture> white;

    // Pooled: the first `used` are of the present flush.
    std::vector<Batch> batches;
    std::size_t used = 0;
    // The batch opened last, or null after a send. Whatever has the same state can go on it
    // without a search, as nothing lies above it.
    Batch* current = nullptr;
    // What the screen shows, when all of it was sent at once; a frame that would draw the same
    // again is left out.
    std::vector<Batch> shown;
    // The vector may hold older pooled batches behind these.
    std::size_t shownCount = 0;
    Size shownFrame, shownDesign;
    unsigned shownTextures = 0;
    // The present frame: nothing of it is sent until its end, unless something needs it earlier.
    bool frameOpen = false, frameStarted = false;

    // The size in pixels, and the size in the units that nodes use; fit derives the three values
    // below from them.
    Size frame, design;
    float scale = 1;
    int originX = 0, originY = 0;
    int calls = 0, lastCalls = 0;
    // In pixels of the target. Each is already cut by the one below it, so the last alone counts.
    std::vector<ClipBox> clips;
    std::vector<Late> late;
    // One piece of a stretched picture at a time
    SpriteFrame piece;

    // The stencil's levels that are on: which bits count, and what they must be.
    unsigned stencilMask = 0, stencilValue = 0;
    // Not below 0: only what is more opaque marks the stencil.
    float threshold = -1;
    Ptr<Shader> marking;
    // What is drawn only marks the stencil, see-through or not.
    bool shaping = false;

    // A texture being drawn into, together with the state of whatever was drawn before it, which
    // endTexture puts back. They form a stack, so targets can nest.
    struct Target {
        Ptr<Texture> texture;
        unsigned frameBuffer = 0, stencil = 0;
        Size frame, design;
        float scale = 1;
        int originX = 0, originY = 0;
        std::vector<ClipBox> clips;
        int screenBuffer = 0;
    };
    std::vector<Target> targets;

    void prepare()
    {
        context = graphicsContext();
        std::vector<std::uint16_t> order(quadsAtOnce * 6);
        // Two triangles for each quad: the first gets 0 1 2 0 2 3, the second 4 5 6 4 6 7. The
        // last of the 16384 quads ends at 65535, the highest number that 16 bits hold.
        for (std::size_t quad = 0; quad < quadsAtOnce; ++quad)
            for (int i = 0; i < 6; ++i)
                order[quad * 6 + i] = std::uint16_t(quad * 4 + std::array{0, 1, 2, 0, 2, 3}[i]);
        glGenBuffers(1, &corners);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, corners);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(order.size() * 2), order.data(),
                     GL_STATIC_DRAW);
        glGenBuffers(1, &buffer);
        // Plain fills are drawn with this pixel, so they need no shader of their own.
        const unsigned char pixel[] = {255, 255, 255, 255};
        white = Texture::fromPixels(1, 1, pixel);
    }

    void forget()
    {
        // The numbers mean something only in the context that made them; in another one they could
        // name foreign buffers.
        if (context && context == graphicsContext()) {
            glDeleteBuffers(1, &corners);
            glDeleteBuffers(1, &buffer);
        }
        for (std::size_t i = 0; i < used; ++i)
            batches[i].texture.reset();
        used = 0;
        // No real frame has this size, so isShown fails and the next frame is drawn.
        shownFrame = {};
        current = nullptr;
        white.reset();
        marking.reset();
        context = 0;
    }

    Coverage cover(const Vertex* corners, std::size_t count) const
    {
        Coverage result;
        if (design.width <= 0 || design.height <= 0)
            return result;
        // Turns units into cells. In a design 960 wide, a box from 100 to 200 covers cells 3 to 6,
        // and its bits are 0x7f & ~0x7 = 0x78. Places off the screen are clamped to the border
        // cells, so they can give a needless meeting but don't hide one.
        const float perX = cells / design.width, perY = cells / design.height;
        for (std::size_t i = 0; i < count; i += 4) {
            const Box box = boxOf(corners + i, 4);
            const auto cell = [](float at) { return int(std::clamp(at, 0.0f, cells - 1.0f)); };
            const int left = cell(box.left * perX), right = cell(box.right * perX);
            const std::uint32_t bits = (~0u >> (cells - 1 - right)) & (~0u << left);
            for (int row = cell(box.low * perY), top = cell(box.high * perY); row <= top; ++row)
                result.rows[std::size_t(row)] |= bits;
        }
        return result;
    }

    bool isInClip(const Box& box) const
    {
        if (clips.empty())
            return true;
        // The clip is in pixels and the box in units, so the box is scaled and moved before the
        // two are compared.
        const ClipBox& clip = clips.back();
        const auto x = [this](float unit) { return float(originX) + unit * scale; };
        const auto y = [this](float unit) { return float(originY) + unit * scale; };
        return x(box.right) > float(clip.x) && x(box.left) < float(clip.x + clip.width) &&
               y(box.high) > float(clip.y) && y(box.low) < float(clip.y + clip.height);
    }

    // Room for quads that are drawn after everything they may lie upon. The caller fills it.
    Vertex* room(Texture* texture, Shader* shader, const Vertex* quads, std::size_t count)
    {
        const ClipBox clip = clips.empty() ? ClipBox{} : clips.back();
        const auto fits = [&](const Batch& batch) {
            return batch.texture.get() == texture && batch.shader == shader && batch.clip == clip;
        };
        // The last batch has nothing above it, so the order holds without any test.
        if (current && fits(*current))
            return current->add(count);

        // Walks back from the newest batch. The quads may join an older one only if they overlap
        // nothing in the batches passed on the way. With A, B and then a picture of A's texture
        // that lies beside B, it joins A and two draw calls do; on top of B it needs a third.
        const Coverage wanted = cover(quads, count);
        const std::size_t oldest = used > openBatches ? used - openBatches : 0;
        for (std::size_t i = used; i-- > oldest;) {
            Batch& batch = batches[i];
            if (fits(batch)) {
                // Not `current`: the pictures that follow are of their own places.
                return batch.add(count);
            }
            if (batch.count - batch.covered > manyVertices)
                break;
            // Coverage is brought up to date only here, so batches that nobody looks past cost
            // nothing.
            if (batch.covered < batch.count) {
                batch.coverage.add(
                    cover(batch.vertices.get() + batch.covered, batch.count - batch.covered));
                batch.covered = batch.count;
            }
            // The cells are asked first, and the boxes are gone through only when the cells meet.
            if (batch.coverage.meets(wanted) && overlaps(batch, boxOf(quads, count)))
                break;
        }

        // emplace_back may move the batches, so current is set right after it and no older pointer
        // into them is used.
        if (used == batches.size())
            batches.emplace_back();
        current = &batches[used++];
        current->texture = texture;
        current->source = texture;
        current->shader = shader;
        current->clip = clip;
        // Only the count goes back to zero; the memory of the pooled batch is used again.
        current->count = current->covered = 0;
        current->coverage = {};
        return current->add(count);
    }

    void setClip(const ClipBox& clip)
    {
        if (clip.on()) {
            glEnable(GL_SCISSOR_TEST);
            glScissor(clip.x, clip.y, clip.width, clip.height);
        } else {
            glDisable(GL_SCISSOR_TEST);
        }
    }

    // Whatever lies below a picture that fills the screen and lets nothing through isn't drawn.
    void coverAll()
    {
        // Under a stencil or a clip the picture hides only part of what is below. While a texture
        // is the target nothing is dropped either.
        if (stencilMask || threshold >= 0 || !targets.empty() || !clips.empty())
            return;
        dropBatches();
    }
    bool fillsScreen(const Vertex (&corners)[4]) const
    {
        constexpr float hair = 0.01f;
        // Corners 0 and 2 lie opposite each other, so they span the box; 1 and 3 then show whether
        // its sides run along the screen. The second case is a quarter turn.
        const Vertex &low = corners[0], &high = corners[2];
        return std::min(low.x, high.x) <= hair && std::min(low.y, high.y) <= hair &&
               std::max(low.x, high.x) >= design.width - hair &&
               std::max(low.y, high.y) >= design.height - hair &&
               // It stands straight.
               ((corners[1].x == high.x && corners[1].y == low.y && corners[3].x == low.x) ||
                (corners[1].x == low.x && corners[1].y == high.y && corners[3].x == high.x));
    }

    bool isShown() const
    {
        // The equal counts also keep std::equal within shown. textureChanges is compared because a
        // texture can get new pixels while its pointer and the vertices stay the same.
        return used == shownCount && frame == shownFrame && design == shownDesign &&
               textureChanges == shownTextures &&
               std::equal(batches.begin(), batches.begin() + long(used), shown.begin(),
                          [](const Batch& a, const Batch& b) { return a.draws(b); });
    }

    void dropBatches()
    {
        // Lets go of the textures, so that the cache of pictures can see them as unused. Vertices,
        // counts and source stay, for end hands them on for the next comparison.
        for (std::size_t i = 0; i < used; ++i)
            batches[i].texture.reset();
        used = 0;
        current = nullptr;
    }

    void startFrame()
    {
        // Runs at the first send of a frame and clears the screen. A frame that is left out never
        // gets here, so the screen keeps its picture.
        if (!frameOpen || frameStarted)
            return;
        frameStarted = true;
        applyStencil();
        applyViewport();
        glDisable(GL_DEPTH_TEST);
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        glDisable(GL_SCISSOR_TEST);
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
        // The mask limits clearing too, and applyStencil may have closed it.
        glStencilMask(0xff);
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    }

    void send()
    {
        startFrame();
        if (used == 0)
            return;
        std::size_t total = 0;
        for (std::size_t i = 0; i < used; ++i)
            total += batches[i].count;
        glBindBuffer(GL_ARRAY_BUFFER, buffer);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, corners);
        if (used == 1) {
            glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(total * sizeof(Vertex)),
                         batches[0].vertices.get(), GL_STREAM_DRAW);
        } else {
            // Reserves the whole size first, then fills it batch by batch, because the vertices
            // lie in separate memory.
            glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(total * sizeof(Vertex)), nullptr,
                         GL_STREAM_DRAW);
            std::size_t at = 0;
            for (std::size_t i = 0; i < used; ++i) {
                glBufferSubData(GL_ARRAY_BUFFER, GLintptr(at * sizeof(Vertex)),
                                GLsizeiptr(batches[i].count * sizeof(Vertex)),
                                batches[i].vertices.get());
                at += batches[i].count;
            }
        }
        for (unsigned attribute = 0; attribute < 3; ++attribute)
            glEnableVertexAttribArray(attribute);
        glActiveTexture(GL_TEXTURE0);

        // Null differs from the shader of the first batch, so its program and uniforms are set in
        // each send.
        const Shader* shader = nullptr;
        ClipBox clip;
        setClip(clip);
        std::size_t first = 0;
        for (std::size_t i = 0; i < used; ++i) {
            Batch& batch = batches[i];
            if (batch.shader != shader) {
                shader = batch.shader;
                glUseProgram(shader->program);
                // Maps units to the range -1 to 1 that OpenGL draws: x = 0 gives -1 and x =
                // design.width gives 1.
                glUniform4f(shader->viewUniform, 2 / design.width, 2 / design.height, -1, -1);
                if (shader->thresholdUniform >= 0)
                    glUniform1f(shader->thresholdUniform, threshold);
            }
            // glScissor is called only when the clip changes; the setClip above brought OpenGL and
            // this variable to the same start.
            if (!(batch.clip == clip)) {
                clip = batch.clip;
                setClip(clip);
            }
            glBindTexture(GL_TEXTURE_2D, batch.texture->handle);
            // The corner list reaches only 16384 quads, so a longer batch is drawn in pieces:
            // 20000 quads take two calls, of 16384 and 3616. The list starts at 0 each time, so
            // the attributes are moved forward instead.
            for (std::size_t done = 0; done < batch.count; done += quadsAtOnce * 4) {
                const auto at = [&](std::size_t offset) {
                    return reinterpret_cast<const void*>((first + done) * sizeof(Vertex) + offset);
                };
                glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex),
                                      at(offsetof(Vertex, x)));
                glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex),
                                      at(offsetof(Vertex, r)));
                glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex),
                                      at(offsetof(Vertex, u)));
                const std::size_t vertices = std::min(batch.count - done, quadsAtOnce * 4);
                // Every 4 vertices stand for 6 numbers in the corner list.
                glDrawElements(GL_TRIANGLES, GLsizei(vertices / 4 * 6), GL_UNSIGNED_SHORT, nullptr);
                ++calls;
            }
            first += batch.count;
        }
        dropBatches();
    }

    void fit(Size pixels, Size units)
    {
        frame = pixels;
        design = units;
        if (units.width <= 0 || units.height <= 0)
            design = pixels;
        // The smaller scale shows the whole design and leaves bars at two sides. For 1920 x 1080
        // pixels and a design of 960 x 640, the scales are 2 and 1.6875; the design becomes 1620
        // wide and starts at (1920 - 1620) / 2 = 150.
        scale = std::min(pixels.width / design.width, pixels.height / design.height);
        originX = int((pixels.width - design.width * scale) / 2);
        originY = int((pixels.height - design.height * scale) / 2);
    }
    void applyViewport() const
    {
        glViewport(originX, originY, int(std::lround(design.width * scale)),
                   int(std::lround(design.height * scale)));
    }

    void applyStencil() const
    {
        if (stencilMask == 0) {
            glDisable(GL_STENCIL_TEST);
            return;
        }
        glEnable(GL_STENCIL_TEST);
        // Content is only tested against the stencil and must not change it, so writing is off.
        glStencilMask(0);
        // A pixel passes only if the bits of all levels that are on have their wanted value.
        glStencilFunc(GL_EQUAL, int(stencilValue), stencilMask);
        glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
    }
};

namespace {
// The first tells whether the last end sent its frame; the second forces the next end to send,
// even if the frame equals the shown one.
bool frameDrawn = true, frameLost = true;
}

bool wasFrameDrawn()
{
    return frameDrawn;
}

void forgetShownFrame()
{
    frameLost = true;
}

Renderer::Renderer() : m(std::make_unique<Machinery>()) {}

Renderer::~Renderer()
{
    m->forget();
}

void Renderer::begin(Size framePixels, Size design)
{
    // Without a graphics context this stays false and the drawing methods return early.
    m->drawing = graphicsContext() != 0;
    if (!m->drawing)
        return;
    // A new context knows none of the old buffers, so they are made again.
    if (m->context != graphicsContext()) {
        m->forget();
        m->prepare();
    }
    m->calls = 0;
    m->clips.clear();
    m->late.clear();
    m->stencilMask = m->stencilValue = 0;
    m->fit(framePixels, design);
    m->frameOpen = true;
    m->frameStarted = false;
}

void Renderer::drawLate()
{
    std::sort(m->late.begin(), m->late.end(), [](const Late& a, const Late& b) {
        const float az = a.node->getGlobalZOrder(), bz = b.node->getGlobalZOrder();
        return az != bz ? az < bz : a.order < b.order;
    });
    // While this is set, later draws at once. Adding to the list instead would move it under the
    // loop below.
    m->drawingLate = true;
    for (const Late& late : m->late)
        late.node->draw(*this, late.toWorld, late.opacity);
    m->drawingLate = false;
    m->late.clear();
}

void Renderer::end()
{
    if (!m->drawing)
        return;
    // Late nodes are drawn over the whole screen, whatever clip was on when they were put off.
    m->clips.clear();
    drawLate();
    // A frame that was sent in part can't be taken back, so it counts as drawn even if the rest is
    // the same.
    frameDrawn = m->frameStarted || frameLost || !m->isShown();
    if (!frameDrawn) {
        m->dropBatches();
        m->frameOpen = false;
        return;
    }
    frameLost = false;
    // What was sent in parts can't be compared with.
    const bool whole = !m->frameStarted;
    // send sets used to zero, so the count is taken before it.
    const std::size_t count = m->used;
    m->send();
    m->frameOpen = false;
    // The batches just sent become the ones to compare with, and the old ones return to the pool
    // with their memory.
    m->batches.swap(m->shown);
    m->shownCount = count;
    // An empty size keeps isShown from finding a match next time.
    m->shownFrame = whole ? m->frame : Size{};
    m->shownDesign = m->design;
    m->shownTextures = textureChanges;
    m->lastCalls = m->calls;
}

void Renderer::flush()
{
    // Needed before anything else draws with OpenGL itself, so that the order holds. It also
    // starts the frame, which then can't be left out any more.
    if (m->drawing)
        m->send();
}

float Renderer::getScale() const
{
    return m->scale;
}

bool Renderer::isDrawing() const
{
    return m->drawing;
}

int Renderer::drawCalls() const
{
    // Counts the last frame that was really sent; frames left out don't change it.
    return m->lastCalls;
}

void Renderer::quad(Texture* texture, const Vertex (&corners)[4], Shader* shader, Blend blend)
{
    if (!m->drawing)
        return;
    Machinery& machinery = *m;
    // With multiplied colours, four corners of zeros would leave every pixel as it is. While
    // shaping they still count, as they mark the stencil.
    const bool seen = machinery.shaping || std::ranges::any_of(corners, [](const Vertex& v) {
                          return v.r || v.g || v.b || v.a;
                      });
    if (!seen || !machinery.isInClip(boxOf(corners, 4)))
        return;
    if (!texture)
        texture = machinery.white.get();
    // While a threshold is on, the marking shader takes the place of any other, because
    // see-through pixels must not mark the stencil.
    if (!shader || machinery.threshold >= 0)
        shader = machinery.threshold >= 0 ? machinery.marking.get() : Shader::standard();
    Vertex* to = machinery.room(texture, shader, corners, 4);
    std::memcpy(to, corners, sizeof corners);
    // The blending adds the source to what is below times (1 - alpha). With alpha 0 all of what is
    // below stays, so colours add up, and such quads can share a batch with normal ones.
    if (blend == Blend::add)
        for (int i = 0; i < 4; ++i)
            to[i].a = 0;
}

void Renderer::triangles(Texture* texture, const Vertex* vertices, std::size_t count,
                         Shader* shader, Blend blend)
{
    // A triangle is a quad whose last two corners are one.
    for (std::size_t i = 0; i + 3 <= count; i += 3) {
        // The quad's second triangle then has no area and draws nothing. Vertices left over after
        // the last full three are ignored.
        const Vertex corners[] = {vertices[i], vertices[i + 1], vertices[i + 2], vertices[i + 2]};
        quad(texture, corners, shader, blend);
    }
}

void Renderer::picture(const SpriteFrame& frame, const Transform& toWorld, Color tint,
                       float opacity, Shader* shader, Blend blend)
{
    Texture* texture = frame.texture.get();
    if (!m->drawing || !texture)
        return;
    const Color color = multiplied(tint, opacity, blend);
    const float perX = 1.0f / float(texture->width), perY = 1.0f / float(texture->height);
    const float left = frame.pixels.x * perX, right = (frame.pixels.x + frame.pixels.width) * perX;
    const float top = frame.pixels.y * perY, bottom = (frame.pixels.y + frame.pixels.height) * perY;
    // offset is the lower left corner of the stored part. along and up are its sides after the
    // transform, so turned and slanted pictures come out right too. Rows of a texture count
    // downwards, so the lower corners take bottom.
    const Vec2 corner = toWorld.apply(frame.offset);
    const Vec2 along{toWorld.a * frame.stored.width, toWorld.b * frame.stored.width};
    const Vec2 up{toWorld.c * frame.stored.height, toWorld.d * frame.stored.height};
    const Vertex corners[] = {
        {corner.x, corner.y, left, bottom, color.r, color.g, color.b, color.a},
        {corner.x + along.x, corner.y + along.y, right, bottom, color.r, color.g, color.b, color.a},
        {corner.x + along.x + up.x, corner.y + along.y + up.y, right, top, color.r, color.g,
         color.b, color.a},
        {corner.x + up.x, corner.y + up.y, left, top, color.r, color.g, color.b, color.a},
    };
    // Must come before quad, or the picture would drop itself along with what lies below it.
    if (color.a == 255 && !shader && m->fillsScreen(corners) && isOpaque(*texture, frame.pixels))
        m->coverAll();
    quad(texture, corners, shader);
}

void Renderer::sliced(const SpriteFrame& frame, Size size, const Transform& toWorld, Color tint,
                      float opacity, Shader* shader)
{
    if (frame.size.width <= 0 || frame.size.height <= 0)
        return;
    const float* slice = frame.slices;
    // Each direction: where the three bands begin and end, in the picture and on the screen.
    struct Bands {
        float from[4], to[4];
    };
    // With borders of 20 and 20, a picture of 100 shown at 200 has its bands at 0, 20, 80, 100 and
    // shows them at 0, 20, 180, 200: only the middle stretches. Shown at 30, the borders shrink by
    // 0.75 to 15 each and the middle vanishes.
    const auto bands = [](float low, float high, float picture, float shown) {
        // Too small for both borders: they shrink together.
        const float shrink = low + high > shown && low + high > 0 ? shown / (low + high) : 1;
        return Bands{{0, low, picture - high, picture},
                     {0, low * shrink, shown - high * shrink, shown}};
    };
    const Bands x = bands(slice[0], slice[1], frame.size.width, size.width);
    // The slices are in the order left, right, top, bottom, while y counts upwards, so the bottom
    // one comes first here.
    const Bands y = bands(slice[3], slice[2], frame.size.height, size.height);
    const float pixelX = frame.stored.width > 0 ? frame.pixels.width / frame.stored.width : 0;
    const float pixelY = frame.stored.height > 0 ? frame.pixels.height / frame.stored.height : 0;

    // One frame serves all nine pieces, which saves making them. It is shared with part, so
    // neither may run inside the other.
    SpriteFrame& piece = m->piece;
    piece.texture = frame.texture;
    for (int row = 0; row < 3; ++row) {
        // The stored part leaves out empty margins.
        const float low = std::max(y.from[row], frame.offset.y);
        const float high = std::min(y.from[row + 1], frame.offset.y + frame.stored.height);
        // Also keeps the divisions below from zero, as a band without extent ends here.
        if (high <= low)
            continue;
        const float stretchY = (y.to[row + 1] - y.to[row]) / (y.from[row + 1] - y.from[row]);
        for (int column = 0; column < 3; ++column) {
            const float left = std::max(x.from[column], frame.offset.x);
            const float right = std::min(x.from[column + 1], frame.offset.x + frame.stored.width);
            if (right <= left)
                continue;
            const float stretchX =
                (x.to[column + 1] - x.to[column]) / (x.from[column + 1] - x.from[column]);
            // Pixels count from the top and units from the bottom, so the upper edge of the piece
            // gives its first row.
            piece.pixels = {frame.pixels.x + (left - frame.offset.x) * pixelX,
                            frame.pixels.y + (frame.offset.y + frame.stored.height - high) * pixelY,
                            (right - left) * pixelX, (high - low) * pixelY};
            piece.offset = {x.to[column] + (left - x.from[column]) * stretchX,
                            y.to[row] + (low - y.from[row]) * stretchY};
            piece.stored = {(right - left) * stretchX, (high - low) * stretchY};
            picture(piece, toWorld, tint, opacity, shader);
        }
    }
    // Otherwise the piece would keep the texture in use after the drawing.
    piece.texture.reset();
}

void Renderer::part(const SpriteFrame& frame, Rect shares, Size size, const Transform& toWorld,
                    Color tint, float opacity)
{
    // The stored part leaves out empty margins.
    const float left = std::max(shares.x * frame.size.width, frame.offset.x);
    const float right =
        std::min(shares.maxX() * frame.size.width, frame.offset.x + frame.stored.width);
    const float low = std::max(shares.y * frame.size.height, frame.offset.y);
    const float high =
        std::min(shares.maxY() * frame.size.height, frame.offset.y + frame.stored.height);
    // A frame without a stored extent also leaves here, so the divisions below have something to
    // divide by.
    if (right <= left || high <= low)
        return;
    const float pixelX = frame.pixels.width / frame.stored.width;
    const float pixelY = frame.pixels.height / frame.stored.height;
    const float stretchX = size.width / frame.size.width;
    const float stretchY = size.height / frame.size.height;
    SpriteFrame& piece = m->piece;
    piece.texture = frame.texture;
    piece.pixels = {frame.pixels.x + (left - frame.offset.x) * pixelX,
                    frame.pixels.y + (frame.offset.y + frame.stored.height - high) * pixelY,
                    (right - left) * pixelX, (high - low) * pixelY};
    piece.offset = {left * stretchX, low * stretchY};
    piece.stored = {(right - left) * stretchX, (high - low) * stretchY};
    picture(piece, toWorld, tint, opacity);
    piece.texture.reset();
}

void Renderer::fill(Rect rect, const Transform& toWorld, Color color, float opacity)
{
    if (!m->drawing)
        return;
    const Color c = multiplied(color, opacity, Blend::normal);
    Vertex corners[4];
    const Vec2 places[] = {
        {rect.x, rect.y}, {rect.maxX(), rect.y}, {rect.maxX(), rect.maxY()}, {rect.x, rect.maxY()}};
    // The white texture is one colour, so the same place in it does for all corners.
    for (int i = 0; i < 4; ++i) {
        const Vec2 place = toWorld.apply(places[i]);
        corners[i] = {place.x, place.y, 0, 0, c.r, c.g, c.b, c.a};
    }
    // As in picture, what lies below is dropped before the new quad is added.
    if (c.a == 255 && m->fillsScreen(corners))
        m->coverAll();
    quad(nullptr, corners);
}

void Renderer::pushClip(Rect world)
{
    // Edges are rounded, not widths, so that clips side by side meet exactly. At scale 1.5 the
    // units 0 to 1 and 1 to 2 become the pixels 0 to 2 and 2 to 3; rounded widths would be 2 and 2
    // and overlap.
    const auto pixel = [this](float unit) { return int(std::lround(unit * m->scale)); };
    ClipBox box{m->originX + pixel(world.x), m->originY + pixel(world.y), 0, 0};
    box.width = std::max(0, m->originX + pixel(world.maxX()) - box.x);
    box.height = std::max(0, m->originY + pixel(world.maxY()) - box.y);
    if (!m->clips.empty()) {
        const ClipBox& outer = m->clips.back();
        const int right = std::min(box.x + box.width, outer.x + outer.width);
        const int top = std::min(box.y + box.height, outer.y + outer.height);
        box.x = std::max(box.x, outer.x);
        box.y = std::max(box.y, outer.y);
        // Clips that don't meet give a width of 0, which still counts as on and hides everything,
        // where a negative one would mean no clip.
        box.width = std::max(0, right - box.x);
        box.height = std::max(0, top - box.y);
    }
    m->clips.push_back(box);
}

void Renderer::popClip()
{
    if (!m->clips.empty())
        m->clips.pop_back();
}

bool Renderer::isInClip(Rect world) const
{
    return m->isInClip({world.x, world.maxX(), world.y, world.maxY()});
}

void Renderer::stencilled(const std::function<void()>& stencil,
                          const std::function<void()>& content, bool inverted, float alphaThreshold)
{
    if (!m->drawing)
        return;
    // Each level of nesting has a bit of its own.
    unsigned bit = 1;
    // Finds the lowest free bit: with two levels on, the mask is 3 and the bit becomes 4. After
    // 0x80 the 8 bits are used up, and the content is drawn without this clip.
    while (m->stencilMask & bit)
        bit <<= 1;
    if (bit > 0x80) {
        log("clipping nodes nest deeper than 8 levels");
        return content();
    }
    const unsigned outerMask = m->stencilMask, outerValue = m->stencilValue;
    // What was collected so far belongs to the outer state and has to be drawn before that
    // changes.
    m->send();
    // glClear obeys the scissor, so it is turned off to clear the whole level.
    m->setClip({});
    glEnable(GL_STENCIL_TEST);
    // Clearing and marking touch only this level's bit, so the outer levels keep theirs.
    glStencilMask(bit);
    glClear(GL_STENCIL_BUFFER_BIT);
    // The test looks only at the outer levels, but the value written holds the new bit. On the
    // second level the mask is 1 and the value 3: where bit 1 is set, bit 2 gets written.
    glStencilFunc(GL_EQUAL, int(outerValue | bit), outerMask);
    glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    const float outerThreshold = m->threshold;
    // From 1 up there is no threshold and the whole shape marks, see-through parts included.
    if (alphaThreshold < 1) {
        m->threshold = std::max(0.0f, alphaThreshold);
        if (!m->marking)
            m->marking = Shader::marking();
    }
    const bool outerShaping = std::exchange(m->shaping, true);
    stencil();
    // Sent while colours are off and the threshold still holds, because send passes the threshold
    // to the shader.
    m->send();
    m->shaping = outerShaping;
    m->threshold = outerThreshold;

    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    m->stencilMask = outerMask | bit;
    // Inverted content shows where the bit stayed 0, that is, outside the stencil.
    m->stencilValue = outerValue | (inverted ? 0 : bit);
    m->applyStencil();
    content();
    // The content must go out before the outer test comes back, or it would be drawn without this
    // level.
    m->send();
    m->stencilMask = outerMask;
    m->stencilValue = outerValue;
    m->applyStencil();
}

void Renderer::later(Node* node, const Transform& toWorld, float opacity)
{
    // The pictures of a button that was raised with them belong to it.
    if (m->drawingLate)
        node->draw(*this, toWorld, opacity);
    else if (m->drawing)
        m->late.push_back({node, m->late.size(), toWorld, opacity});
}

void Renderer::beginTexture(Texture* target, Size design)
{
    if (!graphicsContext())
        return;
    // A texture may be drawn before the first frame.
    if (m->context != graphicsContext()) {
        // Without begin the buffers may be missing or belong to an old context.
        m->forget();
        m->prepare();
    }
    // These quads belong to the outer target and must reach it before another frame buffer is
    // bound.
    m->send();
    Machinery::Target outer;
    outer.texture = target;
    outer.frame = m->frame;
    outer.design = m->design;
    outer.scale = m->scale;
    outer.originX = m->originX;
    outer.originY = m->originY;
    outer.clips = std::move(m->clips);
    m->clips.clear();
    // The buffer bound now need not be number 0, so it is asked for and bound again at the end.
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &outer.screenBuffer);

    glGenFramebuffers(1, &outer.frameBuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, outer.frameBuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target->handle, 0);
    // Gives the texture a stencil of its own, so that stencilled works inside it too.
    glGenRenderbuffers(1, &outer.stencil);
    glBindRenderbuffer(GL_RENDERBUFFER, outer.stencil);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_STENCIL_INDEX8, target->width, target->height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER,
                              outer.stencil);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        log("a texture of %d x %d cannot be drawn into", target->width, target->height);
    m->targets.push_back(std::move(outer));

    // The texture's pixels change while its pointer doesn't; without this, isShown could take the
    // next frame for the shown one.
    ++textureChanges;
    m->drawing = true;
    m->fit({float(target->width), float(target->height)}, design);
    m->applyViewport();
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDisable(GL_SCISSOR_TEST);
    glStencilMask(0xff);
    // Transparent, unlike the screen's black, so that only what is drawn shows up in the texture.
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void Renderer::endTexture()
{
    if (m->targets.empty())
        return;
    // Must come before the outer frame buffer is bound, or the last quads would land there.
    m->send();
    Machinery::Target outer = std::move(m->targets.back());
    m->targets.pop_back();
    glBindFramebuffer(GL_FRAMEBUFFER, unsigned(outer.screenBuffer));
    glDeleteFramebuffers(1, &outer.frameBuffer);
    glDeleteRenderbuffers(1, &outer.stencil);
    m->frame = outer.frame;
    m->design = outer.design;
    m->scale = outer.scale;
    m->originX = outer.originX;
    m->originY = outer.originY;
    m->clips = std::move(outer.clips);
    // The viewport is derived from the size and scale just put back, so it comes after them.
    m->applyViewport();
}

std::vector<unsigned char> Renderer::readPixels(int& width, int& height)
{
    width = int(m->frame.width);
    height = int(m->frame.height);
    if (!graphicsContext() || width <= 0 || height <= 0)
        return std::vector<unsigned char>(std::size_t(width) * height * 4);
    // Reads the frame buffer that is bound now; batches that were not sent yet are not in it.
    std::vector<unsigned char> pixels = readRows(width, height);
    // A screen is never transparent.
    for (std::size_t i = 3; i < pixels.size(); i += 4)
        pixels[i] = 255;
    return pixels;
}

std::vector<unsigned char> Renderer::readPixels(Texture* drawn)
{
    // Without a context the answer is transparent, but still of the full size, so callers can use
    // it as an image.
    if (!drawn->handle || !graphicsContext())
        return std::vector<unsigned char>(std::size_t(drawn->width) * drawn->height * 4);
    int before = 0;
    unsigned frameBuffer = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    glGenFramebuffers(1, &frameBuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, drawn->handle, 0);
    Image image{drawn->width, drawn->height, readRows(drawn->width, drawn->height)};
    glBindFramebuffer(GL_FRAMEBUFFER, unsigned(before));
    glDeleteFramebuffers(1, &frameBuffer);
    // Undoes the multiplying, as callers such as saveToFile want straight colours.
    divideByAlpha(image);
    return image.rgba;
}

bool Renderer::savePng(const std::string& path)
{
    Image image;
    // readPixels also fills in the image's width and height.
    image.rgba = readPixels(image.width, image.height);
    return writePng(path, image);
}

std::string Renderer::takeError()
{
    if (!graphicsContext())
        return "";
    // Only the first error is told; up to 16 more are taken off, so that they don't show up at a
    // later call.
    const unsigned first = glGetError();
    if (first == GL_NO_ERROR)
        return "";
    // A lost context answers with errors without end.
    for (int i = 0; i < 16 && glGetError() != GL_NO_ERROR; ++i) {
    }
    switch (first) {
    case GL_INVALID_ENUM:
        return "invalid enum";
    case GL_INVALID_VALUE:
        return "invalid value";
    case GL_INVALID_OPERATION:
        return "invalid operation";
    case GL_INVALID_FRAMEBUFFER_OPERATION:
        return "invalid frame buffer operation";
    case GL_OUT_OF_MEMORY:
        return "out of memory";
    default:
        return "graphics error " + std::to_string(first);
    }
}

} // namespace engine
