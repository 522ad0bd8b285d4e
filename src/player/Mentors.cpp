/*
 * Answers questions about a mentor group from its member list, which can also hold applicants and
 * empty entries. A member's eMemberState decides whether it is the mentor, a disciple or neither,
 * and the functions for the whole list build on those for one member. Nothing is copied or stored:
 * returned pointers lead into the caller's list and are valid only as long as its elements stay in
 * place.
 */
#include "player/Mentors.h"

#include "core/StringMng.h"

namespace
{
using enum eSAJEMEMBERSTATE;

template <class Is> const _SAJE_MEMBER* find(std::span<const _SAJE_MEMBER> members, Is is)
{
    // The projection hands `is` the SajeData of each member, so conditions are written for
    // _SAJE_DATA alone.
    const auto found = std::ranges::find_if(members, is, &_SAJE_MEMBER::SajeData);
    return found == members.end() ? nullptr : &*found;
}

auto isIn(eSAJEMEMBERSTATE state)
{
    return [state](const _SAJE_DATA& member) { return member.eMemberState == state; };
}
} // namespace

int32_t BattlePower(const _SAJE_MEMBER& member)
{
    // The cast drops the fraction: 1234.9 becomes 1234.
    return static_cast<int32_t>(member.fAbility[+eABILITY::BATTLE_POWER]);
}

bool IsSabuSaje(const _SAJE_MEMBER& member)
{
    const eSAJEMEMBERSTATE state = member.SajeData.eMemberState;
    return state == SAJEMEMBERSTATE_JEJA || state == SAJEMEMBERSTATE_MASTER;
}

// An applicant carries the group's id but has neither the mentor's nor a disciple's state. An
// entry with group id 0 is no applicant.
bool IsInvite(const _SAJE_MEMBER& member) { return member.SajeData.dwSajeID != 0 && !IsSabuSaje(member); }

int32_t GetJejaCount(std::span<const _SAJE_MEMBER> members)
{
    return static_cast<int32_t>(std::ranges::count_if(members, isIn(SAJEMEMBERSTATE_JEJA), &_SAJE_MEMBER::SajeData));
}

int32_t GetCount(std::span<const _SAJE_MEMBER> members)
{
    // Counts the entries with a player id, whatever their state, so applicants are included.
    // GetJejaCount() is the one for disciples alone.
    return static_cast<int32_t>(
        std::ranges::count_if(members, [](const _SAJE_MEMBER& member) { return member.SajeData.dwPlayerID != 0; }));
}

const _SAJE_MEMBER* FindPlayerID(std::span<const _SAJE_MEMBER> members, uint32_t playerID)
{
    return find(members, [&](const _SAJE_DATA& member) { return member.dwPlayerID == playerID; });
}

const _SAJE_MEMBER* GetMaster(std::span<const _SAJE_MEMBER> members)
{
    return find(members, isIn(SAJEMEMBERSTATE_MASTER));
}

bool IsSabuSaje(std::span<const _SAJE_MEMBER> members, uint32_t playerID)
{
    const _SAJE_MEMBER* member = FindPlayerID(members, playerID);
    // Being in the list is not enough, since applicants are found there too.
    return member && IsSabuSaje(*member);
}

bool IsInvite(std::span<const _SAJE_MEMBER> members)
{
    return std::ranges::any_of(members, [](const _SAJE_MEMBER& member) { return IsInvite(member); });
}

void GetMember(std::span<const _SAJE_MEMBER> members, const MemberAction& teacher, const MemberAction& disciple)
{
    // The mentor comes first, wherever the list has it; disciples then get their numbers in list
    // order. For a disciple, an applicant, the mentor and another disciple, the calls are
    // teacher(0), disciple(1), disciple(2).
    if (const _SAJE_MEMBER* master = GetMaster(members)) teacher(0, *master);
    int32_t position = 0;
    for (const _SAJE_MEMBER& member : members)
        if (member.SajeData.eMemberState == SAJEMEMBERSTATE_JEJA) disciple(++position, member);
}

std::string ToString2(const _SAJE& group)
{
    return StringMng::Format("dwSajeID:{0} nFeel:{1} nState:{2} nVisible:{3} nOption:{4}", group.dwSajeID, group.nFeel,
                             group.nState, group.nVisible, group.nOption);
}

std::string ToString2(const _SAJE_DATA& member)
{
    return StringMng::Format("ID:{0} sajeID:{1} job:{2} grade:{3} level:{4} gender:{5} nick:{6} state:{7} feel:{8} "
                             "JoinDate:{9} Time:{10}",
                             member.dwPlayerID, member.dwSajeID, member.nJob, member.nGrade, member.nLevel,
                             member.nGender, member.szNickName, +member.eMemberState, member.nFeel, member.JoinDate,
                             member.JoinTime);
}

std::string ToString2(const _SABU_LIST& teacher)
{
    return StringMng::Format("ID:{0} sajeID:{1} feel:{2} state:{3} job:{4} gender:{5} level:{6} faction:{7} nick:{8}",
                             teacher.dwPlayerID, teacher.dwSajeID, teacher.nFeel, teacher.nState, teacher.nJob,
                             teacher.nGender, teacher.nLevel, teacher.nFaction, teacher.szNickName);
}
