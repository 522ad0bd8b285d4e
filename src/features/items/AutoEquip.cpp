#include "features/items/AutoEquip.h"

#include "net/protocol/records/User.h"
#include "player/PlayerAbilityTool.h"
#include "player/Presets.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"

#include <bit>
#include <map>

// Battle power is the sum of all pieces plus set bonuses. Only weapon, armour, gauntlets and boots form sets; all other
// slots take their strongest item. The four slots take pieces of one set, of two sets in pairs, or their strongest
// items, which leaves few combinations to compare.

namespace
{
using enum eEQUIPTYPE;

struct Piece
{
    Held<_ITEM_DATA> item;
    Held<ItemDataAbility> ability;
};
using Pieces = std::vector<Piece>; // strongest first

std::array<Pieces, +EQUIPTYPE_EARRING + 1> piecesByType(const _USER_DATA& user)
{
    std::array<Pieces, +EQUIPTYPE_EARRING + 1> pieces;
    GetItemData(user, [&](const Held<_ITEM_DATA>& item) {
        const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(item->nItemID);
        if (!row || row->dwItemType != eITEMTYPE::ITEMTYPE_EQUIP) return;
        const bool isForClass = row->dwReqClass == 0 || std::cmp_equal(row->dwReqClass, +user.eClass);
        if (isForClass && row->dwEquipItemType > EQUIPTYPE_NONE && row->dwEquipItemType <= EQUIPTYPE_EARRING)
            pieces[+row->dwEquipItemType].push_back({item, PlayerAbilityTool::GetItemDataAbility(*item)});
    });
    // Among equally strong items, the equipped one comes first.
    const auto place = [&](const Piece& piece) {
        return static_cast<uint32_t>(GetEquipSlot(user, piece.item->nSerial));
    };
    for (Pieces& list : pieces)
        std::ranges::stable_sort(list, [&](const Piece& x, const Piece& y) {
            if (ItemSerialPower::Compare(*x.ability, *y.ability)) return true;
            return !ItemSerialPower::Compare(*y.ability, *x.ability) && place(x) < place(y);
        });
    return pieces;
}

constexpr uint32_t slots = 4, allSlots = 0b1111;
using Four = std::array<const Piece*, slots>;

/// Pieces of an equipment set: its id, and an enchantment that all of them have.
using Set = std::pair<uint32_t, int32_t>;

/// Returns the enchantments from which on the complete set has a higher bonus, and 0.
std::vector<int32_t> stepsOf(uint32_t set)
{
    std::vector<int32_t> steps{0};
    if (const _TABLE_SET_ITEM_GROUP* const row = TableManager::instance()->mTableSetItemGroup.Find(set))
        for (const auto& step : row->Enchant) steps.push_back(step.dwStep);
    return steps;
}

/// Two to four pieces of one equipment set, each in its own slot.
struct Group
{
    uint32_t set;
    const Four* pieces;
    uint32_t slots; // bit mask
    int32_t gain;   // battle power above that of the strongest pieces in these slots
};

std::vector<Group> groupsOf(const std::map<Set, Four>& sets, const Four& strongest)
{
    std::vector<Group> groups;
    for (const auto& [set, pieces] : sets)
        for (uint32_t chosen = 0; chosen <= allSlots; ++chosen) {
            std::vector<_ITEM_DATA> items;
            int32_t without = 0;
            for (uint32_t i = 0; i < slots; ++i) {
                if (!(chosen >> i & 1) || !pieces[i]) continue;
                items.push_back(*pieces[i]->item);
                without += strongest[i]->ability->power;
            }
            if (items.size() < 2 || std::cmp_less(items.size(), std::popcount(chosen))) continue;
            const int32_t power = PlayerAbilityTool::playerAbilityInfo.GetItemAbility(items).power();
            if (power > without) groups.push_back({set.first, &pieces, chosen, power - without});
        }
    return groups;
}

/// Chooses the weapon, armour, gauntlets and boots by battle power, including set bonuses.
Four bestFour(std::span<const Pieces, slots> pieces)
{
    Four strongest{};
    std::map<Set, Four> sets;
    for (uint32_t i = 0; i < slots; ++i)
        for (const Piece& piece : pieces[i]) {
            if (!strongest[i]) strongest[i] = &piece;
            const uint32_t set = piece.ability->setAbilityId;
            if (set == 0) continue;
            for (const int32_t step : stepsOf(set))
                if (const Piece*& known = sets[{set, step}][i]; !known && piece.ability->enchant >= step)
                    known = &piece;
        }

    int32_t gain = 0;
    std::array<const Group*, 2> best{};
    const auto consider = [&](const Group& group, const Group* other = nullptr) {
        const int32_t sum = group.gain + (other ? other->gain : 0);
        if (sum <= gain) return;
        gain = sum;
        best = {&group, other};
    };
    const std::vector<Group> groups = groupsOf(sets, strongest);
    for (const Group& group : groups) {
        consider(group);
        for (const Group& other : groups)
            if (other.slots == (allSlots & ~group.slots) && other.set != group.set) consider(group, &other);
    }
    Four four = strongest;
    for (const Group* group : best)
        for (uint32_t i = 0; i < slots; ++i)
            if (group && group->slots >> i & 1) four[i] = (*group->pieces)[i];
    return four;
}
} // namespace

std::array<int32_t, 10> BestEquipment(const _USER_DATA& user)
{
    const auto pieces = piecesByType(user);
    const auto serial = [&](eEQUIPTYPE type, size_t rank) {
        const Pieces& list = pieces[+type];
        return rank < list.size() ? list[rank].item->nSerial : 0;
    };
    std::array<int32_t, 10> equipment{};
    const Four four = bestFour(std::span(pieces).subspan<+EQUIPTYPE_WEAPON, slots>());
    for (uint32_t i = 0; i < slots; ++i) equipment[i] = four[i] ? four[i]->item->nSerial : 0;
    size_t slot = slots;
    for (const eEQUIPTYPE type : {EQUIPTYPE_ID, EQUIPTYPE_NECKRACE}) equipment[slot++] = serial(type, 0);
    for (const eEQUIPTYPE type : {EQUIPTYPE_RING, EQUIPTYPE_EARRING})
        for (const size_t rank : {0, 1}) equipment[slot++] = serial(type, rank);
    return equipment;
}

/// Whether the first ten equipment slots hold the best equipment. The two rings may be in either order, and so may the two
/// earrings.
bool WearsBest(const _USER_DATA& user)
{
    constexpr size_t rings = slots + 2, earrings = rings + 2;
    auto best = BestEquipment(user), worn = best;
    std::copy_n(CurrentDeck(user).nEquipItem.begin(), worn.size(), worn.begin());
    for (auto* const all : {&best, &worn})
        for (const size_t pair : {rings, earrings})
            if ((*all)[pair] > (*all)[pair + 1]) std::swap((*all)[pair], (*all)[pair + 1]);
    return best == worn;
}
