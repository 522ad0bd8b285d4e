#include "server/player/RemovedContent.h"

#include "engine/Guard.h"
#include "player/Pets.h"
#include "player/UserItems.h"
#include "server/features/shop/Exchange.h"
#include "server/GameService.h"
#include "server/SharedState.h"
#include "server/world/Terrain.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/KindOfCharacter.h"
#include "tables/rows/QuestRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/Story.h"

#include <algorithm>
#include <charconv>

namespace server
{
namespace
{
/// Moves a character out of a dungeon or a removed zone, into the field.
void comeHome(Player& player)
{
    _USER_DATA& record = player.record;
    TableManager& tables = player.service.tables;
    if (!canBeEntered(tables, record.SavePos.nZone))
        record.SavePos = {firstZone, player.service.terrain->entryOf(firstZone), {0, 0, 1}};
    if (!canBeEntered(tables, record.Pos.nZone) || player.isInDungeon()) player.returnToField();
}

/// Replaces removed skill levels by the next lower ones that still exist. Restores levels that exist again.
void lowerSkills(Player& player)
{
    const uint32_t owner = player.record.dwPlayerID;
    auto& levels = player.service.tables.mTableSkillBook;
    auto& lost = player.service.sharedState->lostThings;
    const auto change = [&](int32_t& skill, int32_t level) {
        for (_DECK_DATA& deck : player.record.DeckData) std::ranges::replace(deck.nEquipSkill, skill, level);
        skill = level;
    };
    const auto renew = [&](int32_t& skill) {
        if (skill == 0) return;
        std::erase_if(lost, [&](const LostThing& thing) {
            const bool returns = thing.owner == owner && thing.skill / 100 == skill / 100 && levels.Find(thing.skill);
            if (returns) change(skill, std::max(skill, thing.skill));
            return returns;
        });
        int32_t left = skill;
        while (left % 100 > 0 && !levels.Find(left)) --left;
        if (left == skill || left % 100 == 0) return;
        lost.push_back({.owner = owner, .skill = skill});
        change(skill, left);
    };
    for (_SKILL_DATA& skill : player.record.SkillData) renew(skill.nSkillID);
    for (_PASSIVE_DATA& passive : player.record.PassiveData) renew(passive.nPassiveID);
}

/// Takes away items that the host has removed, and keeps them in SharedState::lostThings. Gives back items that exist again, if
/// the inventory has room.
void putUnknownThingsAside(Player& player)
{
    _USER_DATA& record = player.record;
    const uint32_t owner = record.dwPlayerID;
    auto& rows = player.service.tables.mTableItem;
    auto& lost = player.service.sharedState->lostThings;
    std::erase_if(lost, [&](const LostThing& thing) {
        if (thing.owner != owner || !rows.Find(thing.item.nItemID)) return false;
        const int32_t place = EmptyInvenSlot(record);
        if (place < 0) return false;
        _ITEM_DATA& item = record.ItemData[static_cast<size_t>(place)] = thing.item;
        player.startPeriod(item);
        return true;
    });
    const auto takeStonesOut = [&](auto& thing) {
        for (_STONE_DATA& socket : thing.StoneData) {
            if (socket.nItemID == 0 || rows.Find(socket.nItemID)) continue;
            lost.push_back({owner,
                            {.nSerial = ++record.nSerial,
                             .nItemID = socket.nItemID,
                             .nCount = 1,
                             .nExp = socket.nExp,
                             .nLevel = socket.nLevel,
                             .dtExpireTime = socket.dtExpireTime}});
            socket = {};
        }
    };
    for (auto* const items : {&record.ItemData, &record.StorageData})
        for (_ITEM_DATA& item : *items) {
            takeStonesOut(item);
            if (item.nItemID != 0 && !rows.Find(item.nItemID)) lost.push_back({owner, std::exchange(item, {})});
        }
    for (_GIBO_DATA& treasure : record.GiboData) takeStonesOut(treasure);
    std::erase_if(player.mails, [&](const MailData& mail) {
        if (rows.Find(mail.itemid)) return false;
        lost.push_back(
            {owner, {.nSerial = ++record.nSerial, .nItemID = mail.itemid, .nCount = mail.count, .nLevel = 1}});
        return true;
    });
    std::erase_if(Exchange::of(player.service).offers, [&](const Offer& offer) {
        if (offer.seller != owner || offer.end != DateTime() || rows.Find(offer.item.nItemID)) return false;
        const std::optional<int32_t> gold = goldWithEarnings(player, offer);
        if (!gold) return false; // retried at the next start
        player.point(ePOINT::GOLD) = *gold;
        rememberSale(player, offer);
        if (offer.item.nCount == 0) return true;
        lost.push_back({owner, offer.item});
        lost.back().item.nSerial = ++record.nSerial; // the seller may own others with this serial
        return true;
    });
}

/// Clears removed equipment, skills and pets from the presets.
void emptyPresets(Player& player)
{
    _USER_DATA& record = player.record;
    TableManager& tables = player.service.tables;
    const auto isNoItem = [&](int32_t serial) { return !GetItemData(record, serial); };
    const auto isNoSkill = [&](int32_t skill) { return !tables.mTableSkillBook.Find(skill); };
    const auto isNoPet = [&](int32_t pet) { return !tables.mTablePet.Find(pet); };
    for (_DECK_DATA& deck : record.DeckData) {
        std::ranges::replace_if(deck.nEquipItem, isNoItem, 0);
        std::ranges::replace_if(deck.nEquipCostume, isNoItem, 0);
        std::ranges::replace_if(deck.nEquipSkill, isNoSkill, 0);
        std::ranges::replace_if(deck.nEquipPet, isNoPet, 0);
    }
    std::ranges::replace_if(record.nSummonPet, isNoPet, 0);
}

/// Replaces a removed level gift by the last earlier one that still exists, because each gift names the next.
void keepPlaceOfLevelGifts(Player& player)
{
    auto& gifts = player.service.tables.mTableLevelGift;
    int32_t& last = player.point(ePOINT::GIFTLEVEL);
    while (last > 0 && !gifts.Find(last)) --last;
}

/// Ends pet adventures in removed areas.
void callPetsBack(Player& player)
{
    for (_PET_ADVENTURE_DATA& adventure : player.record.PetAdventureData) {
        if (adventure.nID == 0 || player.service.tables.mTablePetAdventure.Find(adventure.nID)) continue;
        for (const int32_t id : adventure.nPetID)
            if (const auto pet = id ? GetPet(player.record, id) : nullptr) pet->eState = ePET_STATE::ePET_STATE_WATING;
        adventure = {};
    }
}

using QuestRows = std::vector<const _TABLE_Quest*>;

auto find(const QuestRows& quests, int32_t id) { return std::ranges::find(quests, id, &_TABLE_Quest::dwID); }

/// If `quest` was removed, replaces it by an earlier quest that still exists, or clears it. Saves the player's progress in
/// quests that were removed or now come later. `before`, `now`: story quests or zone rewards of the previous and the current
/// tables, in story order.
void keepPlace(Player& player, _QUEST_DATA& quest, const QuestRows& before, const QuestRows& now)
{
    const auto place = find(before, quest.nQuestID);
    if (place == before.end()) return;
    auto& lost = player.service.sharedState->lostThings;
    const uint32_t owner = player.record.dwPlayerID;
    std::erase_if(lost, [&](const LostThing& thing) { // already passed
        return thing.owner == owner && find(before, thing.quest.nQuestID) <= place;
    });
    const _QUEST_DATA stood = quest;
    if (find(now, stood.nQuestID) == now.end()) {
        quest = {};
        for (const _TABLE_Quest* const row : now)
            if (find(before, row->dwID) < place)
                quest = {.nQuestID = row->dwID, .eQuestState = eQUESTSTATE::QUESTSTATE_COMPLETE};
    }
    const auto present = find(now, quest.nQuestID);
    for (auto row = before.begin(); row <= place; ++row)
        if (const int32_t id = (*row)->dwID; quest.nQuestID == 0 || find(now, id) > present)
            lost.push_back(
                {.owner = owner,
                 .quest = row == place ? stood
                                       : _QUEST_DATA{.nQuestID = id, .eQuestState = eQUESTSTATE::QUESTSTATE_COMPLETE}});
}

void mailReward(Player& player, int32_t item, int32_t count)
{
    constexpr int32_t hasGone = 60024;
    if (count > 0 && player.service.tables.mTableItem.Find(item))
        player.sendMail(
            {.itemid = item, .count = count, .titleid = hasGone, .nickname = "tb_mobile_string_szText60002"});
}

void mailReward(Player& player, const _TABLE_Quest& quest, TableManager& before)
{
    const _CREATURE_PC self = player.creature();
    for (const auto& reward : quest.Reward) {
        const _TABLE_QuestReward* const row = before.mTableQuestReward.Find(reward._dwReardID);
        mailReward(player, row ? row->GetItemId(&self) : reward._dwReardID, reward._dwCount);
    }
}

// ---- Steps of achievements and events

/// Returns the ids of the steps in the chain of `id`, from the first one up to and including `id`.
template <class Row> std::vector<int32_t> stepsTo(const std::vector<const Row*>& rows, int32_t Row::*next, int32_t id)
{
    std::map<int32_t, int32_t> nextOf;
    for (const Row* const row : rows) nextOf[static_cast<int32_t>(row->dwID)] = row->*next;
    for (auto& chain : Story::chains(std::move(nextOf)))
        if (const auto step = std::ranges::find(chain, id); step != chain.end()) {
            chain.erase(step + 1, chain.end());
            return chain;
        }
    return {};
}

/// Returns the last of `steps` that `table` still contains, or 0.
template <class Table> int32_t lastLeft(const std::vector<int32_t>& steps, Table& table)
{
    const auto left = std::find_if(steps.rbegin(), steps.rend(), [&](int32_t id) { return table.Find(id); });
    return left == steps.rend() ? 0 : *left;
}

void leaveLostAchievements(Player& player, TableManager& before)
{
    using enum eACHIEVESTATE;
    auto& table = player.service.tables.mTableAchieve;
    auto& achievements = player.record.AchieveData;
    std::vector<int32_t> done;
    for (_ACHIEVE_DATA& known : achievements) {
        const bool hasGone = known.nAchieveID && !table.Find(known.nAchieveID);
        const _TABLE_Achieve* const row = hasGone ? before.mTableAchieve.Find(known.nAchieveID) : nullptr;
        if (!row) continue;
        if (known.eAchieveState == ACHIEVESTATE_REWARD) {
            mailReward(player, row->dwCompensationReward_1, row->dwCompensationCount_1);
            mailReward(player, row->dwCompensationReward_2, row->dwCompensationCount_2);
            player.point(ePOINT::ACHIEVEPOINT) += row->dwAchieveClearPoint;
        }
        auto steps = stepsTo(before.mTableAchieve.Values(), &_TABLE_Achieve::dwAchieveNextID, known.nAchieveID);
        const bool isDone = known.eAchieveState != ACHIEVESTATE_REGIST;
        known = {.nAchieveID = lastLeft(steps, table), .eAchieveState = ACHIEVESTATE_COMPLETE, .nCount = known.nCount};
        if (known.nAchieveID == 0) known = {};
        if (!isDone) steps.pop_back();
        std::ranges::copy_if(steps, std::back_inserter(done), [&](int32_t id) { return !table.Find(id); });
    }
    for (const int32_t id : done) { // prevents a second reward if the steps return
        const auto place = std::ranges::find(achievements, 0, &_ACHIEVE_DATA::nAchieveID);
        if (place != achievements.end()) *place = {.nAchieveID = id, .eAchieveState = ACHIEVESTATE_COMPLETE};
    }
}

void leaveLostEvents(Player& player, TableManager& before)
{
    using enum eEVENTSTATE;
    auto& table = player.service.tables.mTableEvent;
    for (_EVENT_DATA& known : player.record.EventData) {
        const bool hasGone = known.nEventID && !table.Find(known.nEventID);
        const _TABLE_EVENT* const row = hasGone ? before.mTableEvent.Find(known.nEventID) : nullptr;
        if (!row) continue;
        if (known.eEventState == EVENTSTATE_REWARD)
            for (const auto& reward : row->rewardInfo)
                if (const auto* const items = before.mTableEventReward.Find(reward.dwCompensationReward))
                    mailReward(player, itemFor(player.creature(), items->dwClassEventItem), reward.dwCompensationCount);
        const auto steps = stepsTo(before.mTableEvent.Values(), &_TABLE_EVENT::dwEventNextID, known.nEventID);
        known = {.nEventID = lastLeft(steps, table), .eEventState = EVENTSTATE_COMPLETE};
        if (known.nEventID == 0) known = {};
    }
}
} // namespace

bool canBeEntered(TableManager& tables, int32_t zone)
{
    return tables.mTableZone.Find(zone) && !tables.Query("dwZone_Number = {0}", tables.mTableRegen, zone).empty();
}

void dropRemovedContent(Player& player)
{
    comeHome(player);
    lowerSkills(player);
    putUnknownThingsAside(player);
    emptyPresets(player);
    callPetsBack(player);
    keepPlaceOfLevelGifts(player);
}

bool mayMissContent(const Player& player)
{
    const uint32_t id = player.record.dwPlayerID;
    const SharedState& shared = *player.service.sharedState;
    return std::ranges::find(shared.lostThings, id, &LostThing::owner) != shared.lostThings.end() ||
           std::ranges::any_of(shared.exchange.offers, [&](const Offer& offer) {
               return offer.seller == id && !player.service.tables.mTableItem.Find(offer.item.nItemID);
           });
}

// ---- Steps of quests, achievements and events

/// Opens the tables, with the rows that a character may refer to.
static TableManager& opened(TableManager& tables, const std::filesystem::path& file)
{
    tables.Open(file, {"tb_mobile_quest", "tb_mobile_achieve", "tb_mobile_event"});
    return tables;
}

EarlierTables::EarlierTables(const std::filesystem::path& file, TableManager& present)
    : story_(opened(before_, file)), presentStory_(present), zoneRewards_(story_.zoneRewards()),
      presentZoneRewards_(presentStory_.zoneRewards())
{
}

EarlierTables::~EarlierTables() { before_.Close(); }

constexpr std::string_view beforeDigest = "Table-", afterDigest = ".db";

std::filesystem::path EarlierTables::fileIn(const std::filesystem::path& folder, uint64_t digest)
{
    return folder / (std::string(beforeDigest) + std::to_string(digest) + std::string(afterDigest));
}

std::optional<uint64_t> EarlierTables::digestIn(const std::filesystem::path& file)
{
    const std::string name = file.filename().string();
    uint64_t digest = 0;
    const char* const end = name.data() + name.size();
    if (!name.starts_with(beforeDigest)) return {};
    const auto [rest, error] = std::from_chars(name.data() + beforeDigest.size(), end, digest);
    return error == std::errc() && std::string_view(rest, end) == afterDigest ? std::optional(digest) : std::nullopt;
}

void EarlierTables::leaveRemovedSteps(Player& player)
{
    Guard("quests that are no more", [&] { leaveRemovedQuests(player); });
    Guard("achievements that are no more", [&] { leaveLostAchievements(player, before_); });
    Guard("events that are no more", [&] { leaveLostEvents(player, before_); });
}

void EarlierTables::leaveRemovedQuests(Player& player)
{
    auto& quests = player.record.QuestData;
    for (_QUEST_DATA& quest : quests) {
        const bool waits = quest.eQuestState == eQUESTSTATE::QUESTSTATE_REWARD &&
                           !player.service.tables.mTableQuest.Find(quest.nQuestID);
        const _TABLE_Quest* const row = waits ? before_.mTableQuest.Find(quest.nQuestID) : nullptr;
        if (!row) continue;
        mailReward(player, *row, before_);
        quest.eQuestState = eQUESTSTATE::QUESTSTATE_COMPLETE;
    }
    keepPlace(player, quests[+eQUESTSLOT::QUESTSLOT_EPIC], story_.quests(), presentStory_.quests());
    keepPlace(player, quests[+eQUESTSLOT::QUESTSLOT_ZONE_CLEAR], zoneRewards_, presentZoneRewards_);
}
} // namespace server
