/*
 * Keeps the guilds in the shared state, from the first NPC guilds to the removal of empty ones,
 * and copies what clients need into the players' records. The Guilds object holds the valid data;
 * a record is only a copy, so a change of grade or membership is followed by showGuild(), which
 * reads the guild again and notifies those online. Requests reach a guild through Membership,
 * whose functions refuse callers of too low a grade. Guilds::update() runs once a second: it sends
 * positions, replaces absent masters, appoints elders of NPC guilds and admits applicants.
 * Pointers and references to guilds and members point into vectors, and are valid only until an
 * entry is added or removed.
 */
#include "server/features/guild/Guilds.h"

#include "engine/Guard.h"
#include "engine/Json.h"
#include "engine/text/Confusables.h"
#include "engine/Time.h"
#include "features/guild/GuildData.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Guild.h"
#include "server/accounts/Accounts.h"
#include "server/accounts/Names.h"
#include "server/features/guild/GuildDungeon.h"
#include "server/features/guild/GuildWar.h"
#include "server/features/guild/Manors.h"
#include "server/features/quests/Quests.h"
#include "server/GameService.h"
#include "server/player/Periods.h"
#include "server/player/PublicRecord.h"
#include "server/SharedState.h"
#include "tables/rows/ZoneRows.h"

#include <algorithm>
#include <limits>
#include <ranges>
#include <tuple>

namespace server
{
namespace
{
using enum eMUNPAGRADE;

// Counted per type: a 51st donation drops the oldest donation, while the entries about joining
// stay.
constexpr ptrdiff_t remembered = 50; // events of each kind

// Sends the public record of each online member to each other one, so n members cause n * (n - 1)
// packets: 20 for five members. Guilds::update() repeats this every second.
void tellPlaces(const GameService& service, const Guild& guild)
{
    const std::vector<Player*> playing = guild.playing(service);
    if (playing.size() < 2) return;
    for (const Player* const player : playing) {
        const _CREATURE_PC now = publicRecordOf(*player);
        const _PACKET_BROADCAST_MUNPAMEMBER_UPDATE news{.dwPlayerID = now.dwPlayerID,
                                                        .nLevel = now.nLevel,
                                                        .nPoint = now.nPoint,
                                                        .fAbility = now.fAbility,
                                                        .Move = now.Move,
                                                        .nOnline = 1,
                                                        .AuraData = now.AuraData};
        for (Player* const other : playing)
            if (other != player) other->send(news);
    }
}

/// Returns the player's guild id. 0 without a guild, and for applicants.
uint32_t guildOf(const Player& player)
{
    // readGuild() fills in MunpaData for applicants too, so the id alone does not prove
    // membership. This reads the record, which is only current after showGuild() or readGuild().
    return player.record.MunpaMemberData.eMunpaGrade == eMUNPAGRADE_AWAITER ? 0 : player.record.MunpaData.dwMunpaID;
}

// False for a member without a character. Villagers therefore never count as absent, and update()
// never replaces an NPC master.
bool staysAway(const GameService& service, const Guild::Member& member, TimeSpan after = longAbsence)
{
    const Character* const character = service.character(member.player);
    return character && staysAway(service, *character, after);
}

/// Whether the member is active and not new. heirOf() prefers such members, so that newcomers do not take over an inactive
/// guild.
bool canInherit(const GameService& service, const Guild::Member& member)
{
    const bool isNew = goesOn(service.now(), member.since + longAbsence, longAbsence);
    return member.isMember() && !isNew && !staysAway(service, member);
}

/// Returns the next master: an elder, or else the member with the longest membership. Members for whom canInherit() is false
/// come last.
Guild::Member& heirOf(const GameService& service, Guild& guild)
{
    // Tuples compare from left to right and false sorts before true, so each condition is negated
    // to put the wanted members first. An elder of 39 days wins over an ordinary member of 200
    // days if both can inherit, but loses if only the other can. The guild must have at least one
    // entry, because the result is dereferenced.
    return *std::ranges::min_element(guild.members, {}, [&](const Guild::Member& member) {
        return std::tuple(!member.isMember(), !canInherit(service, member), member.grade != eMUNPAGRADE_SENIOR,
                          member.since);
    });
}

// The former master becomes an ordinary member, not an elder.
void appoint(GameService& service, Guild& guild, Guild::Member& member, eMUNPA_LOG type)
{
    for (Guild::Member& other : guild.members)
        if (other.grade == eMUNPAGRADE_MASTER) other.grade = eMUNPAGRADE_NORMAL;
    // Must follow the loop: if `member` is already the master, the loop has just demoted the
    // entry.
    member.grade = eMUNPAGRADE_MASTER;
    guild.tell(service, member, +type, {nameOf(service, member)});
    showGuild(service, guild);
}

bool isPlayer(const Guild::Member& member) { return member.isMember() && !member.isVillager(); }

constexpr TimeSpan weekend = TimeSpan::days(3);

/// Whether the member is a player who has been away for less than three days, as measured by staysAway().
bool isHere(const GameService& service, const Guild::Member& member)
{
    return isPlayer(member) && !staysAway(service, member, weekend);
}

bool hasElder(const GameService& service, const Guild& guild)
{
    // An elder who has been away for three days does not count, so an NPC guild can get a second
    // elder while the first one keeps the grade.
    return std::ranges::any_of(guild.members, [&](const Guild::Member& member) {
        return member.grade == eMUNPAGRADE_SENIOR && isHere(service, member);
    });
}

/// Whether the player's last session ended at least three days after that of each elder. Friends who meet once a week thus keep
/// their elder.
bool hasPlayedWithoutElder(const GameService& service, const Guild& guild, const Character& player)
{
    return std::ranges::none_of(guild.members, [&](const Guild::Member& member) {
        // With an elder who left on day 10, a player who left on day 12 fails, as 10 + 3 > 12. One
        // who left on day 13 passes. The character is dereferenced, so deleted players must have
        // left the guild before.
        return isPlayer(member) && member.grade == eMUNPAGRADE_SENIOR &&
               service.character(member.player)->leftAt + weekend.totalSeconds() > player.leftAt;
    });
}

/// Appoints an elder if the NPC guild has no active elder: the qualified player with the longest membership.
void appointElder(GameService& service, Guild& guild)
{
    constexpr int32_t tea = 10001, youDecide = 60025;
    constexpr TimeSpan week = TimeSpan::days(7);
    if (hasElder(service, guild)) return;
    const auto qualifies = [&](const Guild::Member& heir) {
        // The first player in the guild need not wait a week; otherwise a guild of villagers would
        // have no elder for its first days with players. Two players with the same joining time
        // both count as first.
        const bool isFirst = std::ranges::none_of(
            guild.members, [&](const Guild::Member& member) { return isPlayer(member) && member.since < heir.since; });
        const bool isNew = goesOn(service.now(), heir.since + week, week);
        return isHere(service, heir) && (isFirst || !isNew) &&
               hasPlayedWithoutElder(service, guild, *service.character(heir.player));
    };
    // The view is lazy and tests members while it is iterated. It cannot be const, because
    // filter_view::begin() caches the first match.
    auto heirs = guild.members | std::views::filter(qualifies);
    // Yields the end of the view if nobody qualifies.
    const auto longestServing = std::ranges::min_element(heirs, {}, &Guild::Member::since);
    if (longestServing == heirs.end()) return;
    Guild::Member& heir = *longestServing;
    Player& player = *service.player(heir.player);
    heir.grade = eMUNPAGRADE_SENIOR;
    guild.tell(player, +eMUNPA_LOG::MUNPA_LOG_NORMAL_CHANGE_MASTER);
    // The villager who leads the guild appears as the sender. The name is stored in the member
    // entry, since villagers have no character.
    player.sendMail({.itemid = tea, .count = 1, .titleid = youDecide, .nickname = guild.master().name});
    showGuild(player);
}

// An NPC as listed in Guilds::begin(), which unpacks the fields in this order.
struct Villager
{
    const char* name;
    eCLASS wclass;
    int32_t level;
};
} // namespace

// ---- One guild

Guild::Member* Guild::find(uint32_t player)
{
    const auto found = std::ranges::find(members, player, &Member::player);
    return found == members.end() ? nullptr : &*found;
}

// Dereferences without a check, so a guild must not be left without a master. begin() gives the
// grade to the first villager, and removeDeletedPlayers() appoints an heir when the master is
// gone.
const Guild::Member& Guild::master() const
{
    return *std::ranges::find(members, eMUNPAGRADE_MASTER, &Member::grade); // always exists
}

// Villagers count too, so removeDeletedPlayers() does not dissolve an NPC guild that has lost its
// last player.
int32_t Guild::memberCount() const { return static_cast<int32_t>(std::ranges::count_if(members, &Member::isMember)); }

bool Guild::hasPlayers() const { return std::ranges::any_of(members, isPlayer); }

std::vector<Player*> Guild::playing(const GameService& service) const
{
    std::vector<Player*> playing;
    // A player can be loaded without being online, hence the test for a connection. Applicants are
    // left out even when they are online.
    for (const Member& member : members)
        if (Player* const player = service.loaded(member.player); player && player->connection && member.isMember())
            playing.push_back(player);
    return playing;
}

void Guild::pay(const Player& player, int32_t price, int32_t priceInPoints)
{
    // The player must be in this guild, since the result of find() is dereferenced.
    pay(player.service, *find(player.record.dwPlayerID), price, priceInPoints);
}

void Guild::pay(const GameService& service, const Member& member, int32_t price, int32_t priceInPoints)
{
    // Both funds are checked before either is reduced, so a refusal leaves the guild unchanged.
    if (points < priceInPoints) throw Refusal{ErrorCode::ERROR_NEED_MUNPAPOINT};
    if (gold < price) throw Refusal{ErrorCode::ERROR_NEED_MUNPAGOLD};
    points -= priceInPoints;
    gold -= price;
    if (price > 0) tell(service, member, MunpaLog::SpentGold, {std::to_string(price)});
    if (priceInPoints > 0) tell(service, member, MunpaLog::SpentPoints, {std::to_string(priceInPoints)});
}

void Guild::startDay(DateTime now)
{
    if (attendDay == now.date()) return;
    // Must run before the two lines below overwrite its inputs. If 7 members signed in on the
    // 10th, a call on the 11th makes attendedBefore 7; a first call on the 12th makes it 0,
    // because nobody signed in on the 11th.
    attendedBefore = attendDay + TimeSpan::days(1) == now.date() ? attendedToday : 0;
    attendedToday = 0;
    attendDay = now.date();
}

/// Adds a log entry. Keeps only the latest entries of each type, so that daily events do not displace payments.
void Guild::write(Event event)
{
    // Copied first, because the event is moved into the log on the next line.
    const int32_t type = event.type;
    log.push_back(std::move(event));
    keepLast(remembered, log, [type](const Event& other) { return other.type == type; });
}

int64_t Guild::stateOfLog() const
{
    constexpr int64_t most = std::numeric_limits<int32_t>::max();
    // The time of the latest entry is made coarser by the division, so the length is added to tell
    // apart entries written in quick succession. The mask keeps the low 31 bits: the result is
    // never negative, but it can wrap, so compare it for equality, not for order.
    return log.empty() ? 0 : (log.back().time.ticks / 10'000 + std::ssize(log)) & most;
}

void Guild::tell(const Player& player, int32_t type, std::vector<std::string> values)
{
    // Stores the name as it is now, so the entry stays readable after the player is renamed or
    // deleted.
    write({player.record.dwPlayerID, player.record.szNickName.str(), type, std::move(values), player.service.now()});
}

void Guild::tell(const GameService& service, const Member& member, int32_t type, std::vector<std::string> values)
{
    write({member.player, nameOf(service, member), type, std::move(values), service.now()});
}

void Guild::tell(const GameService& service, int32_t type, std::vector<std::string> values)
{
    // Only the entry directly before is replaced: types A, A leave one entry, but A, B, A leave
    // three.
    if (!log.empty() && log.back().type == type) log.pop_back();
    write({.type = type, .values = std::move(values), .time = service.now()});
}

void Guild::admit(Player& player)
{
    const uint32_t id = player.record.dwPlayerID;
    // The player must already have an entry as an applicant. It is changed in place, so a loop
    // over the members, as in update(), stays valid.
    Member& member = *find(id);
    member.grade = eMUNPAGRADE_NORMAL;
    // Replaces the time of the application, so seniority and the waiting times for heirs and
    // elders count from the admission.
    member.since = player.service.now();
    std::erase_if(wanted, [id](const Wanted& enemy) { return enemy.player == id; });
    tell(player, +eMUNPA_LOG::MUNPA_LOG_JOIN);
    // Must follow the change of grade, which readGuild() copies into the record.
    showGuild(player);
    GuildWar::tellState(player);
}

int32_t Guild::power(const GameService& service) const
{
    float power = 0;
    // Uses the stored character, so members who are offline count as well.
    for (const Member& member : members)
        if (const Character* const character = service.character(member.player); character && member.isMember())
            power += character->power;
    // The fraction is cut from the total, not from each member: 10.6 + 10.6 gives 21.
    return static_cast<int32_t>(power);
}

// ---- All guilds

Guilds& Guilds::of(const GameService& service) { return service.sharedState->guilds; }

Guild* Guilds::find(uint32_t id)
{
    const auto found = std::ranges::find(guilds, id, &Guild::id);
    return found == guilds.end() ? nullptr : &*found;
}

// Turns a null result into a refusal, for the variants of get() and getOwn().
static Guild& existing(Guild* guild)
{
    if (!guild) throw Refusal{ErrorCode::ERROR_MUNPA_JOIN_NOT_EXIST};
    return *guild;
}

Guild& Guilds::get(uint32_t id) { return existing(find(id)); }

static uint32_t askedFor(const Json& request) { return static_cast<uint32_t>(request["munpaid"].toInt()); }
Guild* Guilds::find(const Json& request) { return find(askedFor(request)); }
Guild& Guilds::get(const Json& request) { return get(askedFor(request)); }

Guild* Guilds::findOwn(const GameService& service, const WebRequest& call, const Json& request)
{
    Guild* const guild = find(request);
    // Dereferences `guild`, so the null test in the return statement has to come first. Applicants
    // do not count as being in the guild.
    const auto isIn = [guild](const Character* character) {
        const Guild::Member* const own = guild->find(character->id);
        return own && own->isMember();
    };
    return guild && std::ranges::any_of(service.characters(service.accounts->authenticated(call)), isIn) ? guild
                                                                                                         : nullptr;
}

Guild& Guilds::getOwn(const GameService& service, const WebRequest& call, const Json& request)
{
    return existing(findOwn(service, call, request));
}

Guild* Guilds::byName(const std::string& name)
{
    const auto found = std::ranges::find(guilds, name, &Guild::name);
    return found == guilds.end() ? nullptr : &*found;
}

// Returns the first match, and so relies on a player having an entry in only one guild. Callers
// that need a full member must also check the grade, as Membership::ofMember() does.
Guild* Guilds::ofPlayer(uint32_t player)
{
    const auto found = std::ranges::find_if(guilds, [player](Guild& guild) { return guild.find(player); });
    return found == guilds.end() ? nullptr : &*found;
}

std::string Guilds::newName(GameService& service, std::string_view name, const Guild* renamed)
{
    std::string written(trimmed(name));
    if (!isReadable(written) || isBannedName(service, written)) throw Refusal{ErrorCode::ERROR_REGIST_MUNPA_BANNAME};
    // A guild may change its own name to one that merely looks similar, but not to the identical
    // one. For the names of other guilds, similarity is enough to refuse.
    const auto looksSo = [&](const Guild& guild) {
        return &guild == renamed ? guild.name == written : areConfusable(guild.name, written);
    };
    if (std::ranges::any_of(guilds, looksSo)) throw Refusal{ErrorCode::ERROR_REGIST_MUNPA_NICKNAME};
    return written;
}

void Guilds::begin(const GameService& service)
{
    // `last` is saved and never decreases, so the NPC guilds do not come back even if all guilds
    // have been dissolved.
    if (last != 0) return;
    const DateTime now = service.now();
    // Counts on across the guilds: their villagers get the ids 1 to 3, 4 to 5 and 6 to 8.
    uint32_t villager = 0;
    const auto add = [&](Guild guild, std::initializer_list<Villager> villagers) {
        guild.id = ++last;
        // Uses the number just assigned: guilds 1, 2 and 3 are 310, 220 and 130 days old.
        guild.founded = now - TimeSpan::days(400.0 - 90 * last);
        // The first villager of each list becomes the master, because the guild has no members yet
        // at that point.
        for (const auto& [name, wclass, level] : villagers)
            guild.members.push_back({.player = ++villager,
                                     .grade = guild.members.empty() ? eMUNPAGRADE_MASTER : eMUNPAGRADE_NORMAL,
                                     .since = guild.founded,
                                     .name = name,
                                     .wclass = wclass,
                                     .level = level});
        guilds.push_back(std::move(guild));
    };
    using enum eCLASS;
    add({.name = "茶館",
         .mark = "Icon_GM_18",
         .notice = "The Tea House: everybody is welcome. 歡迎大家！",
         .level = 2,
         .exp = 120,
         .points = 340,
         .gold = 1250,
         .isOpen = true},
        {{"Aunt Ning", CLASS_5, 31}, {"Pock-marked Li", CLASS_3, 22}, {"小翠", CLASS_2, 18}});
    add({.name = "Herons",
         .mark = "Icon_GM_21",
         .notice = "We fish where others only look at the water. Ask, and wait a little.",
         .level = 3,
         .exp = 900,
         .points = 1800,
         .gold = 5400},
        {{"Grey Heron", CLASS_4, 44}, {"Reed Cutter", CLASS_1, 39}});
    add({.name = "Red Gate",
         .mark = "Icon_GM_01",
         .notice = "We sign up for every war. 每場公會戰我們都報名！",
         .level = 4,
         .exp = 2500,
         .points = 5200,
         .gold = 15800,
         .war = {.isAlwaysIn = true}},
        {{"General Huo", CLASS_3, 58}, {"Silent Spear", CLASS_1, 52}, {"Drummer Pang", CLASS_5, 49}});
}

void Guilds::update(GameService& service)
{
    if (Time::real() < next_) return;
    // Counts from the present and not from the previous due time, so a long pause is followed by
    // one update, not by a burst of them.
    next_ = Time::real() + 1;
    Guard("the guild war", [&] { GuildWar::update(service); });
    Guard("the manors", [&] { Manors::update(service); });
    Guard("the guild dungeon", [&] { GuildDungeon::update(service); });
    for (Guild& guild : guilds) {
        tellPlaces(service, guild);
        renewRewards(service, guild);
        // A suitable member online only permits the change. heirOf() then compares all members,
        // and may choose an elder who is offline. find() cannot return null here, as playing()
        // lists members only.
        const auto couldLead = [&](const Player* player) {
            return canInherit(service, *guild.find(player->record.dwPlayerID));
        };
        // Replace the master only while another member is online: otherwise all may be on holiday.
        if (staysAway(service, guild.master()) && std::ranges::any_of(guild.playing(service), couldLead))
            appoint(service, guild, heirOf(service, guild), eMUNPA_LOG::MUNPA_LOG_AUTO_DELEGATE);
        const bool isOfVillagers = guild.master().isVillager();
        if (isOfVillagers) Guard("an elder", [&] { appointElder(service, guild); });
        // In a closed guild led by a player, applicants wait until the leaders decide.
        if (!isOfVillagers && !guild.isOpen) continue;
        // Gives an active elder a day to accept or reject an applicant; without one, the NPCs
        // accept after a minute. Comes after appointElder(), so an elder appointed just now
        // already gets the full day.
        const TimeSpan thinking = hasElder(service, guild) ? TimeSpan::days(1) : TimeSpan::minutes(1); // to decide
        for (const Guild::Member& member : guild.members) {
            const bool isConsidered = !guild.isOpen && goesOn(service.now(), member.since + thinking, thinking);
            // The count is taken anew for each applicant, because every admission in this loop
            // raises it.
            if (member.isMember() || isConsidered || guild.memberCount() >= mostMunpaMembers) continue;
            Guard("an applicant", [&] { guild.admit(*service.player(member.player)); });
        }
    }
}

void Guilds::removeDeletedPlayers(GameService& service)
{
    const auto isDeleted = [&](uint32_t player) { return !service.character(player); };
    // Goes backwards because dissolve() erases the current guild. If index 1 of three goes, the
    // guild from index 2 moves there, and it has already been handled.
    for (size_t i = guilds.size(); i-- > 0;) {
        Guild& guild = guilds[i];
        std::erase_if(guild.wanted, [&](const Guild::Wanted& wanted) { return isDeleted(wanted.player); });
        // Villagers have no character either, and would be taken for deleted players without the
        // first test.
        const auto isGone = [&](const Guild::Member& member) {
            return !member.isVillager() && isDeleted(member.player);
        };
        // Must run before the entries are erased. A lost member lowers the size by 1 and raises
        // `gone` by 2, so stateOfMembers() grows by 1; for an applicant it stays the same.
        for (const Guild::Member& member : guild.members)
            if (isGone(member)) guild.gone += member.departureWeight();
        if (std::erase_if(guild.members, isGone) == 0) continue;
        // Applicants do not keep a guild alive: if only they are left, it is dissolved. `guild` is
        // invalid afterwards, hence the `continue`.
        if (guild.memberCount() == 0) {
            dissolve(service, guild);
            continue;
        }
        if (std::ranges::count(guild.members, eMUNPAGRADE_MASTER, &Guild::Member::grade) > 0)
            showGuild(service, guild);
        else
            appoint(service, guild, heirOf(service, guild), eMUNPA_LOG::MUNPA_LOG_DELEGATE);
    }
}

void Guilds::dissolve(GameService& service, Guild& guild)
{
    // A copy, because leaveGuild() erases from guild.members during the loop.
    const auto members = guild.members;
    for (const Guild::Member& member : members) leaveGuild(service, guild, member.player);
    std::erase_if(storages, [&](const GuildStorage& each) { return each.guild == guild.id; });
    // The id is copied into the lambda, because erasing moves other guilds over the one that
    // `guild` refers to. For the same reason the storages, whose lambda reads guild.id, go first.
    std::erase_if(guilds, [id = guild.id](const Guild& each) { return each.id == id; });
}

// ---- Membership

Membership Membership::of(const Player& player)
{
    const uint32_t id = player.record.dwPlayerID;
    // The result refers into the vectors of guilds and members. Do not keep it across a change
    // that adds or removes entries.
    if (Guild* const guild = Guilds::of(player.service).ofPlayer(id)) return {*guild, *guild->find(id)};
    throw Refusal{ErrorCode::ERROR_NOT_MUNPA_MEMBER};
}

Membership Membership::ofMember(const Player& player)
{
    const Membership membership = of(player);
    if (!membership.own.isMember()) throw Refusal{ErrorCode::ERROR_NOT_MUNPA_MEMBER};
    return membership;
}

Membership Membership::ofLeader(const Player& player)
{
    const Membership membership = of(player);
    // For elders to pass, eMUNPAGRADE_SENIOR must be a higher number than eMUNPAGRADE_MASTER, so
    // the numbers do not follow the rank.
    if (membership.own.grade < eMUNPAGRADE_MASTER) throw Refusal{ErrorCode::ERROR_MUNPA_NOT_MUNPAMASTER};
    return membership;
}

Membership Membership::ofMaster(const Player& player)
{
    const Membership membership = of(player);
    // Tests for equality, since the comparison in ofLeader() also lets elders pass.
    if (membership.own.grade != eMUNPAGRADE_MASTER) throw Refusal{ErrorCode::ERROR_MUNPA_NOT_MUNPAMASTER};
    return membership;
}

Membership Membership::inMastersPlace(const Player& player)
{
    const Membership membership = of(player);
    // A villager cannot send requests, so in an NPC guild the elders act for the master.
    return membership.guild.master().isVillager() ? ofLeader(player) : ofMaster(player);
}

std::string nameOf(const GameService& service, const Guild::Member& member)
{
    const Character* const character = service.character(member.player);
    // Prefers the character's current name. The stored name is set for villagers, who have no
    // character.
    return character ? character->name.str() : member.name;
}

std::string guildNameOf(const GameService& service, uint32_t player)
{
    const Guild* const guild = Guilds::of(service).ofPlayer(player);
    return guild ? guild->name : "";
}

int32_t ownZoneOfGuild(const Player& player, const _TABLE_ZONE& zone)
{
    // For guild 7, the dungeon is 1'000'007 and the manor 2'000'007. The ranges stay apart as long
    // as guild ids are below a million.
    constexpr uint32_t dungeons = 1'000'000, manors = 2'000'000; // instances of players have smaller numbers
    const bool isManor = zone.dwZoneType == eZONETYPE::ZONETYPE_MUNPA_TOWN;
    if (!isManor && zone.dwZoneType != eZONETYPE::ZONETYPE_MUNPA_DUNGEON) return 0;
    const uint32_t guild = guildOf(player);
    return guild ? static_cast<int32_t>((isManor ? manors : dungeons) + guild) : 0;
}

bool areInOneGuild(const Player& one, const Player& other)
{
    // Without the test for 0, two players without a guild would count as being in the same one.
    return guildOf(one) != 0 && guildOf(one) == guildOf(other);
}

void readGuild(Player& player)
{
    // Cleared first, so that nothing of a former guild remains when the function returns early.
    player.record.MunpaData = {};
    player.record.MunpaMemberData = {};
    player.record.AgitData = {};
    Guild* const guild = Guilds::of(player.service).ofPlayer(player.record.dwPlayerID);
    if (!guild) return;
    player.record.MunpaData = {.dwMunpaID = guild->id,
                               .szMunpaName = guild->name,
                               .szMark = guild->mark,
                               .nLevel = guild->level,
                               .nExp = guild->exp,
                               .nPoint = guild->points,
                               .nGold = guild->gold};
    const Guild::Member& own = *guild->find(player.record.dwPlayerID);
    player.record.MunpaMemberData = {own.grade, own.points, own.gold, own.rewards};
    const Manor* const manor = Manors::of(player.service).find(guild->id);
    // Applicants get the guild's data and their own grade, but not its manor.
    if (manor && own.isMember()) player.record.AgitData = manor->record(player.service);
}

void showGuild(Player& player)
{
    // Comes first, because the quests and the broadcast rely on the renewed record.
    readGuild(player);
    Quests(player).renewGuildQuests();
    if (player.connection) player.broadcastUpdate(true);
}

void showGuild(GameService& service, const Guild& guild)
{
    for (const Guild::Member& member : guild.members) // the others read the guild when they are loaded
        if (Player* const player = service.loaded(member.player)) showGuild(*player);
}

/// Removes the player `gone` from the guild members that the client of `from` shows on the map.
static void takeMark(const Player& gone, Player& from)
{
    // Counterpart of the packet in tellPlaces(), which has nOnline = 1.
    from.send(_PACKET_BROADCAST_MUNPAMEMBER_UPDATE{.dwPlayerID = gone.record.dwPlayerID, .nOnline = 0});
}

void leaveMap(const Player& player)
{
    // guildOf() gives 0 for applicants and players without a guild. Guild ids start at 1, so
    // find() then returns null and nobody is notified.
    const Guild* const guild = Guilds::of(player.service).find(guildOf(player));
    for (Player* const other : guild ? guild->playing(player.service) : std::vector<Player*>())
        takeMark(player, *other);
}

// Does not choose a new master or dissolve an empty guild. A caller that removes the master must
// see to that, since Guild::master() expects one.
void leaveGuild(GameService& service, Guild& guild, uint32_t player)
{
    const Guild::Member* const own = guild.find(player);
    const bool wasMember = own && own->isMember();
    // A member is fetched even when not loaded, as guild quests have to end. An applicant matters
    // only when loaded; otherwise the record is read anew at the next loading.
    Player* const gone = wasMember ? service.player(player) : service.loaded(player);
    // Collected before the entry is erased, so that the list still contains the player who leaves.
    const std::vector<Player*> members = guild.playing(service);
    if (gone && wasMember) Quests(*gone).endGuildQuests();
    // `own` points into the vector, and must not be used after the erasure below.
    if (own) guild.gone += own->departureWeight();
    std::erase_if(guild.members, [player](const Guild::Member& member) { return member.player == player; });
    if (!gone) return;
    // Marks are removed in both directions, but only if the player was online as a member.
    // Applicants are not in this list and have no marks.
    if (std::ranges::count(members, gone) > 0)
        for (Player* const other : members) {
            takeMark(*gone, *other);
            takeMark(*other, *gone);
        }
    // The guild no longer lists the player, so this clears the guild part of the record. bless()
    // follows, as it has to see the record without the manor.
    showGuild(*gone);
    bless(*gone); // removes the manor's auras
    GuildWar::tellState(*gone);
}

void leadGuild(Player& player)
{
    GameService& service = player.service;
    Guilds& guilds = Guilds::of(service);
    const DateTime now = service.now();
    Guild guild{.id = ++guilds.last,
                .name = "Reed Boats",
                .mark = "Icon_GM_07",
                .notice = "Vault at eight in the evening. Bring tea.\n晚上八點打公會副本，記得帶茶。",
                .level = 2,
                .exp = 260,
                .points = 410,
                .gold = 1630,
                .founded = now - TimeSpan::days(40),
                .vault = {.level = 2},
                .skills = {2001},
                .attendDay = now.date()};
    struct Sample
    {
        std::string name;
        eMUNPAGRADE grade;
        int32_t points, gold;
        double days, hoursSinceSignIn;
    };
    for (const auto& [name, grade, points, gold, days, hours] :
         {Sample{player.record.szNickName.str(), eMUNPAGRADE_MASTER, 420, 5200, 40, 26},
          {"Mei", eMUNPAGRADE_SENIOR, 610, 900, 39, 2},
          {"Old Gao", eMUNPAGRADE_NORMAL, 80, 12000, 21, 31},
          {"Whispering Willow", eMUNPAGRADE_NORMAL, 0, 300, 6, 5},
          {"Feng", eMUNPAGRADE_AWAITER, 0, 0, 0.4, 0},
          {"風鈴", eMUNPAGRADE_AWAITER, 0, 0, 0.1, 0}})
    {
        const Player* const other = service.player(name);
        // Sample members exist only if there are players with these names; the others are skipped.
        if (!other) continue;
        const DateTime since = now - TimeSpan::days(days);
        const bool isMember = grade >= eMUNPAGRADE_NORMAL;
        guild.members.push_back({.player = other->record.dwPlayerID,
                                 .grade = grade,
                                 .since = since,
                                 .points = points,
                                 .gold = gold,
                                 .attended = isMember ? now - TimeSpan::hours(hours) : DateTime()});
        if (!isMember) continue;
        const DateTime signedIn = guild.members.back().attended.date();
        // Depends on the time of day. At 20:00, sign-ins 2 and 5 hours ago count for today, and
        // those 26 and 31 hours ago for yesterday: 2 and 2. At 01:00, the one 2 hours ago already
        // belongs to yesterday.
        guild.attendedToday += signedIn == guild.attendDay;
        guild.attendedBefore += signedIn + TimeSpan::days(1) == guild.attendDay;
        // The log is empty only for the first sample, the master, who is thus logged as the
        // founder.
        guild.tell(*other, guild.log.empty() ? +eMUNPA_LOG::MUNPA_LOG_REGIST : +eMUNPA_LOG::MUNPA_LOG_JOIN);
        // tell() has stamped the entry with the present time. The samples are listed from the
        // longest membership to the shortest, so the backdated log stays in order.
        guild.log.back().time = since;
    }
    for (const auto& [name, isHunted] : {std::pair("Black Heron", true), {"Iron Fan", false}})
        if (const Player* const enemy = service.player(name))
            guild.wanted.push_back(
                {.player = enemy->record.dwPlayerID, .askedBy = {player.record.dwPlayerID}, .isHunted = isHunted});
    if (const Player* const mei = service.player("Mei"))
        guild.tell(*mei, +eMUNPA_LOG::MUNPA_LOG_DONATION_POINT, {"60"});
    player.point(ePOINT::MUNPAGOLD) = std::max(player.point(ePOINT::MUNPAGOLD), 120); // for blessings
    // For example, 420 donated points give 5000 + 90 * 420 = 42'800 damage.
    for (const Guild::Member& member : guild.members)                                 // damage to the first boss
        if (member.isMember()) guild.vault.damages.push_back({member.player, 5000 + 90 * member.points});
    // Stores a copy, so later changes to the local `guild` do not reach it. Must precede
    // showGuild(), because readGuild() looks the guild up in this list.
    guilds.guilds.push_back(guild);
    Manor& manor = Manors::of(service).build(service, guild);
    manor.exp = 180;
    manor.visits = 64;
    // Comes after the manor has its values, because readGuild() copies the manor into the members'
    // records.
    showGuild(service, guild);
    using enum eMUNPA_STORAGE_GET_STRING;
    GuildStorage& storage = GuildStorage::of(service, guild);
    storage.add(player, 5401, 12, eMUNPA_STORAGE_GET_STRING_SHOP);
    storage.add(player, 5402, 3, eMUNPA_STORAGE_GET_STRING_DUNGEON);
    storage.add(player, 5403, 40, eMUNPA_STORAGE_GET_STRING_QUEST);
    player.point(ePOINT::MUNPAGOLD) += 600;
    stockKitchen(player);
}
} // namespace server
