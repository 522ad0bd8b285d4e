#pragma once

#include "net/protocol/records/Groups.h"

#include <list>
#include <map>
#include <set>
#include <vector>

namespace server
{
class GameService;
class Player;

constexpr double secondsForInvitations = 300; // clients ask their player for ten, as soon as he can see it
/// He can still answer. While he is in a dungeon he cannot, and his time does not pass.
bool isAwaited(const Player* asked, double& end);

struct Party
{
    int32_t id = 0;
    int32_t zone = 0;              // where it wants to go; 0: anywhere
    std::vector<uint32_t> members; // the first one leads it

    FixedUserText<25> name = "Wanderers";
    int32_t target = 0;                 // the monster that it hunts
    int32_t level = 0, power = 0;       // that one needs to join it
    bool isOpen = true;                 // everybody can join
    std::map<uint32_t, double> invited; // until when they can answer, by Time::real()
    uint32_t requestor = 0;             // wants to lead it
    double requestEnds = 0;
    std::map<uint32_t, double> refused;  // when they can ask to lead it again
    std::map<uint32_t, double> sentAway; // until when they do not join it by themselves
    std::set<uint32_t> hasSetOut;        // for the dungeon where it is now, or was last

    uint32_t leader() const { return members.front(); }
};

class Parties
{
public:
    explicit Parties(GameService& service) : service(service) {}

    /// None for who is in no party.
    Party* of(const Player& player);
    /// He can join another one: he is in none, or alone in his.
    bool isFree(const Player& player);
    Party* find(int32_t id);
    const std::list<Party>& all() const { return parties_; }
    /// Those of its members whom the service knows; a character can have been deleted.
    std::vector<Player*> members(const Party& party) const;
    Party& create(const Player& player, int32_t zone);
    /// His own one, in which he was alone, ends.
    void join(Party& party, const Player& player);
    /// When the leader leaves, somebody leads who is playing, if anybody is.
    void leave(const Player& player);
    /// For a while, he is back only if he is invited.
    void sendAway(const Player& player);
    /// He can join it by himself.
    bool takes(const Party& party, const Player& player) const;
    void invite(Party& party, Player& player);
    /// Whoever was invited does not want to, or has not answered.
    void decline(Party& party, uint32_t player);
    /// He signs in anew: his client knows of no question from before.
    void forgetQuestions(const Player& guest);
    void lead(Party& party, uint32_t player);
    /// The leader is asked whether this member may lead it.
    void requestLead(Party& party, const Player& player);
    void answerRequest(Party& party, bool agrees);
    /// Brings the player together with others who want to go there; 0: anywhere. Who finds nobody has to ask again.
    void match(Player& player, int32_t zone);
    /// The number of the dungeon that the player enters: a new one, or, if it is for parties, the one in which others of
    /// his are still fighting.
    int32_t dungeonFor(const Player& player);
    /// Still fights in his own dungeon of this kind.
    static bool fightsIn(int32_t zone, Player& member);
    /// An empty one for who is in none.
    _PARTY describe(const Player& player);
    _PARTY describe(const Party& party) const;
    /// The party has changed.
    void tell(const Party& party);
    /// Tells them how the others are, once a second.
    void update();

private:
    struct Search
    {
        int32_t zone = 0;
        double until = 0;
    };

    void takeBack(const Party& party, uint32_t guest);
    Party* findOpen(int32_t zone, const Player& player);
    bool suits(const Party& party, const Player& player) const;
    void takeSearchers(Party& party);
    void tellRequest(const Party& party, eEntrustState state);
    void dropOldQuestions();

    GameService& service;
    std::list<Party> parties_;
    std::map<uint32_t, Search> searches_; // by player
    int32_t lastID_ = 0;
    double next_ = 0;
};
} // namespace server
