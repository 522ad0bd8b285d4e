// Mentors and disciples.

#include "server/Mentors.h"

#include "engine/Random.h"
#include "net/protocol/packets/Friends.h"
#include "net/protocol/packets/Party.h"
#include "player/Dates.h"
#include "server/Answer.h"
#include "server/Names.h"
#include "server/SharedState.h"
#include "server/Zone.h"
#include "tables/rows/SocialRows.h"

using namespace server;
using enum eSAJEMEMBERSTATE;

namespace
{
// The mentor takes one of the places. With two disciples, two applicants can wait; with none, four
// can.
constexpr ptrdiff_t mostDisciples = 3, places = 5; // applicants included

Mentors& mentorsOf(const Player& player) { return player.service.sharedState->mentors; }
// Relies on the mentor being the first member. newGroup puts him there, others are appended, and
// erasing keeps the order. A group in the list must never be empty.
bool isMentor(const MentorGroup* group, uint32_t player) { return group && group->members[0].player == player; }
bool isMentor(const MentorGroup* group, const Player& player) { return isMentor(group, player.record.dwPlayerID); }

/// Returns the likeability level of the mentor (`ofMentor`) or of all disciples together, as a table row. Null for an empty
/// table.
const _TABLE_TEACHER* stepOf(GameService& service, const MentorGroup& group, bool ofMentor)
{
    // The mentor's level depends on his own likeability, the disciples' level on the sum of
    // theirs. Applicants count for neither.
    int64_t likeability = 0;
    for (const MentorGroup::Member& member : group.members)
        if (ofMentor ? member.state == SAJEMEMBERSTATE_MASTER : member.isDisciple()) likeability += member.likeability;
    TableManager& tables = service.tables;
    const _TABLE_TEACHER* step = nullptr;
    for (const _TABLE_TEACHER* row : tables.Query("dwID != 0", tables.mTableTeacher)) {
        step = row;
        // Stops at the first row whose threshold is still above the likeability. With thresholds
        // 100 and 300, 99 gives the first row and 100 the second; from 300 on, the last row stays.
        // This needs the rows in ascending order.
        if (likeability < (ofMentor ? row->dw_Exp : row->dw_sum_exp)) break;
    }
    return step;
}

// Copies the player's own part of the group into his record. The player must be a member or
// applicant, since the result of find() is used unchecked.
void remember(Player& player, const MentorGroup& group)
{
    const MentorGroup::Member* const own = group.find(player);
    player.record.SajeData = {
        .dwSajeID = group.id, .nFeel = own->likeability, .nState = +own->state, .nVisible = group.isListed};
}

_SAJE_INFO describe(GameService& service, const MentorGroup& group)
{
    _SAJE_INFO info{.dwSajeID = group.id};
    for (size_t i = 0; i < group.members.size(); ++i) {
        const MentorGroup::Member& member = group.members[i];
        // Needs a Player for every member, online or not. Callers that change the group call
        // load() beforehand.
        const Player& player = *service.player(member.player);
        const _USER_DATA& record = player.record;
        _DATETIME since;
        SetDateTime(since, member.since);
        // at() throws if the group has more members than the packet has places, so the limit of
        // places must fit the packet.
        info.SajeMember.at(i) = {.nOnline = player.connection != nullptr,
                                 .fAbility = record.fAbility,
                                 .Move = {.nZone = record.Pos.nZone},
                                 .PassiveData = passivesOfMentors(player),
                                 .SajeData = {.dwSajeID = group.id,
                                              .dwPlayerID = member.player,
                                              .nJob = +record.eClass,
                                              .nGrade = record.nPoint[+ePOINT::GRADE],
                                              .nLevel = record.nPoint[+ePOINT::LEVEL],
                                              .nGender = +record.eGender,
                                              .szNickName = record.szNickName,
                                              .eMemberState = member.state,
                                              .nFeel = member.likeability,
                                              .JoinDate = since.nDate,
                                              .JoinTime = since.nTime}};
    }
    return info;
}

/// Loads the characters of the group, so that a later change of the group cannot fail halfway.
void load(GameService& service, const MentorGroup& group)
{
    for (const MentorGroup::Member& member : group.members) service.player(member.player);
}

/// Updates the records of the group's members and applicants, and sends them the group's state.
void tell(GameService& service, const MentorGroup& group)
{
    for (const MentorGroup::Member& member : group.members) remember(*service.player(member.player), group);
    // Built once, after all records are up to date, because everybody gets the same message.
    const _PACKET_BROADCAST_SAJE_UPDATE news{.SajeInfo = describe(service, group)};
    for (const MentorGroup::Member& member : group.members) service.player(member.player)->send(news);
}

/// Updates the members' abilities after a change of the mentor group, and notifies its members and applicants.
void tellStrength(GameService& service, const MentorGroup& group)
{
    // Applicants are left out, as passivesOfMentors gives them nothing.
    for (const MentorGroup::Member& member : group.members)
        if (member.state != SAJEMEMBERSTATE_INVITE) service.player(member.player)->broadcastAbilityUpdate(true);
    // Comes last because the message carries each member's abilities, which must be the new ones.
    tell(service, group);
}

// Clears only the player's own record. Taking him out of the group is up to the caller.
void release(Player& player, bool wasRefused)
{
    player.record.SajeData = {};
    if (wasRefused) player.send(_PACKET_BROADCAST_JEJA_REFUSED{});
}

// Takes a disciple or applicant out of the group and informs both sides. The player must be in the
// group, and must not be the mentor, whose place at the front the other functions rely on.
void remove(MentorGroup& group, Player& player, bool wasRefused)
{
    const auto member = std::ranges::find(group.members, player.record.dwPlayerID, &MentorGroup::Member::player);
    // Must be read before erase(), which invalidates the iterator.
    const bool wasDisciple = member->isDisciple();
    group.members.erase(member);
    release(player, wasRefused);
    // An applicant gave the group no strength, so its abilities stay the same and the plain
    // message will do.
    if (!wasDisciple) return tell(player.service, group);
    // The player has left the group, so tellStrength no longer reaches him. His update has to
    // follow the erase, because passivesOfMentors looks for him in the groups.
    player.broadcastAbilityUpdate(true);
    tellStrength(player.service, group);
}

// The reference points into the vector of groups and holds only until a group is added or erased.
MentorGroup& groupOf(const Player& player, uint32_t id)
{
    std::vector<MentorGroup>& groups = mentorsOf(player).groups;
    const auto group = std::ranges::find(groups, id, &MentorGroup::id);
    if (group == groups.end()) throw Refusal{ErrorCode::ERROR_NOT_EXIST_SAJE};
    return *group;
}

// Adds a group with the mentor as its first member. The caller makes sure that he is in no group
// yet. Adding may move the other groups, so earlier pointers and references to groups are invalid
// afterwards.
MentorGroup& newGroup(const Player& mentor)
{
    Mentors& mentors = mentorsOf(mentor);
    return mentors.groups.emplace_back(MentorGroup{
        .id = ++mentors.lastId,
        .members = {
            {.player = mentor.record.dwPlayerID, .state = SAJEMEMBERSTATE_MASTER, .since = mentor.service.now()}}});
}

// Works from the Character entry, so that listing a mentor does not need his Player.
_SABU_LIST profile(const Character& mentor, const MentorGroup& group)
{
    return {.dwSajeID = group.id,
            .dwPlayerID = mentor.id,
            .nFeel = group.members[0].likeability,
            .nState = +SAJEMEMBERSTATE_MASTER,
            .nJob = +mentor.wclass,
            .nGender = +mentor.gender,
            .nLevel = mentor.level,
            .nFaction = +mentor.faction,
            .szNickName = mentor.name.view()};
}
} // namespace

// ---- Data

bool MentorGroup::hasRoom() const { return disciples() < mostDisciples && std::ssize(members) < places; }

const MentorGroup::Member* MentorGroup::find(const Player& player) const { return find(player.record.dwPlayerID); }

// Finds applicants as well as members, and returns null for anyone else. The pointer is invalid
// once members are added or erased.
const MentorGroup::Member* MentorGroup::find(uint32_t player) const
{
    const auto found = std::ranges::find(members, player, &Member::player);
    return found == members.end() ? nullptr : &*found;
}

MentorGroup* Mentors::of(const Player& player) { return of(player.record.dwPlayerID); }

// Returns the first group that contains the player. One result is enough, because registering as a
// mentor or applying to one is refused to those who already have a group.
MentorGroup* Mentors::of(uint32_t player)
{
    const auto found = std::ranges::find_if(groups, [&](const MentorGroup& group) { return group.find(player); });
    return found == groups.end() ? nullptr : &*found;
}

void Mentors::removeDeletedPlayers(GameService& service)
{
    const auto isGone = [&](const MentorGroup::Member& member) { return !service.character(member.player); };
    std::vector<MentorGroup> changed;
    for (MentorGroup& group : groups) {
        // Must be determined before the erase, after which another member may stand in first
        // place.
        const bool hasMentor = !isGone(group.members[0]);
        if (std::erase_if(group.members, isGone) == 0) continue;
        // The copy keeps those who are left, so that they can be notified even if the group itself
        // is dissolved. If the mentor of two disciples is gone, the copy holds both while the
        // group is emptied.
        changed.push_back(group);
        if (!hasMentor) group.members.clear();
    }
    // Dissolved groups have to disappear before anybody's abilities are updated, or their former
    // members would still be found in them.
    std::erase_if(groups, [](const MentorGroup& group) { return group.members.empty(); });
    for (const MentorGroup& group : changed) {
        // Searches by ID, since the erase may have moved the groups within the vector.
        if (std::ranges::find(groups, group.id, &MentorGroup::id) != groups.end()) {
            tellStrength(service, group);
            continue;
        }
        // The mentor is gone and the group with him: the others lose their entry, are told so, and
        // have their abilities updated without the group.
        for (const MentorGroup::Member& member : group.members) {
            release(*service.player(member.player), true);
            service.player(member.player)->broadcastAbilityUpdate(true);
        }
    }
}

std::array<_PASSIVE_DATA, 6> server::passivesOfMentors(const Player& player)
{
    std::array<_PASSIVE_DATA, 6> passives;
    const MentorGroup* const group = mentorsOf(player).of(player);
    // No passives without a group, for a mentor who has no disciple yet, or for an applicant. The
    // result of find() needs no check, as the group was found through this player.
    if (!group || group->disciples() == 0 || group->find(player)->state == SAJEMEMBERSTATE_INVITE) return passives;
    const bool teaches = isMentor(group, player);
    if (const _TABLE_TEACHER* const step = stepOf(player.service, *group, teaches)) {
        // The same table row holds both sets of passives, but each side reaches its row by its own
        // likeability.
        const auto& given = teaches ? step->dw_teacher : step->dw_student;
        for (size_t i = 0; i < std::min(passives.size(), given.size()); ++i)
            passives[i].nPassiveID = static_cast<int32_t>(given[i]);
    }
    return passives;
}

/// Raises the likeability of those members of the killer's mentor group who are in the zone. Has no effect unless the mentor
/// and a disciple are there. Notifies the group only if it reaches a new level: clients request the likeability when the window
/// opens.
void server::huntedTogether(Player& killer)
{
    MentorGroup* const group = mentorsOf(killer).of(killer);
    if (!group) return;
    std::vector<MentorGroup::Member*> here;
    const std::vector<Player*> hunters = killer.zone().players();
    // Keeps the order of the group, so the mentor comes first in the list if he is there at all.
    for (MentorGroup::Member& member : group->members)
        if (member.state != SAJEMEMBERSTATE_INVITE &&
            std::ranges::find(hunters, killer.service.loaded(member.player)) != hunters.end())
            here.push_back(&member);
    const bool hasMentor = !here.empty() && here[0]->state == SAJEMEMBERSTATE_MASTER;
    // An applicant's kill brings nothing, even when the mentor and a disciple are in the zone.
    if (!hasMentor || here.size() < 2 || group->find(killer)->state == SAJEMEMBERSTATE_INVITE) return;

    const auto steps = [&] {
        return std::pair(stepOf(killer.service, *group, true), stepOf(killer.service, *group, false));
    };
    const auto before = steps();
    // Both rows come from the same table, so if the first is null, the second is null as well.
    if (!before.first) return;
    // The gains come from the rows held before the kill. A raise for one member therefore cannot
    // change what the next one gets in this loop.
    for (MentorGroup::Member* member : here)
        member->likeability += static_cast<int32_t>(member->isDisciple() ? before.second->dw_student_likeability
                                                                         : before.first->dw_teacher_likeability);
    // Compares row pointers: the rows differ only once the mentor or the disciples have passed a
    // threshold.
    if (steps() != before) tellStrength(killer.service, *group);
}

ANSWER(_PACKET_REQUEST_SAJE_MEMBER_INFO, _PACKET_RESPONSE_SAJE_MEMBER_INFO)
{
    // A member who was just removed may still ask, and gets an empty reply.
    const MentorGroup* const group = mentorsOf(player).of(player);
    if (group && group->id == request.dwSajeID) reply.SajeInfo = describe(player.service, *group);
}

// ---- Mentors

ANSWER(_PACKET_REQUEST_REGIST_SABU, _PACKET_RESPONSE_REGIST_SABU)
{
    const MentorGroup* const group = mentorsOf(player).of(player);
    // Asked before the general case, so that a mentor gets a different error than a disciple or
    // applicant.
    if (isMentor(group, player)) throw Refusal{ErrorCode::ERROR_SAJE_ALEADY_SABU};
    if (group) throw Refusal{ErrorCode::ERROR_ALEADY_SAJE};
    demand(player.point(ePOINT::GRADE) >= +eGRADE::GRADE_4);
    tell(player.service, newGroup(player));
}

/// Ends the mentor's group. Throws Refusal while it has disciples or applicants.
ANSWER(_PACKET_REQUEST_UNREGIST_SABU, _PACKET_RESPONSE_UNREGIST_SABU)
{
    std::vector<MentorGroup>& groups = mentorsOf(player).groups;
    const MentorGroup* const group = mentorsOf(player).of(player);
    if (!isMentor(group, player)) throw Refusal{ErrorCode::ERROR_NOT_SABU};
    if (group->members.size() > 1) throw Refusal{ErrorCode::ERROR_JEJA_EXIST};
    // The distance from the start of the vector is the group's index: the third group has index 2.
    // From here on the pointer must not be used, and release() needs only the player.
    groups.erase(groups.begin() + (group - groups.data()));
    release(player, false);
}

ANSWER(_PACKET_REQUEST_SABU_LIST_VISIBLE, _PACKET_RESPONSE_SABU_LIST_VISIBLE)
{
    MentorGroup* const group = mentorsOf(player).of(player);
    if (!isMentor(group, player)) throw Refusal{ErrorCode::ERROR_NOT_SABU};
    // Loading comes before the switch, so that a failure leaves the listing as it was.
    load(player.service, *group);
    group->isListed = !group->isListed;
    // The others get the new value in their records only; no message goes out to them.
    for (const MentorGroup::Member& member : group->members) remember(*player.service.player(member.player), *group);
    reply.Saje = player.record.SajeData;
}

/// Accepts an applicant, or removes an applicant or a disciple.
ANSWER(_PACKET_REQUEST_ALLOW_JEJA, _PACKET_RESPONSE_ALLOW_JEJA)
{
    MentorGroup* const group = mentorsOf(player).of(player);
    if (!isMentor(group, player)) throw Refusal{ErrorCode::ERROR_NOT_SABU};
    const auto member = std::ranges::find(group->members, request.dwPlayerID, &MentorGroup::Member::player);
    // The first member is the mentor, who can neither accept nor remove himself.
    if (member == group->members.end() || member == group->members.begin())
        throw Refusal{ErrorCode::ERROR_NOT_SAJE_MEMEBER};
    load(player.service, *group);
    if (request.nAllow == 0) {
        Player& other = *player.service.player(request.dwPlayerID);
        // Only a rejected application goes to the invitation guard. Dismissing a disciple does
        // not.
        if (!member->isDisciple()) player.service.sharedState->invitationGuard.refuse(other, player);
        return remove(*group, other, true);
    }

    if (member->isDisciple()) throw Refusal{ErrorCode::ERROR_ALEADY_SAJE};
    if (group->disciples() >= mostDisciples) throw Refusal{ErrorCode::ERROR_MAX_JEJA};
    member->state = SAJEMEMBERSTATE_JEJA;
    // The time of the application is replaced, so membership counts from the acceptance.
    member->since = player.service.now();
    // With a full group, the mentor no longer sees applicants: reject them.
    if (group->disciples() == mostDisciples)
        std::erase_if(group->members, [&](const MentorGroup::Member& other) {
            const bool waits = other.state == SAJEMEMBERSTATE_INVITE;
            // Clears the record while the entry still names the player; after the erase nothing
            // leads to him. The newly accepted member is spared because his state was changed
            // above. With two disciples and two applicants, accepting one rejects the other.
            if (waits) release(*player.service.player(other.player), true);
            return waits;
        });
    tellStrength(player.service, *group);
}

// ---- Search for a mentor

/// Returns mentors for the player to choose from. If the player is a disciple or applicant of a mentor, that mentor comes
/// first, even if no longer listed, so that the player can withdraw the application.
ANSWER(_PACKET_REQUEST_SABU_LIST, _PACKET_RESPONSE_SABU_LIST)
{
    Mentors& mentors = mentorsOf(player);
    const MentorGroup* const own = mentors.of(player);
    std::vector<const Character*> found = others(player, [&](const Character& other) {
        const MentorGroup* const group = mentors.of(other.id);
        // Offers only listed mentors of the same faction with room for an applicant. The player's
        // own group is left out here, since it is added separately below.
        return isMentor(group, other.id) && group != own && group->isListed && group->hasRoom() &&
               other.faction == player.record.eFaction && !staysAway(player.service, other);
    });
    std::ranges::shuffle(found, Random::engine());
    // Inserted after the shuffle and before the cut, so this entry is sure to stay first. A mentor
    // sees himself here only while he is listed.
    if (own && (own->isListed || !isMentor(own, player)))
        found.insert(found.begin(), player.service.character(own->members[0].player));
    // The minimum makes this a cut and never an extension, which would append null pointers.
    found.resize(std::min(found.size(), reply.SabuList.size()));
    std::ranges::transform(found, reply.SabuList.begin(),
                           [&](const Character* mentor) { return profile(*mentor, *mentors.of(mentor->id)); });
}

ANSWER(_PACKET_REQUEST_REGIST_JEJA, _PACKET_RESPONSE_REGIST_JEJA)
{
    if (mentorsOf(player).of(player)) throw Refusal{ErrorCode::ERROR_ALEADY_SAJE};
    MentorGroup& group = groupOf(player, request.dwSajeID);
    const Player& mentor = *player.service.player(group.members[0].player);
    if (mentor.record.eFaction != player.record.eFaction) throw Refusal{ErrorCode::ERROR_INVALID_FACTION};
    // Tells the two limits apart: three disciples give this error, while two disciples and two
    // applicants fail the next check.
    if (group.disciples() >= mostDisciples) throw Refusal{ErrorCode::ERROR_MAX_JEJA};
    if (!group.hasRoom()) throw Refusal{ErrorCode::ERROR_MAX_MEMBER};
    load(player.service, group);
    // Asked before the player is added, so if the guard refuses by throwing, the group is
    // unchanged.
    player.service.sharedState->invitationGuard.ask(player, mentor);
    group.members.push_back({.player = player.record.dwPlayerID, .since = player.service.now()});
    tell(player.service, group);
}

/// Leaves the mentor's group, or withdraws the application to join it.
ANSWER(_PACKET_REQUEST_UNREGIST_JEJA, _PACKET_RESPONSE_UNREGIST_JEJA)
{
    MentorGroup* const group = mentorsOf(player).of(player);
    // A mentor cannot leave this way; he has to end his group.
    if (!group || group->id != request.dwSajeID || isMentor(group, player))
        throw Refusal{ErrorCode::ERROR_NOT_SAJE_MEMEBER};
    load(player.service, *group);
    // An application withdrawn is reported to the guard like a rejected one, while a disciple who
    // leaves is not.
    if (!group->find(player)->isDisciple())
        player.service.sharedState->invitationGuard.refuse(player.record.dwPlayerID, group->members[0].player);
    remove(*group, player, false);
}

// ---- Sample game

void server::findMentor(Player& player)
{
    GameService& service = player.service;
    const auto teach = [&](const char* name) -> MentorGroup* {
        Player* const mentor = service.player(name);
        if (!mentor) return nullptr;
        // Players find and join only mentors of their own faction, so the sample mentors take over
        // the player's.
        mentor->record.eFaction = player.record.eFaction;
        mentor->point(ePOINT::GRADE) = +eGRADE::GRADE_4;
        mentor->updateAbilities();
        MentorGroup& group = newGroup(*mentor);
        group.isListed = true;
        return &group;
    };
    for (const char* name : {"Whispering Willow", "風鈴", "Iron Fan"}) teach(name);
    // Has to be the last group created: another one could move the vector and leave this pointer
    // dangling.
    MentorGroup* const group = teach("Old Gao");
    const Player* const other = service.player("Little Tiger");
    if (!group || !other) return;
    group->members[0].likeability = 230;
    // Gives the disciples a common likeability of 120 + 64 = 184, against 230 for the mentor. With
    // three of five places taken, the group still has room.
    for (const auto& [disciple, likeability] : {std::pair(&std::as_const(player), 120), {other, 64}})
        group->members.push_back({.player = disciple->record.dwPlayerID,
                                  .state = SAJEMEMBERSTATE_JEJA,
                                  .likeability = likeability,
                                  .since = service.now() - TimeSpan::days(12)});
    for (const MentorGroup::Member& member : group->members) remember(*service.player(member.player), *group);
}
