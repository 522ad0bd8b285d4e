/*
 * Keeps the groups of a mentor with disciples and applicants, and turns the likeability they
 * gather into passive skills. The groups live in one vector in the shared state, where lookups
 * search by player id; each member's record holds a summary, which must be refreshed after a
 * change. Callers change the members first and then call tell(), or tellStrength() if passive
 * skills may differ, to update the records and send the new state. The first member must be the
 * mentor, and pointers to a group last only until groups are added or removed.
 */
#include "server/features/social/Mentors.h"

#include "net/protocol/packets/Party.h"
#include "net/protocol/records/Groups.h"
#include "player/Dates.h"
#include "server/GameService.h"
#include "server/SharedState.h"
#include "server/world/Zone.h"
#include "tables/rows/SocialRows.h"

using namespace server;
using enum eSAJEMEMBERSTATE;

namespace
{
/// Returns the likeability level of the mentor (`ofMentor`) or of all disciples together, as a table row. Null for an empty
/// table.
const _TABLE_TEACHER* stepOf(GameService& service, const MentorGroup& group, bool ofMentor)
{
    int64_t likeability = 0;
    for (const MentorGroup::Member& member : group.members)
        if (ofMentor ? member.state == SAJEMEMBERSTATE_MASTER : member.isDisciple()) likeability += member.likeability;
    TableManager& tables = service.tables;
    const _TABLE_TEACHER* step = nullptr;
    // Stops at the first row whose threshold lies above the sum, so the rows must come in
    // ascending order. With thresholds of 100 and 300, for example, 99 gives the first row, 100
    // the second, and 300 or more still the second, because step keeps the last row visited.
    for (const _TABLE_TEACHER* row : tables.Query("dwID != 0", tables.mTableTeacher)) {
        step = row;
        if (likeability < (ofMentor ? row->dw_Exp : row->dw_sum_exp)) break;
    }
    return step;
}
} // namespace

void MentorGroup::remember(Player& player) const
{
    // The player must be in this group: own is used without a test for null.
    const Member* const own = find(player);
    // nVisible is a setting of the whole group, so a change of isListed needs this call for each
    // member.
    player.record.SajeData = {.dwSajeID = id, .nFeel = own->likeability, .nState = +own->state, .nVisible = isListed};
}

_SAJE_INFO MentorGroup::describe(GameService& service) const
{
    _SAJE_INFO info{.dwSajeID = id};
    for (size_t i = 0; i < members.size(); ++i) {
        const Member& member = members[i];
        // The character of each member must exist, since the result is dereferenced.
        // removeDeletedPlayers() takes out those that do not.
        const Player& player = *service.player(member.player);
        const _USER_DATA& record = player.record;
        _DATETIME since;
        SetDateTime(since, member.since);
        // The slots follow the order of the members, so the mentor comes first. at() throws if a
        // group has more members than the packet has slots.
        info.SajeMember.at(i) = {.nOnline = player.connection != nullptr,
                                 .fAbility = record.fAbility,
                                 .Move = {.nZone = record.Pos.nZone},
                                 .PassiveData = passivesOfMentors(player),
                                 .SajeData = {.dwSajeID = id,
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

void MentorGroup::tell(GameService& service) const
{
    // Brings all records up to date before the first packet goes out. One description then serves
    // all receivers.
    for (const Member& member : members) remember(*service.player(member.player));
    const _PACKET_BROADCAST_SAJE_UPDATE news{.SajeInfo = describe(service)};
    for (const Member& member : members) service.player(member.player)->send(news);
}

void MentorGroup::tellStrength(GameService& service) const
{
    // Applicants are left out because passivesOfMentors() gives them nothing, whatever happens to
    // the group.
    for (const Member& member : members)
        if (member.state != SAJEMEMBERSTATE_INVITE) service.player(member.player)->broadcastAbilityUpdate(true);
    tell(service);
}

void MentorGroup::release(Player& player, bool wasRefused)
{
    // Clears the record only. The caller must also take the player out of the members, or the next
    // tell() would fill the record again.
    player.record.SajeData = {};
    if (wasRefused) player.send(_PACKET_BROADCAST_JEJA_REFUSED{});
}

MentorGroup& Mentors::add(const Player& mentor)
{
    // Ids start at 1 and are not reused, because lastId only grows and is saved with the groups.
    // The new group is not listed yet. Adding it may move the other groups in memory, so earlier
    // pointers to them become invalid.
    return groups.emplace_back(MentorGroup{
        .id = ++lastId,
        .members = {
            {.player = mentor.record.dwPlayerID, .state = SAJEMEMBERSTATE_MASTER, .since = mentor.service.now()}}});
}
Mentors& server::mentorsOf(const Player& player) { return player.service.sharedState->mentors; }

// Relies on groups never being left empty, since members[0] is read without a check.
bool server::isMentor(const MentorGroup* group, uint32_t player) { return group && group->members[0].player == player; }

bool server::isMentor(const MentorGroup* group, const Player& player)
{
    return isMentor(group, player.record.dwPlayerID);
}

// Both limits apply. A mentor with two disciples and two applicants fills all five places; a
// mentor with three disciples has no room either, though only four places are taken.
bool MentorGroup::hasRoom() const { return disciples() < mostDisciples && std::ssize(members) < places; }

const MentorGroup::Member* MentorGroup::find(const Player& player) const { return find(player.record.dwPlayerID); }

const MentorGroup::Member* MentorGroup::find(uint32_t player) const
{
    const auto found = std::ranges::find(members, player, &Member::player);
    return found == members.end() ? nullptr : &*found;
}

MentorGroup* Mentors::of(const Player& player) { return of(player.record.dwPlayerID); }

MentorGroup* Mentors::of(uint32_t player)
{
    // Applicants match, too. The first match is enough, because players can register as a mentor
    // or apply only while they have no group.
    const auto found = std::ranges::find_if(groups, [&](const MentorGroup& group) { return group.find(player); });
    return found == groups.end() ? nullptr : &*found;
}

void Mentors::removeDeletedPlayers(GameService& service)
{
    const auto isGone = [&](const MentorGroup::Member& member) { return !service.character(member.player); };
    std::vector<MentorGroup> changed;
    for (MentorGroup& group : groups) {
        // Must be read before the erasure, after which members[0] could be a disciple.
        const bool hasMentor = !isGone(group.members[0]);
        if (std::erase_if(group.members, isGone) == 0) continue;
        // Copies the group after the erasure but before clear(), so that those who lost their
        // mentor can still be told.
        changed.push_back(group);
        if (!hasMentor) group.members.clear();
    }
    std::erase_if(groups, [](const MentorGroup& group) { return group.members.empty(); });
    // Notifies only after all groups are cleaned up, since the messages look up members and
    // groups. If the mentor of A and B is deleted, the group is gone by now, and A and B are
    // released from the copy. If A is deleted instead, the mentor and B get the new state.
    for (const MentorGroup& group : changed) {
        if (std::ranges::find(groups, group.id, &MentorGroup::id) != groups.end()) {
            group.tellStrength(service);
            continue;
        }
        for (const MentorGroup::Member& member : group.members) {
            MentorGroup::release(*service.player(member.player), true);
            service.player(member.player)->broadcastAbilityUpdate(true);
        }
    }
}

std::array<_PASSIVE_DATA, 6> server::passivesOfMentors(const Player& player)
{
    std::array<_PASSIVE_DATA, 6> passives;
    const MentorGroup* const group = mentorsOf(player).of(player);
    if (!group || group->disciples() == 0 || group->find(player)->state == SAJEMEMBERSTATE_INVITE) return passives;
    const bool teaches = isMentor(group, player);
    if (const _TABLE_TEACHER* const step = stepOf(player.service, *group, teaches)) {
        // Disciples share one level, taken from the sum of their likeability, so they all get the
        // same skills. Those of the mentor depend on the mentor's own likeability.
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
    // Keeps the order of the members, so that here[0] is the mentor if present. Without
    // applicants, two entries then mean the mentor and a disciple.
    for (MentorGroup::Member& member : group->members)
        if (member.state != SAJEMEMBERSTATE_INVITE &&
            std::ranges::find(hunters, killer.service.loaded(member.player)) != hunters.end())
            here.push_back(&member);
    const bool hasMentor = !here.empty() && here[0]->state == SAJEMEMBERSTATE_MASTER;
    if (!hasMentor || here.size() < 2 || group->find(killer)->state == SAJEMEMBERSTATE_INVITE) return;

    const auto steps = [&] {
        return std::pair(stepOf(killer.service, *group, true), stepOf(killer.service, *group, false));
    };
    const auto before = steps();
    // Both rows come from the same table, so this one test covers before.second as well.
    if (!before.first) return;
    // The gains follow from the levels before this kill. If two disciples are here and gain 5
    // each, the sum for their level rises by 10.
    for (MentorGroup::Member* member : here)
        member->likeability += static_cast<int32_t>(member->isDisciple() ? before.second->dw_student_likeability
                                                                         : before.first->dw_teacher_likeability);
    // Compares pointers to table rows, which differ only if a threshold was crossed.
    if (steps() != before) group->tellStrength(killer.service);
}

void server::findMentor(Player& player)
{
    GameService& service = player.service;
    // Fits the mentor to the conditions that players meet: the list shows only mentors of the
    // player's own faction, and registering needs GRADE_4. Returns null if the character does not
    // exist.
    const auto teach = [&](const char* name) -> MentorGroup* {
        Player* const mentor = service.player(name);
        if (!mentor) return nullptr;
        mentor->record.eFaction = player.record.eFaction;
        mentor->point(ePOINT::GRADE) = +eGRADE::GRADE_4;
        mentor->updateAbilities();
        MentorGroup& group = mentorsOf(*mentor).add(*mentor);
        group.isListed = true;
        return &group;
    };
    for (const char* name : {"Whispering Willow", "風鈴", "Iron Fan"}) teach(name);
    // Comes after the other mentors, because a further add() could move the groups and invalidate
    // this pointer.
    MentorGroup* const group = teach("Old Gao");
    const Player* const other = service.player("Little Tiger");
    if (!group || !other) return;
    group->members[0].likeability = 230;
    // The disciples' sum of 120 + 64 = 184 decides their common level, and the 230 above that of
    // the mentor.
    for (const auto& [disciple, likeability] : {std::pair(&std::as_const(player), 120), {other, 64}})
        group->members.push_back({.player = disciple->record.dwPlayerID,
                                  .state = SAJEMEMBERSTATE_JEJA,
                                  .likeability = likeability,
                                  .since = service.now() - TimeSpan::days(12)});
    for (const MentorGroup::Member& member : group->members) group->remember(*service.player(member.player));
}
