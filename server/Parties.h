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
    int32_t zone = 0;             // destination; 0: anywhere
    int32_t target = 0;           // the monster to hunt
    int32_t level = 0, power = 0; // required to join
    bool isOpen = true;           // joining needs no invitation
    uint32_t requestor = 0;       // member who asks to become leader; 0: none
    double requested = 0;         // in Time::real(), as are all times below
    double requestEnds = 0;
    std::map<uint32_t, double> refused;  // end of the wait before the next request to lead, by player
    std::map<uint32_t, double> sentAway; // end of the wait before rejoining without invitation, by player
    std::set<uint32_t> hasSetOut;        // players sent to the current or latest dungeon
};

class Parties : public Groups<Party>
{
public:
    using Groups::Groups;

    /// Whether the player can join another party: has none, or is its only member.
    bool isFree(const Player& player);
    Party& create(const Player& player, int32_t zone);
    void leave(const Player& player) override;
    /// Assigns a channel to an arriving player, and notifies the party.
    void comeBack(Player& player);
    /// Removes a member, who can rejoin only by invitation for a while. Offline members can rejoin at once.
    void sendAway(const Player& player);
    /// Whether the player can join without an invitation.
    bool takes(const Party& party, const Player& player) const;
    void invite(Party& party, Player& player);
    void lead(Party& party, uint32_t player) override;
    /// Asks the leader to hand the lead over to this member.
    void requestLead(Party& party, const Player& player);
    void answerRequest(Party& party, bool agrees);
    /// Repeats the request for the lead after a zone change, in which clients lose it.
    void askAnew(const Player& leader);
    /// Matchmaking: adds the player to a party with this destination (0: any), or waits for one. Clients repeat the request.
    void match(Player& player, int32_t zone);
    /// Ends the search. False if there was none.
    bool stopLooking(const Player& player);
    /// Returns the instance number for the dungeon that the player enters: a new one, or that of party members who still fight
    /// in a party dungeon.
    int32_t dungeonFor(const Player& player);
    /// Returns the channel for a player who arrives at the party's goal: that of a member who is already there, or else the
    /// player's own.
    int32_t channelAtGoal(const Player& player);
    /// Whether the member still fights in a private dungeon in this zone.
    static bool fightsIn(int32_t zone, Player& member);
    /// Returns the party as sent to clients. Empty without a party.
    _PARTY describe(const Player& player);
    _PARTY describe(const Party& party) const;
    void tell(const Party& party) override;
    /// Sends the members' state once a second, and ends old requests.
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
