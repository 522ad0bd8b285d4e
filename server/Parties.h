#pragma once

#include "net/protocol/records/Groups.h"
#include "server/Groups.h"

#include <map>
#include <set>

namespace server
{
struct Party : Group
{
    static constexpr size_t room = 5;

    FixedUserText<25> name = "Wanderers";
    int32_t zone = 0;             // where it wants to go; 0: anywhere
    int32_t target = 0;           // the monster that it hunts
    int32_t level = 0, power = 0; // that one needs to join it
    bool isOpen = true;           // everybody can join
    uint32_t requestor = 0;       // wants to lead it
    double requested = 0;         // by Time::real(), as all that follows
    double requestEnds = 0;
    std::map<uint32_t, double> refused;  // when they can ask to lead it again
    std::map<uint32_t, double> sentAway; // until when they do not join it by themselves
    std::set<uint32_t> hasSetOut;        // for the dungeon where it is now, or was last
};

class Parties : public Groups<Party>
{
public:
    using Groups::Groups;

    /// He can join another one: he is in none, or alone in his.
    bool isFree(const Player& player);
    Party& create(const Player& player, int32_t zone);
    void leave(const Player& player) override;
    /// Assigns a channel to an arriving player, and tells his party.
    void comeBack(Player& player);
    /// For a while, he is back only if he is invited. Who is not here does not know, and can come back.
    void sendAway(const Player& player);
    /// He can join it by himself.
    bool takes(const Party& party, const Player& player) const;
    void invite(Party& party, Player& player);
    void lead(Party& party, uint32_t player) override;
    /// The leader is asked whether this member may lead it.
    void requestLead(Party& party, const Player& player);
    void answerRequest(Party& party, bool agrees);
    /// He has come to a zone: his client may have lost the question.
    void askAnew(const Player& leader);
    /// Brings the player together with others who want to go there; 0: anywhere. Who finds nobody has to ask again.
    void match(Player& player, int32_t zone);
    /// False when he did not.
    bool stopLooking(const Player& player);
    /// The number of the dungeon that the player enters: a new one, or, if it is for parties, the one in which others of
    /// his are still fighting.
    int32_t dungeonFor(const Player& player);
    /// Still fights in his own dungeon of this kind.
    static bool fightsIn(int32_t zone, Player& member);
    /// An empty one for who is in none.
    _PARTY describe(const Player& player);
    _PARTY describe(const Party& party) const;
    void tell(const Party& party) override;
    /// Tells them how the others are, once a second.
    void update();

private:
    struct Search
    {
        int32_t zone = 0;
        double until = 0;
    };

    bool canJoin(const Player& player) override { return isFree(player); }
    void takeBack(Player& guest, int32_t id) const override;
    void changed(Party& party) override;
    Party* findOpen(int32_t zone, const Player& player);
    bool suits(const Party& party, const Player& player) const;
    void takeSearchers(Party& party);
    void tellRequest(const Party& party, eEntrustState state);
    void dropOldRequests();

    std::map<uint32_t, Search> searches_; // by player
    double next_ = 0;
};
} // namespace server
