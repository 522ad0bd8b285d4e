#pragma once

#include "net/protocol/records/Groups.h"

#include <list>
#include <map>
#include <memory>
#include <vector>

struct ArenaLogLeagueData;

namespace server
{
class GameService;
class Player;
class TeamMatch;

/// Up to three who fight in the arena together.
struct ArenaParty
{
    int32_t id = 0;
    std::vector<uint32_t> members;      // the first one leads it
    std::map<uint32_t, double> invited; // until when they can answer, by Time::real()
    eMATCHINGSTATE state = eMATCHINGSTATE::eMATCHINGSTATE_NONE;

    uint32_t leader() const { return members.front(); }
};

/// The lobby of the team arena, where parties are formed, and find each other.
class TeamArena
{
public:
    static constexpr size_t teamSize = 3;
    static constexpr int32_t soloFights = 5; // of a season, alone: then one has a league, and can fight with others

    explicit TeamArena(GameService& service);
    ~TeamArena();
    static TeamArena& of(GameService& service);
    /// The service ends.
    static void forget(GameService& service);

    /// None for who is in no party.
    ArenaParty* partyOf(const Player& player);
    ArenaParty* find(int32_t id);
    /// Who has one, and has started the game anew, hears of it again.
    void create(const Player& player);
    void invite(ArenaParty& party, Player& guest);
    void answer(ArenaParty& party, const Player& guest, bool joins);
    /// He is asked no more.
    void forgetGuest(ArenaParty& party, uint32_t guest);
    /// He signs in anew: his client knows of no question from before.
    void forgetQuestions(const Player& guest);
    void leave(const Player& player);
    /// Their fight is over.
    void dissolve(const ArenaParty& party);
    void lead(ArenaParty& party, uint32_t player);
    /// Until another party searches as well. Refuses outside of the season's hours, and who has left fights.
    void search(ArenaParty& party);

    /// Null for who has none.
    TeamMatch* matchOf(const Player& player) const;
    /// Of whoever has fought this season. It stands in their records.
    void rank();
    /// Of a league, or of all.
    std::vector<Player*> best(int32_t league = 0) const;

    /// Whom one can invite: also who is alone in his party, unless that looks for opponents.
    bool isFree(const Player& player);
    _PARTY_ARENA describe(const ArenaParty& party) const;
    std::vector<Player*> members(const ArenaParty& party) const;
    /// To be called all the time.
    void update();

private:
    /// Of this season.
    std::vector<Player*> fighters() const;
    void tell(const ArenaParty& party) const;
    /// Whoever searches has to start anew.
    void changed(ArenaParty& party);
    /// It searches, and all of them could go.
    bool isReady(const ArenaParty& party) const;
    void match(ArenaParty& party);

    GameService& service;
    std::list<ArenaParty> parties_;
    std::list<std::unique_ptr<TeamMatch>> matches_;
    int32_t lastID_ = 0;
    double next_ = 0;
};

/// The player's record of the team arena.
_ARENA_DATA& teamRecord(Player& player);
int32_t fightsOf(const _ARENA_DATA& record); // of the season
int32_t fightsOf(const Player& player);
/// What he gains or loses by a fight. `ahead`: so many points his team had more than the other one.
void countTeamFight(Player& player, eGAME_RESULT result, int32_t ahead, ArenaLogLeagueData fight);
/// He can win arena coins again. After a season he has his reward, and begins anew.
void startTeamDay(Player& player);
} // namespace server
