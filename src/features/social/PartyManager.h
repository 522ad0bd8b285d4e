#pragma once

#include "core/MonoSingleton.h"
#include "engine/Callback.h"
#include "engine/Task.h"
#include "engine/text/UserText.h"
#include "world/OwnParty.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

struct _PACKET_BROADCAST_PARTYMEMBER_UPDATE;
struct _PACKET_SEND_PARTY_INVITE;

/// Manager of the player's party: handles updates from the server, and sends the player's requests.
class PartyManager : public MonoSingleton<PartyManager>, public OwnParty
{
public:
    static constexpr int32_t huntingZone = 1;
    int32_t _AutoZoneID = 0;          // goal of the party: a zone id; 0: none; huntingZone: a monster
    int32_t _AutoTargetID = 0;        // creature id of that monster
    bool _isLeaderRequesting = false; // a member has asked to become the leader
    bool setsOut = false;             // the player has asked to set out, and waits for the reply

    // ---- Queries
    /// Whether another member, or an invited player, is already in the party's dungeon.
    bool HasSetOut() const;
    /// Whether another living member is in the party's dungeon.
    bool FightsOn() const;
    /// Returns the member limit of the party's dungeon, or 0 if none is selected.
    int32_t RoomThere() const;
    /// Returns the name of a party member or an invited player. Returns an empty text for other players.
    UserText GetMemberName(uint32_t dwPlayerID) const;
    /// Whether all party members and invited players have at least the level `nLevel`. False without a party.
    bool levelCheck(int32_t nLevel) const;
    static std::string ZoneName(int32_t zoneID);
    /// Returns a text that shows the zone of a member, or that the member is offline.
    static std::string PlaceOf(const _PARTY_MEMBER& member);
    /// Whether the member is in a zone that each player enters alone.
    static bool IsAloneThere(const _PARTY_MEMBER& member);
    /// Whether the member is in the party's dungeon, and the player is not.
    bool CanFollow(const _PARTY_MEMBER& member) const;
    /// Returns the names of the player and of the party members in the player's zone, as one text. Empty if no other member is
    /// there.
    std::string NamesHere() const;

    // ---- Updates from the server
    /// Applies a party update from the server. With `automatch`, a party counts as found by matchmaking if the player had none
    /// before.
    void pckPartyUpdate(const Held<_PARTY>& partyinfo, bool automatch);
    void pckPartyMemberUpdate(const Held<_PACKET_BROADCAST_PARTYMEMBER_UPDATE>& member);
    void pckPartyKickOut();
    /// Applies the party from the login reply. If the reply has none, leaves the current party.
    void PartyCheck(const Held<_PARTY>& partyinfo, uint32_t playerID);
    /// Updates the player's party from the login reply after a reconnect.
    void pckErrorPartyUpdate(const Held<_PARTY>& partyinfo);
    void Recv_SendPartyInvite(const Held<_PACKET_SEND_PARTY_INVITE>& invite);
    /// Asks the player whether to join a party, if the settings allow invitations from the leader. A new invitation replaces
    /// the leader's last one. After two refusals in a short time, the leader's invitations are ignored for a while. `answer`
    /// receives no value if the settings or earlier refusals forbid the question, or if the time to answer runs out. `partyID`:
    /// negative for arena parties.
    void AskToJoin(uint32_t leader, const std::string& question, Callback<void(std::optional<bool>)> answer,
                   int32_t partyID);
    /// Closes the question about an invitation that is no longer valid.
    void TakeBackInvitation(int32_t partyID);
    /// Handles the server's message about a departure to the party's goal: may enter the dungeon, or ask the player whether to
    /// follow. `zone`: the dungeon, or 0 for hunting in the field.
    void pckPartyStart(int32_t zone);
    /// Handles a member's request to become the leader.
    void pckPartyLeaderEntrust(const _Leader_Entrust& entrust);

    // ---- Player actions
    static void SendJoinPacket(int32_t nPartyID);
    /// Sets the goal of the party. The action runs after success.
    void SendGoalPacket(int32_t zone, int32_t monster, Action actionDone = {});
    /// Makes another member the leader. The action runs after success.
    void SendEntrustPacket(int32_t nPartyID, uint32_t dwPlayerID, Action actionDone = {});
    /// Makes another member the leader, if there is one, and then leaves the party. Returns false, and does nothing, if
    /// `dwPlayerID` is not the leader.
    bool AutoEntrust(uint32_t dwPlayerID);
    /// Leaves the party. With another player's id, removes that player from the party, which only the leader may do. Without a
    /// party, stops the matchmaking.
    void SendLeavePacket(uint32_t dwPlayerID);
    /// Clears the stored party, and removes it from the UI.
    void LeaveUpdate();
    /// Requests to enter the party's dungeon.
    void SetOut();
    /// Calls the members to `monster` in the field, if the player is the leader and the monster is the party's goal.
    void CallToHunt(int32_t monster);
    /// Starts matchmaking for a zone. 0: does nothing.
    void AutoMatchParty(int32_t nZoneID);
    /// Gives a new party a name in the player's language.
    void NameNewParty();
    /// Shows which members cannot enter the dungeon, and why.
    void ShowHinderedMembers();

private:
    void NotifyMemberChanges(const _PARTY& before) const;
    static void TellWhetherHere(const _PARTY_MEMBER& member, int32_t isHere);
    void munpamembers(const Action& actionDone);
    bool CheckAllow(uint32_t dwPlayerID) const;
    Task AskLeaderToHandOver(_Leader_Entrust entrust);
    std::function<bool()> IsUnderWay(int32_t zone, int32_t prey) const;
    Task AskToComeAlong(int32_t zone, int32_t prey);
    bool IsSomebodyIn(int32_t zone) const;
    Task Follow(int32_t zone, int32_t prey, std::function<bool()> isOver);
    Task ReportAbsentMembers(int32_t zone);

    struct Invitations
    {
        int32_t sent = 0, refused = 0, partyID = 0;
        double lastRefused = 0; // Time::game()
    };

    std::vector<uint32_t> _MunpamemberList;       // members of the player's guild, updated with each invitation
    std::map<uint32_t, Invitations> invitations_; // by leader
    TaskHandle question_;                         // dialog about a new leader
    TaskHandle departure_, absenceReport_;
    int32_t departures_ = 0; // number of the last departure; earlier dialogs close
};
