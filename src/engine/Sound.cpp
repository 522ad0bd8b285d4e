/*
 * Plays clips through OpenAL and decodes them with libsndfile. One Device holds the context, and
 * its number rises with each opening; clips and voices remember the number under which they got
 * their ids, so that ids of a closed device are neither used nor deleted. The first voice opens
 * the sound card, and the listener replaces it when it is lost. A voice without a source runs by
 * the clock, so a sound ends on time even when nobody hears it. Sources and listener pass their
 * places on in afterUpdated().
 */
#include "engine/Sound.h"

#include "engine/Camera.h"
#include "engine/ContentLimits.h"
#include "engine/GameObject.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/Time.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <cstdlib>
#include <filesystem>
#include <sndfile.h>

namespace
{
COMPONENT(AudioSource)
COMPONENT(AudioListener)

/// The sound card, or the loopback device of a test.
struct Device
{
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    float volume = 1;
    int number = 0; // incremented for each opened device, because buffers belong to one device

    void use(ALCdevice* opened, const ALCint* attributes)
    {
        close();
        // Raised even if the opening fails, so everything made on the old device counts as lost.
        ++number;
        device = opened;
        context = device ? alcCreateContext(device, attributes) : nullptr;
        if (!context) return;
        alcMakeContextCurrent(context);
        // The distance model and the listener's gain belong to the context, so each new one needs
        // them again.
        alDistanceModel(AL_LINEAR_DISTANCE_CLAMPED);
        alListenerf(AL_GAIN, volume);
    }
    void close()
    {
        // The order matters: a context should not be current when it is destroyed, and a device
        // cannot be closed while it still has a context.
        alcMakeContextCurrent(nullptr);
        if (context) alcDestroyContext(std::exchange(context, nullptr));
        if (device) alcCloseDevice(std::exchange(device, nullptr));
    }
    ~Device() { close(); }
};

Device& device()
{
    static Device device;
    return device;
}

/// Opens the sound card on the first call, unless a device is already open or the clock is simulated. Returns whether there is
/// a device.
bool hasDevice()
{
    // The initialiser runs once, so a missing card is looked for and logged a single time; later
    // calls only check the context.
    static const bool tried = [] {
        if (device().context || Time::isSimulated()) return true;
        // Without a card, try only PulseAudio, because other back ends print errors to the terminal.
        if (!std::filesystem::exists("/dev/snd")) setenv("ALSOFT_DRIVERS", "pulse", false);
        device().use(alcOpenDevice(nullptr), nullptr);
        if (!device().context) Log::information("No sound card found: the game is silent.");
        return true;
    }();
    return tried && device().context;
}

/// Switches to the default sound device after the current one, such as headphones, was disconnected.
void replaceLostDevice()
{
    constexpr double pause = 3; // seconds between two checks
    // Stays true while no device can be opened, so that each later check tries again.
    static bool isLost = false;
    static double looked = 0;
    if (Time::isSimulated() || Time::real() - looked < pause) return;
    looked = Time::real();
    if (device().device && alcIsExtensionPresent(device().device, "ALC_EXT_disconnect")) {
        ALCint isConnected = 1;
        alcGetIntegerv(device().device, ALC_CONNECTED, 1, &isConnected);
        isLost = !isConnected;
    }
    if (!isLost) return;
    device().use(alcOpenDevice(nullptr), nullptr);
    if (device().context) Log::information("The sound card was removed: switched to another one.");
}
} // namespace

// ---- AudioClip

AudioClip::AudioClip(std::vector<int16_t> samples, int channels, int samplesPerSecond)
    : samples_(std::move(samples)), channels_(channels), samplesPerSecond_(samplesPerSecond),
      length_(static_cast<float>(samples_.size()) / static_cast<float>(channels * samplesPerSecond))
{
}

AudioClip::~AudioClip()
{
    // Buffers of an earlier device went with it; their ids may mean something else by now.
    if (buffer_ && device().context && device_ == device().number) alDeleteBuffers(1, &buffer_);
}

uint32_t AudioClip::buffer()
{
    // Uploaded once for each device. The samples stay in the clip so that they can be uploaded
    // again after a change of device.
    if (buffer_ && device_ == device().number) return buffer_;
    device_ = device().number;
    alGenBuffers(1, &buffer_);
    alBufferData(buffer_, channels_ == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples_.data(),
                 static_cast<ALsizei>(samples_.size() * sizeof(int16_t)), samplesPerSecond_);
    return buffer_;
}

// Null when there is no such file; throws std::runtime_error, with the path in front, when the
// sound cannot be read or breaks a limit.
Held<AudioClip> AudioClip::from(const AssetFiles& files, const std::string& path)
{
    const auto bytes = files(path);
    if (!bytes) return nullptr;

    // A reading position in the loaded bytes, which libsndfile uses like a file through the
    // callbacks below.
    struct Reader
    {
        const std::string& bytes;
        sf_count_t at = 0;
    } reader{*bytes};
    SF_VIRTUAL_IO access{
        .get_filelen = [](void* r) { return sf_count_t(static_cast<Reader*>(r)->bytes.size()); },
        .seek =
            [](sf_count_t offset, int from, void* r) {
                auto& [bytes, at] = *static_cast<Reader*>(r);
                const auto size = sf_count_t(bytes.size());
                // Kept between 0 and the size. With 100 bytes, -10 from the end gives 90, and 20
                // past the end gives 100.
                at = std::clamp<sf_count_t>(offset + (from == SEEK_CUR ? at : from == SEEK_END ? size : 0), 0, size);
                return at;
            },
        .read =
            [](void* to, sf_count_t count, void* r) {
                auto& [bytes, at] = *static_cast<Reader*>(r);
                // copy() takes no more than what is left and returns 0 at the end. It would throw
                // for a position past the end, which the clamp in seek rules out.
                count = sf_count_t(bytes.copy(static_cast<char*>(to), size_t(count), size_t(at)));
                at += count;
                return count;
            },
        .write = [](const void*, sf_count_t, void*) { return sf_count_t(0); },
        .tell = [](void* r) { return static_cast<Reader*>(r)->at; },
    };

    SF_INFO info{};
    // Declared after the reader and the callbacks, so it is closed while they still exist.
    const std::unique_ptr<SNDFILE, decltype(&sf_close)> file(sf_open_virtual(&access, SFM_READ, &info, &reader),
                                                             sf_close);
    if (!file) throw std::runtime_error(path + ": " + sf_strerror(nullptr));
    // buffer() knows only mono and stereo.
    if (info.channels > 2) throw std::runtime_error(path + ": it has more than two channels");
    // The lower bound also keeps the piece below from being empty and the clip's length from being
    // divided by zero.
    if (info.samplerate < 1 || info.samplerate > ContentLimits::fastestSound)
        throw std::runtime_error(path + ": it has " + std::to_string(info.samplerate) + " samples a second");
    // Most files state their length. Checking it before decoding avoids a delay for each oversized sound.
    const bool isTooLong =
        info.frames != SF_COUNT_MAX && info.frames > sf_count_t(ContentLimits::longestSound) / info.channels;
    // A file of unknown length states SF_COUNT_MAX and passes here; the check in the loop stops
    // it. The limit is divided by the channels because multiplying a huge stated length could
    // overflow.
    if (isTooLong) throw std::runtime_error(path + ": it is too long");
    // Decode in pieces, because a damaged file may state a length that would take all memory.
    std::vector<int16_t> samples, piece(size_t(info.samplerate) * size_t(info.channels));
    // Counts single samples, not frames. A piece is one second: 88200 values for stereo at 44100.
    // At the end the count is 0.
    while (const sf_count_t count = sf_read_short(file.get(), piece.data(), sf_count_t(piece.size()))) {
        samples.insert(samples.end(), piece.begin(), piece.begin() + count);
        if (samples.size() > ContentLimits::longestSound) throw std::runtime_error(path + ": it is too long");
    }
    // Must come before the next line, which moves the samples away.
    auto memory = unpackedMemory(samples.size() * sizeof(int16_t));
    auto clip = std::make_shared<AudioClip>(std::move(samples), info.channels, info.samplerate);
    clip->memory = std::move(memory);
    return clip;
}

void fromJson(const Json& json, Held<AudioClip>& clip) { clip = Assets::load<AudioClip>(json.toText()); }

// ---- AudioSource

/// A playing sound.
struct AudioSource::Voice
{
    // Held so that the buffer outlives the source: the destructor deletes the source first, and
    // members go after that.
    Held<AudioClip> clip;
    double end; // end of playback in Time::real(), for use without a sound card
    ALuint id = 0;
    int device = 0;

    // A loop has no end. Otherwise a clip of 3 seconds at a pitch of 1.5 ends after 2.
    Voice(const Held<AudioClip>& sound, float pitch, bool loop)
        : clip(sound), end(loop ? INFINITY : Time::real() + clip->length() / pitch)
    {
        // Comes before the number is read, because it may open the device and so raise that
        // number.
        const bool isHeard = hasDevice();
        device = ::device().number;
        if (!isHeard) return;
        alGenSources(1, &id);
        if (alGetError() != AL_NO_ERROR) id = 0; // more sources than the device can mix
        if (!id) return;
        alSourcei(id, AL_BUFFER, static_cast<ALint>(clip->buffer()));
        alSourcei(id, AL_LOOPING, loop);
    }
    ~Voice()
    {
        if (id && ::device().context && !isLost()) alDeleteSources(1, &id);
    }
    bool isLost() const { return device != ::device().number; }
    bool isOver() const
    {
        // Silent and lost voices go by the clock, and a loop, whose end is infinite, is never
        // over.
        if (!id || isLost() || std::isinf(end)) return Time::real() >= end;
        ALint state = 0;
        alGetSourcei(id, AL_SOURCE_STATE, &state);
        // A source that has not been started yet is in AL_INITIAL, not AL_STOPPED, so it does not
        // count as over.
        return state == AL_STOPPED;
    }
};

void AudioSource::play()
{
    // Replaces the voice that was playing, which ends its sound. Without a clip it only stops.
    playing_ = clip ? std::make_shared<Voice>(clip, pitch, loop) : nullptr;
    if (!playing_ || !playing_->id) return;
    // Before the start, so that the first moment already has the right volume and place.
    adjust(*playing_);
    alSourcePlay(playing_->id);
}

void AudioSource::playOneShot(const Held<AudioClip>& sound)
{
    if (!sound) return;
    // Each call has its own voice, so shots overlap. stop() leaves them alone; disabled() ends
    // them.
    const auto& voice = oneShots_.emplace_back(std::make_shared<Voice>(sound, pitch, false));
    if (!voice->id) return;
    adjust(*voice);
    alSourcePlay(voice->id);
}

void AudioSource::stop() { playing_ = nullptr; }
bool AudioSource::isPlaying() const { return playing_ && !playing_->isOver(); }

void AudioSource::adjust(const Voice& voice) const
{
    if (!voice.id || voice.isLost()) return;
    alSourcef(voice.id, AL_GAIN, volume * busVolume);
    alSourcef(voice.id, AL_PITCH, pitch);
    // By default OpenAL places only mono sounds; switched on, this places stereo ones too.
    alSourcei(voice.id, AL_SOURCE_SPATIALIZE_SOFT, hasPlace);
    // Without a place, the source sits at the listener itself, at (0, 0, 0), and does not fade
    // with distance.
    alSourcei(voice.id, AL_SOURCE_RELATIVE, !hasPlace);
    // The volume falls in a straight line between the two distances: from 2 to 10 metres, it is
    // half at 6.
    alSourcef(voice.id, AL_REFERENCE_DISTANCE, nearDistance);
    alSourcef(voice.id, AL_MAX_DISTANCE, farDistance);
    alSourcef(voice.id, AL_SOURCE_RADIUS, 2); // metres; avoids hard panning of very close sounds
    const Vec3 place = hasPlace ? object()->worldPosition() : Vec3();
    alSource3f(voice.id, AL_POSITION, place.x, place.y, -place.z); // OpenAL's Z axis points backwards
}

void AudioSource::started()
{
    if (playsAtStart) play();
}

void AudioSource::afterUpdated()
{
    if (playing_ && playing_->isOver()) playing_ = nullptr;
    // A loop starts again, from its beginning, on the new device. Other sounds are not repeated;
    // they run out by the clock.
    if (playing_ && playing_->isLost() && loop) play();
    std::erase_if(oneShots_, [](const auto& voice) { return voice->isOver(); });
    if (playing_) adjust(*playing_);
    // Repeated each frame, because the object may move and the volumes may change.
    for (const auto& voice : oneShots_) adjust(*voice);
}

void AudioSource::disabled()
{
    playing_ = nullptr;
    oneShots_.clear();
}

// ---- AudioListener

void AudioListener::afterUpdated()
{
    // Comes before the check of the context, since a lost device that could not be replaced leaves
    // none.
    replaceLostDevice();
    if (!device().context) return;
    const Vec3 place = object()->worldPosition();
    const auto camera = Camera::main(); // pan relative to the picture on screen
    const Quat view = (camera ? camera->object() : object())->worldRotation();
    const Vec3 ahead = view * Vec3(0, 0, 1), up = view * Vec3(0, 1, 0);
    // OpenAL expects six numbers, the direction ahead and then up, with Z turned round as for
    // positions.
    const ALfloat orientation[] = {ahead.x, ahead.y, -ahead.z, up.x, up.y, -up.z};
    alListener3f(AL_POSITION, place.x, place.y, -place.z);
    alListenerfv(AL_ORIENTATION, orientation);
}

// ---- Sound

float Sound::volume() { return device().volume; }

void Sound::setVolume(float volume)
{
    // Kept in the device as well, so that use() can apply it to the next context.
    device().volume = volume;
    if (device().context) alListenerf(AL_GAIN, volume);
}

// Opens a device that plays nothing by itself and hands out its mix when render() asks.
// hasDevice() then leaves the sound card closed.
void Sound::openLoopback()
{
    const auto open =
        reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    // Pairs of key and value, ended by 0. Float and stereo must match the vector that render()
    // fills.
    const ALCint attributes[] = {ALC_FORMAT_TYPE_SOFT,
                                 ALC_FLOAT_SOFT,
                                 ALC_FORMAT_CHANNELS_SOFT,
                                 ALC_STEREO_SOFT,
                                 ALC_FREQUENCY,
                                 loopbackRate,
                                 0};
    device().use(open(nullptr), attributes);
}

std::vector<float> Sound::render(float seconds)
{
    // Looked up at the first call and kept, so a loopback device must be open by then.
    static const auto render =
        reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(device().device, "alcRenderSamplesSOFT"));
    // Counts frames; each has a left and a right value, so half a second needs loopbackRate
    // floats.
    const auto count = static_cast<ALCsizei>(seconds * loopbackRate);
    std::vector<float> samples(static_cast<size_t>(count) * 2);
    render(device().device, samples.data(), count);
    return samples;
}
