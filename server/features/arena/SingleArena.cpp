/*
 * Runs the arena in which one player challenges another character, whose side is not played live.
 * A fight passes through challenge(), which registers it and changes the zone, introduce(), which
 * charges for it once both fighters are loaded, and finish(), which checks the result and hands it
 * to rank() and countPoints(). The shared ranking is a list of ids whose order is the rank; the
 * rank in a player's record is a copy that has to be renewed after changes. invite() fills an
 * empty ranking with NPC masters, and startDay() resets the daily counters and mails rewards.
 */
#include "server/features/arena/SingleArena.h"

#include "engine/Time.h"
#include "net/protocol/ErrorCode.h"
#include "player/Pets.h"
#include "server/accounts/Names.h"
#include "server/features/quests/Quests.h"
#include "server/GameService.h"
#include "server/net/Answer.h"
#include "server/player/Abilities.h"
#include "server/SharedState.h"
#include "tables/rows/ArenaRows.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/ZoneRows.h"

#include <algorithm>
#include <ranges>
#include <set>

namespace server
{
namespace
{
// The price starts after the free challenges; the daily limit includes them.
constexpr int32_t freeChallenges = 5, challengesOfADay = 10;

// Creates the record if necessary and refreshes it, so even reading through this function can
// change the player's data.
_ARENA_DATA& recordOf(Player& player) { return arenaRecord(player, eZONETYPE::ZONETYPE_ARENA); }

/// Writes the rank into the player's record. `fighters`: number of players in the ranking.
void setRank(Player& player, int32_t rank, size_t fighters)
{
    _ARENA_DATA& record = recordOf(player);
    record.nRanking = rank;
    // The rank as a percentage of all fighters, smaller being better: rank 3 of 12 gives 25.
    // `fighters` must not be 0.
    record.fArenaGrade = 100.0f * static_cast<float>(rank) / static_cast<float>(fighters);
}

int32_t priceOfChallenge(const _ARENA_DATA& record)
{
    // The count is that of challenges already made. Counts 0 to 4 cost nothing, 5 costs 10 and 9
    // costs 50, so the sixth challenge of a day is the first to be paid for.
    return 10 * std::max(0, record.nChallengeCount - freeChallenges + 1);
}

/// Returns the reward for a rank or a grade: the row with this id, or else with the next higher one. Null if there is none.
const _TABLE_ARENA_REWARD* rewardFor(TableManager& tables, int32_t type, int32_t id)
{
    // A row stands for all ids down to the next lower row. With rows 5 and 10, rank 7 gets the
    // reward of row 10, and rank 11 gets none.
    const auto rows = tables.Query("dwArenaType = {0} and dwID >= {1}", tables.mTableArenaReward, type, id);
    return rows.empty() ? nullptr : std::ranges::min(rows, {}, &_TABLE_ARENA_REWARD::dwID);
}

/// Returns the player's current winning streak: the number of victories since the last lost challenge.
int32_t victoriesInARow(const GameService& service, uint32_t player)
{
    // Reads the log from its newest entry backwards and skips fights that others started. A win, a
    // loss and two wins, in this order, give 2. The log must already contain the latest fight for
    // it to count.
    int32_t victories = 0;
    for (const ArenaLogData& fight : service.sharedState->arenas.singleFights | std::views::reverse) {
        if (std::cmp_not_equal(fight.playerid, player)) continue;
        if (fight.win == 0) break;
        ++victories;
    }
    return victories;
}

/// Estimates the maximum damage of one attack in the single arena, similar to EntityArenaPlayer::Resolve() of the client.
float hardestBlow(const Player& player)
{
    using enum eABILITY;
    // `share` turns ten-thousandths into a fraction, so a bonus of 2500 adds 0.25.
    constexpr float share = 0.0001f, partOfForce = 0.1f;
    const auto its = abilitiesInArena(player);
    // The best skill counts, not the sum, and the factor never falls below 1. A skill with fDamage
    // 1.5 and a magical offence of 2000 give 2 * 1.5 + 0.2 = 3.2.
    float skills = 1;
    for (const _SKILL_DATA& known : player.record.SkillData)
        if (const _TABLE_SKILL* const skill = player.service.tables.mTableSkill.Find(known.nSkillID))
            skills = std::max(skills, 2 * skill->fDamage + its[+MAGICAL_OFFENCE_MAX] * share);
    // With an offence of 1000, a skill factor of 3.2 and no bonuses, this is 1000 * 0.1 * 3.2 =
    // 320.
    return its[+PHYSICAL_OFFENCE_MAX] * (1 + its[+INCREASE_PHYSICAL_OFFENCE_PERCENT] * share) * partOfForce * skills *
           (1 + its[+CRITICAL_DAMAGE] * share) *
           (1 + (its[+ADDITIONAL_DAMAGE] + its[+ADDITIONAL_PVP_DAMAGE_PERCENT]) * share);
}

/// Anti-cheat check, since the challenger's client simulates the fight: rejects victories that are too fast, or over an
/// opponent more than ten times as strong.
bool canHaveWon(const Player& player, const Player& opponent, double seconds)
{
    // Time at the start in which nobody strikes, and the highest rate of blows that is believed.
    constexpr double untilTheyBegin = 3, blowsPerSecond = 2;
    const float own = hardestBlow(player), his = hardestBlow(opponent),
                health = abilitiesInArena(player)[+eABILITY::HEALTH_POINT],
                hisHealth = abilitiesInArena(opponent)[+eABILITY::HEALTH_POINT];
    // With 320 per blow against a health of 6400, 20 blows are needed, so a victory counts from 3
    // + 10 = 13 seconds on. The second condition compares offence times health of both sides; it
    // multiplies instead of dividing, so a zero does no harm.
    return (seconds - untilTheyBegin) * blowsPerSecond * own >= hisHealth && 10 * own * health >= his * hisHealth;
}

/// Teaches an NPC master the skills for the class and level. Puts newly learned skills into the slots of the first preset.
void learnSkills(Player& player)
{
    auto& tables = player.service.tables;
    // Category of the class: a class with the value 2 gives 2001.
    const int32_t skills = +player.record.eClass * 1000 + 1;
    // Becomes 0 or 1, so a skill that is already in the first slot is not overwritten.
    int32_t slot = player.record.DeckData[0].nEquipSkill[0] != 0; // new characters know one skill
    for (const auto* level : tables.Query("dwCategory = {0} and dwReqLevel <= {1} and dwReqGrade <= 1",
                                          tables.mTableSkillBook, skills, player.point(ePOINT::LEVEL)))
    {
        // Has to be asked before learn(), after which the skill would always be known. Further
        // levels of the same skill then take no additional slot.
        const bool isNew = !player.findSkill(level->dwID, false);
        player.learn(*level);
        if (isNew && slot < 5) player.setSkillSlot(0, slot++, level->dwID);
    }
}
} // namespace

// Can be called again at any time: friendships with NPCs are settled at each call, but masters are
// only added while the ranking is empty.
void SingleArena::invite()
{
    for (Friendship& wish : service_.sharedState->friendships) { // earlier versions did not accept these
        const Character* const asked = service_.character(wish.players[1]);
        // Only adds consent. A friendship that is already mutual stays so, whoever was asked.
        wish.isMutual |= asked && !asked->isPerson;
    }
    Arenas& arenas = service_.sharedState->arenas;
    // Keeps the order that players have fought for, and prevents a second set of masters.
    if (!arenas.ranking.empty()) return;
    using enum eCLASS;
    constexpr auto man = eGENDER::GENDER_MALE, woman = eGENDER::GENDER_FEMALE;
    struct Master
    {
        const char* name;
        eCLASS wclass;
        eGENDER gender;
        int32_t level, pet;
    };
    // The order is the initial ranking, so the strongest have to come first.
    constexpr std::array<Master, 12> masters{{{"Silent Thunder", CLASS_2, man, 45, 5030},
                                              {"雪山神尼", CLASS_5, woman, 42, 5040},
                                              {"Nine Needles", CLASS_4, woman, 38, 5010},
                                              {"鐵臂羅漢", CLASS_3, man, 34, 5040},
                                              {"The Heron", CLASS_1, man, 31, 5030},
                                              {"Madam Vermilion", CLASS_6, woman, 28, 5010},
                                              {"醉半仙", CLASS_2, man, 25, 5040},
                                              {"Brother Ash", CLASS_3, man, 21, 5030},
                                              {"Little Comet", CLASS_4, woman, 18, 5010},
                                              {"竹葉青", CLASS_6, woman, 15, 5030},
                                              {"Wandering Yu", CLASS_1, man, 12, 5010},
                                              {"The Cook's Son", CLASS_5, man, 8, 5040}}};
    // Accounts count down from -1. A skipped name uses up no number, since the counter changes
    // only when a master is added.
    for (int32_t nobodys = 0; const auto& [name, wclass, gender, level, pet] : masters) {
        if (isNameTaken(service_, name)) continue; // taken by a player
        // Negative accounts have no sign-in.
        Player& master = service_.addPlayer(--nobodys, name, wclass, eFACTION::FACTION_ORDER, gender);
        master.point(ePOINT::LEVEL) = level;
        // Needs the level set above, which limits the skills that are found.
        learnSkills(master);
        // The divisions drop the rest: level 45 gives a pet of level 8 and, below, an enchantment
        // of 9; level 8 gives 2 and 1.
        UpdatePetData(master.record, _PET_DATA{.nPetID = pet, .nLevel = 1 + level / 6});
        for (_ITEM_DATA& item : master.record.ItemData)
            if (std::ranges::count(master.record.DeckData[0].nEquipItem, item.nSerial)) item.nEnchant = level / 5;
        // Level, skills, pet and equipment must be complete by now, so that healing and the arena
        // record work with the final abilities.
        master.updateAbilities();
        master.heal();
        recordOf(master).nPet = pet;
        arenas.ranking.push_back(master.record.dwPlayerID);
        // The list has just grown by this master, so its size is the master's rank.
        recordOf(master).nRanking = static_cast<int32_t>(arenas.ranking.size());
    }
}

std::vector<_ARENA_DATA> SingleArena::best() const
{
    std::vector<_ARENA_DATA> best;
    for (const uint32_t id : service_.sharedState->arenas.ranking) {
        const Character* const character = service_.character(id);
        if (!character) continue;
        best.push_back(arenaRecord(*character, eZONETYPE::ZONETYPE_ARENA));
        // Numbered anew, because records of characters that are not loaded can hold an old rank.
        // Ids without a character leave no gap: if the second of three is gone, the third gets
        // rank 2.
        best.back().nRanking = static_cast<int32_t>(best.size());
    }
    return best;
}

// Brings the record up to date with the shared ranking, which may have changed while the player
// was not loaded. Players who are not in the ranking keep what their record says.
void SingleArena::readRank(Player& player) const
{
    const auto& ranking = service_.sharedState->arenas.ranking;
    const auto own = std::ranges::find(ranking, player.record.dwPlayerID);
    if (own != ranking.end()) setRank(player, static_cast<int32_t>(own - ranking.begin()) + 1, ranking.size());
}

std::vector<_ARENA_DATA> SingleArena::opponentsOf(const Player& player) const
{
    constexpr std::ptrdiff_t better = 6, all = 10;
    const _TABLE_ZONE& arena = found(service_.tables.mTableZone.Find(zone));
    // A copy, as it is shortened and extended below; the shared ranking must stay as it is.
    std::vector<uint32_t> players = service_.sharedState->arenas.ranking;
    std::erase_if(players, [this](uint32_t id) { return !service_.character(id); });
    // Taken before the others are appended. Its size later tells where the ranked part of the list
    // ends.
    const std::set<uint32_t> ranked(players.begin(), players.end());
    for (const Character* other : service_.everybody()) // players without a fight
        if (other->level >= arena.dwLevelMin && !ranked.contains(other->id)) players.push_back(other->id);
    const auto own = std::ranges::find(players, player.record.dwPlayerID);
    // Starts up to six places above the player. From index 19 the list runs from 13 to 23 without
    // the player: six better and four worse. From index 2 it is two better and eight worse. A
    // player who is not in the list counts as standing behind its end and gets the last six.
    const auto first = own - std::min(better, own - players.begin());
    std::vector<_ARENA_DATA> opponents;
    for (auto other = first; other != players.end() && std::ssize(opponents) < all; ++other) {
        if (other == own) continue;
        opponents.push_back(arenaRecord(*service_.character(*other), eZONETYPE::ZONETYPE_ARENA));
        // Behind the ranked part a position is not a rank, so those records keep their own value.
        if (const auto rank = other - players.begin(); std::cmp_less(rank, ranked.size()))
            opponents.back().nRanking = static_cast<int32_t>(rank) + 1;
    }
    return opponents;
}

void SingleArena::challenge(Player& player, uint32_t opponent)
{
    const _TABLE_ZONE& arena = found(service_.tables.mTableZone.Find(zone));
    if (!player.isAlive() || player.isInDungeon()) throw Refusal{ErrorCode::ERROR_NOT_PLAYSTATE};
    demand(opponent != player.record.dwPlayerID);
    if (!service_.character(opponent)) throw Refusal{ErrorCode::ERROR_LOGIN_NOTEXIST_PLAYER};
    if (player.point(ePOINT::LEVEL) < arena.dwLevelMin) throw Refusal{ErrorCode::ERROR_INVALID_LEVEL};
    const _ARENA_DATA& record = recordOf(player);
    if (record.nChallengeCount >= challengesOfADay) throw Refusal{ErrorCode::ERROR_ARENA_CHALLENGE_OVER};
    // Only a check; introduce() takes the rubies once both fighters are loaded.
    if (player.point(ePOINT::RUBY) < priceOfChallenge(record)) throw Refusal{ErrorCode::ERROR_NEED_RUBY};
    // Replaces the player's previous challenge, finished or not. It is stored before the zone
    // changes, so that introduce() can find it afterwards.
    service_.sharedState->arenas.challenges[record.nPlayerID] = {
        .opponent = opponent, .awaited = {record.nPlayerID, opponent}, .begun = Time::real()};
    player.changeZone(zone);
}

// Notes that the challenger's client has the data of one fighter. Calls without a challenge, or
// from a player in another zone, have no effect.
void SingleArena::introduce(Player& player, uint32_t fighter)
{
    auto& challenges = service_.sharedState->arenas.challenges;
    const auto challenge = challenges.find(player.record.dwPlayerID);
    if (challenge == challenges.end() || player.record.Pos.nZone != zone) return;
    auto& awaited = challenge->second.awaited;
    // True only for the last one missing. The erase below then empties the set, so a repeated call
    // cannot charge twice.
    if (awaited == std::set{fighter}) {
        // The price depends on the count, so it is paid before the count goes up. The sixth
        // challenge costs 10; the other way round it would be 20.
        player.pay(ePOINT::RUBY, priceOfChallenge(recordOf(player)));
        ++recordOf(player).nChallengeCount;
        player.tellCurrencies();
        Quests(player).tellDay(); // the player may leave without a result
    }
    awaited.erase(fighter);
}

const _ARENA_DATA& SingleArena::finish(Player& player, bool hasWon)
{
    auto& challenges = service_.sharedState->arenas.challenges;
    const auto challenge = challenges.find(player.record.dwPlayerID);
    // Both fighters must have been introduced, which also means that the challenge has been
    // charged and counted.
    demand(challenge != challenges.end() && challenge->second.awaited.empty());
    _ARENA_DATA& record = recordOf(player);
    const Player* const opponent = service_.player(challenge->second.opponent); // null if deleted
    // Marks the challenge as over and tells whether it was before, so a repeated report changes
    // nothing. As this precedes the check of the victory, a rejected one uses the challenge up as
    // well.
    if (std::exchange(challenge->second.isOver, true)) return record;
    // A defeat needs no check, and a deleted opponent leaves nothing to compare with.
    demand(!hasWon || !opponent || canHaveWon(player, *opponent, Time::real() - challenge->second.begun));
    // rank() has to come first: it logs the fight, and countPoints() reads the winning streak from
    // that log.
    rank(player, challenge->second.opponent, hasWon);
    countPoints(player, hasWon);
    if (hasWon) Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_WIN_BATTLEFIELD, +eZONETYPE::ZONETYPE_ARENA);
    return record;
}

void SingleArena::rank(Player& player, uint32_t opponent, bool hasWon)
{
    Arenas& arenas = service_.sharedState->arenas;
    _ARENA_DATA& record = recordOf(player);
    // Filled before the ranking changes, so both ranks in it are those from before the fight.
    ArenaLogData fight{.time = static_cast<int32_t>(service_.now().toUnix()),
                       .playerid = static_cast<int32_t>(record.nPlayerID),
                       .nickname = record.szNickName.str(),
                       .level = record.nArenaLevel,
                       .job = player.record.eClass,
                       .gender = record.eGender,
                       .ranking = record.nRanking,
                       .duelplayerid = static_cast<int32_t>(opponent),
                       .win = hasWon};
    if (Player* const other = service_.player(opponent)) { // null if deleted
        fight.duelnickname = other->record.szNickName.str();
        fight.duellevel = other->point(ePOINT::LEVEL);
        fight.dueljob = other->record.eClass;
        fight.duelgender = other->record.eGender;
        fight.duelranking = recordOf(*other).nRanking;
    }

    auto& ranking = arenas.ranking;
    // Newcomers start at the very end. This must precede the searches below, as growing the list
    // can invalidate iterators.
    if (!std::ranges::count(ranking, record.nPlayerID)) ranking.push_back(record.nPlayerID);
    const auto own = std::ranges::find(ranking, record.nPlayerID), his = std::ranges::find(ranking, opponent);
    // The winner takes the opponent's place and those in between move down by one: if D beats B in
    // A B C D, the result is A D B C. Beating somebody lower, or somebody without a rank, whose
    // iterator is the end, changes nothing.
    if (hasWon && his < own) std::rotate(his, own, own + 1);
    // Goes through everybody, not just those who moved, because a newcomer also changes the
    // percentage of the others.
    for (int32_t rank = 0; const uint32_t id : ranking) {
        ++rank;
        Player* const each = service_.loaded(id); // the others read their rank when they are loaded
        if (!each) continue;
        // Read before setRank() overwrites it, so that only players whose rank really changed are
        // told.
        const int32_t before = recordOf(*each).nRanking;
        setRank(*each, rank, ranking.size());
        if (before != rank && each != &player) Quests(*each).tellDay();
    }
    // `record` refers to the player's own data, which the loop above has just updated.
    fight.postranking = record.nRanking;
    arenas.singleFights.push_back(std::move(fight));
    // A streak of 130 keeps 130 fights; with the usual 100 the next count would come out too low.
    // Only this player's fights are cut.
    const ptrdiff_t series = victoriesInARow(service_, record.nPlayerID); // needed for the next count
    keepLast(std::max(Arenas::remembered, series), arenas.singleFights,
             [&](const ArenaLogData& each) { return std::cmp_equal(each.playerid, record.nPlayerID); });
}

void SingleArena::countPoints(Player& player, bool hasWon)
{
    _ARENA_DATA& record = recordOf(player);
    const int32_t points = hasWon ? 10 : 3;
    ++(hasWon ? record.nWinCount : record.nLoseCount);
    record.nDailyHonorPoint += points;
    record.nAccumHonorPoint += points;

    _HONOR_DATA& honor = player.record.HonorData;
    ++honor.nArenacount;
    honor.nArenawin += hasWon;
    // The longest streak ever, so a defeat does not lower it.
    honor.nArenawinstraight = std::max(honor.nArenawinstraight, victoriesInARow(service_, record.nPlayerID));
    honor.nArenapoint = record.nAccumHonorPoint;

    auto& tables = service_.tables;
    // Reaching a row's dwArenaExp_Max earns its id as grade. With limits of 100 for grade 1 and
    // 300 for grade 2, 310 points give grade 2. The grade can only rise here, and others hear of
    // it only if it did.
    const int32_t before = record.nHonorGrade;
    for (const auto* grade : tables.Query("dwArenaExp_Max <= {0}", tables.mTableArenaGrade, record.nAccumHonorPoint))
        record.nHonorGrade = std::max(record.nHonorGrade, grade->dwID);
    if (record.nHonorGrade != before) player.broadcastAbilityUpdate(true);
}

const _ARENA_DATA& SingleArena::choosePet(Player& player, int32_t pet)
{
    const auto owned = GetPet(player.record, pet);
    const _TABLE_Pet& row = found(service_.tables.mTablePet.Find(pet));
    // The pet must be owned, have a level, be in the waiting state and be of type 1.
    demand(owned && owned->nLevel > 0 && owned->eState == ePET_STATE::ePET_STATE_WATING && row.dwpet_Type == 1);
    _ARENA_DATA& record = recordOf(player);
    record.nPet = pet;
    return record;
}

void SingleArena::startDay(Player& player)
{
    constexpr int32_t forTheRank = 60041, forTheGrade = 60042;
    // Walks through the existing records instead of calling recordOf(), which would create one for
    // a player who has never been in this arena.
    for (_ARENA_DATA& record : player.record.ArenaData) {
        if (record.nArenaType != +eZONETYPE::ZONETYPE_ARENA) continue;
        record.nChallengeCount = record.nDailyHonorPoint = 0;
        // The counters are reset in any case, but without a rank there is no reward.
        if (record.nRanking == 0) continue;
        // Up to two mails: type 1 is looked up by rank, type 2 by 100 plus the grade, so grade 3
        // searches from id 103. If no row fits, that mail is left out.
        for (const auto& [type, id, title] :
             {std::tuple(1, record.nRanking, forTheRank), {2, 100 + record.nHonorGrade, forTheGrade}})
            if (const auto* const reward = rewardFor(player.service.tables, type, id))
                player.sendMail({.itemid = reward->dwArenaRewardItem_1,
                                 .count = reward->dwArenaRewardCount_1,
                                 .titleid = title,
                                 .nickname = found(player.service.tables.mTableZone.Find(zone)).szZonename});
    }
}
} // namespace server
