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

/// Keeps the player's party as the server describes it, for whoever shows it, and asks the server for changes.
class PartyManager : public MonoSingleton<PartyManager>, public OwnParty
{
public:
    static constexpr int32_t huntingZone = 1;
    int32_t _AutoZoneID = 0;          // where the party wants to go; 0: nowhere; huntingZone: it hunts a monster
    int32_t _AutoTargetID = 0;        // that monster
    bool _isLeaderRequesting = false; // somebody asks to lead the party
    bool setsOut = false;             // the player has asked to, and waits for the answer

    // ---- Questions
    /// Others are where the party wants to go: one can follow them.
    bool HasSetOut() const;
    /// And one of them stands: who has fallen may leave, too.
    bool FightsOn() const;
    /// How many its dungeon has room for; 0 when it has chosen none.
    int32_t RoomThere() const;
    /// Empty when he is not in the party.
    UserText GetMemberName(uint32_t dwPlayerID) const;
    /// All have this level, also those who have only been invited.
    bool levelCheck(int32_t nLevel) const;
    static std::string ZoneName(int32_t zoneID);
    /// For the player to read: a zone, that he is alone there, or that he is not in the game.
    static std::string PlaceOf(const _PARTY_MEMBER& member);
    /// Nobody can come after him.
    static bool IsAloneThere(const _PARTY_MEMBER& member);
    /// He is in the party's dungeon, and the player is not.
    bool CanFollow(const _PARTY_MEMBER& member) const;
    /// Of all members who are in the player's zone, himself included, for a label. Empty when he is alone.
    std::string NamesHere() const;

    // ---- What the server tells
    /// Others have come or gone. `automatch`: a first party is one that the player has waited for.
    void pckPartyUpdate(const Held<_PARTY>& partyinfo, bool automatch);
    void pckPartyMemberUpdate(const Held<_PACKET_BROADCAST_PARTYMEMBER_UPDATE>& member);
    void pckPartyKickOut();
    /// The party of the login's reply, if there is one.
    void PartyCheck(const Held<_PARTY>& partyinfo, uint32_t playerID);
    /// The same, after the line had dropped.
    void pckErrorPartyUpdate(const Held<_PARTY>& partyinfo);
    void Recv_SendPartyInvite(const Held<_PACKET_SEND_PARTY_INVITE>& invite);
    /// Asks the player whether he joins somebody's party, unless he wants no invitations of such people. Who says nothing
    /// does not, and the newest question of each takes the place of the last one. Whom the player has refused twice asks him
    /// no more for a while.
    /// `answer`: none when he has not answered, or not been asked. `partyID`: below nothing for the arena's.
    void AskToJoin(uint32_t leader, const std::string& question, Callback<void(std::optional<bool>)> answer,
                   int32_t partyID);
    /// Its leader asks no more.
    void TakeBackInvitation(int32_t partyID);
    /// The party sets out. Who has not asked for it has some seconds to stay behind. Who writes, reads or listens stays, and
    /// is asked when he has come to an end. Zone 0: they hunt in the field.
    void pckPartyStart(int32_t zone);
    /// Somebody wants to lead the party: its leader is asked.
    void pckPartyLeaderEntrust(const _Leader_Entrust& entrust);

    // ---- What the player does
    static void SendJoinPacket(int32_t nPartyID);
    /// Chooses where the party goes. The action runs when that holds.
    void SendGoalPacket(int32_t zone, int32_t monster, Action actionDone = {});
    /// Makes somebody else the leader. The action runs when he is.
    void SendEntrustPacket(int32_t nPartyID, uint32_t dwPlayerID, Action actionDone = {});
    /// The leader leaves, and another member leads. False: this is not the leader.
    bool AutoEntrust(uint32_t dwPlayerID);
    /// Leaves it, or as its leader sends somebody away.
    void SendLeavePacket(uint32_t dwPlayerID);
    /// The player has left.
    void LeaveUpdate();
    /// To where the party wants to go: the leader takes all along, and the others follow him.
    void SetOut();
    /// The leader sets out for the party's prey in the field: the others hear of it.
    void CallToHunt(int32_t monster);
    /// Looks for others who want to go to this zone. 0: nowhere.
    void AutoMatchParty(int32_t nZoneID);
    /// The player has founded it: it has a name in his language.
    void NameNewParty();
    /// The party cannot set out: who keeps it from that, and why.
    void TellWhoCannotGo();

private:
    void TellWhoCameAndWent(const _PARTY& before) const;
    static void TellWhetherHere(const _PARTY_MEMBER& member, int32_t isHere);
    void munpamembers(const Action& actionDone);
    bool CheckAllow(uint32_t dwPlayerID) const;
    Task AskWhoLeads(_Leader_Entrust entrust);
    std::function<bool()> IsUnderWay(int32_t zone, int32_t prey) const;
    Task AskToComeAlong(int32_t zone, int32_t prey);
    bool IsSomebodyIn(int32_t zone) const;
    Task Follow(int32_t zone, int32_t prey, std::function<bool()> isOver);
    Task TellWhoStays(int32_t zone);

    struct Invitations
    {
        int32_t sent = 0, refused = 0, partyID = 0;
        double lastRefused = 0; // by Time::game()
    };

    std::vector<uint32_t> _MunpamemberList;       // of the player's guild, since the last invitation
    std::map<uint32_t, Invitations> invitations_; // of each leader
    TaskHandle question_;                         // whether somebody else may lead
    TaskHandle departure_, tellsWhoStays_;
    int32_t departures_ = 0; // to which others have called the player: only the last one counts
};
