/*
 * Finds pictures by name or path and caches them with the textures they share. Property lists say
 * where a picture lies on its sheet, and a frame is made from such a place at the first request.
 * Background requests go to one reader thread, which reads and decodes, while uploads and answers
 * happen on the main thread. The mutex covers only the queue and the ending flag, so the other
 * state must stay on the main thread. A reference count of 1 means that only the cache holds an
 * object, which may then be dropped.
 */
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/files/Files.h"
#include "engine/files/PropertyList.h"
#include "engine/render/Graphics.h"
#include "engine/render/Image.h"
#include "engine/render/Texture.h"

#include <condition_variable>
#include <cstdio>
#include <deque>
#include <mutex>
#include <set>
#include <thread>
#include <unordered_map>

namespace engine {

namespace {

const std::string resources = "ResourcesV300/";

// In bytes of texture. A match or the main menu takes most of it.
constexpr std::size_t room = 48 << 20;

// Counts 4 bytes for a pixel: 2048 x 2048 gives 16 MiB, so three such textures just fit into the
// room.
std::size_t sizeOf(const Texture* texture)
{
    return texture ? std::size_t(texture->width) * std::size_t(texture->height) * 4 : 0;
}

std::string withoutRoot(const std::string& name)
{
    return name.starts_with(resources) ? name.substr(resources.size()) : name;
}

// Where a list says that a picture lies: "sheet x y w h trimX trimY fullW fullH pixelsPerUnit".
struct Place {
    std::string text, slices;
};

struct Parsed {
    std::string sheet;
    float x, y, width, height, trimX, trimY, fullWidth, fullHeight, pixelsPerUnit;
};

bool parse(const std::string& text, Parsed& out)
{
    char sheet[256];
    // The limit of 255 leaves a byte for the closing zero, and a sheet's name ends at its first
    // blank. All ten values must be there, and the pixels per unit must be positive because make
    // divides by them.
    if (std::sscanf(text.c_str(), "%255s %f %f %f %f %f %f %f %f %f", sheet, &out.x, &out.y,
                    &out.width, &out.height, &out.trimX, &out.trimY, &out.fullWidth,
                    &out.fullHeight, &out.pixelsPerUnit) != 10 ||
        out.pixelsPerUnit <= 0)
        return false;
    out.sheet = sheet;
    return true;
}

using Places = std::unordered_map<std::string, Place>;

void readPlaces(const std::string& list, Places& places)
{
    const Value root = readPropertyList(list);
    const ValueMap& top = root.asMap();
    const auto frames = top.find("frames"), slices = top.find("slices");
    if (frames == top.end())
        return;
    // A name that is already known keeps its place, so the first list to bring a picture wins.
    for (const auto& [name, text] : frames->second.asMap())
        places.try_emplace(name, Place{text.asString(), ""});
    if (slices == top.end())
        return;
    for (const auto& [name, text] : slices->second.asMap())
        places[name].slices = text.asString();
}

Image readImage(const std::string& path)
{
    // Called on the reader thread, so nothing in here may need the graphics context.
    const auto bytes = files().readBytes(path);
    if (!bytes)
        return {};
    Image image = decodeImage(*bytes);
    multiplyByAlpha(image);
    return image;
}

} // namespace

struct Pictures::Machinery {
    // By the name of the list, so that repeats cost nothing
    std::set<std::string> lists;
    Places added, index;
    bool indexRead = false;
    std::unordered_map<std::string, Ptr<Texture>> textures;
    std::size_t texturesLooked = 0; // at the last look for surplus
    // By name; those of added sheets and those opened by path may differ.
    std::unordered_map<std::string, Ptr<SpriteFrame>> addedFrames, openedFrames;

    // Reads and decodes beside the main thread.
    std::thread reader;
    // Guards wanted and ending, which both threads use.
    std::mutex mutex;
    std::condition_variable waiting;
    std::deque<std::string> wanted;
    bool ending = false;
    // By file: the answers that wait for it. An entry lasts from the first request until arrived
    // or endReader takes it away.
    std::unordered_map<std::string, std::vector<std::function<void()>>> pending;

    const Places& opened()
    {
        if (!indexRead) {
            const std::string path = resources + "pictures.plist";
            // Tools and tests do without a package.
            if (files().exists(path))
                readPlaces(path, index);
            // Set even when there is no index file, so that its absence is looked up only once
            // until forget.
            indexRead = true;
        }
        return index;
    }

    static std::string pathOf(const std::string& sheet)
    {
        const std::string path = resources + sheet;
        return files().exists(path) ? path : sheet;
    }

    Texture* texture(const std::string& path)
    {
        // A failed read leaves an empty entry, which the next call tries to fill again;
        // removeUnused clears such entries away.
        auto& texture = textures[path];
        if (texture)
            return texture.get();
        const auto bytes = files().readBytes(path);
        if (!bytes)
            return nullptr;
        if (!graphicsContext()) {
            // Sizes count where nothing is drawn, too.
            const Image size = measureImage(*bytes);
            if (!size)
                return nullptr;
            texture = new Texture;
            // The Ptr holds a reference of its own, so the one from new is given back and the
            // cache is the only holder.
            texture->release();
            texture->width = size.width;
            texture->height = size.height;
            return texture.get();
        }
        Image image = decodeImage(*bytes);
        if (!image)
            return nullptr;
        multiplyByAlpha(image);
        texture = Texture::fromMultiplied(image.width, image.height, image.rgba.data());
        return texture.get();
    }

    SpriteFrame* make(const std::string& name, const Place& place)
    {
        Parsed p;
        if (!parse(place.text, p)) {
            log("the picture %s has no readable place: %s", name.c_str(), place.text.c_str());
            return nullptr;
        }
        Texture* sheet = texture(pathOf(p.sheet));
        if (!sheet) {
            logMissing("sheet", p.sheet);
            return nullptr;
        }
        auto* frame = new SpriteFrame;
        // Nobody owns the frame yet; kept puts it into a map that does.
        frame->autorelease();
        const float unit = 1 / p.pixelsPerUnit;
        frame->texture = sheet;
        frame->name = name;
        frame->pixels = {p.x, p.y, p.width, p.height};
        frame->size = {p.fullWidth * unit, p.fullHeight * unit};
        frame->stored = {p.width * unit, p.height * unit};
        // The trim counts from the top but the offset from the bottom. With a full height of 100,
        // a trim of 10, a stored height of 60 and 2 pixels per unit, the picture starts (100 - 10
        // - 60) / 2 = 15 units up.
        frame->offset = {p.trimX * unit, (p.fullHeight - p.trimY - p.height) * unit};
        float* s = frame->slices;
        if (std::sscanf(place.slices.c_str(), "%f %f %f %f", s, s + 1, s + 2, s + 3) == 4)
            for (int i = 0; i < 4; ++i)
                s[i] *= unit;
        return frame;
    }

    SpriteFrame* kept(std::unordered_map<std::string, Ptr<SpriteFrame>>& frames,
                      const Places& places, const std::string& name)
    {
        if (const auto found = frames.find(name); found != frames.end())
            return found->second.get();
        const auto place = places.find(name);
        if (place == places.end())
            return nullptr;
        SpriteFrame* frame = make(name, place->second);
        // A failure isn't remembered, so the next request for the name tries again.
        if (frame)
            frames[name] = frame;
        return frame;
    }

    // The image file that a picture needs; "" when it is unknown.
    std::string fileOf(const std::string& name)
    {
        // Looks into the added sheets before the index, as find does, so that the sheet read ahead
        // is the one find will want.
        for (const Places* places : {&std::as_const(added), &opened()})
            if (const auto place = places->find(name); place != places->end()) {
                Parsed p;
                return parse(place->second.text, p) ? pathOf(p.sheet) : "";
            }
        return files().exists(name) ? name : "";
    }

    void readWanted()
    {
        std::unique_lock lock(mutex);
        while (true) {
            waiting.wait(lock, [this] { return ending || !wanted.empty(); });
            if (ending)
                return;
            const std::string path = wanted.front();
            wanted.pop_front();
            // Reading and decoding take long, so the lock is open meanwhile and the main thread
            // can queue more.
            lock.unlock();
            auto image = std::make_shared<Image>(readImage(path));
            runOnMainThread([path, image] { get().m->arrived(path, *image); });
            // This share is given up before locking again, so that pixels are not freed while the
            // mutex is held.
            image.reset();
            lock.lock();
        }
    }

    void arrived(const std::string& path, const Image& image)
    {
        // Taken out before the handlers run, so that one of them may ask for the same file again.
        // After endReader nobody waits any more, and the image is dropped.
        const auto waited = pending.extract(path);
        if (waited.empty())
            return;
        auto& texture = textures[path];
        // find may have loaded the texture in the meantime, and then that one is kept. The
        // handlers run after a failed read too; their own find decides what they answer.
        if (!texture && image && graphicsContext())
            texture = Texture::fromMultiplied(image.width, image.height, image.rgba.data());
        for (const auto& handler : waited.mapped())
            handler();
    }

    void removeUnusedFrames()
    {
        for (auto* frames : {&addedFrames, &openedFrames})
            std::erase_if(*frames, [](auto& e) { return e.second->getReferenceCount() == 1; });
    }

    // Stops the reader and drops the requests: a file being read is finished first, but the
    // waiting answers are not called. The flag goes back at the end, so that findInBackground can
    // start a new thread.
    void endReader()
    {
        {
            std::lock_guard lock(mutex);
            ending = true;
            wanted.clear();
        }
        waiting.notify_one();
        if (reader.joinable())
            reader.join();
        ending = false;
        pending.clear();
    }
};

Pictures& Pictures::get()
{
    static Pictures pictures;
    return pictures;
}

Pictures::Pictures() : m(std::make_unique<Machinery>()) {}

Pictures::~Pictures()
{
    m->endReader();
}

void Pictures::addSheet(const std::string& plist)
{
    // Noted before the file is looked for, so a missing list is logged once and not tried again
    // until forget.
    if (!m->lists.insert(withoutRoot(plist)).second)
        return;
    std::string path = resources + withoutRoot(plist);
    if (!files().exists(path))
        path = plist;
    if (!files().exists(path)) {
        logMissing("sheet list", plist);
        return;
    }
    readPlaces(path, m->added);
}

SpriteFrame* Pictures::frame(const std::string& name)
{
    return m->kept(m->addedFrames, m->added, name);
}

SpriteFrame* Pictures::find(const std::string& nameOrPath)
{
    if (nameOrPath.empty())
        return nullptr;
    const std::string name = withoutRoot(nameOrPath);
    if (SpriteFrame* found = frame(name))
        return found;
    if (SpriteFrame* found = m->kept(m->openedFrames, m->opened(), name))
        return found;
    if (files().exists(nameOrPath))
        if (Texture* texture = m->texture(nameOrPath)) {
            SpriteFrame* frame = SpriteFrame::whole(texture);
            frame->name = name;
            // Kept under the name without the root, where the next find meets it before it looks
            // at any file.
            m->openedFrames[name] = frame;
            return frame;
        }
    logMissing("picture", nameOrPath);
    return nullptr;
}

void Pictures::findInBackground(const std::string& path, std::function<void(SpriteFrame*)> done)
{
    // The answer is a plain find, which after a successful read meets the loaded texture.
    auto answer = [this, path, done = std::move(done)] {
        SpriteFrame* frame = find(path);
        if (done)
            done(frame);
    };
    const std::string file = m->fileOf(withoutRoot(path));
    const auto known = m->textures.find(file);
    // There is nothing to read ahead when the file is unknown, nothing can be uploaded or the
    // texture is already here. The answer still goes through runOnMainThread.
    if (file.empty() || !graphicsContext() || (known != m->textures.end() && known->second)) {
        runOnMainThread(std::move(answer));
        return;
    }
    auto& handlers = m->pending[file];
    handlers.push_back(std::move(answer));
    // Only the first request for a file queues it; later ones wait for the same read.
    if (handlers.size() > 1)
        return;
    {
        std::lock_guard lock(m->mutex);
        m->wanted.push_back(file);
    }
    m->waiting.notify_one();
    // A thread that starts now needs no notification, as it tests the queue before it waits.
    if (!m->reader.joinable())
        m->reader = std::thread([this] { m->readWanted(); });
}

void Pictures::removeUnused()
{
    // Frames go first: each holds its texture, which would otherwise still count as used.
    m->removeUnusedFrames();
    std::erase_if(m->textures,
                  [](auto& e) { return !e.second || e.second->getReferenceCount() == 1; });
}

void Pictures::removeSurplus()
{
    auto& textures = m->textures;
    // The sum is not made again while the number of textures is what the last look left.
    if (textures.size() == m->texturesLooked)
        return;
    std::size_t taken = 0;
    for (const auto& [path, texture] : textures)
        taken += sizeOf(texture.get());
    if (taken > room) {
        m->removeUnusedFrames();
        std::erase_if(textures, [&taken](const auto& entry) {
            const auto& texture = entry.second;
            // Stops as soon as the rest fits. With 60 MiB taken, one unused texture of 16 MiB
            // goes, which leaves 44, and the others stay.
            if (taken <= room || !texture || texture->getReferenceCount() > 1)
                return false;
            taken -= sizeOf(texture.get());
            return true;
        });
    }
    m->texturesLooked = textures.size();
}

void Pictures::removeAll()
{
    // Only the caches are emptied. Places and lists stay, so frames can be made again, and a frame
    // held elsewhere lives on through that reference.
    m->addedFrames.clear();
    m->openedFrames.clear();
    m->textures.clear();
}

void Pictures::forget()
{
    // The reader ends first, so that an image still on its way finds nobody waiting and doesn't
    // refill the cache.
    m->endReader();
    removeAll();
    m->lists.clear();
    m->added.clear();
    m->index.clear();
    m->indexRead = false;
}

} // namespace engine
