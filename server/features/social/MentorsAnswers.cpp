// Mentors and disciples.

#include "server/features/social/Mentors.h"

#include "engine/Random.h"
#include "net/protocol/packets/Friends.h"
#include "server/net/Answer.h"
#include "server/SharedState.h"

using namespace server;
using enum eSAJEMEMBERSTATE;

namespace
{
/// Loads the characters of the group, so that a later change of the group cannot fail halfway.
void load(GameService& service, const MentorGroup& group)
{
    // The returned pointers are not needed: looking up a player is what loads the character.
    for (const MentorGroup::Member& member : group.members) service.player(member.player);
}

// Takes a disciple or applicant out of the group and tells those who stay. The player must be in
// the group and must not be its mentor, or someone else would move up to members[0]. Both callers
// check this first.
void remove(MentorGroup& group, Player& player, bool wasRefused)
{
    const auto member = std::ranges::find(group.members, player.record.dwPlayerID, &MentorGroup::Member::player);
    // Must be read before erase(), which invalidates the iterator.
    const bool wasDisciple = member->isDisciple();
    group.members.erase(member);
    MentorGroup::release(player, wasRefused);
    // An applicant gave and had no passive skills, so abilities stay as they are. When a disciple
    // leaves, the shared level can fall, and with the last disciple the mentor loses the skills,
    // too.
    if (!wasDisciple) return group.tell(player.service);
    player.broadcastAbilityUpdate(true);
    group.tellStrength(player.service);
}

MentorGroup& groupOf(const Player& player, uint32_t id)
{
    // The id comes from the client and may belong to a group that has ended in the meantime.
    std::vector<MentorGroup>& groups = mentorsOf(player).groups;
    const auto group = std::ranges::find(groups, id, &MentorGroup::id);
    if (group == groups.end()) throw Refusal{ErrorCode::ERROR_NOT_EXIST_SAJE};
    return *group;
}

_SABU_LIST profile(const Character& mentor, const MentorGroup& group)
{
    // The group must be the mentor's own, since the likeability is read from its first member.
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

ANSWER(_PACKET_REQUEST_SAJE_MEMBER_INFO, _PACKET_RESPONSE_SAJE_MEMBER_INFO)
{
    // A member who was just removed may still ask, and gets an empty reply.
    const MentorGroup* const group = mentorsOf(player).of(player);
    if (group && group->id == request.dwSajeID) reply.SajeInfo = group->describe(player.service);
}

// ---- Mentors

ANSWER(_PACKET_REQUEST_REGIST_SABU, _PACKET_RESPONSE_REGIST_SABU)
{
    const MentorGroup* const group = mentorsOf(player).of(player);
    // Comes first, because a mentor has a group as well and would otherwise get the error meant
    // for disciples and applicants.
    if (isMentor(group, player)) throw Refusal{ErrorCode::ERROR_SAJE_ALEADY_SABU};
    if (group) throw Refusal{ErrorCode::ERROR_ALEADY_SAJE};
    demand(player.point(ePOINT::GRADE) >= +eGRADE::GRADE_4);
    // The mentor is the only member so far, so this fills the mentor's record and sends the new
    // group to nobody else.
    mentorsOf(player).add(player).tell(player.service);
}

/// Ends the mentor's group. Throws Refusal while it has disciples or applicants.
ANSWER(_PACKET_REQUEST_UNREGIST_SABU, _PACKET_RESPONSE_UNREGIST_SABU)
{
    std::vector<MentorGroup>& groups = mentorsOf(player).groups;
    const MentorGroup* const group = mentorsOf(player).of(player);
    if (!isMentor(group, player)) throw Refusal{ErrorCode::ERROR_NOT_SABU};
    if (group->members.size() > 1) throw Refusal{ErrorCode::ERROR_JEJA_EXIST};
    // The distance from the start of the vector is the index of the group. After the erasure, the
    // pointer no longer leads to this group and must not be used.
    groups.erase(groups.begin() + (group - groups.data()));
    MentorGroup::release(player, false);
}

ANSWER(_PACKET_REQUEST_SABU_LIST_VISIBLE, _PACKET_RESPONSE_SABU_LIST_VISIBLE)
{
    MentorGroup* const group = mentorsOf(player).of(player);
    if (!isMentor(group, player)) throw Refusal{ErrorCode::ERROR_NOT_SABU};
    load(player.service, *group);
    group->isListed = !group->isListed;
    // Each record has its own copy of isListed, so all of them are refreshed. The reply then reads
    // the player's updated record, which is why it comes last.
    for (const MentorGroup::Member& member : group->members) group->remember(*player.service.player(member.player));
    reply.Saje = player.record.SajeData;
}

/// Accepts an applicant, or removes an applicant or a disciple.
ANSWER(_PACKET_REQUEST_ALLOW_JEJA, _PACKET_RESPONSE_ALLOW_JEJA)
{
    MentorGroup* const group = mentorsOf(player).of(player);
    if (!isMentor(group, player)) throw Refusal{ErrorCode::ERROR_NOT_SABU};
    const auto member = std::ranges::find(group->members, request.dwPlayerID, &MentorGroup::Member::player);
    // The first entry is the mentor, who can be neither accepted nor removed here.
    if (member == group->members.end() || member == group->members.begin())
        throw Refusal{ErrorCode::ERROR_NOT_SAJE_MEMEBER};
    load(player.service, *group);
    if (request.nAllow == 0) {
        Player& other = *player.service.player(request.dwPlayerID);
        // Turning down an applicant counts as a refusal, with the applicant as sender; dismissing
        // a disciple does not. This must happen before remove() erases the entry that the iterator
        // points to.
        if (!member->isDisciple()) player.service.sharedState->invitationGuard.refuse(other, player);
        return remove(*group, other, true);
    }

    if (member->isDisciple()) throw Refusal{ErrorCode::ERROR_ALEADY_SAJE};
    // Counts disciples and not places, because the applicant already has a place.
    if (group->disciples() >= MentorGroup::mostDisciples) throw Refusal{ErrorCode::ERROR_MAX_JEJA};
    member->state = SAJEMEMBERSTATE_JEJA;
    // From now on, the date is that of the acceptance and no longer that of the application.
    member->since = player.service.now();
    // With a full group, the mentor no longer sees applicants: reject them.
    if (group->disciples() == MentorGroup::mostDisciples)
        std::erase_if(group->members, [&](const MentorGroup::Member& other) {
            // The erasure tests each entry once, so a rejected applicant gets one message. If a
            // mentor with two disciples and two applicants accepts one of them, the other is
            // rejected here, and four members remain.
            const bool waits = other.state == SAJEMEMBERSTATE_INVITE;
            if (waits) MentorGroup::release(*player.service.player(other.player), true);
            return waits;
        });
    // Follows the rejections, so that the packet shows the final group and does not reach those
    // rejected.
    group->tellStrength(player.service);
}

// ---- Search for a mentor

/// Returns mentors for the player to choose from. If the player is a disciple or applicant of a mentor, that mentor comes
/// first, even if no longer listed, so that the player can withdraw the application.
ANSWER(_PACKET_REQUEST_SABU_LIST, _PACKET_RESPONSE_SABU_LIST)
{
    Mentors& mentors = mentorsOf(player);
    const MentorGroup* const own = mentors.of(player);
    // isMentor() is false for null, so the tests after it can use the group. The player's own
    // group is left out here, because it gets the first place below.
    std::vector<const Character*> found = others(player, [&](const Character& other) {
        const MentorGroup* const group = mentors.of(other.id);
        return isMentor(group, other.id) && group != own && group->isListed && group->hasRoom() &&
               other.faction == player.record.eFaction && !staysAway(player.service, other);
    });
    // Shuffling before the cut gives all mentors found a chance if the reply cannot hold them. It
    // also has to precede the insertion, which needs the first place.
    std::ranges::shuffle(found, Random::engine());
    // Players who are mentors themselves see their own entry only while it is listed.
    if (own && (own->isListed || !isMentor(own, player)))
        found.insert(found.begin(), player.service.character(own->members[0].player));
    // Cuts only after the insertion, so that the player's own mentor is kept.
    found.resize(std::min(found.size(), reply.SabuList.size()));
    // of() finds a group for each entry, since only mentors of existing groups were collected.
    std::ranges::transform(found, reply.SabuList.begin(),
                           [&](const Character* mentor) { return profile(*mentor, *mentors.of(mentor->id)); });
}

ANSWER(_PACKET_REQUEST_REGIST_JEJA, _PACKET_RESPONSE_REGIST_JEJA)
{
    if (mentorsOf(player).of(player)) throw Refusal{ErrorCode::ERROR_ALEADY_SAJE};
    MentorGroup& group = groupOf(player, request.dwSajeID);
    const Player& mentor = *player.service.player(group.members[0].player);
    if (mentor.record.eFaction != player.record.eFaction) throw Refusal{ErrorCode::ERROR_INVALID_FACTION};
    // hasRoom() would fail here, too, but this gives the exact reason. The next error is left for
    // groups filled by applicants, such as one disciple and three applicants beside the mentor.
    if (group.disciples() >= MentorGroup::mostDisciples) throw Refusal{ErrorCode::ERROR_MAX_JEJA};
    if (!group.hasRoom()) throw Refusal{ErrorCode::ERROR_MAX_MEMBER};
    load(player.service, group);
    // The last check before the change: applications that fail for another reason do not reach the
    // guard, and the group is still untouched if it throws.
    player.service.sharedState->invitationGuard.ask(player, mentor);
    // The state keeps its default, SAJEMEMBERSTATE_INVITE, which makes the player an applicant.
    // Abilities do not change, so tell() is enough.
    group.members.push_back({.player = player.record.dwPlayerID, .since = player.service.now()});
    group.tell(player.service);
}

/// Leaves the mentor's group, or withdraws the application to join it.
ANSWER(_PACKET_REQUEST_UNREGIST_JEJA, _PACKET_RESPONSE_UNREGIST_JEJA)
{
    MentorGroup* const group = mentorsOf(player).of(player);
    // The id must match, so that a request about an earlier group cannot end the membership in the
    // present one. A mentor has to end the whole group instead.
    if (!group || group->id != request.dwSajeID || isMentor(group, player))
        throw Refusal{ErrorCode::ERROR_NOT_SAJE_MEMEBER};
    load(player.service, *group);
    // Withdrawing counts as a refusal, so that a player cannot apply and withdraw without end.
    // Leaving as a disciple does not count.
    if (!group->find(player)->isDisciple())
        player.service.sharedState->invitationGuard.refuse(player.record.dwPlayerID, group->members[0].player);
    remove(*group, player, false);
}
