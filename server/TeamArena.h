#pragma once

#include "net/protocol/records/Groups.h"
#include "server/Groups.h"

#include <memory>

struct ArenaLogLeagueData;

namespace server
{
class TeamMatch;

/// Those who fight in the arena together.
struct ArenaParty : Group
{
    static constexpr size_t room = 3;

    eMATCHINGSTATE state = eMATCHINGSTATE::eMATCHINGSTATE_NONE;
};

/// The lobby of the team arena, where parties are formed, and find each other.
class TeamArena : public Groups<ArenaParty>
{
public:
    static constexpr int32_t soloFights = 5; // of a season, alone: then one has a league, and can fight with others

    explicit TeamArena(GameService& service);
    ~TeamArena() override;
    using Groups::of;
    static TeamArena& of(GameService& service);
    /// The service ends.
    static void forget(GameService& service);

    /// Who has one, and has started the game anew, hears of it again.
    void create(const Player& player);
    void invite(ArenaParty& party, Player& guest);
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
    void tell(const ArenaParty& party) override;
    /// To be called all the time.
    void update();

private:
    /// Of this season.
    std::vector<Player*> fighters() const;
    bool canJoin(const Player& player) override;
    void takeBack(Player& guest, int32_t id) const override;
    /// Whoever searches has to start anew.
    void changed(ArenaParty& party) override;
    /// It searches, and all of them could go.
    bool isReady(const ArenaParty& party) const;
    void match(ArenaParty& party);

    std::list<std::unique_ptr<TeamMatch>> matches_;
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
