// Contributions of members, decisions of leaders, and the log of a guild.

#include "features/guild/GuildData.h"
#include "net/protocol/packets/Guild.h"
#include "server/accounts/Accounts.h"
#include "server/accounts/Names.h"
#include "server/features/guild/Guilds.h"
#include "server/features/quests/Quests.h"
#include "server/net/Answer.h"
#include "tables/rows/GuildRows.h"

using namespace server;

namespace
{
using enum eMUNPAGRADE;
using enum eMUNPA_LOG;

constexpr int32_t renaming = 10008; // shop id

/// Donates gold or merit to the guild, and counts the donation for quests. Throws Refusal if this would exceed the daily
/// limit.
Membership donate(Player& player, ePOINT currency, int32_t amount)
{
    // Holds references to the guild and the member's entry, so the caller sees the new totals in
    // what is returned.
    const Membership membership = Membership::ofMember(player);
    const auto [guild, own] = membership;
    const bool isGold = currency == ePOINT::GOLD;
    Quests quests(player);
    quests.renew(); // the daily reset may be due
    // What the player has already given since the daily reset. A reference, so that adding to it
    // below updates the record.
    int32_t& given =
        player.record.nLimitDonate[+(isGold ? eDONATE_TYPE::eDONATE_TYPE_GOLD : eDONATE_TYPE::eDONATE_TYPE_POINT)];
    // A negative amount would pass the limit below and move currency from the guild to the player.
    demand(amount > 0);
    // With 8500 gold already given, 500 more is accepted and 501 refused. Subtracting from the
    // limit avoids the overflow that adding a huge amount could cause.
    if (amount > (isGold ? 9000 : 1000) - given)
        throw Refusal{isGold ? ErrorCode::ERROR_OVER_DONATE_GOLD : ErrorCode::ERROR_OVER_DONATE_POINT};
    // Must succeed before anything is credited. If it throws, the limit, the quests and the guild
    // stay as they were.
    player.pay(currency, amount);
    given += amount;
    quests.count(
        isGold ? eQUESTTRIGGER::eQUESTTRIGGER_MUNPA_GOLD_DONATE : eQUESTTRIGGER::eQUESTTRIGGER_MUNPA_POINT_DONATE, 0);
    (isGold ? guild.gold : guild.points) += amount;
    (isGold ? own.gold : own.points) += amount;
    guild.tell(player, isGold ? +MUNPA_LOG_DONATION_GOLD : +MUNPA_LOG_DONATION_POINT, {std::to_string(amount)});
    readGuild(player);
    return membership;
}

/// Returns 0 if the member can claim the reward for the guild's attendance of yesterday, otherwise an error code.
int32_t whyNoReward(const Guild& guild, const Guild::Member& own, DateTime now)
{
    // Compares calendar days, not spans of 24 hours: a reward claimed at 23:59 does not block one
    // at 00:01.
    if (own.rewarded.date() == now.date()) return ErrorCode::ERROR_MUNPA_ATTEND_ALEADY_REWARD;
    // Nothing is due if nobody attended yesterday, or if the member's `since` is today. Callers
    // run startDay() first, so that `attendedBefore` refers to yesterday.
    return guild.attendedBefore == 0 || own.since.date() == now.date() ? ErrorCode::ERROR_MUNPA_ATTEND_DONT_GET : 0;
}
} // namespace

// ---- Members

ANSWER(_PACKET_CLIENT_SERVER_ATTEND_MUNPA, _PACKET_SERVER_CLIENT_ATTEND_MUNPA)
{
    constexpr int32_t experience = 10;
    const auto [guild, own] = Membership::ofMember(player);
    const DateTime now = player.service.now();
    // Checks the date kept with the player and not the one in the guild's entry, so that changing
    // guilds does not allow a second attendance on the same day.
    demand(player.attended.date() != now.date());
    // Has to precede the increment, so that this attendance is counted for the new day and not for
    // the previous one.
    guild.startDay(now);
    own.attended = player.attended = now;
    ++guild.attendedToday;
    guild.exp += experience;
    guild.tell(player, +MUNPA_LOG_ATTEND);
    Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_MUNPA, 0);
    reply.dwMunpaID = guild.id;
}

ANSWER(_PACKET_REQUEST_MUNPA_REWARD_ATTEND, _PACKET_RESPONSE_MUNPA_REWARD_ATTEND)
{
    const auto [guild, own] = Membership::ofMember(player);
    const DateTime now = player.service.now();
    guild.startDay(now);
    if (const int32_t refusal = whyNoReward(guild, own, now)) throw Refusal{refusal};
    TableManager& tables = player.service.tables;
    const _TABLE_GUILDREWARD* band = nullptr;
    // Moves on while the current row's number of people is below yesterday's attendance. With rows
    // for 10, 20 and 30, an attendance of 15 gives the row for 20, and 45 gives the last one. This
    // relies on the rows coming in ascending order.
    for (const _TABLE_GUILDREWARD* row : tables.Query("dwID != 0", tables.mTableGuildReward))
        if (!band || band->dwguildpeople < guild.attendedBefore) band = row;
    // Blocks another claim today, through whyNoReward().
    own.rewarded = now;
    player.point(ePOINT::MUNPAPOINT) += found(band).dwguild_Point;
    player.point(ePOINT::MUNPAGOLD) += band->dwGold;
    reply.nMunpaPoint = player.point(ePOINT::MUNPAPOINT);
    reply.nMunpaGold = player.point(ePOINT::MUNPAGOLD);
}

/// Donates merit. The player gets a tenth of it back as guild coins.
ANSWER(_PACKET_CLIENT_SERVER_DONATE_MUNPA_POINT, _PACKET_SERVER_CLIENT_DONATE_MUNPA_POINT)
{
    const auto [guild, own] = donate(player, ePOINT::MUNPAPOINT, request.nPoint);
    // The division drops the remainder on each donation: 105 merit gives 10 coins, and 9 give
    // none. donate() has already refused amounts that are not positive.
    player.point(ePOINT::MUNPAGOLD) += request.nPoint / 10;
    reply.dwMunpaID = guild.id;
    reply.nDonatePoint = own.points;
    reply.nMunpaPoint = player.point(ePOINT::MUNPAPOINT);
    reply.nMunpaGold = player.point(ePOINT::MUNPAGOLD);
}

ANSWER(_PACKET_CLIENT_SERVER_DONATE_MUNPA_GOLD, _PACKET_SERVER_CLIENT_DONATE_MUNPA_GOLD)
{
    const auto [guild, own] = donate(player, ePOINT::GOLD, request.nGold);
    reply.dwMunpaID = guild.id;
    reply.nDonateGold = own.gold;
    reply.nGold = player.point(ePOINT::GOLD);
}

ANSWER(_PACKET_REQUEST_DONATE_LIMIE_INFO, _PACKET_RESPONSE_DONATE_LIMIE_INFO)
{
    // Without this, a player who asks after the daily reset would still see the amounts of the day
    // before.
    Quests(player).renew();
    // These are the amounts already given, not what is left of the limit.
    reply.nLimitDonate = player.record.nLimitDonate;
}

// ---- Leaders

ANSWER(_PACKET_CLIENT_SERVER_LEVEL_MUNPA, _PACKET_SERVER_CLIENT_LEVEL_MUNPA)
{
    Guild& guild = Membership::ofLeader(player).guild;
    // The client names the level it wants to reach. If two leaders of a level 3 guild both ask for
    // level 4, the second is refused instead of paying for level 5.
    if (request.nLevel != guild.level + 1) throw Refusal{ErrorCode::ERROR_MUNPA_ALREADY_DONE};
    // The row itself is not needed. The lookup makes sure that the next level exists before the
    // guild pays.
    found(player.service.tables.mTableGuild.Find(request.nLevel));
    // The price is in the row of the current level: going from 3 to 4 costs what row 3 says.
    const _TABLE_GUILD& level = found(player.service.tables.mTableGuild.Find(guild.level));
    guild.pay(player, level.dwGold, level.dwPoint);
    guild.level = request.nLevel;
    guild.tell(player, +MUNPA_LOG_LEVEL, {std::to_string(guild.level)});
    showGuild(player.service, guild);
    reply.dwMunpaID = guild.id;
}

ANSWER(_PACKET_CLIENT_SERVER_MODIFY_MUNPA_NAME, _PACKET_SERVER_CLIENT_MODIFY_MUNPA_NAME)
{
    Guild& guild = Membership::ofLeader(player).guild;
    // The name is settled before the payment, so that a name refused here costs nothing.
    const std::string name = Guilds::of(player.service).newName(player.service, request.szMunpaName.view(), &guild);
    player.payFor(renaming);
    guild.name = name;
    guild.tell(player, +MUNPA_LOG_MODIFY_NAME, {name});
    showGuild(player.service, guild);
    player.tellCurrencies();
    reply.dwMunpaID = guild.id;
    reply.nCash = player.point(ePOINT::CASH);
    reply.szMunpaName = name;
}

ANSWER(_PACKET_CLIENT_SERVER_MODIFY_MUNPA_MARK, _PACKET_SERVER_CLIENT_MODIFY_MUNPA_MARK)
{
    Guild& guild = Membership::ofLeader(player).guild;
    guild.mark = request.szMark.str();
    guild.tell(player, +MUNPA_LOG_MODIFY_MARK);
    showGuild(player.service, guild);
    reply.dwMunpaID = guild.id;
    reply.szMark = request.szMark;
}

ANSWER(_PACKET_CLIENT_SERVER_MODIFY_MUNPA_JOINTYPE, _PACKET_SERVER_CLIENT_MODIFY_MUNPA_JOINTYPE)
{
    Guild& guild = Membership::ofLeader(player).guild;
    // Only 1 opens the guild; another value closes it. The reply returns the stored state, so a
    // request with 2 is answered with 0.
    guild.isOpen = request.nJoinType == 1;
    reply.dwMunpaID = guild.id;
    reply.nJoinType = guild.isOpen;
}

ANSWER(_PACKET_REQUEST_MODIFY_MUNPA_NOTICE, _PACKET_RESPONSE_MODIFY_MUNPA_NOTICE)
{
    // The text that readableLines() returns is both stored and sent back, so the client shows what
    // the guild really has.
    reply.szNotice = Membership::ofLeader(player).guild.notice = readableLines(request.szNotice.view());
}

/// Changes a member's grade. A new master replaces the current one, who becomes a normal member.
ANSWER(_PACKET_CLIENT_SERVER_DELEGATE_MUNPA, _PACKET_SERVER_CLIENT_DELEGATE_MUNPA)
{
    const auto [guild, own] = Membership::ofMaster(player);
    Guild::Member* const other = guild.find(request.nMemberID);
    if (!other || !other->isMember()) throw Refusal{memberIsGone};
    // Leaving out the master's own entry keeps the guild from losing its master: the grade can
    // only be given up by handing it to another member. A request for the grade that the member
    // already has is refused too.
    demand(other != &own && other->grade != request.eMunpaGrade && request.eMunpaGrade >= eMUNPAGRADE_NORMAL &&
           request.eMunpaGrade <= eMUNPAGRADE_SENIOR);
    Player& chosen = *player.service.player(other->player);
    other->grade = request.eMunpaGrade;
    if (other->grade == eMUNPAGRADE_MASTER) {
        // `own` refers to the entry in the guild, so both grades change in the same request and
        // there are never two masters.
        own.grade = eMUNPAGRADE_NORMAL;
        guild.tell(player, +MUNPA_LOG_DELEGATE, {chosen.record.szNickName.str()});
        showGuild(player);
    } else {
        guild.tell(chosen, other->grade == eMUNPAGRADE_SENIOR ? +MUNPA_LOG_NORMAL_CHANGE_MASTER
                                                              : +MUNPA_LOG_MASTER_CHANGE_NORMAL);
    }
    showGuild(chosen);
    reply.dwMunpaID = guild.id;
}

/// Dissolves the guild. Throws Refusal while it has other members.
ANSWER(_PACKET_CLIENT_SERVER_UNREGIST_MUNPA, _PACKET_SERVER_CLIENT_UNREGIST_MUNPA)
{
    Guild& guild = Membership::ofMaster(player).guild;
    // The master is the one member who may remain.
    if (guild.memberCount() > 1) throw Refusal{ErrorCode::ERROR_MUNPA_UNREGIST_USER_IN_GUILD};
    // Read before dissolve(), after which the reference to the guild must no longer be used.
    reply.dwMunpaID = guild.id;
    Guilds::of(player.service).dissolve(player.service, guild);
}

// ---- Log

WEB_ANSWER(munpalog)
{
    Json rows = Json::array();
    const Guild* const guild = Guilds::of(service).findOwn(service, call, request);
    // Walks from the newest event to the oldest. Counting down to 1 and reading at i - 1 keeps the
    // unsigned index from wrapping below 0. Without a guild, the log is an empty array.
    for (size_t i = guild ? guild->log.size() : 0; i > 0; --i) {
        const Guild::Event& event = guild->log[i - 1];
        // Events have different numbers of values; the missing ones are sent as empty text.
        const auto value = [&event](size_t at) { return at < event.values.size() ? event.values[at] : ""; };
        rows.add(toJson(MunpaLog{.munpaid = guild->id,
                                 .playerid = event.player,
                                 .nickname = event.name,
                                 .type = event.type,
                                 .value0 = value(0),
                                 .value1 = value(1),
                                 .value2 = value(2),
                                 .value3 = value(3),
                                 .value4 = value(4),
                                 .logtime = event.time}));
    }
    reply.set("log", rows);
}

WEB_ANSWER(munpaattend)
{
    Guild* const guild = Guilds::of(service).findOwn(service, call, request);
    // Needed even for reading: if nobody has attended since midnight, the counts would still be
    // those of the day before.
    if (guild) guild->startDay(service.now());
    reply.set("prevattend", guild ? guild->attendedBefore : 0);
    reply.set("currattend", guild ? guild->attendedToday : 0);
    // Looks for the character of this account that is online and in the guild. Its `refusal` is 0
    // if the reward can be claimed, otherwise the error code without its sign. If there is no such
    // character, the field is left out.
    for (const Character* const character : service.characters(service.accounts->authenticated(call)))
        if (const auto* const own = guild && character->isOnline() ? guild->find(character->id) : nullptr)
            reply.set("refusal", std::abs(whyNoReward(*guild, *own, service.now())));
}
