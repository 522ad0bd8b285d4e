/*
 * Synthesizes single notes as mono samples, with one function per instrument that callers look up
 * by name through instrument(). Plucked instruments read a String sample by sample, flute, fiddle
 * and reeds sum harmonics in sound(), bell, gong and block sum fading partials in strike(), and
 * the drum is a falling tone with a burst of noise. The generators start from fixed seeds and no
 * state outlives a call, so equal notes give equal samples. The result often outlasts the note
 * because of its release or ringing, so callers must mix overlapping notes.
 */
#include "music/Instruments.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>
#include <string>

namespace
{
constexpr float circle = 2 * std::numbers::pi_v<float>;

size_t samplesIn(float seconds) { return static_cast<size_t>(seconds * rate); }

/// Envelope of a wind or bowed instrument: attack, sustain, and release after the end of the note.
float breath(float at, float seconds, float rises, float falls)
{
    // `down` stays 1 until the note ends and reaches 0 after `falls` more seconds. With a release
    // of 0.12 s, it is 0.5 after 0.06 s, and its square gives a quarter of the volume.
    const float up = std::min(at / rises, 1.0f), down = std::clamp((seconds + falls - at) / falls, 0.0f, 1.0f);
    return std::sin(up * circle / 4) * down * down;
}

/// Vibrato: returns the frequency factor. Starts a quarter of a second into the note.
float sway(float at, float cents, float perSecond)
{
    // No vibrato before 0.25 s and full depth from 0.75 s on, so short notes stay straight. The
    // division by 1200 turns cents into octaves.
    const float depth = std::clamp((at - 0.25f) / 0.5f, 0.0f, 1.0f) * cents;
    return std::exp2(depth * std::sin(circle * perSecond * at) / 1200);
}

/// Portamento: returns the frequency factor for the slide from the previous note.
float slide(const Note& note, float at, float seconds)
{
    // The second test also covers `seconds` 0, as for the reeds, before the division below.
    if (note.slidesFrom == 0 || at >= seconds) return 1;
    // Falls smoothly from 1 to 0. As an exponent, it starts at the previous pitch and moves evenly
    // in musical intervals: from 440 to 494 Hz, the factor goes from 0.89 to 1.
    const float left = 0.5f + 0.5f * std::cos(circle / 2 * at / seconds);
    return std::pow(note.slidesFrom / note.frequency, left);
}

// ---- Plucked instruments

Samples pluck(const Note& note, const String::Kind& kind, float bends = 0)
{
    // Strings ring on for up to 2.5 s after the note, but no longer than their decay: with `rings`
    // 5, a note of 1 s gets 3.5 s, and one of 3 s gets 5 s.
    Samples samples(samplesIn(std::min(kind.rings, note.seconds + 2.5f)));
    String string(kind, note.frequency, note.strength);
    const float length = static_cast<float>(samples.size()) / rate;
    for (size_t i = 0; i < samples.size(); ++i) {
        const float at = static_cast<float>(i) / rate;
        // The last quarter fades to zero, so that a string cut off while still ringing does not
        // click.
        samples[i] = string.next(sway(at, bends, 5)) * std::min(1.0f, 4 * (1 - at / length));
    }
    return samples;
}

Samples zither(const Note& note)
{
    // Long notes are bent (vibrato of the left hand).
    return pluck(note, {0.14f, 0.85f, 5, 2.2f, 0.1f}, note.seconds > 0.7f ? 7.0f : 0.0f);
}
Samples lute(const Note& note)
{
    Samples samples = pluck(note, {0.09f, 0.9f, 2.6f, 0.9f, 0.2f});
    for (float& sample : samples) sample *= 1.8f; // compensates for the short decay
    return samples;
}
Samples bassLute(const Note& note) { return pluck(note, {0.22f, 0.35f, 3.5f, 0.7f, 0.05f}); }

/// A lute with a tremolo for the length of the note.
Samples rolledLute(const Note& note)
{
    constexpr float pause = 0.085f;
    Samples samples(samplesIn(note.seconds + 1.8f));
    // Only whole strokes count: 0.5 s gives 5 of them. Very short notes still get one.
    const int count = std::max(1, static_cast<int>(note.seconds / pause));
    for (int stroke = 0; stroke < count; ++stroke) {
        const float along = static_cast<float>(stroke) / static_cast<float>(count);
        // The first stroke is the accent. The others swell from 0.45 to 0.75 in the middle of the
        // note and fade again.
        const float strength = note.strength * (stroke == 0 ? 0.9f : 0.45f + 0.3f * std::sin(circle / 2 * along));
        const Samples one = lute({note.frequency, pause, strength});
        const size_t from = samplesIn(pause * static_cast<float>(stroke));
        // A stroke rings longer than the 1.8 s reserved after the note, so the second condition
        // keeps the writes inside the buffer.
        for (size_t i = 0; i < one.size() && from + i < samples.size(); ++i) samples[from + i] += 0.8f * one[i];
    }
    return samples;
}

// ---- Wind and bowed instruments: harmonics with individual strengths (additive synthesis)

struct Tones
{
    // The first entry is the fundamental, the next one twice its frequency, and so on.
    std::vector<float> strengths;
    float rises, falls;                 // seconds of attack and release
    float sways, swaysPerSecond = 5.2f; // vibrato: depth in cents, and rate
    float air = 0;                      // share of breath noise
    float slides = 0.06f;               // seconds of portamento between notes
};

Samples sound(const Note& note, const Tones& tones)
{
    Samples samples(samplesIn(note.seconds + tones.falls));
    Wind wind;
    // Phase in cycles. It is summed up rather than calculated from the time, so that vibrato and
    // slides change the pitch without jumps in the wave.
    float turn = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        const float at = static_cast<float>(i) / rate;
        const float frequency =
            note.frequency * sway(at, tones.sways, tones.swaysPerSecond) * slide(note, at, tones.slides);
        turn += frequency / rate;
        // Keeps the phase between 0 and 1, where a float stays precise during long notes.
        turn -= std::floor(turn);
        // Calculates sin(n x) from the two previous harmonics.
        const float first = std::sin(circle * turn), twice = 2 * std::cos(circle * turn);
        float before = 0, tone = first, sum = 0;
        for (const float strength : tones.strengths) {
            sum += strength * tone;
            // Uses sin((n+1)x) = 2 cos(x) sin(nx) - sin((n-1)x). The new value is calculated
            // before the exchange, so `before` receives the old tone: after the first pass,
            // `before` is sin(x) and `tone` is sin(2x).
            before = std::exchange(tone, twice * tone - before);
        }
        // The noise lies an octave above the note and starts three times as strong, like the first
        // puff of a breath.
        if (tones.air > 0) sum += tones.air * (1 + 2 * std::exp(-18 * at)) * wind.next(2 * frequency, 0.5f);
        samples[i] = sum * note.strength * breath(at, note.seconds, tones.rises, tones.falls);
    }
    return samples;
}

/// A bamboo flute: a tone with few harmonics, and breath noise.
Samples flute(const Note& note)
{
    const float bright = note.strength;
    return sound(note, {.strengths = {0.42f, 0.2f * bright, 0.11f * bright, 0.03f, 0.02f * bright},
                        .rises = 0.07f,
                        .falls = 0.12f,
                        .sways = 9,
                        .air = 0.03f});
}

/// A two-stringed fiddle with a nasal resonance.
Samples fiddle(const Note& note)
{
    std::vector<float> strengths;
    // Harmonics stop below 8820 Hz, under half the sample rate, because higher ones would fold
    // back as wrong pitches. A note of 440 Hz gets 20 of them.
    for (float n = 1; n * note.frequency < 0.4f * rate && n <= 24; ++n) {
        const float frequency = n * note.frequency;
        // A bell curve around the resonance `at`: 1 at its centre and 0.37 at a distance of `wide`
        // Hz.
        auto hollow = [&](float at, float wide) { return std::exp(-std::pow((frequency - at) / wide, 2.0f)); };
        const float body = 0.35f + 0.8f * hollow(650, 350) + 0.6f * hollow(1500, 500) + 0.25f * hollow(3000, 700);
        // A stronger note loses less in the high harmonics: the exponent rises from -1.35 to -1.
        strengths.push_back(0.3f * body * std::pow(n, -1.35f + 0.35f * note.strength));
    }
    return sound(note,
                 {.strengths = strengths, .rises = 0.11f, .falls = 0.14f, .sways = 13, .air = 0.006f, .slides = 0.09f});
}

/// A mouth organ: notes with a slow attack, without vibrato.
Samples reeds(const Note& note)
{
    return sound(note, {.strengths = {0.3f, 0.16f, 0.13f, 0.06f, 0.05f, 0.02f, 0.02f},
                        .rises = 0.35f,
                        .falls = 0.5f,
                        .sways = 0,
                        .air = 0,
                        .slides = 0});
}

// ---- Percussion

Samples strike(const Note& note, std::initializer_list<std::pair<float, float>> partials, float rings)
{
    Samples samples(samplesIn(rings));
    for (const auto& [partial, strength] : partials) {
        const float frequency = note.frequency * partial;
        // Skips partials too close to half the sample rate. The bell loses its partial 5.4 above
        // about 1837 Hz.
        if (frequency > 0.45f * rate) continue;
        // exp(-6.9) is about 0.001, so the partial 1 drops by 60 dB within `rings`. Higher ones
        // fade faster, by the root of their ratio.
        const float falls = 6.9f / rings * std::sqrt(partial);
        for (size_t i = 0; i < samples.size(); ++i) {
            const float at = static_cast<float>(i) / rate;
            samples[i] += strength * note.strength * std::exp(-falls * at) * std::sin(circle * frequency * at);
        }
    }
    return samples;
}

Samples bell(const Note& note)
{
    return strike(note, {{1, 0.4f}, {2.0f, 0.16f}, {2.76f, 0.08f}, {5.4f, 0.05f * note.strength}}, 4);
}
Samples gong(const Note& note)
{
    return strike(note, {{1, 0.4f}, {1.52f, 0.2f}, {2.41f, 0.16f}, {3.17f, 0.1f}, {4.3f, 0.07f}, {5.9f, 0.05f}}, 6);
}
Samples block(const Note& note)
{
    // The length can be 0 because strike() uses only `rings`.
    return strike({note.frequency * 4, 0, note.strength}, {{1, 0.5f}, {1.83f, 0.25f}}, 0.12f);
}

Samples drum(const Note& note)
{
    Samples samples(samplesIn(0.9f));
    Wind wind;
    float turn = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        const float at = static_cast<float>(i) / rate;
        // The pitch starts at 1.9 times the note and drops within a few hundredths of a second,
        // like a skin that relaxes after the blow.
        turn += note.frequency * (1 + 0.9f * std::exp(-70 * at)) / rate;
        samples[i] = note.strength * (0.8f * std::exp(-7 * at) * std::sin(circle * turn) +
                                      0.5f * note.strength * std::exp(-70 * at) * wind.next(note.frequency * 9, 0.9f));
    }
    return samples;
}
} // namespace

// ---- String

String::String(const Kind& kind, float frequency, float strength)
{
    // One period, rounded up to whole samples: 51 for 440 Hz, where the exact period is 50.1.
    // `pace_` corrects the difference.
    loop_.resize(std::max<size_t>(8, static_cast<size_t>(std::ceil(rate / frequency))));
    const auto length = static_cast<float>(loop_.size());
    // Initial displacement of a plucked string: a pulse whose width depends on the plucking position.
    const float pushed = std::max(1.0f, kind.place * length);
    std::minstd_rand grains(1);
    // Subtracting pushed / length centres the pulse on zero. With 51 samples and `place` 0.09, the
    // pulse is four ones and 0.59, a sum of 4.59, and each sample loses 0.09.
    for (size_t i = 0; i < loop_.size(); ++i)
        loop_[i] = std::clamp(pushed - static_cast<float>(i), 0.0f, 1.0f) - pushed / length +
                   kind.noise * strength * noise(grains);
    // A soft pluck has fewer high frequencies (low-pass filter).
    float last = loop_.back();
    const float soft = std::clamp(1 - kind.edge * (0.35f + 0.65f * strength), 0.02f, 0.95f);
    for (float& sample : loop_) last = sample = soft * last + (1 - soft) * sample;
    float loudest = 0;
    for (const float sample : loop_) loudest = std::max(loudest, std::abs(sample));
    for (float& sample : loop_) sample *= 0.6f * strength / loudest;

    const float round = 1 / frequency;
    // Factor for each pass through the loop, chosen so that the passes within `rings` seconds add
    // up to -60 dB.
    keeps_ = std::pow(0.001f, round / kind.rings);
    constexpr float high = 2500; // frequency to which `shines` refers
    // Share of the power at `high` that one pass should lose. Mixing neighbours with weight m
    // loses 2m(1 - m)(1 - cos w), with w the phase step per sample, and the next lines solve this
    // for m. The limit 0.249 keeps the root real.
    const float lost = 1 - std::pow(0.001f, 2 * round / kind.shines);
    const float most = std::min(0.249f, lost / (2 - 2 * std::cos(circle * high / rate)));
    mixes_ = 0.5f - std::sqrt(0.25f - most); // weight of the next sample
    // The filter shortens the loop a little; the playback rate compensates for it.
    const float turn = circle / length;
    const float shorter = std::atan2(mixes_ * std::sin(turn), 1 - mixes_ + mixes_ * std::cos(turn)) / turn;
    pace_ = (length - shorter) * frequency / rate;
}

float String::next(float bend)
{
    const auto whole = static_cast<size_t>(position_);
    const float between = position_ - static_cast<float>(whole);
    const float sample = loop_[whole] + between * (loop_[whole + 1 == loop_.size() ? 0 : whole + 1] - loop_[whole]);
    position_ += pace_ * bend;
    // The filter follows behind the reading position, so a sample is heard before it is changed
    // for the next round. `position_` may already be past the end here, hence the remainder; it
    // wraps only afterwards.
    while (at_ != static_cast<size_t>(position_) % loop_.size()) {
        const size_t following = at_ + 1 == loop_.size() ? 0 : at_ + 1;
        loop_[at_] = keeps_ * ((1 - mixes_) * loop_[at_] + mixes_ * loop_[following]);
        at_ = following;
    }
    if (position_ >= static_cast<float>(loop_.size())) position_ -= static_cast<float>(loop_.size());
    return sample;
}

// ---- Wind

float Wind::next(float frequency, float narrow)
{
    float sample = noise(noise_);
    for (auto& [low, band] : filters_) {
        // The cap holds the coefficient to about 1.37, because this kind of filter becomes
        // unstable when it grows too large.
        const float pace = 2 * std::sin(circle / 2 * std::min(frequency / rate, 0.24f));
        low += pace * band;
        band += pace * (sample - low - narrow * band);
        // The band grows by about 1 / `narrow` at its centre; the factor cancels this. The filters
        // keep their state between calls, so one sound needs one Wind throughout.
        sample = band * narrow;
    }
    return sample;
}

Instrument instrument(std::string_view name)
{
    // Names that scores can use. A new instrument needs an entry here.
    static constexpr std::pair<std::string_view, Instrument> all[] = {
        {"zither", zither},      {"lute", lute},   {"rolled-lute", rolledLute},
        {"bass-lute", bassLute}, {"flute", flute}, {"fiddle", fiddle},
        {"reeds", reeds},        {"bell", bell},   {"gong", gong},
        {"block", block},        {"drum", drum}};
    const auto found = std::ranges::find(all, name, &std::pair<std::string_view, Instrument>::first);
    if (found == std::end(all)) throw std::runtime_error("nobody plays " + std::string(name));
    return found->second;
}
