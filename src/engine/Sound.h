#pragma once

// Audio playback. Without a sound card, the game continues silently.

#include "engine/Asset.h"
#include "engine/Component.h"
#include "engine/Fields.h"
#include "engine/Layout.h"

#include <cstdint>
#include <memory>
#include <vector>

/// Decoded sound, which several sources can play at the same time.
class AudioClip : public Asset
{
public:
    AudioClip(std::vector<int16_t> samples, int channels, int samplesPerSecond);
    ~AudioClip() override;
    static Held<AudioClip> from(const AssetFiles& files, const std::string& path);

    float length() const { return length_; } // seconds

private:
    friend class AudioSource;
    uint32_t buffer();

    const std::vector<int16_t> samples_; // kept to reload it after a change of the sound card
    const int channels_, samplesPerSecond_;
    const float length_;
    uint32_t buffer_ = 0; // OpenAL buffer, valid for the sound card number `device_`
    int device_ = 0;
};

/// Loads the sound whose path `json` contains.
void fromJson(const Json& json, Held<AudioClip>& clip);

/// Sound source. Its sounds are heard from the object's position, or equally loud everywhere: see `hasPlace`. Deactivation
/// stops them.
class AudioSource : public Component
{
public:
    Held<AudioClip> clip;
    float volume = 1;
    float busVolume = 1; // factor of `volume`: the player's volume setting
    float pitch = 1;
    bool loop = false;
    bool playsAtStart = false;
    bool hasPlace = false;  // positional: full volume up to `nearDistance`, then fading
    float nearDistance = 1; // metres
    float farDistance = 500;

    /// Plays `clip` from its beginning, and stops the previous playback.
    void play();
    void stop();
    bool isPlaying() const;
    /// Plays a sound once, without stopping the sounds that already play.
    void playOneShot(const Held<AudioClip>& clip);

    LAYOUT_FIELDS(clip, volume, pitch, loop, playsAtStart, hasPlace, nearDistance, farDistance)

protected:
    void started() override;
    void afterUpdated() override;
    void disabled() override;

private:
    struct Voice;
    void adjust(const Voice& voice) const;

    std::shared_ptr<Voice> playing_;
    std::vector<std::shared_ptr<Voice>> oneShots_;
};

/// Position from which positional sounds are heard, with the main camera's orientation. A game has only one.
class AudioListener : public Component
{
protected:
    void afterUpdated() override;
};

/// Audio output: the sound card, or a loopback device in tests.
class Sound
{
public:
    /// Master volume, from 0 to 1.
    static float volume();
    static void setVolume(float volume);

    /// For tests: replaces the sound card by a new loopback device, which render() reads as interleaved stereo.
    static void openLoopback();
    static constexpr int loopbackRate = 22'050;
    static std::vector<float> render(float seconds);
};
