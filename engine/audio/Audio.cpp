/*
 * Plays effects and music by name through one Mixer, which either a sound device or the caller's
 * clock drives. Audio hands its calls to Machinery, which turns a name into a path, keeps one
 * Sound for each path and gives it to the mixer. With a device, SDL's thread pulls the mixed sound
 * while a second thread decodes what was played before it was loaded. Without one, sounds are only
 * measured and advance moves the time. The functions at the end share one Audio, made at the first
 * call of audio(), so playNoSound must come before that.
 */
#include "engine/audio/Audio.h"

#include "engine/audio/Mixer.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

#include <SDL.h>
#include <algorithm>
#include <condition_variable>
#include <deque>
#include <map>
#include <thread>

namespace engine {

namespace {

constexpr int wantedRate = 48000;
// 5 ms: a hit is heard with the picture that shows it.
constexpr int blockFrames = 256;

// Guards the making, use and closing of gameAudio by the functions below, but not what a caller
// does later with the reference from audio().
std::mutex gameAudioMutex;
std::unique_ptr<Audio> gameAudio;
auto gameOutput = Audio::Output::device;

} // namespace

struct Audio::Machinery {
    explicit Machinery(Output output)
    {
        if (output == Output::device)
            openDevice();
    }

    ~Machinery()
    {
        // The device goes first, since its callback uses the mixer; closing it waits for a running
        // callback to end.
        if (device) {
            SDL_CloseAudioDevice(device);
            SDL_QuitSubSystem(SDL_INIT_AUDIO);
        }
        {
            // Set under the lock, or the decoder could check it, miss the change and then sleep
            // through the notice.
            std::lock_guard lock(mutex);
            ending = true;
        }
        work.notify_all();
        // The thread must end before the members it uses go. It was never started if no device was
        // opened.
        if (decoder.joinable())
            decoder.join();
    }

    // A failure is only logged: device stays 0, and all else then works as with Output::none.
    void openDevice()
    {
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
            log("no sound device: %s", SDL_GetError());
            return;
        }
        SDL_AudioSpec wanted{};
        wanted.freq = wantedRate;
        wanted.format = AUDIO_F32SYS;
        wanted.channels = 2;
        wanted.samples = blockFrames;
        wanted.userdata = this;
        wanted.callback = [](void* user, Uint8* stream, int bytes) {
            auto& mixer = static_cast<Machinery*>(user)->mixer;
            // A frame is two floats, 8 bytes, so a block of 2048 bytes is 256 frames.
            mixer.mix(reinterpret_cast<float*>(stream), bytes / int(2 * sizeof(float)));
        };
        // With no changes allowed, SDL converts for the hardware itself and the callback gets just
        // the format asked for.
        device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
        if (!device) {
            log("no sound device: %s", SDL_GetError());
            SDL_QuitSubSystem(SDL_INIT_AUDIO);
            return;
        }
        decoder = std::thread([this] { decodeWaiting(); });
        // A device opens paused. It is started last, when the decoder is there.
        SDL_PauseAudioDevice(device, 0);
    }

    // Null when there is no such file.
    std::shared_ptr<Sound> find(const std::string& name, std::string& path)
    {
        path = files().fullPath(name);
        if (path.empty()) {
            logMissing("sound", name);
            return nullptr;
        }
        std::lock_guard lock(mutex);
        // Keyed by full path, so two names for one file share a Sound. A new one is empty until
        // load fills it.
        auto& sound = sounds[path];
        if (!sound)
            sound = std::make_shared<Sound>();
        return sound;
    }

    void load(Sound& sound, const std::string& path)
    {
        // A sound played twice before it is decoded waits twice in the queue; the second turn ends
        // here once the first has set the length.
        if (sound.length() != Sound::unknownLength)
            return;
        std::string encoded = files().readBytes(path).value_or("");
        if (device)
            sound.decode(encoded, path);
        else
            sound.measure(encoded, path);
    }

    // Loads on the calling thread, which waits until it is done, unlike play with a device.
    void preload(const std::string& name)
    {
        std::string path;
        if (auto sound = find(name, path))
            load(*sound, path);
    }

    // Returns the mixer's id for the voice, or 0 if the file is missing.
    int play(const std::string& name, const Mixer::Settings& settings)
    {
        std::string path;
        auto sound = find(name, path);
        if (!sound)
            return 0;
        // No decoder runs without a device, so the length is measured at once.
        if (!device) {
            load(*sound, path);
        } else if (sound->length() == Sound::unknownLength) {
            // The screen must not wait for it: the voice starts as soon as the first block is
            // there.
            std::lock_guard lock(mutex);
            waiting.push_back({sound, path});
            work.notify_one();
        }
        if (settings.music)
            keepOnlyMusic(path);
        return mixer.play(std::move(sound), settings);
    }

    // A track takes some ten megabytes, so the one played before goes.
    void keepOnlyMusic(const std::string& path)
    {
        std::lock_guard lock(mutex);
        // Only the map's share is dropped; a voice or the queue may still hold the Sound and keep
        // it alive.
        if (musicPath != path)
            sounds.erase(musicPath);
        musicPath = path;
    }

    void decodeWaiting()
    {
        std::unique_lock lock(mutex);
        while (true) {
            // Checks ending too, so that closing wakes it; sounds still waiting are then left
            // undecoded.
            work.wait(lock, [this] { return ending || !waiting.empty(); });
            if (ending)
                return;
            auto [sound, path] = std::move(waiting.front());
            waiting.pop_front();
            // Decoding is slow, so play and find must be able to take the lock meanwhile.
            lock.unlock();
            load(*sound, path);
            // Let go before locking again: if this was the last share, a whole track is freed
            // without holding others up.
            sound.reset();
            lock.lock();
        }
    }

    Mixer mixer{wantedRate};
    SDL_AudioDeviceID device = 0;
    std::thread decoder;

    std::mutex mutex; // over all that follows; the device's thread never takes it
    std::condition_variable work;
    bool ending = false;
    std::deque<std::pair<std::shared_ptr<Sound>, std::string>> waiting;
    std::map<std::string, std::shared_ptr<Sound>> sounds;
    std::string musicPath;
    bool recording = false;
    std::vector<Played> record;
};

Audio::Audio(Output output) : machinery(std::make_unique<Machinery>(output)) {}
Audio::~Audio() = default;

int Audio::playEffect(const std::string& name, bool loop, float pitch, float pan, float gain)
{
    // play takes the same mutex, which can't be locked twice by one thread, so the lock comes
    // after it.
    int id = machinery->play(name, {loop, pitch, pan, gain, false});
    std::lock_guard lock(machinery->mutex);
    if (machinery->recording)
        machinery->record.push_back({name, loop, id, false});
    return id;
}

void Audio::stopEffect(int id)
{
    machinery->mixer.stop(id);
}
void Audio::stopAllEffects()
{
    machinery->mixer.stopAll(Mixer::Group::effects);
}
void Audio::pauseAllEffects()
{
    machinery->mixer.pauseAll(Mixer::Group::effects);
}
void Audio::resumeAllEffects()
{
    machinery->mixer.resumeAll(Mixer::Group::effects);
}
void Audio::setEffectsVolume(float volume)
{
    machinery->mixer.setVolume(Mixer::Group::effects, volume);
}
float Audio::effectsVolume() const
{
    return machinery->mixer.volume(Mixer::Group::effects);
}
void Audio::preloadEffect(const std::string& name)
{
    machinery->preload(name);
}

void Audio::playMusic(const std::string& name, bool loop)
{
    // The old track ends even if the new file turns out to be missing.
    stopMusic();
    Mixer::Settings settings;
    settings.loop = loop;
    settings.music = true;
    machinery->play(name, settings);
    std::lock_guard lock(machinery->mutex);
    if (machinery->recording)
        machinery->record.push_back({name, loop, 0, true});
}

void Audio::stopMusic()
{
    machinery->mixer.stopAll(Mixer::Group::music);
}
void Audio::pauseMusic()
{
    machinery->mixer.pauseAll(Mixer::Group::music);
}
void Audio::resumeMusic()
{
    machinery->mixer.resumeAll(Mixer::Group::music);
}
bool Audio::isMusicPlaying() const
{
    return machinery->mixer.isPlaying(Mixer::Group::music);
}
void Audio::setMusicVolume(float volume)
{
    machinery->mixer.setVolume(Mixer::Group::music, volume);
}
float Audio::musicVolume() const
{
    return machinery->mixer.volume(Mixer::Group::music);
}
void Audio::preloadMusic(const std::string& name)
{
    // A track starts while it is being decoded, and would take some ten megabytes until then.
    std::string path;
    // Only an empty entry is made, and a missing file logged; play starts the decoding.
    machinery->find(name, path);
}

void Audio::advance(float seconds)
{
    // Half a second mixes 24000 frames into no buffer, just to move the voices on. With a device
    // its own thread does this, and a second driver would make them run too fast.
    if (!machinery->device)
        machinery->mixer.mix(nullptr, int(seconds * wantedRate));
}

// While paused the callback is not called, so voices keep their place and go on from there.
void Audio::hold(bool away)
{
    if (machinery->device)
        SDL_PauseAudioDevice(machinery->device, away);
}

void Audio::startRecording()
{
    std::lock_guard lock(machinery->mutex);
    machinery->recording = true;
    machinery->record.clear();
}

std::vector<Audio::Played> Audio::recorded() const
{
    std::lock_guard lock(machinery->mutex);
    // Returns a copy, which stays as it is while more is recorded.
    return machinery->record;
}

Audio& audio()
{
    std::lock_guard lock(gameAudioMutex);
    if (!gameAudio)
        gameAudio = std::make_unique<Audio>(gameOutput);
    return *gameAudio;
}

void playNoSound()
{
    gameOutput = Audio::Output::none;
}

void advanceAudio(float seconds)
{
    // Does nothing before the first audio(), so merely passing time never opens a device.
    std::lock_guard lock(gameAudioMutex);
    if (gameAudio)
        gameAudio->advance(seconds);
}

void holdAudio(bool away)
{
    std::lock_guard lock(gameAudioMutex);
    if (gameAudio)
        gameAudio->hold(away);
}

void closeAudio()
{
    std::lock_guard lock(gameAudioMutex);
    // References from audio() end here. A later call of audio() makes a new Audio, without the old
    // volumes or record.
    gameAudio.reset();
}

} // namespace engine
