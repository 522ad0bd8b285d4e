// Makes the sounds in content/Sounds: make_sounds FOLDER SCORES
//
// SCORES is tools/music, with a text file for each piece of music; see music/Score.h for the format. All other sounds are
// synthesized from the table below.

#include "music/Ambience.h"
#include "music/Score.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <numbers>
#include <sndfile.h>
#include <sstream>
#include <string>
#include <string_view>
#include <vector>

namespace
{
/// Number of the sound variant that is being created, from 1. Noise and vowels differ between the variants.
unsigned take = 1;

void pluck(Samples& to, size_t at, float frequency)
{
    String string({.place = 0.2f, .edge = 0.8f, .rings = 3, .shines = 1}, frequency, 0.6f);
    for (size_t i = at; i < to.size(); ++i) to[i] += string.next();
}

/// Synthesizes a finger tap on wood.
void tap(Samples& to, size_t at, float frequency)
{
    for (size_t i = 0; at + i < to.size(); ++i)
        for (const float partial : {1.0f, 2.6f}) {
            const float seconds = static_cast<float>(i) / rate;
            to[at + i] += 0.5f / partial * std::exp(-70 * partial * seconds) *
                          std::sin(2 * std::numbers::pi_v<float> * frequency * partial * seconds);
        }
}

/// Synthesizes a struck singing bowl: inharmonic partials, of which the higher ones fade faster.
void ring(Samples& to, size_t at, float frequency)
{
    for (size_t i = 0; at + i < to.size(); ++i)
        for (const float partial : {1.0f, 2.76f, 5.4f}) {
            const float seconds = static_cast<float>(i) / rate;
            to[at + i] += 0.2f / partial * std::exp(-6 * partial * seconds) *
                          std::sin(2 * std::numbers::pi_v<float> * frequency * partial * seconds);
        }
}

/// Synthesizes a short voice sound: a sawtooth wave that passes through two formant filters.
void sing(Samples& to, size_t at, float frequency)
{
    constexpr float length = 0.3f;
    float hollow[2][2] = {};
    for (size_t i = 0; at + i < to.size() && static_cast<float>(i) < length * rate; ++i) {
        const float along = static_cast<float>(i) / (length * rate);
        const float pulse = std::fmod(static_cast<float>(i) * frequency * (1.1f - 0.2f * along) / rate, 1.0f) - 0.5f;
        const float open = 0.85f + 0.15f * static_cast<float>(take);
        const float vowel[] = {(400 + 400 * std::sin(3 * along)) * open, (1900 - 800 * along) / open};
        for (int n = 0; n < 2; ++n) {
            constexpr float damping = 0.97f;
            const float next = pulse * 0.05f +
                               2 * damping * std::cos(2 * std::numbers::pi_v<float> * vowel[n] / rate) * hollow[n][0] -
                               damping * damping * hollow[n][1];
            hollow[n][1] = hollow[n][0];
            hollow[n][0] = next;
            to[at + i] += next * std::sin(std::numbers::pi_v<float> * along);
        }
    }
}

/// Synthesizes a swing through the air.
void swing(Samples& to, size_t at, float frequency)
{
    Wind wind(take);
    constexpr float length = 0.26f;
    for (size_t i = 0; at + i < to.size() && static_cast<float>(i) < length * rate; ++i) {
        const float along = static_cast<float>(i) / (length * rate);
        const float near = std::exp(-std::pow((along - 0.42f) / 0.2f, 2.0f));
        to[at + i] += 0.9f * near * wind.next(frequency * (1.2f + 4 * near), 0.5f);
    }
}

/// Synthesizes an impact on a body or the ground: a drum with falling pitch, and a click at the start.
void thud(Samples& to, size_t at, float frequency)
{
    Wind wind(take);
    float turn = 0;
    for (size_t i = 0; at + i < to.size(); ++i) {
        const float seconds = static_cast<float>(i) / rate;
        turn += 2 * std::numbers::pi_v<float> * frequency * (0.25f + 0.6f * std::exp(-28 * seconds)) / rate;
        to[at + i] += 0.75f * std::exp(-13 * seconds) * std::sin(turn) +
                      0.6f * std::exp(-55 * seconds) * wind.next(frequency * 7, 0.9f);
    }
}

/// Synthesizes a large bronze bell that is struck with a wooden beam. Pairs of partials with almost equal frequencies produce
/// beats.
void toll(Samples& to, size_t at, float frequency)
{
    struct Partial
    {
        float tone, loud, fades;
    };
    for (size_t i = 0; at + i < to.size(); ++i) {
        const float seconds = static_cast<float>(i) / rate;
        for (const auto& [tone, loud, fades] : {Partial{0.5f, 0.5f, 0.55f},
                                                {1, 0.6f, 0.8f},
                                                {1.007f, 0.45f, 0.8f},
                                                {1.2f, 0.35f, 1.2f},
                                                {2, 0.4f, 1.8f},
                                                {2.012f, 0.25f, 1.8f},
                                                {2.66f, 0.2f, 3},
                                                {4.1f, 0.14f, 6}})
            to[at + i] += loud * std::exp(-fades * seconds) * (1 - std::exp(-300 * seconds)) *
                          std::sin(2 * std::numbers::pi_v<float> * frequency * tone * seconds);
    }
    Samples log(std::min<size_t>(to.size() - at, rate / 4));
    thud(log, 0, frequency * 1.2f);
    for (size_t i = 0; i < log.size(); ++i) to[at + i] += 0.5f * log[i];
}

/// Synthesizes a blade through cloth: a thud, a short hiss and a faint metallic ring.
void cut(Samples& to, size_t at, float frequency)
{
    Wind wind(take);
    thud(to, at, frequency);
    for (size_t i = 0; at + i < to.size(); ++i) {
        const float seconds = static_cast<float>(i) / rate;
        to[at + i] += 0.8f * std::exp(-24 * seconds) * wind.next(frequency * 14, 0.4f);
        for (const float partial : {9.1f, 13.7f, 17.3f})
            to[at + i] += 0.035f * std::exp(-16 * seconds) *
                          std::sin(2 * std::numbers::pi_v<float> * frequency * partial * seconds);
    }
}

/// Synthesizes an animal's growl, modulated about thirty times per second.
void growl(Samples& to, size_t at, float frequency)
{
    Wind wind(take);
    const float length = static_cast<float>(to.size() - at) / rate;
    for (size_t i = 0; at + i < to.size(); ++i) {
        const float seconds = static_cast<float>(i) / rate, along = seconds / length;
        const float loud = std::pow(std::sin(std::numbers::pi_v<float> * std::sqrt(along)), 0.8f);
        const float flutter = std::fmod(seconds * 31, 1.0f), pulse = std::fmod(seconds * frequency / 2, 1.0f) - 0.5f;
        to[at + i] +=
            loud * std::exp(-2.5f * flutter) * (0.5f * pulse + 1.1f * wind.next(frequency * (2.2f - along), 0.6f));
    }
}

/// Synthesizes a step on earth: the heel, then the sole.
void footstep(Samples& to, size_t at, float frequency)
{
    Wind heel(take), sole(take + 10);
    constexpr float rolls = 0.05f; // seconds between heel and sole
    for (size_t i = 0; at + i < to.size(); ++i) {
        const float seconds = static_cast<float>(i) / rate, later = std::max(0.0f, seconds - rolls);
        to[at + i] += std::exp(-65 * seconds) * heel.next(frequency, 0.6f) +
                      0.5f * (1 - std::exp(-300 * later)) * std::exp(-50 * later) * sole.next(frequency * 6, 0.4f);
    }
}

/// Synthesizes two feet of an animal on earth, one shortly after the other.
void gallop(Samples& to, size_t at, float frequency)
{
    thud(to, at, frequency);
    thud(to, at + rate / 15, frequency * 1.2f);
}

struct Sound
{
    std::string_view file;
    void (*play)(Samples& to, size_t at, float frequency);
    float secondsPerNote;
    /// Notes of a pentatonic scale, from "1" for the lowest to "9", then "a" for the highest. No new note starts at a "-".
    std::string_view notes;
    float peak = 0.4f; // peak amplitude, from 0 to 1
    float pitch = 1;
    unsigned takes = 1;
    bool loops = false; // without a gap or click at the end
};

// Melodies of chimes avoid the notes 1, 3, 6 and 8, because the key of the music has notes a semitone beside them.
const Sound sounds[] = {
    {"UI/UI/UI_ButtonClick.wav", tap, 0.08f, "a", 0.3f},
    {"UI/UI/s_direct_item_combine_01.wav", ring, 0.12f, "2457--"},
    {"UI/UI/s_direct_item_enchant_01.wav", ring, 0.1f, "5757--"},
    {"UI/UI/s_direct_item_enchant_02.wav", ring, 0.1f, "7a7a--"},
    {"UI/UI/s_direct_item_fail_01.wav", ring, 0.2f, "542-"},
    {"UI/UI/s_direct_item_leveup_01.wav", ring, 0.1f, "2457a--"},
    {"UI/UI/s_direct_item_success_01.wav", ring, 0.12f, "57a--"},
    {"UI/UI/s_ui_sliding_01.wav", pluck, 0.06f, "2457", 0.45f},
    {"UI/UI/s_ui_itemappear_01.wav", ring, 0.1f, "7a-"},
    {"UI/UI/s_monsterInfoConfirm_01.wav", ring, 0.15f, "57-"},
    {"UI/UI/s_ui_dragon_01.wav", growl, 1.4f, "2", 0.5f},
    {"UI/UI/s_ui_dragon_02.wav", thud, 0.25f, "1-2--", 0.65f},
    {"UI/UI/s_ui_dragon_03.wav", ring, 0.07f, "24579a---"},
    {"UI/Quest/1.wav", pluck, 0.15f, "457--", 0.45f},
    {"UI/Quest/2.wav", pluck, 0.15f, "7a7a--", 0.45f},
    // Three greetings each for men, women and old men.
    {"Voice/greeting.wav", sing, 0.3f, "32", 0.45f, 0.5f},
    {"Voice/welcome.wav", sing, 0.3f, "21", 0.45f, 0.5f},
    {"Voice/morning.wav", sing, 0.2f, "123", 0.45f, 0.5f},
    {"Voice/greeting_F.wav", sing, 0.26f, "86", 0.45f, 0.5f},
    {"Voice/welcome_F.wav", sing, 0.26f, "78", 0.45f, 0.5f},
    {"Voice/morning_F.wav", sing, 0.18f, "687", 0.45f, 0.5f},
    {"Voice/greeting_old.wav", sing, 0.34f, "21", 0.45f, 0.4f},
    {"Voice/welcome_old.wav", sing, 0.34f, "13", 0.45f, 0.4f},
    {"Voice/morning_old.wav", sing, 0.26f, "121", 0.45f, 0.4f},
    // Combat sounds.
    {"Effects/levelup_01.wav", ring, 0.11f, "2457a-7a----", 0.43f},
    {"Effects/swing_1.wav", swing, 0.26f, "6", 0.7f},
    {"Effects/swing_2.wav", swing, 0.26f, "4", 0.62f},
    {"Effects/swing_heavy.wav", swing, 0.13f, "31-", 0.65f},
    {"Effects/thrust.wav", swing, 0.26f, "a", 0.7f},
    {"Effects/cut.wav", cut, 0.26f, "1", 0.58f, 1, 3},
    {"Effects/punch.wav", thud, 0.22f, "1", 0.48f, 1, 3},
    {"Effects/slam.wav", thud, 0.06f, "1-2---", 0.7f},
    {"Effects/fall.wav", thud, 0.11f, "1-1-", 0.44f},
    {"Effects/bow.wav", pluck, 0.3f, "1", 0.55f},
    {"Effects/bell_1.wav", ring, 0.7f, "9"},
    {"Effects/bell_2.wav", ring, 0.9f, "2", 0.42f},
    {"Effects/tower_bell.wav", toll, 4.5f, "2", 0.8f, 0.5f},
    {"Effects/growl.wav", growl, 0.4f, "1", 0.65f, 1, 3},
    {"Effects/roar.wav", growl, 1.1f, "2", 0.75f},
    {"Effects/squeal.wav", sing, 0.3f, "a", 0.3f, 1, 3},
    {"Effects/shout_M.wav", sing, 0.3f, "2", 0.36f, 0.5f, 3},
    {"Effects/shout_F.wav", sing, 0.3f, "7", 0.33f, 0.5f, 3},
    {"Effects/hurt_M.wav", sing, 0.16f, "1", 0.33f, 0.5f, 3},
    {"Effects/hurt_F.wav", sing, 0.16f, "6", 0.33f, 0.5f, 3},
    {"Effects/step.wav", footstep, 0.16f, "1", 0.24f, 1, 4},
    {"Effects/gallop.wav", gallop, 0.2f, "1", 0.2f, 2, 4},
    // Places.
    {"Ambience/river.ogg", river, 14, "1", 0.5f, 1.6f, 1, true},
    {"Ambience/wind.ogg", breeze, 24, "1", 0.45f, 1.4f, 1, true},
    {"Ambience/cave.ogg", draught, 18, "1", 0.4f, 0.7f, 1, true},
    {"Ambience/crickets.ogg", crickets, 12, "1", 0.3f, 18, 1, true},
    {"Ambience/drips.ogg", drips, 22, "1", 0.4f, 4, 1, true},
    {"Ambience/anvil.ogg", anvil, 24, "4", 0.4f, 4, 1, true},
    // Voices in character selection, for each class, male and female.
    {"Voice/enter_K_M.wav", sing, 0.22f, "12", 0.45f, 0.5f},
    {"Voice/enter_K_F.wav", sing, 0.22f, "67", 0.45f, 0.5f},
    {"Voice/enter_S_M.wav", sing, 0.3f, "1", 0.45f, 0.5f},
    {"Voice/enter_S_F.wav", sing, 0.3f, "6", 0.45f, 0.5f},
    {"Voice/enter_B_M.wav", sing, 0.26f, "21", 0.45f, 0.5f},
    {"Voice/enter_B_F.wav", sing, 0.26f, "76", 0.45f, 0.5f},
    {"Voice/enter_A_M.wav", sing, 0.2f, "3-1", 0.45f, 0.5f},
    {"Voice/enter_A_F.wav", sing, 0.2f, "8-6", 0.45f, 0.5f},
    {"Voice/enter_E_M.wav", sing, 0.3f, "35", 0.45f, 0.5f},
    {"Voice/enter_E_F.wav", sing, 0.3f, "8a", 0.45f, 0.5f},
    {"Voice/enter_D_M.wav", sing, 0.16f, "2", 0.45f, 0.5f},
    {"Voice/enter_D_F.wav", sing, 0.16f, "7", 0.45f, 0.5f},
};

// ---- Files

/// Replaces the random serial number of an Ogg stream by a constant one, so that the output is deterministic.
void nameStream(const std::filesystem::path& file)
{
    std::stringstream read;
    read << std::ifstream(file, std::ios::binary).rdbuf();
    std::string bytes = read.str();
    for (size_t page = bytes.find("OggS"); page != bytes.npos;) {
        constexpr size_t number = 14, check = 22, pieces = 26, header = 27;
        size_t end = page + header + static_cast<uint8_t>(bytes.at(page + pieces));
        for (size_t piece = page + header, last = end; piece < last; ++piece)
            end += static_cast<uint8_t>(bytes.at(piece));
        bytes.replace(page + number, 4, "tune");
        bytes.replace(page + check, 4, 4, '\0');
        uint32_t sum = 0;
        for (size_t i = page; i < end; ++i) {
            sum ^= static_cast<uint32_t>(static_cast<uint8_t>(bytes.at(i))) << 24;
            for (int bit = 0; bit < 8; ++bit) sum = sum << 1 ^ (sum >> 31 ? 0x04C11DB7 : 0);
        }
        for (size_t i = 0; i < 4; ++i) bytes[page + check + i] = static_cast<char>(sum >> 8 * i);
        page = end < bytes.size() ? end : bytes.npos;
    }
    std::ofstream(file, std::ios::binary) << bytes;
}

void write(const std::filesystem::path& file, const Samples& samples, int channels)
{
    constexpr float most = 0.95f; // headroom, because lossy compression raises peaks a little
    if (std::ranges::any_of(samples, [](float sample) { return std::abs(sample) > most; }))
        throw std::runtime_error(file.string() + " is too loud: it would be cut off");

    create_directories(file.parent_path());
    SF_INFO info{};
    info.samplerate = rate;
    info.channels = channels;
    const bool isOgg = file.extension() == ".ogg";
    info.format = isOgg ? SF_FORMAT_OGG | SF_FORMAT_VORBIS : SF_FORMAT_WAV | SF_FORMAT_IMA_ADPCM;
    SNDFILE* const output = sf_open(file.c_str(), SFM_WRITE, &info);
    if (!output) throw std::runtime_error(file.string() + ": " + sf_strerror(nullptr));
    double quality = 0; // low quality, for small files
    sf_command(output, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    // In blocks: the encoder would overflow the stack if it got everything at once.
    const auto count = static_cast<sf_count_t>(samples.size());
    for (sf_count_t at = 0; at < count;) {
        const sf_count_t written = sf_write_float(output, &samples[size_t(at)], std::min<sf_count_t>(8192, count - at));
        if (written <= 0) throw std::runtime_error(file.string() + ": " + sf_strerror(output));
        at += written;
    }
    sf_close(output);
    if (isOgg) nameStream(file);
}

/// Writes music: .ogg files in stereo, .wav files in mono to save space.
void writeMusic(const std::filesystem::path& file, const Samples& sides)
{
    if (file.extension() == ".ogg") return write(file, sides, 2);
    Samples both(sides.size() / 2);
    for (size_t i = 0; i < both.size(); ++i) both[i] = (sides[2 * i] + sides[2 * i + 1]) / 2;
    write(file, both, 1);
}

void makeTake(const std::filesystem::path& file, const Sound& sound)
{
    const float key = 440 * std::exp2((halfTones(commonKey) - 21) / 12); // in octave 3
    const auto noteLength = static_cast<size_t>(sound.secondsPerNote * rate);
    constexpr size_t overlap = rate; // of the end and the beginning of a loop
    Samples samples(noteLength * sound.notes.size() + (sound.loops ? overlap : 0));
    for (size_t i = 0; i < sound.notes.size(); ++i) {
        constexpr std::string_view steps = "123456789a";
        constexpr int scale[] = {0, 2, 4, 7, 9, 12, 14, 16, 19, 21};
        const size_t step = steps.find(sound.notes[i]);
        if (step != steps.npos)
            sound.play(samples, i * noteLength, sound.pitch * key * std::exp2(static_cast<float>(scale[step]) / 12));
    }
    if (sound.loops) { // crossfade
        for (size_t i = 0; i < overlap; ++i) {
            const float share = static_cast<float>(i) / overlap;
            samples[i] = std::sqrt(share) * samples[i] + std::sqrt(1 - share) * samples[samples.size() - overlap + i];
        }
        samples.resize(samples.size() - overlap);
    } else {
        constexpr size_t fade = rate / 30; // fade-out, to avoid a click at the end
        for (size_t i = 1; i <= std::min(fade, samples.size()); ++i)
            samples[samples.size() - i] *= std::pow(static_cast<float>(i) / fade, 2.0f);
    }
    float loudest = 0;
    for (const float sample : samples) loudest = std::max(loudest, std::abs(sample));
    for (float& sample : samples) sample *= sound.peak / loudest;
    write(file, samples, 1);
}

/// Writes all takes (variants) of `sound`. The first one is written to `file`, each further one to a folder beside it, such as
/// Take2.
void make(const std::filesystem::path& file, const Sound& sound)
{
    for (take = 1; take <= sound.takes; ++take)
        makeTake(take == 1 ? file : file.parent_path() / ("Take" + std::to_string(take)) / file.filename(), sound);
    take = 1;
}
} // namespace

int main(int count, char** arguments)
{
    if (count != 3) {
        std::cerr << "make_sounds FOLDER SCORES\n";
        return 2;
    }
    const std::filesystem::path folder = arguments[1];
    try {
        for (const auto& entry : std::filesystem::directory_iterator(arguments[2]))
            if (const auto& score = entry.path(); score.extension() == ".txt") // Login.ogg.txt makes Login.ogg
                writeMusic(folder / "Musics" / score.stem(), playScore(score));
        for (const Sound& sound : sounds) make(folder / sound.file, sound);
        for (int i = 1; i <= 18; ++i) // one for each kind of item
            if (i != 4)
                make(folder / ("UI/Item/" + std::to_string(i) + ".wav"),
                     {"", i % 2 ? ring : pluck, 0.12f, std::string_view("123456789a").substr(size_t(i) / 2, 1)});
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
