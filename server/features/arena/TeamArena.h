#pragma once

#include "net/protocol/records/Groups.h"
#include "server/features/social/Groups.h"

#include <map>
#include <memory>

struct ArenaLogLeagueData;

namespace server
{
struct Character;
class TeamMatch;

/// A team for the arena.
struct ArenaParty : Group
{
    static constexpr size_t room = 3;

    eMATCHINGSTATE state = eMATCHINGSTATE::eMATCHINGSTATE_NONE;
};

/// Lobby of the team arena: parties and matchmaking.
class TeamArena : public Groups<ArenaParty>
{
public:
    static constexpr int32_t soloFights = 5; // placement matches per season, without a party

    explicit TeamArena(GameService& service);
    ~TeamArena() override;
    using Groups::of;
    static TeamArena& of(GameService& service);
    /// Frees the lobby of a service that ends.
    static void forget(GameService& service);

    /// Creates a party. If the player already has one, as after a restart of the client, stops its search and notifies its
    /// members.
    void create(const Player& player);
    void invite(ArenaParty& party, Player& guest);
    /// Starts matchmaking. Throws Refusal outside the season's hours, or if a member is in a dungeon or has to wait because of
    /// a penalty.
    void search(ArenaParty& party);

    /// Returns the player's match, or null.
    TeamMatch* matchOf(const Player& player) const;
    /// Ranks the characters of fighters() by rating, and stores the ranks in the records of those that are loaded.
    void rank();
    /// Copies the player's ranks into the player's record, if there is one.
    void readRank(Player& player) const;
    /// Returns the records of up to 50 characters of fighters() in a league, in the order of their ranks. `league`: 0 for no
    /// restriction.
    std::vector<_ARENA_DATA> best(int32_t league = 0) const;

    /// Whether the player is online, placed in a league, and not in a party. A party with one member counts only during its
    /// search or match.
    bool isFree(const Player& player);
    _PARTY_ARENA describe(const ArenaParty& party) const;
    void tell(const ArenaParty& party) override;
    /// Runs matches, matchmaking and invitations. Call continuously.
    void update();

private:
    struct Ranks
    {
        int32_t all = 0, ofLeague = 0;
    };
    void copyRanks(_ARENA_DATA& record) const;
    /// Returns the characters with a match in the current season. Between seasons, returns those whose records have not been
    /// reset since their last match.
    std::vector<const Character*> fighters() const;
    bool canJoin(const Player& player) override;
    void takeBack(Player& guest, int32_t id) const override;
    /// Stops the party's search, and notifies the members.
    void changed(ArenaParty& party) override;
    /// Whether the party is searching, and all members can start.
    bool isReady(const ArenaParty& party) const;
    void match(ArenaParty& party);

    std::list<std::unique_ptr<TeamMatch>> matches_;
    std::map<uint32_t, Ranks> ranks_; // by character
    double next_ = 0;
};

/// Returns the player's record of the team arena.
_ARENA_DATA& teamRecord(Player& player);
int32_t fightsOf(const _ARENA_DATA& record); // in this season
int32_t fightsOf(const Player& player);
/// Updates rating (points), league and coins after a match. `ahead`: lead of the player's team in average rating before the
/// match.
void countTeamFight(Player& player, eGAME_RESULT result, int32_t ahead, ArenaLogLeagueData fight);
/// Resets the daily coin limit. If the player's last match was before the current season, also mails the reward for the reached
/// league, and resets the record.
void startTeamDay(Player& player);
} // namespace server
