#pragma once

#include "server/BattleZone.h"
#include "server/TeamArena.h"

struct _TABLE_ARENA2_BUFF;

namespace server
{
/// Two parties in a zone of their own: the red one and the blue one. Whoever fells more has won, and so has who is left
/// when the others stay away. Who was away for a moment fights on, or hears how it ended.
class TeamMatch
{
public:
    static constexpr int32_t zone = 902;
    static constexpr TimeSpan longestPenalty = TimeSpan::minutes(30);

    TeamMatch(GameService& service, const ArenaParty& red, const ArenaParty& blue);
    /// The player's, until he has heard how it ended. Null when he has none.
    static TeamMatch* of(const Player& player);
    static std::unique_ptr<Zone> makeZone(GameService& service);
    /// It leads to the match.
    static void setQuest(Player& player, bool has);

    /// Refuses when it is over.
    BattlePlace placeOf(const Player& player) const;
    int32_t sideOf(const Player& player) const; // 1 or 2; 0: he is none of them
    std::array<_PARTY_ARENA, 2> parties() const;
    std::array<int32_t, 2> kills() const; // of the sides
    bool isGathering() const { return state_ == State::Gathering; }
    bool isFight() const { return state_ == State::Fight; }

    // ---- What players do
    void ready(Player& player);
    /// He has lost the line, and is back: the others find him again.
    void returned(const Player& player);
    void struck(const Player& attacker, const Player& victim, int32_t lost);
    void killed(const Player& victim, Player& killer);

    // ---- Something that makes a team stronger. Whoever fetches it has it, and the next one comes later
    int32_t blessing() const; // that lies there, or 0
    double untilNextBlessing() const;
    void takeBlessing(Player& player, int32_t id);

    /// Called all the time. False once nobody has to hear of it any more.
    bool update();
    /// Who has not heard how it ended does so now.
    void tellResult(Player& player);

private:
    enum class State { Gathering, Fight, Over };
    struct Fighter
    {
        uint32_t player = 0;
        int32_t side = 0;
        int32_t sequence = 0; // by which the others know him
        bool isReady = false;
        double seen = 0; // by Time::real()
        int32_t kills = 0, deaths = 0, given = 0, taken = 0;
        _PACKET_SEND_ARENA_TEAM_GAME_RESULT result;
        bool hasResult = false; // that he has not heard yet
    };

    Fighter* find(uint32_t player);
    const Fighter* find(uint32_t player) const;
    bool isThere(const Fighter& fighter) const;
    bool hasLeft(const Fighter& fighter) const;
    template <WithFields Packet> void send(const Packet& packet) const;
    void start();
    void healAll() const;
    void countSecond();
    void end();
    void punish(Player& player) const;
    std::array<_ARENA_DATA, 6> table() const;

    GameService& service;
    const std::array<ArenaParty, 2> teams_;
    const int32_t number_; // of its zone
    std::vector<Fighter> fighters_;
    State state_ = State::Gathering;
    double begin_, nextSecond_ = 0;
    std::vector<const _TABLE_ARENA2_BUFF*> blessings_;
    size_t blessing_ = 0;
    double nextBlessing_ = 0; // 0: it lies there
};
} // namespace server
