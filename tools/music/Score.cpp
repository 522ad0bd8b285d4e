/*
 * Turns a text score into interleaved stereo samples. Reader parses the settings and collects the
 * bars of each part by voice, filling gaps with rests so that all voices of a part have equally
 * many bars. playScore() then lines up the parts in their order, a Hand turns the signs of one
 * voice into timed notes, and the voice's instrument renders them into a Recording shared by all
 * voices. Reverb comes after the last voice and the final volume after the reverb, because both
 * work on the whole mix.
 */
#include "music/Score.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <fstream>
#include <map>
#include <numbers>
#include <sstream>
#include <stdexcept>
#include <string>

namespace
{
constexpr char loudness[] = "loud"; // pseudo-voice with the dynamics

// The volume is in percent and the side runs from -100 to 100; playScore() divides both by 100.
struct Voice
{
    std::string name;
    Instrument instrument = nullptr;
    float octave = 4, volume = 50, side = 0;
};

using Bar = std::vector<std::string>;                 // beats
using Part = std::map<std::string, std::vector<Bar>>; // bars by voice

struct Score
{
    // Defaults for scores that leave out a setting. The key is in semitones above C, the volume in
    // decibels and the hall in seconds.
    float key = halfTones(commonKey), tempo = 60, beats = 4, volume = -20, hall = 1.5f;
    bool once = false;
    std::vector<std::string> order;
    std::vector<Voice> voices;
    std::map<std::string, Part> parts;
};

std::vector<std::string> words(const std::string& text)
{
    std::istringstream stream(text);
    std::vector<std::string> words;
    for (std::string word; stream >> word;) words.push_back(word);
    return words;
}

// ---- Reading

class Reader
{
public:
    // Errors from any step below are caught here and thrown again with the file and the number of
    // the last line read.
    Score read(const std::filesystem::path& file)
    {
        std::ifstream stream(file);
        if (!stream) throw std::runtime_error(file.string() + " cannot be read");
        int number = 0;
        try {
            for (std::string line; std::getline(stream, line);) {
                ++number;
                // Without a comment, find() returns npos and the whole line remains. A line with
                // nothing but a comment becomes empty and therefore ends a group.
                readLine(line.substr(0, line.find("//")));
            }
            // The last group may have no empty line after it. The order is checked only now
            // because it is written before the parts it names.
            endGroup();
            for (const std::string& part : score_.order)
                if (!score_.parts.contains(part)) throw std::runtime_error("there is no part " + part);
        } catch (const std::exception& error) {
            throw std::runtime_error(file.string() + ":" + std::to_string(number) + ": " + error.what());
        }
        return score_;
    }

private:
    void readLine(const std::string& line)
    {
        // Once the first part has begun, any line that is neither empty nor a header belongs to a
        // voice, so all settings must come before it.
        const auto said = words(line);
        if (said.empty()) return endGroup();
        if (said[0].starts_with('[')) {
            endGroup();
            // Cuts off the brackets: "[A]" gives "A". A repeated header continues its part. The
            // pointer stays valid because a map does not move its entries when others are added.
            part_ = &score_.parts[said[0].substr(1, said[0].size() - 2)];
        } else if (part_) {
            // Without a bar line, the minimum yields an empty text, where substr() would throw for
            // npos.
            readBars(said[0], line.substr(std::min(line.find('|'), line.size())));
        } else {
            readSetting(said);
        }
    }

    void readSetting(const std::vector<std::string>& said)
    {
        // Settings with one number share the same code. A missing value makes at() throw, which
        // read() reports with the line.
        const std::map<std::string, float*> numbers{
            {"tempo", &score_.tempo}, {"beats", &score_.beats}, {"volume", &score_.volume}, {"hall", &score_.hall}};
        if (const auto number = numbers.find(said[0]); number != numbers.end())
            *number->second = std::stof(said.at(1));
        else if (said[0] == "key")
            score_.key = halfTones(said.at(1));
        else if (said[0] == "order")
            score_.order.assign(said.begin() + 1, said.end());
        else if (said[0] == "once")
            score_.once = true;
        else if (said[0] == "voice")
            readVoice(said);
        else
            throw std::runtime_error("\"" + said[0] + "\" says nothing here");
    }

    void readVoice(const std::vector<std::string>& said)
    {
        Voice voice{said.at(1), instrument(said.at(2))};
        const std::map<std::string, float*> numbers{
            {"octave", &voice.octave}, {"volume", &voice.volume}, {"side", &voice.side}};
        // Reads pairs of name and number, in any order. An unknown name or a missing number
        // throws.
        for (size_t i = 3; i < said.size(); i += 2) *numbers.at(said[i]) = std::stof(said.at(i + 1));
        score_.voices.push_back(voice);
    }

    void readBars(const std::string& voice, const std::string& line)
    {
        if (voice != loudness && std::ranges::find(score_.voices, voice, &Voice::name) == score_.voices.end())
            throw std::runtime_error("there is no voice " + voice);
        // Several lines of the same voice in one group continue each other.
        std::vector<Bar>& bars = group_[voice];
        // The text begins with the bar line after the name, and this one character is ignored.
        // Otherwise, the first piece would be empty.
        std::istringstream stream(line);
        stream.ignore(); // skips the name at the start of the line
        for (std::string text; std::getline(stream, text, '|');) {
            Bar bar = words(text);
            // Drops the rest after the last bar line, and blank bars too. A silent bar needs its
            // rests written out.
            if (bar.empty()) continue;
            // In the first bar of a group, the bar before is the last one of this voice in the
            // earlier groups of the part.
            if (bar == Bar{"%"}) bar = bars.empty() ? lastBar(voice) : bars.back();
            // The dynamics have one value per bar, other voices one word per beat.
            if (bar.size() != (voice == loudness ? 1 : static_cast<size_t>(score_.beats)))
                throw std::runtime_error("bar " + std::to_string(bars.size() + 1) + " has " +
                                         std::to_string(bar.size()) + " beats");
            bars.push_back(std::move(bar));
        }
    }

    const Bar& lastBar(const std::string& voice) const
    {
        if ((*part_)[voice].empty()) throw std::runtime_error("there is no bar before");
        return (*part_)[voice].back();
    }

    /// Ends a group of lines: adds rests for missing voices. Throws if the voices have different numbers of bars.
    void endGroup()
    {
        if (group_.empty()) return;
        // The dynamics are filled in for every group, so their length is the number of bars in the
        // part so far.
        const size_t count = group_.begin()->second.size(), before = (*part_)[loudness].size();
        for (const auto& [voice, bars] : group_)
            if (bars.size() != count)
                throw std::runtime_error(voice + " has " + std::to_string(bars.size()) +
                                         " bars before this line, and " + group_.begin()->first + " " +
                                         std::to_string(count));
        // Without its own dynamics, a group keeps the last loudness of the part, or the middle
        // value 5 at its start.
        if (!group_.contains(loudness)) group_[loudness].assign(count, before ? (*part_)[loudness].back() : Bar{"5"});
        // Gives each declared voice `count` bars in this group. playScore() relies on this when it
        // uses one bar number for all voices.
        for (const Voice& voice : score_.voices) {
            auto& bars = (*part_)[voice.name];
            bars.resize(before, Bar(static_cast<size_t>(score_.beats), "0"));
            if (!group_.contains(voice.name))
                group_[voice.name].assign(count, Bar(static_cast<size_t>(score_.beats), "0"));
        }
        for (const auto& [voice, bars] : group_) std::ranges::copy(bars, std::back_inserter((*part_)[voice]));
        group_.clear();
    }

    Score score_;
    // Null until the first header; readLine() uses this to tell settings from voices.
    Part* part_ = nullptr;
    Part group_; // current group of lines
};

// ---- Playing

struct Written : Note
{
    float at; // start in seconds
};

/// Creates the notes of one voice. The dynamics change gradually from each bar to the next.
class Hand
{
public:
    // Keeps references, so the score and the voice must outlive the hand.
    Hand(const Score& score, const Voice& voice) : score_(score), voice_(voice) {}

    void play(const Bar& bar, float loud, float nextLoud)
    {
        for (size_t beat = 0; beat < bar.size(); ++beat) {
            const auto signs = split(bar[beat]);
            for (size_t i = 0; i < signs.size(); ++i) {
                const float part = static_cast<float>(i) / static_cast<float>(signs.size());
                // Position in the bar from 0 to 1: the second half of the second of four beats is
                // at 1.5 / 4 = 0.375.
                const float along = (static_cast<float>(beat) + part) / score_.beats;
                // Accents: strongest on the first beat, weakest between beats.
                const float weight = beat == 0 && i == 0 ? 1 : i == 0 ? 0.92f : 0.84f;
                // Maps the loudness 9 to full strength and leaves 0.15 at the bottom. Between bars
                // with 3 and 5, the position 0.375 has loudness 3.75, which gives 0.50, or 0.42
                // with the weight between beats.
                play(signs[i], secondsPerBeat() / static_cast<float>(signs.size()),
                     weight * (0.15f + 0.85f * (loud + along * (nextLoud - loud)) / 9));
            }
        }
    }

    std::vector<Written> notes;

private:
    float secondsPerBeat() const { return 60 / score_.tempo; }

    /// Splits a beat into its signs, for notes, rests and extensions: "#4'-" becomes "#4'" and "-".
    static std::vector<std::string> split(const std::string& beat)
    {
        std::vector<std::string> signs;
        // Octave marks join the sign before them, and a character after # or b joins that
        // accidental. An octave mark at the start of a beat has no sign to join, so at() throws.
        for (const char c : beat)
            if (std::string_view("',").find(c) != std::string_view::npos ||
                (!signs.empty() && std::string_view("#b").find(signs.back().back()) != std::string_view::npos))
                signs.at(signs.size() - 1) += c;
            else
                signs.emplace_back(1, c);
        return signs;
    }

    void play(const std::string& sign, float seconds, float strength)
    {
        // An extension after a rest, or before any note, is a rest too. `sounds_` lasts across
        // beats and bars, so a bar can begin by extending the last note of the bar before.
        if (sign == "-" && sounds_)
            notes.back().seconds += seconds;
        else if (sign == "0" || sign == "-")
            sounds_ = false;
        else {
            const float frequency = frequencyOf(sign);
            // A slide needs a previous note without a rest between, less than 0.4 octaves or 4.8
            // semitones away: a major third slides, a fourth does not.
            const bool isNear = sounds_ && std::abs(std::log2(frequency / notes.back().frequency)) < 0.4f;
            const float before = isNear ? notes.back().frequency : 0;
            notes.push_back({{frequency, seconds, strength, before}, now_});
            sounds_ = true;
        }
        // Rests and extensions take time as well, so the clock moves for every sign.
        now_ += seconds;
    }

    float frequencyOf(const std::string& sign) const
    {
        constexpr std::array steps{0.0f, 2.0f, 4.0f, 5.0f, 7.0f, 9.0f, 11.0f};
        // The 9 is the distance from C to A. In key A with octave 4, the note 1 gives 9 + 0 - 9 =
        // 0, which is 440 Hz; in key D with octave 5 it gives 5, about 587 Hz.
        float tone = score_.key + 12 * (voice_.octave - 4) - 9; // semitones above A4
        for (const char c : sign)
            if (c >= '1' && c <= '7')
                tone += steps.at(static_cast<size_t>(c - '1'));
            else if (const size_t change = std::string_view("b#,'").find(c); change != std::string_view::npos)
                tone += std::array{-1.0f, 1.0f, -12.0f, 12.0f}.at(change);
            else
                throw std::runtime_error(voice_.name + ": \"" + sign + "\" is no note");
        return 440 * std::exp2(tone / 12);
    }

    const Score& score_;
    const Voice& voice_;
    float now_ = 0;
    bool sounds_ = false;
};

/// Reverb: a feedback delay network with eight delay lines.
class Hall
{
public:
    explicit Hall(float seconds)
    {
        // Delays in seconds, all different, so that the echoes do not fall together into one
        // audible beat.
        constexpr std::array lengths{0.0297f, 0.0371f, 0.0411f, 0.0437f, 0.0503f, 0.0571f, 0.0631f, 0.0697f};
        for (size_t i = 0; i < ways_.size(); ++i) {
            ways_[i].samples.resize(static_cast<size_t>(lengths[i] * rate));
            // Longer lines lose more per round, so that all of them fade by 60 dB in the same
            // time.
            ways_[i].keeps = std::pow(0.001f, lengths[i] / seconds);
        }
    }

    /// Returns the reverb that both channels share, and the part that is added on the left and subtracted on the right.
    std::pair<float, float> next(float sound)
    {
        // All lines are read before any is written, because the feedback of each needs the sum of
        // all eight.
        std::array<float, 8> heard{};
        float sum = 0;
        for (size_t i = 0; i < ways_.size(); ++i) {
            Way& way = ways_[i];
            way.dull += 0.55f * (way.samples[way.at] - way.dull); // walls absorb high frequencies
            heard[i] = way.keeps * way.dull;
            sum += heard[i];
        }
        for (size_t i = 0; i < ways_.size(); ++i) {
            Way& way = ways_[i];
            // Subtracting a quarter of the sum mixes eight lines without changing their total
            // energy. The decay thus depends only on `keeps` and the damping, and the network
            // cannot build up by itself.
            way.samples[way.at] = heard[i] - sum / 4 + sound;
            way.at = way.at + 1 == way.samples.size() ? 0 : way.at + 1;
        }
        return {heard[0] + heard[2] - heard[4] - heard[6], 0.3f * (heard[1] + heard[3] - heard[5] - heard[7])};
    }

private:
    struct Way
    {
        Samples samples;
        size_t at = 0;
        float keeps = 0, dull = 0;
    };
    std::array<Way, 8> ways_;
};

// Interleaved samples, left before right. First add() all sounds, then addEcho() once, then at().
class Recording
{
public:
    /// Creates an empty stereo recording. Sounds beyond the end continue at the beginning, for a seamless loop.
    explicit Recording(float seconds) : sides_(2 * static_cast<size_t>(seconds * rate)) {}

    void add(const Samples& samples, float at, float volume, float side)
    {
        // Moves sounds at constant power: -1 is only left, 1 only right, and 0 gives 0.71 on both
        // sides.
        const float angle = (side + 1) * std::numbers::pi_v<float> / 4;
        const float left = volume * std::cos(angle), right = volume * std::sin(angle);
        // The size is even, so the index stays even after the remainder and left and right are not
        // swapped.
        size_t to = 2 * static_cast<size_t>(at * rate) % sides_.size();
        for (const float sample : samples) {
            sides_[to] += left * sample;
            sides_[to + 1] += right * sample;
            to = (to + 2) % sides_.size();
        }
    }

    /// Adds the reverb. In a loop, the reverb of the end continues at the beginning.
    void addEcho(float seconds, bool once)
    {
        Hall hall(seconds);
        auto hear = [&](size_t i) { return hall.next(0.15f * (sides_[i] + sides_[i + 1])); };
        // A loop runs through the hall once without output, which fills the delay lines with the
        // end of the music. A piece that plays once starts in a silent hall.
        for (size_t i = 0; i < sides_.size() && !once; i += 2) hear(i);
        for (size_t i = 0; i < sides_.size(); i += 2) {
            // The hall hears both samples before the reverb is added to them, so its output does
            // not return as input.
            const auto [both, more] = hear(i);
            sides_[i] += both + more;
            sides_[i + 1] += both - more;
        }
    }

    /// Returns the samples at this volume. Soft clipping limits the peaks.
    Samples at(float decibels) const
    {
        // A double, because a float would lose small squares in a sum this long.
        double power = 0;
        for (const float sample : sides_) power += sample * sample;
        const auto mean = static_cast<float>(std::sqrt(power / static_cast<double>(sides_.size())));
        // Sets the mean level, not the peak: -20 decibels is 0.1, so a mean of 0.05 is doubled.
        const float volume = std::pow(10.0f, decibels / 20) / mean;
        Samples result = sides_;
        constexpr float straight = 0.5f, most = 0.85f;
        for (float& sample : result) {
            const float loud = std::abs(sample * volume);
            // Up to 0.5, samples stay as they are; above, they approach 0.85 without reaching a
            // corner. A level of 0.85 becomes about 0.77.
            const float over = std::max(0.0f, loud - straight) / (most - straight);
            sample = std::copysign(std::min(loud, straight) + (most - straight) * std::tanh(over), sample);
        }
        return result;
    }

private:
    Samples sides_;
};
} // namespace

float halfTones(std::string_view key)
{
    // The position of a letter is its distance from C in semitones, with blanks for the black
    // keys: "Bb" is 11 - 1 = 10. An empty key makes at() throw.
    constexpr std::string_view names = "C D EF G A B";
    const size_t tone = names.find(key.at(0));
    if (tone == names.npos) throw std::runtime_error("there is no key " + std::string(key));
    return static_cast<float>(tone) + (key.ends_with('#') ? 1.0f : key.ends_with('b') ? -1.0f : 0.0f);
}

Samples playScore(const std::filesystem::path& file)
{
    const Score score = Reader().read(file);
    // The whole piece as a flat list of bars, each a part and a bar number in it. The pointers
    // refer to `score`, which does not change any more.
    std::vector<std::pair<const Part*, size_t>> bars;
    for (const std::string& name : score.order)
        for (size_t bar = 0; bar < score.parts.at(name).at(loudness).size(); ++bar)
            bars.emplace_back(&score.parts.at(name), bar);
    auto loud = [&](size_t bar) {
        // The bar after the last one is the first, so the dynamics of a loop lead back to its
        // start.
        const auto& [part, number] = bars[bar % bars.size()];
        return std::stof(part->at(loudness)[number][0]);
    };

    constexpr float tail = 3; // seconds after the last bar, without a loop
    // Eight bars of four beats at tempo 60 last 32 s, or 35 s if played once.
    Recording recording(static_cast<float>(bars.size()) * score.beats * 60 / score.tempo + (score.once ? tail : 0));
    // One generator serves all voices in turn, so an added note also shifts the errors of the
    // notes after it. The fixed seed keeps the result repeatable.
    std::minstd_rand hands(7); // small random timing errors, for a natural sound
    for (const Voice& voice : score.voices) {
        Hand hand(score, voice);
        for (size_t bar = 0; bar < bars.size(); ++bar)
            hand.play(bars[bar].first->at(voice.name)[bars[bar].second], loud(bar), loud(bar + 1));
        // The error delays a note by 0 to 12 ms and never makes it early, so no start is negative.
        for (const Written& note : hand.notes)
            recording.add(voice.instrument(note), note.at + 0.006f * (1 + noise(hands)), voice.volume / 100,
                          voice.side / 100);
    }
    recording.addEcho(score.hall, score.once);
    return recording.at(score.volume);
}
