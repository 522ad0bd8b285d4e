// Makes the sounds in content/Sounds from short scores: make_sounds FOLDER
//
// They are there so that everything can be heard, until somebody records better ones.

#include <array>
#include <cmath>
#include <cstdint>
#include <filesystem>
#include <iostream>
#include <numbers>
#include <random>
#include <sndfile.h>
#include <string>
#include <string_view>
#include <vector>

namespace
{
constexpr int rate = 22'050;
using Samples = std::vector<float>;

/// A string that is plucked: noise that runs around a loop as long as the note's wave, and loses its edges.
void pluck(Samples& to, size_t at, float frequency)
{
    std::minstd_rand noise(1);
    std::vector<float> loop(static_cast<size_t>(rate / frequency));
    for (float& sample : loop) sample = std::uniform_real_distribution<float>(-0.3f, 0.3f)(noise);
    for (size_t i = 0; at + i < to.size(); ++i) {
        float& sample = loop[i % loop.size()];
        to[at + i] += sample;
        sample = 0.498f * (sample + loop[(i + 1) % loop.size()]);
    }
}

/// A bowl that is struck: tones that do not quite agree, the high ones short.
void ring(Samples& to, size_t at, float frequency)
{
    for (size_t i = 0; at + i < to.size(); ++i)
        for (const float partial : {1.0f, 2.76f, 5.4f}) {
            const float seconds = static_cast<float>(i) / rate;
            to[at + i] += 0.2f / partial * std::exp(-6 * partial * seconds) *
                          std::sin(2 * std::numbers::pi_v<float> * frequency * partial * seconds);
        }
}

/// A throat: pulses that two hollows make into a vowel, which opens and closes.
void sing(Samples& to, size_t at, float frequency)
{
    constexpr float length = 0.3f;
    float hollow[2][2] = {};
    for (size_t i = 0; at + i < to.size() && static_cast<float>(i) < length * rate; ++i) {
        const float along = static_cast<float>(i) / (length * rate);
        const float pulse = std::fmod(static_cast<float>(i) * frequency * (1.1f - 0.2f * along) / rate, 1.0f) - 0.5f;
        const float vowel[] = {400 + 400 * std::sin(3 * along), 1900 - 800 * along};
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

/// Noise of around one pitch: two filters after each other, which follow the pitch.
class Wind
{
public:
    float next(float frequency, float narrow)
    {
        float sample = std::uniform_real_distribution<float>(-1, 1)(noise_);
        for (auto& [low, band] : filters_) {
            const float pace = 2 * std::sin(std::numbers::pi_v<float> * std::min(frequency / rate, 0.24f));
            low += pace * band;
            band += pace * (sample - low - narrow * band);
            sample = band * narrow;
        }
        return sample;
    }

private:
    std::minstd_rand noise_{3};
    std::array<std::pair<float, float>, 2> filters_{};
};

/// Something sweeps through the air, and past the ear.
void swing(Samples& to, size_t at, float frequency)
{
    Wind wind;
    constexpr float length = 0.26f;
    for (size_t i = 0; at + i < to.size() && static_cast<float>(i) < length * rate; ++i) {
        const float along = static_cast<float>(i) / (length * rate);
        const float near = std::exp(-std::pow((along - 0.42f) / 0.2f, 2.0f));
        to[at + i] += 0.9f * near * wind.next(frequency * (1.2f + 4 * near), 0.5f);
    }
}

/// A body or the ground is hit: a skin that loosens, and the crack of the first moment.
void thud(Samples& to, size_t at, float frequency)
{
    Wind wind;
    float turn = 0;
    for (size_t i = 0; at + i < to.size(); ++i) {
        const float seconds = static_cast<float>(i) / rate;
        turn += 2 * std::numbers::pi_v<float> * frequency * (0.25f + 0.6f * std::exp(-28 * seconds)) / rate;
        to[at + i] += 0.75f * std::exp(-13 * seconds) * std::sin(turn) +
                      0.6f * std::exp(-55 * seconds) * wind.next(frequency * 7, 0.9f);
    }
}

/// Steel that goes through cloth: a short hiss, and the blade rings a little.
void cut(Samples& to, size_t at, float frequency)
{
    Wind wind;
    thud(to, at, frequency);
    for (size_t i = 0; at + i < to.size(); ++i) {
        const float seconds = static_cast<float>(i) / rate;
        to[at + i] += 0.8f * std::exp(-24 * seconds) * wind.next(frequency * 14, 0.4f);
        for (const float partial : {9.1f, 13.7f, 17.3f})
            to[at + i] += 0.035f * std::exp(-16 * seconds) *
                          std::sin(2 * std::numbers::pi_v<float> * frequency * partial * seconds);
    }
}

/// The throat of an animal: rough, since it closes some thirty times a second.
void growl(Samples& to, size_t at, float frequency)
{
    Wind wind;
    const float length = static_cast<float>(to.size() - at) / rate;
    for (size_t i = 0; at + i < to.size(); ++i) {
        const float seconds = static_cast<float>(i) / rate, along = seconds / length;
        const float loud = std::pow(std::sin(std::numbers::pi_v<float> * std::sqrt(along)), 0.8f);
        const float flutter = std::fmod(seconds * 31, 1.0f), pulse = std::fmod(seconds * frequency / 2, 1.0f) - 0.5f;
        to[at + i] +=
            loud * std::exp(-2.5f * flutter) * (0.5f * pulse + 1.1f * wind.next(frequency * (2.2f - along), 0.6f));
    }
}

struct Sound
{
    std::string_view file;
    void (*play)(Samples& to, size_t at, float frequency);
    float secondsPerNote;
    /// Steps of the pentatonic scale from A3, 1 to 9 and a; "-" lets the last one sound on.
    std::string_view notes;
    float volume = 1;
};

const Sound sounds[] = {
    {"Musics/Login.ogg", pluck, 0.5f, "1-358-6-5-3-2---1-536-8-9-865---"},
    {"Musics/CharacterChoice.ogg", pluck, 0.4f, "5-6-8-965-3-5---6-8-a-986-5-3---"},
    {"Musics/Field1.ogg", pluck, 0.35f, "1-2-3-5-6-5-3-2-1-3-5-8-6---5---"},
    {"Musics/Field2.ogg", pluck, 0.45f, "8---6-5-3---5-6-2---3-5-1-------"},
    {"Musics/bgm_dungeon_guild_01.ogg", pluck, 0.3f, "1-1-3-1-5-3-1-1-2-2-4-2-6-4-2---"},
    {"Musics/bgm_finishscene_00.wav", pluck, 0.25f, "1358-358a---"},
    {"UI/UI/UI_ButtonClick.wav", ring, 0.15f, "a"},
    {"UI/UI/s_direct_item_combine_01.wav", ring, 0.12f, "3568--"},
    {"UI/UI/s_direct_item_enchant_01.wav", ring, 0.1f, "5858--"},
    {"UI/UI/s_direct_item_enchant_02.wav", ring, 0.1f, "6a6a--"},
    {"UI/UI/s_direct_item_fail_01.wav", ring, 0.2f, "531-"},
    {"UI/UI/s_direct_item_leveup_01.wav", ring, 0.1f, "3568a--"},
    {"UI/UI/s_direct_item_success_01.wav", ring, 0.12f, "58a--"},
    {"UI/UI/s_ui_sliding_01.wav", pluck, 0.06f, "3568"},
    {"UI/UI/s_ui_itemappear_01.wav", ring, 0.1f, "8a-"},
    {"UI/UI/s_monsterInfoConfirm_01.wav", ring, 0.15f, "68-"},
    {"UI/UI/s_ui_dragon_01.wav", growl, 1.4f, "2", 0.8f},
    {"UI/UI/s_ui_dragon_02.wav", thud, 0.25f, "1-2--"},
    {"UI/UI/s_ui_dragon_03.wav", ring, 0.07f, "13568a---"},
    {"UI/Quest/1.wav", pluck, 0.15f, "568--"},
    {"UI/Quest/2.wav", pluck, 0.15f, "8a8a--"},
    {"Voice/greeting.wav", sing, 0.3f, "32"},
    {"Voice/welcome.wav", sing, 0.3f, "21"},
    // In fights.
    {"Effects/levelup_01.wav", ring, 0.11f, "1358a-8a----"},
    {"Effects/swing_1.wav", swing, 0.26f, "6", 1.3f},
    {"Effects/swing_2.wav", swing, 0.26f, "4", 1.5f},
    {"Effects/swing_heavy.wav", swing, 0.13f, "31-", 1.9f},
    {"Effects/thrust.wav", swing, 0.26f, "a", 0.8f},
    {"Effects/cut.wav", cut, 0.26f, "1", 0.6f},
    {"Effects/punch.wav", thud, 0.22f, "1", 0.55f},
    {"Effects/slam.wav", thud, 0.06f, "1-2---", 0.7f},
    {"Effects/fall.wav", thud, 0.11f, "1-1-", 0.5f},
    {"Effects/bow.wav", pluck, 0.3f, "1", 1.6f},
    {"Effects/bell_1.wav", ring, 0.7f, "8", 1.3f},
    {"Effects/bell_2.wav", ring, 0.9f, "3", 1.5f},
    {"Effects/growl.wav", growl, 0.4f, "1", 3},
    {"Effects/roar.wav", growl, 1.1f, "2", 2.6f},
    {"Effects/squeal.wav", sing, 0.3f, "a", 0.25f},
    {"Effects/shout_M.wav", sing, 0.3f, "2", 0.35f},
    {"Effects/shout_F.wav", sing, 0.3f, "7", 0.35f},
    {"Effects/hurt_M.wav", sing, 0.16f, "1", 0.3f},
    {"Effects/hurt_F.wav", sing, 0.16f, "6", 0.3f},
    // Who steps forward to be chosen: each class as man and as woman.
    {"Voice/enter_K_M.wav", sing, 0.22f, "12"},
    {"Voice/enter_K_F.wav", sing, 0.22f, "67"},
    {"Voice/enter_S_M.wav", sing, 0.3f, "1"},
    {"Voice/enter_S_F.wav", sing, 0.3f, "6"},
    {"Voice/enter_B_M.wav", sing, 0.26f, "21"},
    {"Voice/enter_B_F.wav", sing, 0.26f, "76"},
    {"Voice/enter_A_M.wav", sing, 0.2f, "3-1"},
    {"Voice/enter_A_F.wav", sing, 0.2f, "8-6"},
    {"Voice/enter_E_M.wav", sing, 0.3f, "35"},
    {"Voice/enter_E_F.wav", sing, 0.3f, "8a"},
    {"Voice/enter_D_M.wav", sing, 0.16f, "2"},
    {"Voice/enter_D_F.wav", sing, 0.16f, "7"},
};

void make(const std::filesystem::path& file, const Sound& sound)
{
    const auto noteLength = static_cast<size_t>(sound.secondsPerNote * rate);
    Samples samples(noteLength * sound.notes.size());
    for (size_t i = 0; i < sound.notes.size(); ++i) {
        constexpr std::string_view steps = "123456789a";
        constexpr int halfTones[] = {0, 2, 4, 7, 9, 12, 14, 16, 19, 21};
        const size_t step = steps.find(sound.notes[i]);
        if (step != steps.npos)
            sound.play(samples, i * noteLength, 220 * std::exp2(static_cast<float>(halfTones[step]) / 12));
    }
    for (float& sample : samples) sample *= sound.volume;

    create_directories(file.parent_path());
    SF_INFO info{};
    info.samplerate = rate;
    info.channels = 1;
    info.format = file.extension() == ".ogg" ? SF_FORMAT_OGG | SF_FORMAT_VORBIS : SF_FORMAT_WAV | SF_FORMAT_IMA_ADPCM;
    SNDFILE* const output = sf_open(file.c_str(), SFM_WRITE, &info);
    double quality = 0; // small
    sf_command(output, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    const auto count = static_cast<sf_count_t>(samples.size());
    if (sf_write_float(output, samples.data(), count) != count) throw std::runtime_error(sf_strerror(output));
    sf_close(output);
}
} // namespace

int main(int count, char** arguments)
{
    if (count != 2) {
        std::cerr << "make_sounds FOLDER\n";
        return 2;
    }
    const std::filesystem::path folder = arguments[1];
    try {
        for (const Sound& sound : sounds) make(folder / sound.file, sound);
        for (int i = 1; i <= 18; ++i) // of kinds of items
            if (i != 4)
                make(folder / ("UI/Item/" + std::to_string(i) + ".wav"),
                     {"", i % 2 ? ring : pluck, 0.12f, std::string_view("123456789a").substr(size_t(i) / 2, 1)});
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
