// Guild quests and guild skills.

#include "net/protocol/packets/Guild.h"
#include "net/protocol/packets/World.h"
#include "player/Dates.h"
#include "player/Prices.h"
#include "server/features/guild/Guilds.h"
#include "server/features/quests/Quests.h"
#include "server/net/Answer.h"
#include "server/world/Zone.h"
#include "tables/rows/GuildRows.h"

using namespace server;

ANSWER(_PACKET_REQUEST_MUNPA_QUEST_REFRESH, _PACKET_RESPONSE_MUNPA_QUEST_REFRESH)
{
    constexpr int32_t mostRefreshes = 10;
    Membership::ofMember(player);
    Quests quests(player);
    quests.renew(); // the daily reset may be due
    // This is a reference into the player's record, so the increment below is stored there and
    // shows up in the nQuestCount copied into the reply.
    int32_t& refreshes = player.record.nQuestCount[+eQUESTCOUNT::QUESTCOUNT_MUNPA_REFRESH];
    // Counts 0 to 9 pass. The tenth refresh raises the counter to 10, and the next request is
    // refused until the counter is reset.
    if (refreshes >= mostRefreshes) throw Refusal{ErrorCode::ERROR_MAX_ROULETTE};
    const bool forGold = request.nRefreshType == 0;
    // Any refresh type other than 0 is paid in rubies. An exception thrown here skips the
    // increment below, so a failed change does not use up a refresh.
    std::ranges::copy(quests.changeQuests(eQUESTTYPE::QUESTTYPE_MUNPA, forGold ? ePOINT::GOLD : ePOINT::RUBY,
                                          forGold ? Prices::guildQuests.gold : Prices::guildQuests.rubies),
                      reply.QuestData.begin());
    ++refreshes;
    reply.nRefreshType = request.nRefreshType;
    reply.nGold = player.point(ePOINT::GOLD);
    reply.nRuby = player.point(ePOINT::RUBY);
    reply.nQuestCount = player.record.nQuestCount;
}

// ---- Skills

/// Teaches the guild a skill level, which replaces the previous one.
ANSWER(_PACKET_CLIENT_SERVER_REGIST_MUNPA_SKILL, _PACKET_SERVER_CLIENT_REGIST_MUNPA_SKILL)
{
    Guild& guild = Membership::ofLeader(player).guild;
    const _TABLE_GUILDBOOK& next = found(player.service.tables.mTableGuildBook.Find(request.nSkillID));
    // Looks for the level of the same skill that the guild already has. Levels of one skill have
    // different ids but share dwSkillGroup.
    const auto group = std::ranges::find_if(guild.skills, [&](int32_t id) {
        const _TABLE_GUILDBOOK* const row = player.service.tables.mTableGuildBook.Find(id); // null: removed by the host
        return row && row->dwSkillGroup == next.dwSkillGroup;
    });
    // Levels have to be learned in order, and 0 stands for "none yet". If row 12 requires 11, a
    // guild with 11 may learn 12. Asking for 12 again then compares 12 with 11 and is refused.
    if ((group == guild.skills.end() ? 0 : *group) != next.dwReqSkill)
        throw Refusal{ErrorCode::ERROR_MUNPA_ALREADY_DONE};
    if (guild.level < next.dwReqLevel) throw Refusal{ErrorCode::ERROR_NEED_MUNPALEVEL};
    // Payment comes after the checks and before the change, so a guild that cannot pay keeps its
    // skills as they were. The iterator `group` is used again below, so nothing in between may add
    // or remove skills.
    guild.pay(player, next.dwGold, next.dwPoint);
    if (group == guild.skills.end())
        guild.skills.push_back(request.nSkillID);
    else
        *group = request.nSkillID;
    guild.tell(player, +eMUNPA_LOG::MUNPA_LOG_SKILL,
               {std::to_string(request.nSkillID), std::to_string(next.dwSkillLevel)});
    showGuild(player.service, guild);
    reply.dwMunpaID = guild.id;
    reply.nSkillID = request.nSkillID;
}

/// Buys blessings (buffs) of the guild's skills. Adds the remaining time of an earlier blessing of the same skill, whatever its
/// level.
ANSWER(_PACKET_REQUEST_MUNPA_BUY_SKILL, _PACKET_RESPONSE_MUNPA_BUY_SKILL)
{
    const Guild& guild = Membership::ofMember(player).guild;
    TableManager& tables = player.service.tables;
    std::vector<const _TABLE_GUILDPASSIVE*> blessings;
    int32_t price = 0;
    // Goes through the guild's skills instead of the requested ids. An id that the request repeats
    // is therefore charged once, and ids that the guild does not have are ignored.
    for (const int32_t id : guild.skills) {
        if (std::ranges::find(request.nSkillID, id) == request.nSkillID.end()) continue;
        blessings.push_back(&found(tables.mTableGuildPassive.Find(id)));
        price += blessings.back()->dwreq_guild_gold;
    }
    if (blessings.empty()) throw Refusal{ErrorCode::ERROR_CHANGED}; // replaced by a higher level
    // The whole sum is paid in one step before any aura changes, so a refusal here leaves the
    // player's auras untouched.
    player.pay(ePOINT::MUNPAGOLD, price);
    const auto groupOf = [&](int32_t id) {
        const _TABLE_GUILDBOOK* const row = id ? tables.mTableGuildBook.Find(id) : nullptr;
        return row ? row->dwSkillGroup : 0;
    };
    for (const _TABLE_GUILDPASSIVE* const blessing : blessings) {
        const auto id = static_cast<int32_t>(blessing->dwID);
        double seconds = blessing->dwaura_time;
        for (_AURA_DATA& aura : player.record.AuraData) {
            // An aura with the same id stays in place for lengthenAura(). Only other levels of the
            // skill are converted to seconds and removed.
            if (aura.nAuraID == id || groupOf(aura.nAuraID) != groupOf(id)) continue;
            // The remaining time has to be read before the slot is cleared below. With an aura
            // time of 3600 and 600 seconds left on another level, lengthenAura() gets 4200. The
            // lower bound of 0 keeps an expired aura from shortening the new one.
            seconds += std::max((GetDateTime(aura.DateTime) - player.service.now()).totalSeconds(), 0.0); // paid for
            // std::exchange empties the slot in the record and hands the old aura to the broadcast
            // in one step.
            player.zone().send(
                _PACKET_BROADCAST_DEL_AURA{.nSequenceID = player.sequence, .AuraData = std::exchange(aura, {})});
        }
        player.zone().lengthenAura(player, id, static_cast<int32_t>(seconds));
    }
    player.broadcastAbilityUpdate(true);
    // The points and auras are copied last, so that the reply contains the payment and the changes
    // made in the loop.
    reply.nMunpaPoint = player.point(ePOINT::MUNPAPOINT);
    reply.nMunpaGold = player.point(ePOINT::MUNPAGOLD);
    reply.fAbility = player.record.fAbility;
    reply.AuraData = player.record.AuraData;
}
