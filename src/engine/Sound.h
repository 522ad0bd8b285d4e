#pragma once

// Sounds, and the components that play and hear them. Without a sound card everything goes on in silence.

#include "engine/Asset.h"
#include "engine/Component.h"
#include "engine/Fields.h"
#include "engine/Layout.h"

#include <cstdint>
#include <memory>
#include <vector>

/// A sound that has been read. Any number of sources can play it at once.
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

    const std::vector<int16_t> samples_; // also for the next sound card
    const int channels_, samplesPerSecond_;
    const float length_;
    uint32_t buffer_ = 0; // of the sound card with this number
    int device_ = 0;
};

/// Layouts name a sound by its path.
void fromJson(const Json& json, Held<AudioClip>& clip);

/// Plays sounds as long as it is active: everywhere alike, or at its object's place.
class AudioSource : public Component
{
public:
    Held<AudioClip> clip;
    float volume = 1;
    float pitch = 1;
    bool loop = false;
    bool playsAtStart = false;
    bool hasPlace = false;  // heard from its object's place; full up to the near distance, and less beyond it
    float nearDistance = 1; // metres
    float farDistance = 500;

    /// From the beginning, in the place of what it played.
    void play();
    void stop();
    bool isPlaying() const;
    /// Once, over what else it plays.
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

/// The place from which the game is heard, with the ears of who looks through the camera. There is one.
class AudioListener : public Component
{
protected:
    void afterUpdated() override;
};

/// The sound card.
class Sound
{
public:
    /// Of everything, from 0 to 1.
    static float volume();
    static void setVolume(float volume);

    /// For tests: nothing is heard from now on, and render() gives what would be, from both sides in turn. Each call is
    /// another sound card, and the one before is gone.
    static void openLoopback();
    static constexpr int loopbackRate = 22'050;
    static std::vector<float> render(float seconds);
};
