#pragma once

#include "net/protocol/records/Groups.h"
#include "server/features/social/Groups.h"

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

    /// Whether the player can join another party: has no party, or is the only member of the current one.
    bool isFree(const Player& player);
    Party& create(const Player& player, int32_t zone);
    void leave(const Player& player) override;
    /// Selects the channel of a player who logs in, and sends the party's state to its members.
    void comeBack(Player& player);
    /// Removes a member from the party. For a while, a member who was online can rejoin only by invitation.
    void sendAway(const Player& player);
    /// Whether the player can join the party without an invitation: `isOpen` is set, and the player meets the party's
    /// conditions, such as a minimum level. Does not check isFree().
    bool takes(const Party& party, const Player& player) const;
    void invite(Party& party, Player& player);
    void lead(Party& party, uint32_t player) override;
    /// Asks the leader to hand the lead over to `player`. If the leader has been offline for a minute, `player` becomes the
    /// leader at once. Throws Refusal while a request is pending, and for a minute after a request of this member was declined.
    void requestLead(Party& party, const Player& player);
    void answerRequest(Party& party, bool agrees);
    /// Sends a pending request for the lead again, after the leader has entered a zone. Does nothing if `leader` does not lead
    /// a party.
    void askAnew(const Player& leader);
    /// Matchmaking: looks for a party for the player, or for more members for the player's current party. `zone`: destination,
    /// or 0 for any.
    void match(Player& player, int32_t zone);
    /// Ends the player's search for a party. False if there was none.
    bool stopLooking(const Player& player);
    /// Returns the instance number of the dungeon that the player enters. In a party dungeon, this is the instance where other
    /// party members still fight, if there is one. Otherwise, it is a new number.
    int32_t dungeonFor(const Player& player);
    /// Whether the party member is in a dungeon instance of this zone that has not ended.
    static bool fightsIn(int32_t zone, Player& member);
    /// Returns the player's party as a record for clients, or an empty record for a player without a party.
    _PARTY describe(const Player& player);
    _PARTY describe(const Party& party) const;
    void tell(const Party& party) override;
    /// Runs the parties' timers once a second, and sends each member's state to the party. Call continuously.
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
