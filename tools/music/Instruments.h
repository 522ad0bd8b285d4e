#pragma once

// What the music is played on. Nothing is recorded: each is a small model of how it sounds.

#include <cstdint>
#include <random>
#include <string_view>
#include <utility>
#include <vector>

constexpr int rate = 22'050; // samples in a second
using Samples = std::vector<float>;

struct Note
{
    float frequency;
    float seconds;        // so long the score holds it; strings ring on
    float strength = 1;   // from 0 to 1: a stronger one is also brighter
    float slidesFrom = 0; // the frequency of the note before, where it is played in one breath with it
};

/// A plucked string: a wave that runs around a loop, and loses its edges. It is read at the pace of the note, between its
/// samples, since a loop of whole ones is never in tune.
class String
{
public:
    struct Kind
    {
        float place;     // where it is plucked, as a part of its length: near the end it sounds sharp
        float edge;      // how sharp the nail is, from 0 to 1
        float rings;     // seconds until it is silent
        float shines;    // seconds until its high tones are
        float noise = 0; // of the nail
    };
    String(const Kind& kind, float frequency, float strength);
    /// `bend` raises the pitch: 1 is none.
    float next(float bend = 1);

private:
    std::vector<float> loop_;
    float keeps_, mixes_, pace_;
    float position_ = 0;
    size_t at_ = 0; // what has been passed has lost its edges for the next round
};

/// Noise of around one pitch: two filters after each other, which follow the pitch.
class Wind
{
public:
    explicit Wind(unsigned grain = 1) : noise_(grain) {}
    float next(float frequency, float narrow);

private:
    std::minstd_rand noise_;
    std::pair<float, float> filters_[2]{};
};

/// From -1 to 1. The same on every machine, unlike the distributions of the library.
inline float noise(std::minstd_rand& from) { return static_cast<float>(from()) / 1'073'741'824.0f - 1; }

/// By the names that scores use; throws for another one.
using Instrument = Samples (*)(const Note& note);
Instrument instrument(std::string_view name);
