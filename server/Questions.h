#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <tuple>
#include <utility>

namespace server
{
class Player;

/// What players ask each other: to join a party, to be friends. Who has refused somebody twice has his peace from him, for a
/// minute at first, and for ten after each further refusal. It ends when he asks him himself. What a household asks him
/// counts together: all of them may be one player's.
class Questions
{
public:
    /// To be friends, or to marry: so many of one player wait for an answer, and the oldest one makes room, as if he had taken
    /// it back.
    static constexpr ptrdiff_t mostOpen = 50;

    /// Refuses it when he has blocked him, or has his peace. `about` is for those that cover the screen: the number of a
    /// party, or less than nothing, that of one for the arena. One at a time waits there for him to see it, and has some
    /// seconds also when it is taken back.
    void ask(const Player& from, const Player& to, int32_t about = 0);
    /// Whether he can be called along: not all the time.
    bool call(const Player& from, const Player& to);

    /// Also when `from` has taken it back: or he asks again and again, and nobody can refuse.
    void refuse(const Player& from, const Player& to);
    /// The one that was about this. Whoever has asked may have taken it back, and left his party. `agrees`: none when he has
    /// not seen it.
    void answer(const Player& to, int32_t about, std::optional<bool> agrees);
    /// He signs in anew: his client knows of none from before. He has refused nobody.
    void forget(const Player& to);

private:
    struct Asked
    {
        std::map<int32_t, double> open; // what he has not answered, and since when, by Time::real()
        int32_t refusals = 0;
        double peace = 0; // until then
    };
    std::map<std::pair<uint32_t, uint32_t>, Asked> asked_; // by who has asked, and whom
    std::map<std::pair<uint32_t, uint32_t>, double> called_;
    std::map<std::tuple<std::string, uint32_t, bool>, double> byHousehold_; // whom, and whether it covers his screen
};
} // namespace server
