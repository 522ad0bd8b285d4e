// Pet adventures: pets search an area for some hours, and bring items.

#include "net/protocol/packets/Pets.h"
#include "player/Dates.h"
#include "player/Pets.h"
#include "player/Presets.h"
#include "player/Progress.h"
#include "player/UserItems.h"
#include "server/features/items/Rewards.h"
#include "server/features/quests/Quests.h"
#include "server/net/Answer.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"

#include <random>

using namespace server;
using enum eADVENTURE_TYPE;
using enum eADVENTURE_RESULT;

namespace
{
/// Adds missing areas for pet adventures to the player's record.
void knowAreas(Player& player)
{
    // Known areas are left alone, so running adventures are kept. The handlers for opening and
    // registering call this first, so that recordOf can find an area added to the table later.
    TableManager& tables = player.service.tables;
    for (const auto* const row : tables.Query("dwID != 0", tables.mTablePetAdventure)) {
        const auto area = static_cast<int32_t>(row->dwID);
        if (!GetPetAdventureDataOfZonID(player.record, area)) UpdatePetAdventureData(player.record, {.nID = area}, 0);
    }
}

const _TABLE_PET_ADVENTURE& rowOf(const Player& player, int32_t area)
{
    return found(player.service.tables.mTablePetAdventure.Find(area));
}

_PET_ADVENTURE_DATA& recordOf(Player& player, int32_t area)
{
    // Area 0 is refused without a search, so it cannot match a slot that has no area yet.
    _PET_ADVENTURE_DATA* const adventure = area == 0 ? nullptr : GetPetAdventureDataOfZonID(player.record, area);
    demand(adventure);
    return *adventure;
}

/// Whether a pet of the adventure is still marked as exploring. Claiming the items clears this mark.
bool haveGoods(const Player& player, const _PET_ADVENTURE_DATA& adventure)
{
    // An ID of 0 is an empty place. A pet that is no longer in the record counts as not exploring.
    return std::ranges::any_of(adventure.nPetID, [&](int32_t id) {
        const auto pet = id ? GetPet(player.record, id) : nullptr;
        return pet && pet->eState == ePET_STATE::ePET_STATE_EXPLORATION;
    });
}

void setState(const Player& player, const _PET_ADVENTURE_DATA& adventure, ePET_STATE state)
{
    // Writes to the pets in the record although `player` is const, because GetPet returns a
    // pointer through which they can be changed.
    for (const int32_t id : adventure.nPetID)
        if (const auto pet = id ? GetPet(player.record, id) : nullptr) pet->eState = state;
}

/// Returns the random result of an adventure. Throws Refusal before the adventure's end. Repeated requests use the same random
/// numbers.
eADVENTURE_RESULT resultOf(Player& player, const _PET_ADVENTURE_DATA& adventure)
{
    if (adventure.eResult != eADVENTURE_RESULT_EXPIRE) throw Refusal{ErrorCode::ERROR_NEED_TIME};
    // The seed consists of the player, the area and the end time, which stay the same until the
    // adventure is replaced. The requests for result, reward and cancelling thus draw the same
    // numbers without storing them.
    std::seed_seq seed{static_cast<int32_t>(player.record.dwPlayerID), adventure.nID, adventure.DateTime.nDate,
                       adventure.DateTime.nTime};
    std::mt19937 dice(seed);
    // A forced roll decides each draw alike. The dice advance even then, because the argument of
    // value_or is evaluated first.
    const auto succeeds = [&](uint32_t percent) { return player.service.forcedRoll.value_or(dice() % 100 < percent); };

    // Each pet adds 10 and twice its level. A base of 20 with pets of levels 3 and 5 gives 20 + 16
    // + 20 = 56 percent. From 100 on, an unforced roll cannot fail.
    uint32_t percent = rowOf(player, adventure.nID).dwevent_probability;
    for (const int32_t id : adventure.nPetID)
        if (const auto pet = id ? GetPet(player.record, id) : nullptr)
            percent += static_cast<uint32_t>(pet->nLevel) * 2 + 10;
    constexpr uint32_t better = 33;
    if (!succeeds(percent)) return eADVENTURE_RESULT_FAIL;
    // Two more rolls raise the result from 1 to at most 3. Unforced, about 45 percent stay at 1,
    // 44 percent reach 2 and 11 percent reach 3. goodsOf multiplies the items by this number.
    return eADVENTURE_RESULT(1 + succeeds(better) + succeeds(better));
}

/// Returns the rewards of an adventure, by its area, duration and result. Throws Refusal if the adventure is unfinished or has
/// failed.
std::vector<Reward> goodsOf(Player& player, const _PET_ADVENTURE_DATA& adventure)
{
    const eADVENTURE_RESULT result = resultOf(player, adventure);
    demand(result != eADVENTURE_RESULT_FAIL);
    const _TABLE_PET_ADVENTURE& row = rowOf(player, adventure.nID);
    const std::array groups{row.dwtime1rewardid, row.dwtime2rewardid, row.dwtime3rewardid};
    // Types 1 to 3 select the three groups, so type 2 reads index 1. For other values, at() throws
    // instead of reading outside the array.
    const auto group = static_cast<int32_t>(groups.at(static_cast<size_t>(+adventure.eType) - 1));
    const _TABLE_ITEM_PACK_CLASS_02& goods = found(player.service.tables.mTableItemPackClass02.Find(group));
    std::vector<Reward> all;
    for (size_t i = 0; i < goods.dwItemIndex.size(); ++i)
        all.push_back({goods.dwItemIndex[i], goods.dwItemcount[i] * +result});
    return all;
}
} // namespace

ANSWER(_PACKET_REQUEST_PET_ADVENTURE_OPEN, _PACKET_RESPONSE_PET_ADVENTURE_OPEN)
{
    knowAreas(player);
    for (size_t i = 0; i < reply.PetAdventureInfo.size(); ++i) {
        const _PET_ADVENTURE_DATA& adventure = player.record.PetAdventureData[i];
        // Binds by reference, so both assignments write into the reply.
        auto& [copy, secondsLeft] = reply.PetAdventureInfo[i];
        copy = adventure;
        // Only a running adventure has time left. The cast drops fractions, and the added second
        // makes up for it: 4.7 seconds are shown as 5, so the client does not ask too early.
        if (adventure.eType != eADVENTURE_TYPE_NONE && adventure.eResult == eADVENTURE_RESULT_NONE)
            secondsLeft =
                static_cast<int32_t>((GetDateTime(adventure.DateTime) - player.service.now()).totalSeconds()) + 1;
    }
}

ANSWER(_PACKET_REQUEST_PET_ADVENTURE_REGIST, _PACKET_RESPONSE_PET_ADVENTURE_REGIST)
{
    knowAreas(player);
    const _TABLE_PET_ADVENTURE& row = rowOf(player, request.nAdventureAreaID);
    _PET_ADVENTURE_DATA& adventure = recordOf(player, request.nAdventureAreaID);
    const TimeSpan length = LengthOf(request.eTimeType);
    // An area holds one adventure at a time, so a running or unclaimed one is not overwritten.
    // std::cmp_greater_equal compares correctly even if the two sides differ in signedness.
    demand(length > TimeSpan() && adventure.eType == eADVENTURE_TYPE_NONE &&
           std::cmp_greater_equal(player.point(ePOINT::LEVEL), row.dwopen_level));

    std::vector<Held<_PET_DATA>> squad;
    for (const int32_t id : request.nRegistPetID) {
        if (id == 0) continue;
        const auto pet = GetPet(player.record, id);
        // The search in the squad refuses a pet that is named twice. All checks come before the
        // first change, so a refused request leaves the record as it was.
        demand(pet && pet->nLevel > 0 && !IsPetAdventure(player.record, id) && !IsEquipPet(player.record, id) &&
               std::ranges::find(squad, pet) == squad.end());
        squad.push_back(pet);
    }
    demand(!squad.empty() && squad.size() <= row.dwmonster_value);

    // Fields that are not named return to their defaults, including the result of an earlier
    // adventure.
    adventure = {.nID = adventure.nID, .eType = request.eTimeType, .nPetID = request.nRegistPetID};
    // Stores the end, not the start. The time left and the seed of the result both derive from it.
    SetDateTime(adventure.DateTime, player.service.now() + length);
    for (size_t i = 0; i < squad.size(); ++i) {
        squad[i]->eState = ePET_STATE::ePET_STATE_EXPLORATION;
        // The squad has no gaps, so positions can differ from the request: pets 5, 0 and 8 come
        // back as 5 and 8.
        reply.PetData[i] = *squad[i];
    }
    reply.PetAdventureData = player.record.PetAdventureData;
}

ANSWER(_PACKET_REQUEST_PET_ADVENTURE_RESULT, _PACKET_RESPONSE_PET_ADVENTURE_RESULT)
{
    reply.eResult = resultOf(player, recordOf(player, request.nAdventureAreaID));
}

ANSWER(_PACKET_REQUEST_PET_ADVENTURE_REWARD, _PACKET_RESPONSE_PET_ADVENTURE_REWARD)
{
    const _PET_ADVENTURE_DATA& adventure = recordOf(player, request.nAdventureAreaID);
    // Comes first because it throws for an unfinished or failed adventure. The list is needed in
    // both branches below.
    const std::vector<Reward> goods = goodsOf(player, adventure);
    if (haveGoods(player, adventure)) {
        reply.RewardData = handOver(player, goods);
        // Clears the mark that haveGoods reads, so a repeated request takes the other branch and
        // hands over nothing. If handOver throws, the mark remains and the player can try again.
        setState(player, adventure, ePET_STATE::ePET_STATE_WATING);
        Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_CLEAR_PET_ADVENTURE, 0);
    } else { // repeated request, perhaps after a lost reply
        // Fills the reply with items the player already owns, at most as many as it has room for.
        for (size_t i = 0; i < std::min(goods.size(), reply.RewardData.ItemData.size()); ++i)
            if (const auto own = GetItemData_ItemID(player.record, goods[i].item, 1))
                reply.RewardData.ItemData[i] = *own;
    }
    player.tellCurrencies();
}

ANSWER(_PACKET_REQUEST_PET_ADVENTURE_CANCLE, _PACKET_RESPONSE_PET_ADVENTURE_CANCLE)
{
    _PET_ADVENTURE_DATA& adventure = recordOf(player, request.nAdventureAreaID);
    demand(adventure.eType != eADVENTURE_TYPE_NONE);
    const bool areBack = adventure.eResult == eADVENTURE_RESULT_EXPIRE;
    // The order matters: resultOf throws while the pets are away, so areBack has to be tested
    // first. Early cancelling and failed adventures go on to the reset below.
    if (areBack && haveGoods(player, adventure) && resultOf(player, adventure) != eADVENTURE_RESULT_FAIL) {
        reply.nReturnCode = 0; // just back: the player has to claim the items first
        return;
    }
    // Has to run before the reset, which clears the pet IDs that it goes through.
    setState(player, adventure, ePET_STATE::ePET_STATE_WATING);
    // Keeps the area ID, so that recordOf still finds the entry for the next adventure.
    adventure = {.nID = adventure.nID};
    player.send(_PACKET_SEND_PET_ADVENTURE_INFO{.PetAdventureData = adventure});
}
