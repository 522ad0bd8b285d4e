/*
 * Holds the state of the player's party and connects server packets, dialogs and player actions
 * with it. pckPartyUpdate replaces the record in _selfParty as a whole, pckPartyMemberUpdate
 * patches single members in it, and pckPartyKickOut clears it. Requests go out through packets()
 * or Leaderboard, and their replies run later in listeners, when the party may have changed.
 * Questions from other players are dialogs with a funcClose test, and counters such as departures_
 * and the one in invitations_ make this test end outdated dialogs.
 */
#include "features/social/PartyManager.h"

#include "core/StringMng.h"
#include "core/UserSetting.h"
#include "engine/Json.h"
#include "engine/Localization.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "features/quests/InterQuickQuest.h"
#include "features/quests/QuestManager.h"
#include "features/quests/StageClear.h"
#include "features/quests/UIDungeonEnteranceInfo.h"
#include "features/social/InterChattingMini.h"
#include "features/social/InterParty.h"
#include "features/social/PartyHindrance.h"
#include "features/social/UIQuickParty.h"
#include "net/Leaderboard.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/CharacterScope.h"
#include "player/Creatures.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/TextRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/OthersAsk.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

#include <algorithm>
#include <tuple>

namespace
{
constexpr float secondsToAnswer = 10, secondsToStay = 7;

/// Reply handler that only returns the return code. The dispatcher shows the message for an error code.
constexpr auto onlyCode = [](const auto& reply) { return reply->nReturnCode; };

/// Returns a reply handler that reports errors only if the player has agreed (`yes`).
auto codeOfAnswer(bool yes)
{
    // Codes above 0 count as success, so the fixed 1 keeps the result of a refusal from being
    // shown as an error.
    return [yes](const auto& reply) { return yes ? reply->nReturnCode : 1; };
}

/// Sends the answer to an invitation. If the server no longer knows an accepted invitation, asks to join the party directly,
/// unless the player has joined another one.
void answerInvitation(int32_t partyID, std::optional<bool> answer)
{
    // An empty optional is not equal to true, so a missing answer and a refusal both give false
    // here.
    const bool accepts = answer == true;
    // A negative party id means "no answer". Earlier hosts do not know it, and take the refusal that follows.
    if (!answer) packets().Send_ReqPartyReply(codeOfAnswer(false), -partyID, false);
    const auto onReply = [partyID, accepts](const auto& reply) {
        const bool isLate = accepts && reply->nReturnCode == ErrorCode::ERROR_PARTY_NOT_EXIST;
        if (isLate && !PartyManager::HasJoinedOthers())
            PartyManager::SendJoinPacket(partyID); // not if the player has joined another party meanwhile
        // A late acceptance also returns 1, since its error is handled by the join request above.
        // Other errors of an acceptance reach the dispatcher.
        return accepts && !isLate ? reply->nReturnCode : 1;
    };
    // Runs for a missing answer too: for party 57 the server first gets -57 and then 57, both with
    // false.
    packets().Send_ReqPartyReply(onReply, partyID, accepts);
}

/// Adds a notice to the party channel of the chat, only for this player.
void tellParty(const std::string& text)
{
    InterChattingMini::AddChatData(eCHATTYPE::CHATTYPE_PARTY, 0, eCLASS::CLASS_NONE, "", text, "");
}

/// Shows a badge on the party tab of the quest tracker, unless this tab or the party window is open.
void markParty()
{
    if (const auto tracker = NGUIManager::instance()->GetUI<InterQuickQuest>(NGType::QuickQuest, false))
        tracker->PartyNewCheck(true);
}

// Writes the party and its occupied slots to the log. Slots with player id 0 are free and left
// out.
void logParty(const _PARTY& party)
{
    std::string text = StringMng::Format("Party {0}, led by {1}:", party.nPartyID, party.dwLeaderID);
    for (const _PARTY_MEMBER& member : party.PartyMember)
        if (member.PCInfo.dwPlayerID != 0)
            text += StringMng::Format(" {0} ({1}, {2})", member.PCInfo.szName, member.PCInfo.dwPlayerID,
                                      enumName(member.eMemberState));
    Log::information(text);
}

/// Returns why a member cannot enter the dungeon.
std::string reasonOf(const PartyHindrance& hindrance)
{
    const auto tables = TableManager::instance();
    const _TABLE_ZONE* const zone = tables->mTableZone.Find(hindrance.zoneid);
    // Without the row of the zone there is neither a name nor a condition to show, so the reason
    // stays empty.
    if (!zone) return "";
    using Entrance = UIDungeonEnteranceInfo;
    const _TABLE_SCHEDULE* const days = tables->mTableSchedule.Find(zone->dwScheduleId);
    switch (hindrance.why) {
    case PartyHindrance::Level: return Entrance::ReasonOf(*zone, Entrance::NOT_LEVEL);
    case PartyHindrance::Order:
        // NOT_DAY needs a schedule that is closed now. A zone without a schedule row falls to
        // NOT_YET.
        return Entrance::ReasonOf(*zone, days && !days->CheckEnable() ? Entrance::NOT_DAY : Entrance::NOT_YET);
    case PartyHindrance::UsedUp: return Entrance::ReasonOf(*zone, Entrance::NONE);
    case PartyHindrance::Fights:
        return StringMng::Format(Localization::text("PartyHindrance.Fights"), zone->ZoneName());
    default: return StringMng::Format(Localization::text("PartyHindrance.Result"), zone->ZoneName());
    }
}

/// Lists the reasons why members cannot enter the dungeon: one line for each reason, with the names of these members.
std::string describe(const Json& players)
{
    std::vector<std::pair<std::string, std::string>> lines;
    for (const auto& each : fromJson<std::vector<PartyHindrance>>(players)) {
        const std::string reason = reasonOf(each);
        // Searching by the text keeps the reasons in the order of their first appearance. If A and
        // C fail with one reason and B with another, the first line names A and C, the second B.
        const auto line = std::ranges::find(lines, reason, [](const auto& known) { return known.first; });
        if (line == lines.end())
            lines.emplace_back(reason, each.nickname.ToString());
        else
            line->second = StringMng::Format(Localization::text("PartyHindrance.Names"), line->second, each.nickname);
    }
    // Each line starts with a line break, so the result can be appended to a message. Without
    // hindrances it stays empty, which ShowHinderedMembers tests.
    std::string text;
    for (const auto& [reason, names] : lines)
        text += '\n' + StringMng::Format(Localization::text("PartyHindrance"), reason, names);
    return text;
}

/// Whether the player is occupied with a dialogue, a tutorial hint, the chat, or a window or cut-scene (PlayerActivity::Page).
/// Page does not count while the party window or the result of a party dungeon is visible.
bool isBusy()
{
    const bool isAtIt = NGUIManager::instance()->IsLoadedActive(NGType::Party) ||
                        (StageClear::ShowsResult() && isForParties(GameData::Inst()->curZoneType));
    const PlayerActivity calls = PlayerActivity::Talk | PlayerActivity::Hint | PlayerActivity::Writing |
                                 (isAtIt ? PlayerActivity::Nothing : PlayerActivity::Page);
    return !mayInterrupt(anythingBut(calls));
}

void closeWindow()
{
    if (const auto window = NGUIManager::instance()->GetUI<InterParty>(NGType::Party, false)) window->OnCloseWnd();
}

// Calls LeaveUpdate and not SendLeavePacket: the local party state is cleared without a request to
// leave the party.
ON_CHARACTER_LEFT
{
    if (const auto party = PartyManager::Get(); party && party->_selfParty) party->LeaveUpdate();
}
} // namespace

// ---- Queries

bool PartyManager::HasSetOut() const
{
    // The online test matters because the record of an offline member can still name the goal
    // zone. The player's own presence there does not count.
    const auto isThere = [this](const _PARTY_MEMBER& member) {
        const _CREATURE_PC& info = member.PCInfo;
        return member.nOnline && info.dwPlayerID != 0 && !IsMySelf(info.dwPlayerID) && info.Move.nZone == _AutoZoneID;
    };
    return _selfParty && RoomThere() > 0 && std::ranges::any_of(_selfParty->PartyMember, isThere);
}

// Differs from HasSetOut in the health test: a member who lies in the goal zone with 0 HP does not
// keep the fight going.
bool PartyManager::FightsOn() const
{
    return RoomThere() > 0 && std::ranges::any_of(Company(), [this](const _PARTY_MEMBER* member) {
               return member->PCInfo.Move.nZone == _AutoZoneID && member->PCInfo.nPoint[+ePOINT::HP] > 0;
           });
}

// Gives the party type of the goal zone, or 0 if the table does not know this zone. The queries
// here use it as a test: above 0, the goal is a zone for parties.
int32_t PartyManager::RoomThere() const
{
    const _TABLE_ZONE* const goal = TableManager::instance()->mTableZone.Find(_AutoZoneID);
    return goal ? goal->dwPartyType : 0;
}

// Returns an empty text for an id that is not found, so the result can go into a message without a
// check.
UserText PartyManager::GetMemberName(uint32_t dwPlayerID) const
{
    const auto* const member = FindMember(dwPlayerID);
    return member ? UserText(member->PCInfo.szName) : UserText();
}

// Invited players are checked as well, because just the state NONE is left out. With nLevel 30,
// members of level 35 and 29 give false. Without a party the result is false too.
bool PartyManager::levelCheck(int32_t nLevel) const
{
    return _selfParty && std::ranges::none_of(_selfParty->PartyMember, [nLevel](const _PARTY_MEMBER& member) {
               return member.eMemberState != eMEMBERSTATE::MEMBERSTATE_NONE && member.PCInfo.nLevel < nLevel;
           });
}

std::string PartyManager::ZoneName(int32_t zoneID) { return TableHelper::GetZoneName(zoneID); }

bool PartyManager::IsAloneThere(const _PARTY_MEMBER& member)
{
    const _TABLE_ZONE* const zone = TableManager::instance()->mTableZone.Find(member.PCInfo.Move.nZone);
    return zone && isForOne(zone->dwZoneType);
}

std::string PartyManager::PlaceOf(const _PARTY_MEMBER& member)
{
    // Comes first, so that an offline member gets the away text whatever zone the record still
    // holds.
    if (!member.nOnline) return Localization::text("Friend.Away");
    const std::string zone = ZoneName(member.PCInfo.Move.nZone);
    return IsAloneThere(member) ? StringMng::Format(Localization::text("Friend.Alone"), zone) : zone;
}

// Following is possible only into the goal zone, and not if the player is already in it.
bool PartyManager::CanFollow(const _PARTY_MEMBER& member) const
{
    const int32_t zone = member.PCInfo.Move.nZone;
    return member.nOnline && zone == _AutoZoneID && RoomThere() > 0 && zone != GameData::Inst()->curZoneID;
}

bool PartyManager::IsSomebodyIn(int32_t zone) const
{
    return std::ranges::any_of(Company(), [zone](const auto* member) { return member->PCInfo.Move.nZone == zone; });
}

// Puts the names together through a localized pattern, two at a time: A, B and C become
// Names(Names(A, B), C). Returns an empty text if no other member is in the player's zone.
std::string PartyManager::NamesHere() const
{
    std::string names = user().szNickName.ToString();
    bool isAlone = true;
    for (const _PARTY_MEMBER* const member : Company()) {
        if (member->PCInfo.Move.nZone != GameData::Inst()->curZoneID) continue;
        names = StringMng::Format(Localization::text("PartyHindrance.Names"), names, member->PCInfo.szName);
        isAlone = false;
    }
    return isAlone ? "" : names;
}

// ---- Updates from the server

void PartyManager::pckPartyUpdate(const Held<_PARTY>& partyinfo, bool automatch)
{
    logParty(*partyinfo);
    const auto* const own = find(*partyinfo, ownID());
    // A party that does not list the player may have withdrawn its invitation, so an open question
    // about it is closed. After that, a record in which the player is missing or just invited must
    // not replace the current party.
    if (!own) TakeBackInvitation(partyinfo->nPartyID);
    if (!own || own->eMemberState == eMEMBERSTATE::MEMBERSTATE_INVITE) return;
    // Has to be read before the exchange below. A record with party id 0 counts as no party.
    const bool hadNone = !_selfParty || _selfParty->nPartyID == 0;
    const Held<_PARTY> before = std::exchange(_selfParty, partyinfo);
    // Only two records of the same party are compared. After a change from party 5 to party 7, the
    // comparison would report the members of 5 as gone and those of 7 as new.
    if (before && before->nPartyID == partyinfo->nPartyID) NotifyMemberChanges(*before);

    const auto window = NGUIManager::instance()->GetUI<InterParty>(NGType::Party, true);
    window->UpdateData();
    const auto panel = UIQuickParty::Get();
    if (panel) panel->UpdateData();
    EntityMgr::instance()->UpdatePartyList();
    window->_uiPartyManagement->SetPartyGoalText(partyinfo->nZoneID, partyinfo->nTargetID);
    // The rest is for the moment when matchmaking brings a player without a party into one. Later
    // updates of the same party stop here.
    if (!automatch || !hadNone) return;
    if (IsLeader()) NameNewParty(); // found by matchmaking
    if (panel) panel->SuccessAutoPartyMatch();
}

// Compares the old record with _selfParty, so the new record must already be in place. Members are
// looked up in both directions: if A and B become A and C, the chat reports first that B has left
// and then that C has joined.
void PartyManager::NotifyMemberChanges(const _PARTY& before) const
{
    constexpr int32_t hasJoined = 124, hasLeft = 125;
    // Because of the state test, a guest who accepts changes from "not a member" to "member" and
    // is reported as joined at that moment, not when invited.
    const auto isMember = [](const _PARTY& party, uint32_t id) { // invited players do not count
        const auto* const known = find(party, id);
        return known && known->eMemberState == eMEMBERSTATE::MEMBERSTATE_MEMBER;
    };
    bool isNews = false;
    const auto say = [&](const std::string& text, const _PARTY_MEMBER& about) {
        tellParty(StringMng::Format(text, about.PCInfo.szName));
        isNews = true;
    };
    const auto tell = [&](const _PARTY& party, const _PARTY& other, int32_t text) {
        for (const _PARTY_MEMBER& member : party.PartyMember) {
            const uint32_t id = member.PCInfo.dwPlayerID;
            if (isMember(party, id) && !isMember(other, id)) say(TableHelper::GetString(text), member);
        }
    };
    tell(before, *_selfParty, hasLeft);
    tell(*_selfParty, before, hasJoined);
    for (const _PARTY_MEMBER& member : _selfParty->PartyMember) {
        // Passes the old entry with the new online flag, since TellWhetherHere reports the
        // difference between the two.
        const auto* const known = find(before, member.PCInfo.dwPlayerID);
        if (known) TellWhetherHere(*known, member.nOnline);
    }
    // A guest who has accepted is still found in the new record, now as a member. What remains are
    // invitations that have disappeared, and only the leader is told about them.
    for (const _PARTY_MEMBER& guest : before.PartyMember)
        if (IsLeader() && guest.eMemberState == eMEMBERSTATE::MEMBERSTATE_INVITE &&
            !find(*_selfParty, guest.PCInfo.dwPlayerID))
            say(Localization::text("PartyRefused"), guest);
    const auto* const leader = find(*_selfParty, _selfParty->dwLeaderID);
    if (leader && before.dwLeaderID != _selfParty->dwLeaderID) say(Localization::text("PartyLeader"), *leader);
    // Sets the badge once, however many notices there were. Changes between online and offline do
    // not set isNews and so leave the badge alone.
    if (isNews) markParty();
}

/// Adds a notice if a member has gone offline or returned.
void PartyManager::TellWhetherHere(const _PARTY_MEMBER& member, int32_t isHere)
{
    const bool isAsked = member.eMemberState != eMEMBERSTATE::MEMBERSTATE_MEMBER;
    // Both flags are reduced to zero or not zero before the comparison, so a change from 1 to 2 is
    // not a return.
    if (isAsked || IsMySelf(member.PCInfo.dwPlayerID) || (member.nOnline != 0) == (isHere != 0)) return;
    tellParty(
        StringMng::Format(Localization::text(isHere ? "Friend.HasCome" : "Friend.HasGone"), member.PCInfo.szName));
}

// Changes the stored record in place and touches just the values that this packet carries. Names,
// member states and the leader change with a full record in pckPartyUpdate. A packet about a
// player outside the party is ignored.
void PartyManager::pckPartyMemberUpdate(const Held<_PACKET_BROADCAST_PARTYMEMBER_UPDATE>& member)
{
    auto* const known = _selfParty ? find(*_selfParty, member->dwPlayerID) : nullptr;
    if (!known) return;
    // Must run before the next line, because it compares the new flag with the one still stored.
    TellWhetherHere(*known, member->nOnline);
    known->nOnline = member->nOnline;
    _CREATURE_PC& info = known->PCInfo;
    info.nLevel = member->nLevel;
    info.fAbility = member->fAbility;
    info.Move = member->Move;
    info.nPoint = member->nPoint;
    if (const auto panel = UIQuickParty::Get()) panel->UpdateMember();
    if (const auto window = shownWindow<InterParty>(NGType::Party)) window->UpdateMembers();
}

// Also serves as the local part of leaving, through LeaveUpdate. Clearing _isLeaderRequesting
// makes the test of an open handover question true, so that dialog closes as well.
void PartyManager::pckPartyKickOut()
{
    _selfParty = nullptr;
    _isLeaderRequesting = setsOut = false;
    EntityMgr::instance()->UpdatePartyList();
    if (const auto panel = UIQuickParty::Get()) panel->_bIsParty(false);
    closeWindow();
}

void PartyManager::PartyCheck(const Held<_PARTY>& partyinfo, uint32_t playerID)
{
    if (const auto panel = UIQuickParty::Get()) panel->OnAutoPartyCancel(); // ends the matchmaking of another character
    // A valid party id means that the server still has the player in a party, and its record
    // replaces the local one. The false keeps this from being announced as a matchmaking success.
    if (partyinfo->nPartyID > 0) return pckPartyUpdate(partyinfo, false);
    if (!_selfParty) return;
    // Must come before LeaveUpdate: the request takes the party id from _selfParty and would carry
    // 0 after the reset.
    SendLeavePacket(playerID);
    LeaveUpdate(); // regardless of the reply
}

void PartyManager::pckErrorPartyUpdate(const Held<_PARTY>& partyinfo)
{
    // Gives up a start request that is still waiting. Otherwise the next pckPartyStart would take
    // the flag as the player's own departure and enter without asking.
    setsOut = false;
    for (auto& [leader, his] : invitations_) ++his.sent; // closes old invitations: the service has dropped them
    if (partyinfo->nPartyID > 0)
        pckPartyUpdate(partyinfo, false);
    else if (_selfParty)
        LeaveUpdate();
    if (!IsLeader()) _isLeaderRequesting = false; // the reply may have been lost
}

// ---- Questions from other players

void PartyManager::Recv_SendPartyInvite(const Held<_PACKET_SEND_PARTY_INVITE>& invite)
{
    constexpr int32_t doYouJoin = 64;
    const _PARTY& party = invite->PartyInfo;
    const auto* const leader = find(party, party.dwLeaderID);
    // Without the leader's record there is no name to ask with, so the invitation is treated as
    // unanswered.
    if (!leader) return answerInvitation(party.nPartyID, std::nullopt);
    AskToJoin(
        party.dwLeaderID, StringMng::Format(TableHelper::GetString(doYouJoin), leader->PCInfo.szName),
        [partyID = party.nPartyID](std::optional<bool> joins) { answerInvitation(partyID, joins); }, party.nPartyID);
}

// Raising the counter is enough to close the dialog: its funcClose compares the number it was
// opened with against this one.
void PartyManager::TakeBackInvitation(int32_t partyID)
{
    for (auto& [leader, his] : invitations_)
        if (his.partyID == partyID) ++his.sent;
}

void PartyManager::pckPartyStart(int32_t zone)
{
    const bool hunts = zone == 0; // in the field, without a dungeon
    // The leader has made the call and needs no question. For the others it is outdated if the
    // party's goal is no longer a hunt.
    if (hunts && (IsLeader() || _AutoZoneID != huntingZone)) return;
    // The exchange stands first in the condition so that the flag is used up for the leader too. A
    // player who pressed start, and the leader, enter directly; the other members are asked below.
    if (!hunts && (std::exchange(setsOut, false) || IsLeader())) {
        if (HasCompany() && IsLeader()) absenceReport_ = startTask(ReportAbsentMembers(zone));
        return EntityMgr::instance()->Recv_PARTY_START(zone);
    }
    // The second argument separates the two cases from here on: prey 0 means a dungeon, any other
    // value a monster in the field.
    startTask(AskToComeAlong(zone, hunts ? _AutoTargetID : 0));
}

/// Returns a function that tells whether the player can still follow the party to this goal.
std::function<bool()> PartyManager::IsUnderWay(int32_t zone, int32_t prey) const
{
    constexpr double onTheWay = 15, hunt = 120;
    // Remembers where the player is now. A player may still stand in a finished dungeon when the
    // call comes, and this one must not count as a fight, while a dungeon entered later does.
    const auto victory = zoneScope(); // does not interrupt another fight
    // Leader and start time are copied now, because the function is called again and again while
    // the dialog is open and during Follow.
    return [this, zone, prey, victory, leader = _selfParty ? _selfParty->dwLeaderID : 0, start = Time::game()] {
        const auto game = GameData::Inst();
        const bool fights = game->isInDungeon() && !game->isZoneChanging && zoneScope() != victory;
        const bool isAwaited = NGUIManager::instance()->IsLoadedActive(NGType::ArenaEnterMessage);
        if (!IsMember(leader) || fights || isAwaited) return false;
        const double passed = Time::game() - start;
        // A hunt is valid for 120 seconds while the party keeps the same target. A dungeon call is
        // valid for 15 seconds, and after that as long as somebody is inside: at 40 seconds it
        // depends on IsSomebodyIn alone.
        return prey != 0 ? _AutoTargetID == prey && passed < hunt : passed < onTheWay || IsSomebodyIn(zone);
    };
}

/// Asks the player whether to follow the party to its goal. Without an answer, the player follows only if isBusy() is false.
Task PartyManager::AskToComeAlong(int32_t zone, int32_t prey)
{
    // Each new call raises departures_, so an older question or an older Follow sees a different
    // number and ends.
    const std::function<bool()> isOver = [this, goesOn = IsUnderWay(zone, prey), number = ++departures_] {
        return number != departures_ || !goesOn();
    };
    const _TABLE_CREATURE* const boss = TableManager::instance()->mTableCreature.Find(prey);
    const std::string news =
        StringMng::Format(Localization::text("PartyStart"), GetMemberName(_selfParty ? _selfParty->dwLeaderID : 0),
                          boss ? boss->Name() : ZoneName(zone));
    // Taken once at the start. A busy player gets the notices in the chat right away, and
    // `answered` then does not repeat that the player stayed.
    const bool stays = isBusy();
    if (stays) {
        tellParty(news);
        tellParty(Localization::text("PartyStart.Stayed"));
        markParty();
    }
    const auto answered = [this, zone, prey, stays, isOver](bool comes) {
        if (comes)
            departure_ = startTask(Follow(zone, prey, isOver));
        else if (!stays)
            tellParty(Localization::text("PartyStart.Stayed"));
    };
    MessageBox::MessageData data(news, {this, answered}, secondsToStay, MessageBox::BS_OKCANCEL);
    data.button1 = {Localization::text("PartyStart.Come")};
    data.button2 = {Localization::text("PartyStart.Stay")};
    // Checks isBusy() again, because the player may have opened something during the 7 seconds.
    // Somebody who was busy at the start stays, even if free by now.
    data.actionTimeover = {this, [answered, stays] { answered(!stays && !isBusy()); }};
    data.funcClose = {this, isOver};
    return AskForOthers(data, PlayerActivity::Fight);
}

/// Follows the party to its goal. Waits until a running change of zone has ended.
Task PartyManager::Follow(int32_t zone, int32_t prey, std::function<bool()> isOver)
{
    constexpr float near = 8;
    co_await Until([] { return !GameData::Inst()->isZoneChanging; });
    const auto own = ownCharacter();
    // Tested after the wait, as the call may have ended during the change of zone and the
    // character may not exist.
    if (isOver() || !own) co_return;
    // If members are already inside, SetOut sends a start request and sets the flag that lets
    // pckPartyStart enter without a question. Otherwise the start that was announced is carried
    // out directly.
    if (prey == 0) co_return IsSomebodyIn(zone) ? SetOut() : EntityMgr::instance()->Recv_PARTY_START(zone);
    const _POS home = EntityMgr::instance()->GetHomePosition(prey);
    own->AutoMove(home.nZone, Vector3(home.vPos), {}, {}, "", near, EntityMyself::CurrentBehaviour::Normal);
}

/// Gives the members time to decide, and then tells the leader which of them are not in the dungeon.
Task PartyManager::ReportAbsentMembers(int32_t zone)
{
    constexpr float onTheWay = 3;
    // If another member is already in the goal zone, the party is under way and this notice is
    // left out.
    if (!HasSetOut()) tellParty(Localization::text("PartyStart.Called"));
    // Waits 7 + 3 = 10 seconds: the time of the question to the members and some time for the way.
    co_await Seconds(secondsToStay + onTheWay);
    // The report makes sense only while the leader is in this dungeon.
    if (GameData::Inst()->curZoneID != zone) co_return;
    for (const _PARTY_MEMBER* const member : Company()) // a member may still be in the last dungeon's zone
        if (!EntityMgr::instance()->FindPlayer(member->PCInfo.dwPlayerID))
            tellParty(StringMng::Format(Localization::text("PartyStart.Stays"), member->PCInfo.szName));
}

void PartyManager::AskToJoin(uint32_t leader, const std::string& question, Callback<void(std::optional<bool>)> answer,
                             int32_t partyID)
{
    constexpr int32_t enough = 2;
    constexpr double peace = 60;
    const auto decide = [this, leader, question, answer, partyID] {
        // The dialog keeps a reference to this entry, so entries of invitations_ must stay in
        // place while a question is open.
        Invitations& his = invitations_[leader];
        if (Time::game() > his.lastRefused + peace) his.refused = 0;
        // After two refusals, further invitations from this leader go unanswered without a dialog
        // until more than 60 seconds have passed since the last refusal. With refusals at 0 and 30
        // seconds, one at 80 is dropped and one at 91 is shown again.
        if (!CheckAllow(leader) || his.refused >= enough) return answer(std::nullopt);
        const auto answered = [&his, answer](bool joins) {
            his.refused = joins ? 0 : his.refused + 1;
            his.lastRefused = Time::game();
            answer(joins);
        };
        MessageBox::MessageData data(question, {this, answered}, secondsToAnswer, MessageBox::BS_OKCANCEL);
        // Running out of time is no refusal: the counter stays as it is, and the inviting side
        // gets "no answer".
        data.actionTimeover = [answer] { answer(std::nullopt); };
        his.partyID = partyID;
        // The new number closes an older question from the same leader, so at most the latest one
        // stays open. Joining another party closes the question too, provided it belongs to a
        // party id above 0.
        data.funcClose = {this, [this, &his, number = ++his.sent] {
                              const bool hasOthers = his.partyID > 0 && HasJoinedOthers();
                              return his.sent != number || hasOthers;
                          }};
        startTask(AskForOthers(data));
    };
    // CheckAllow needs the friend list and the guild list, so the decision waits until both
    // requests have ended.
    EntityMgr::instance()->UpdateFriendList([this, decide](const auto&) { munpamembers(decide); });
}

/// Requests the members of the player's guild. The action runs also on failure.
void PartyManager::munpamembers(const Action& actionDone)
{
    const uint32_t guild = user().MunpaData.dwMunpaID;
    if (guild == 0) {
        _MunpamemberList.clear(); // the player may have left a guild
        return actionDone();
    }
    const auto onReply = [this, actionDone](ReturnCode code, const Json& reply) {
        // The old list is replaced only by a valid reply. After a failure, CheckAllow goes on with
        // the members known before.
        if (code == ReturnCode::OK && reply["munpamembers"].isArray()) {
            _MunpamemberList.clear();
            for (const Json& member : reply["munpamembers"].items())
                if (member["munpagrade"].toInt() >= 0) // negative: pending applications
                    _MunpamemberList.push_back(static_cast<uint32_t>(member["playerid"].toInt()));
        }
        actionDone();
    };
    Leaderboard::instance()->Request("munpamembers", Json::object({{"munpaid", guild}}), {this, onReply});
}

// For a friend or guild member, one matching setting is enough, and allowHero applies to strangers
// alone. A friend outside the guild is therefore turned away when allowFriend is off, even if
// allowHero is on.
bool PartyManager::CheckAllow(uint32_t dwPlayerID) const
{
    const UserSetting& setting = GameData::userSetting;
    const bool isFriend = EntityMgr::instance()->IsInFriendList(dwPlayerID);
    const bool isOfGuild = std::ranges::count(_MunpamemberList, dwPlayerID) > 0;
    return isFriend || isOfGuild ? (isFriend && setting.allowFriend) || (isOfGuild && setting.allowMunpa)
                                 : setting.allowHero;
}

void PartyManager::pckPartyLeaderEntrust(const _Leader_Entrust& entrust)
{
    // This state says nothing about a running request, so the flag and an open question stay
    // untouched.
    if (entrust.eState == eEntrustState::eENTRUST_COOLTIME) return;
    const bool hasAsked = _isLeaderRequesting;
    _isLeaderRequesting = entrust.eState == eEntrustState::eENTRUST_REQUEST;
    if (!hasAsked && _isLeaderRequesting && IsMySelf(entrust.dwRequestorID))
        InterMessage::Set(Localization::text("InterParty.LeadAsked"));
    if (hasAsked && _isLeaderRequesting && question_) return; // the server repeats the question in each zone
    // Reached when the request is new or has ended. An old question must not stay open in either
    // case.
    question_.stop();
    if (_isLeaderRequesting && IsLeader()) question_ = startTask(AskLeaderToHandOver(entrust));
}

/// Asks the leader to hand over the leadership. Agrees automatically if the leader does not answer in time.
Task PartyManager::AskLeaderToHandOver(_Leader_Entrust entrust)
{
    constexpr int32_t doYouAgree = 866;
    const auto answer = [](bool yes) { packets().Send_ReqEntrustReply(codeOfAnswer(yes), yes); };
    // The question ends if the request is over, the leadership has moved on or the requesting
    // player has left the party.
    const auto isOver = [this, id = entrust.dwRequestorID] {
        return !_isLeaderRequesting || !IsLeader() || !IsMember(id);
    };
    MessageBox::MessageData data(
        StringMng::Format(TableHelper::GetString(doYouAgree), GetMemberName(entrust.dwRequestorID)), answer,
        secondsToAnswer, MessageBox::BS_OKCANCEL);
    data.actionTimeover = [answer] { answer(true); };
    data.funcClose = {this, isOver};
    return AskForOthers(data);
}

// ---- Player actions

void PartyManager::SendJoinPacket(int32_t nPartyID)
{
    packets().Send_ReqPartyJoin(covered([](const auto&) {}), nPartyID);
}

void PartyManager::SetOut()
{
    if (!_selfParty) return;
    // Marks the coming pckPartyStart as the player's own wish, so that it enters without a
    // question.
    setsOut = true;
    packets().Send_ReqPartyStart(_selfParty->nPartyID, _AutoZoneID);
}

// Sends the call only while this monster is still the party's goal, and only if there is somebody
// to call.
void PartyManager::CallToHunt(int32_t monster)
{
    if (IsLeader() && HasCompany() && _AutoZoneID == huntingZone && _AutoTargetID == monster)
        packets().Send_ReqPartyStart(_selfParty->nPartyID, huntingZone);
}

void PartyManager::NameNewParty()
{
    const std::string name = Localization::text("PartyName");
    // The comparison saves a request if the party already has this name.
    if (_selfParty && _selfParty->szName.str() != name)
        packets().Send_ReqPartyName(onlyCode, _selfParty->nPartyID, name);
}

void PartyManager::ShowHinderedMembers()
{
    WaitingCover::show();
    // The cover's own handle is kept, so the reply hides this cover and not one shown later by
    // another request.
    const auto onReply = [cover = WaitingCover::latest()](ReturnCode code, const Json& reply) {
        constexpr int32_t notAll = -ErrorCode::ERROR_NOT_CONDITION_PARTY_MEMBER;
        WaitingCover::hide(cover);
        const auto* const row = TableManager::instance()->mTableErrorMessage.Find(notAll);
        // Stays empty if the request fails or no member is hindered any more. The general message
        // is shown then.
        const std::string who = code == ReturnCode::OK ? describe(reply["returncode"]["players"]) : "";
        if (row && !who.empty())
            MessageBox::Set(row->Text() + who);
        else
            TableHelper::ErrorMessage(notAll); // changed since, or the host is an earlier version
    };
    Leaderboard::instance()->Request("partyhindrances", Json::object({{"playerid", ownID()}}), {this, onReply});
}

void PartyManager::SendGoalPacket(int32_t zone, int32_t monster, Action actionDone)
{
    if (!_selfParty) return;
    const PacketListener<_PACKET_RESPONSE_PARTY_ZONE> listener = [actionDone](const auto& reply) {
        // On an error the window keeps its goal and actionDone does not run.
        if (reply->nReturnCode < 1) return reply->nReturnCode;
        const auto window = NGUIManager::instance()->GetUI<InterParty>(NGType::Party, true);
        // Shows the goal from the reply rather than the requested one, so the window agrees with
        // the server.
        window->_uiPartyManagement->SetPartyGoalText(reply->nZoneID, reply->nTargetID);
        actionDone();
        return reply->nReturnCode;
    };
    packets().Send_ReqPartyZone(listener, _selfParty->nPartyID, zone, monster);
}

void PartyManager::SendEntrustPacket(int32_t nPartyID, uint32_t dwPlayerID, Action actionDone)
{
    const auto onReply = [actionDone](const auto& reply) {
        // Runs the action on success only. AutoEntrust relies on this: the old leader leaves after
        // the handover, not after a failed one.
        if (reply->nReturnCode > 0) actionDone();
        return reply->nReturnCode;
    };
    packets().Send_ReqPartyLeader(onReply, nPartyID, dwPlayerID);
}

// Hands the leadership on before the leader leaves. Returns false without sending anything if this
// player is not the leader, and true once the departure is under way.
bool PartyManager::AutoEntrust(uint32_t dwPlayerID)
{
    if (!_selfParty || _selfParty->dwLeaderID != dwPlayerID) return false;
    const auto fitness = [dwPlayerID](const _PARTY_MEMBER& member) {
        const bool canLead =
            member.eMemberState == eMEMBERSTATE::MEMBERSTATE_MEMBER && member.PCInfo.dwPlayerID != dwPlayerID;
        // Tuples are compared from left to right: first whether the member can lead, then online,
        // then the level. An online member of level 20 comes before an offline one of level 50.
        return std::tuple(canLead, member.nOnline != 0, member.PCInfo.nLevel);
    };
    const _PARTY_MEMBER& next = *std::ranges::max_element(_selfParty->PartyMember, {}, fitness);
    const auto leave = [this, party = _selfParty->nPartyID, dwPlayerID] {
        // The reply may come after a change of party, and the player must not be taken out of the
        // new one.
        if (_selfParty && _selfParty->nPartyID == party) SendLeavePacket(dwPlayerID);
    };
    // As canLead is the first value, a best candidate without it means that nobody can take over.
    // The leader then leaves directly.
    if (std::get<0>(fitness(next)))
        SendEntrustPacket(_selfParty->nPartyID, next.PCInfo.dwPlayerID, {this, leave});
    else
        leave();
    return true;
}

void PartyManager::SendLeavePacket(uint32_t dwPlayerID)
{
    const int32_t left =
        _selfParty ? _selfParty->nPartyID : 0; // 0: not in a party, the request ends the matchmaking instead
    const PacketListener<_PACKET_RESPONSE_PARTY_EXIT> listener = [this, left, dwPlayerID](const auto& reply) {
        // LeaveUpdate is for the player's own departure; removing somebody else must not clear the
        // party here. With id 0 it runs only if a party has come about meanwhile.
        if (reply->nReturnCode > 0 && dwPlayerID == ownID() && (left || _selfParty)) LeaveUpdate();
        return left ? reply->nReturnCode : 1; // earlier hosts continue the matchmaking for a while
    };
    packets().Send_ReqPartyExit(listener, left, dwPlayerID);
}

void PartyManager::LeaveUpdate()
{
    pckPartyKickOut();
    QuestManager::instance()->DeleteAllDungeonEnter();
}

void PartyManager::AutoMatchParty(int32_t nZoneID)
{
    if (nZoneID == 0) return;
    // Party id -1 tells the panel that the player is searching without a party.
    if (const auto panel = UIQuickParty::Get())
        panel->OnAutoPartyMatch(_selfParty ? _selfParty->nPartyID : -1, nZoneID);
    EntityMgr::instance()->UpdatePartyList();
    if (const auto dungeons = NGUIManager::instance()->GetUI(NGType::PartyDungeon, false)) dungeons->OnClose(false);
    closeWindow();
    // A party looks for further members, a single player for a party.
    InterMessage::Set(Localization::text(IsParty() ? "PartyLooksForMembers" : "PartyLooksForParty"));
}
