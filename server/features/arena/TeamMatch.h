#pragma once

#include "server/features/arena/TeamArena.h"
#include "server/world/BattleZone.h"

struct _TABLE_ARENA2_BUFF;

namespace server
{
/// Match between a red and a blue team, in a zone instance. The team with more kills wins. If only one team remains, that team
/// wins.
class TeamMatch
{
public:
    static constexpr int32_t zone = 902;
    static constexpr TimeSpan longestPenalty = TimeSpan::minutes(30);

    TeamMatch(GameService& service, const ArenaParty& red, const ArenaParty& blue);
    /// Returns the match that the player takes part in, or whose result the player may still receive. Null if there is none.
    static TeamMatch* of(const Player& player);
    static std::unique_ptr<Zone> makeZone(GameService& service);
    /// Shows or removes the quest that leads to the match.
    static void setQuest(Player& player, bool has);

    /// Returns the player's side and zone instance. Throws Refusal if the match is over.
    BattlePlace placeOf(const Player& player) const;
    int32_t sideOf(const Player& player) const; // 1 or 2; 0: not in this match
    std::array<_PARTY_ARENA, 2> parties() const;
    std::array<int32_t, 2> kills() const; // by side
    bool isGathering() const { return state_ == State::Gathering; }
    bool isFight() const { return state_ == State::Fight; }

    // ---- Events
    void ready(Player& player);
    /// After a reconnect during the fight, sends the player's new entity id to the other players of the match.
    void returned(const Player& player);
    void struck(const Player& attacker, const Player& victim, int32_t lost);
    void killed(const Player& victim, Player& killer);

    // ---- Blessing: a buff that one player can pick up, for one or for the team. The next one appears later
    int32_t blessing() const; // id of the available one, or 0
    double untilNextBlessing() const;
    void takeBlessing(Player& player, int32_t id);

    /// Runs the match. Call continuously. If the result is false, the match can be deleted.
    bool update();
    /// Sends the match result to the player, if one is waiting for delivery.
    void tellResult(Player& player);

private:
    enum class State { Gathering, Fight, Over };
    struct Fighter
    {
        uint32_t player = 0;
        int32_t side = 0;
        int32_t sequence = 0; // id in the zone that the others know
        bool isReady = false;
        double seen = 0; // by Time::real()
        int32_t kills = 0, deaths = 0, given = 0, taken = 0;
        _PACKET_SEND_ARENA_TEAM_GAME_RESULT result;
        bool hasResult = false; // not delivered yet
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
    const int32_t number_; // instance number of the zone
    std::vector<Fighter> fighters_;
    State state_ = State::Gathering;
    double begin_, nextSecond_ = 0;
    std::vector<const _TABLE_ARENA2_BUFF*> blessings_;
    size_t blessing_ = 0;
    double nextBlessing_ = 0; // 0: available now
};
} // namespace server
