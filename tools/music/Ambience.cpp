/*
 * Mixes background sounds into a buffer, from the sample `at` to its end. The public functions add
 * to what is there, so several can be layered. River, breeze and draught filter continuous noise,
 * with gust as a slow control of volume for the latter two; the others, and the bubbles of the
 * river, scatter short tones and knocks over time. Fixed seeds repeat the same random times on
 * each call. `at` must not exceed the size of the buffer, because the remaining length is an
 * unsigned difference.
 */
#include "music/Ambience.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace
{
constexpr float turn = 2 * std::numbers::pi_v<float>;

float secondsOf(size_t samples) { return static_cast<float>(samples) / rate; }

/// Returns a random number from 0 to 1.
float chance(std::minstd_rand& from) { return (noise(from) + 1) / 2; }

/// Broad noise between two frequencies, with gentle slopes.
class Hiss
{
public:
    Hiss(unsigned grain, float from, float to) : noise_(grain), low_(share(from)), high_(share(to)) {}
    float next()
    {
        const float white = noise(noise_);
        // Two equal low-pass filters in a row remove what is above the upper frequency;
        // subtracting a third, slower one removes what is below the lower. The state carries over,
        // so call this once per sample.
        rough_ += high_ * (white - rough_);
        smooth_ += high_ * (rough_ - smooth_);
        slow_ += low_ * (smooth_ - slow_);
        return smooth_ - slow_;
    }

private:
    // Part of the distance to its input that a filter covers per sample. It stays below 1 even for
    // high frequencies, so the filter cannot overshoot.
    static float share(float frequency) { return 1 - std::exp(-turn * frequency / rate); }

    std::minstd_rand noise_;
    float low_, high_, rough_ = 0, smooth_ = 0, slow_ = 0;
};

/// Returns the strength of the wind from 0 to 1: gusts without a regular rhythm.
float gust(float seconds)
{
    const float sum = std::sin(turn * seconds / 7.3f) + std::sin(turn * seconds / 4.1f + 1) +
                      0.6f * std::sin(turn * seconds / 1.9f + 2);
    // The sum lies within ±2.6, so dividing by 5.2 gives ±0.5.
    return std::clamp(0.5f + sum / 5.2f, 0.0f, 1.0f);
}

/// Adds a sine tone that decays by `decay` per second. `rise`: relative change of the pitch per second.
void blip(Samples& to, size_t at, float frequency, float volume, float decay, float rise = 0)
{
    float phase = 0;
    for (size_t i = 0; at + i < to.size(); ++i) {
        const float seconds = secondsOf(i), loud = std::exp(-decay * seconds);
        // With a decay of 45, this ends the tone after about 0.15 seconds. A start past the end of
        // the buffer adds nothing, which callers rely on.
        if (loud < 0.001f) return;
        // Summing up the phase lets the pitch change without jumps.
        phase += turn * frequency * (1 + rise * seconds) / rate;
        // The short fade-in avoids a click.
        to[at + i] += volume * loud * (1 - std::exp(-2000 * seconds)) * std::sin(phase);
    }
}

/// Adds a knock: a very short burst of noise around a pitch.
void knock(Samples& to, size_t at, float frequency, float volume)
{
    Wind wind;
    for (size_t i = 0; at + i < to.size(); ++i) {
        const float seconds = secondsOf(i);
        to[at + i] += volume * std::exp(-90 * seconds) * (1 - std::exp(-600 * seconds)) * wind.next(frequency, 0.5f);
    }
}
} // namespace

void river(Samples& to, size_t at, float frequency)
{
    Hiss rush(2, frequency / 2, frequency * 2), foam(3, frequency * 3, frequency * 14);
    for (size_t i = at; i < to.size(); ++i) to[i] += 0.8f * rush.next() + 0.1f * foam.next();
    std::minstd_rand random(11);
    constexpr float perSecond = 70;
    // The average step is 1 / perSecond, as `chance` averages one half.
    for (float seconds = 0; seconds < secondsOf(to.size() - at); seconds += 2 * chance(random) / perSecond) {
        const float size = chance(random); // larger bubbles are lower and louder
        blip(to, at + static_cast<size_t>(seconds * rate), frequency * (1.5f + 5 * (1 - size)),
             0.04f + 0.2f * size * size, 60 + 120 * (1 - size), 4);
    }
}

void breeze(Samples& to, size_t at, float frequency)
{
    Wind air(4);
    Hiss leaves(5, frequency * 7, frequency * 20);
    for (size_t i = at; i < to.size(); ++i) {
        const float strength = gust(secondsOf(i - at));
        // A gust makes the wind louder and higher: the pitch rises by up to 60 %. Squaring the
        // strength saves the rustling for strong gusts.
        to[i] += (0.35f + 0.65f * strength) * air.next(frequency * (1 + 0.6f * strength), 0.4f) +
                 0.3f * (0.2f + strength * strength) * leaves.next();
    }
}

void draught(Samples& to, size_t at, float frequency)
{
    Wind hollow(7);
    Hiss air(6, frequency / 2, frequency * 2);
    for (size_t i = at; i < to.size(); ++i)
        to[i] += air.next() + (0.1f + 0.3f * gust(secondsOf(i - at) * 0.6f)) * hollow.next(frequency * 2.5f, 0.9f);
}

void crickets(Samples& to, size_t at, float frequency)
{
    std::minstd_rand random(17);
    for (int cricket = 0; cricket < 5; ++cricket) {
        const float pitch = frequency * (1 + 0.16f * chance(random)), pause = 0.5f + 0.8f * chance(random);
        const float volume = 0.3f + 0.7f * chance(random);
        for (float seconds = chance(random); seconds < secondsOf(to.size() - at);
             seconds += pause + 0.2f * chance(random))
            for (int chirp = 0; chirp < 3; ++chirp) {
                const size_t start = at + static_cast<size_t>((seconds + 0.045f * static_cast<float>(chirp)) * rate);
                // Chirps start 0.045 seconds apart, which leaves 0.015 of silence. The half sine
                // below fades each one in and out.
                constexpr float length = 0.03f;
                for (size_t i = 0; start + i < to.size() && secondsOf(i) < length; ++i)
                    to[start + i] += volume * std::sin(turn * pitch * secondsOf(i)) *
                                     std::sin(std::numbers::pi_v<float> * secondsOf(i) / length);
            }
    }
}

void drips(Samples& to, size_t at, float frequency)
{
    std::minstd_rand random(23);
    for (float seconds = 0.4f; seconds < secondsOf(to.size() - at); seconds += 0.7f + 2.4f * chance(random)) {
        const float pitch = frequency * (1 + 0.8f * chance(random)), volume = 0.35f + 0.65f * chance(random);
        float echo = 1;
        for (const float delay : {0.0f, 0.083f, 0.142f, 0.231f, 0.347f, 0.502f, 0.71f}) {
            blip(to, at + static_cast<size_t>((seconds + delay) * rate), pitch, volume * echo, 45, 5);
            // The echoes drop sharply to 0.34 at first, then by 0.62 each: 0.21, 0.13 and so on.
            echo = std::min(echo * 0.62f, 0.34f);
        }
    }
}

void anvil(Samples& to, size_t at, float frequency)
{
    std::minstd_rand random(29);
    // The inner loop advances `seconds` too, so the pause follows the last blow of a series.
    for (float seconds = 0.3f; seconds < secondsOf(to.size() - at); seconds += 2.5f + 2.5f * chance(random))
        for (int blows = 3 + static_cast<int>(3 * chance(random)); blows > 0; --blows, seconds += 0.62f) {
            const size_t start = at + static_cast<size_t>((seconds + 0.04f * chance(random)) * rate);
            const float volume = 0.7f + 0.3f * chance(random);
            // Higher partials are quieter and fade faster, with a decay of 8 for the first and
            // about 20 for the last.
            for (const float partial : {1.0f, 2.0f, 3.0f, 5.04f})
                blip(to, start, frequency * partial, volume * 0.4f / partial, 5 + 3 * partial);
            knock(to, start, frequency * 2, volume);
        }
}
