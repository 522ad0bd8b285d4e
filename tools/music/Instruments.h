#pragma once

// Synthesized instruments for the music. There are no recordings.

#include <cstdint>
#include <random>
#include <string_view>
#include <utility>
#include <vector>

constexpr int rate = 22'050; // sample rate in Hz
using Samples = std::vector<float>;

struct Note
{
    float frequency;
    float seconds;        // length in the score; strings ring longer
    float strength = 1;   // from 0 to 1; a stronger note is also brighter
    float slidesFrom = 0; // frequency of the previous note, for a legato slide; 0: none
};

/// Plucked string (Karplus-Strong synthesis): a wave in a loop that gradually loses its high frequencies. The loop is read at a
/// variable speed, with interpolation between samples. Otherwise, notes would be out of tune, because the loop has a whole
/// number of samples.
class String
{
public:
    struct Kind
    {
        float place;     // plucking position as a share of the length; sharper near the end
        float edge;      // hardness of the pluck, from 0 to 1
        float rings;     // decay in seconds
        float shines;    // decay of the high frequencies in seconds
        float noise = 0; // noise of the pluck
    };
    String(const Kind& kind, float frequency, float strength);
    /// Returns the next sample. `bend` multiplies the frequency.
    float next(float bend = 1);

private:
    std::vector<float> loop_;
    float keeps_, mixes_, pace_;
    float position_ = 0;
    size_t at_ = 0; // position of the low-pass filter in the loop
};

/// Noise around a variable pitch: two band-pass filters in series.
class Wind
{
public:
    explicit Wind(unsigned grain = 1) : noise_(grain) {}
    float next(float frequency, float narrow);

private:
    std::minstd_rand noise_;
    std::pair<float, float> filters_[2]{};
};

/// Returns white noise from -1 to 1. Unlike the distributions of the standard library, it is equal on all machines.
inline float noise(std::minstd_rand& from) { return static_cast<float>(from()) / 1'073'741'824.0f - 1; }

/// Synthesizes a note.
using Instrument = Samples (*)(const Note& note);
/// Returns an instrument by its name in scores. Throws for an unknown name.
Instrument instrument(std::string_view name);
