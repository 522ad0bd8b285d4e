#include "features/items/AutoEquip.h"

#include "net/protocol/records/User.h"
#include "player/PlayerAbilityTool.h"
#include "player/Presets.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"

#include <bit>
#include <map>

// Battle power is the sum of what each piece has, and the bonuses of sets. Only weapon, armour, gauntlets and boots make
// sets, so everything else is simply the strongest. Of those four, some belong to one set, or two and two to two sets; the
// others are the strongest there are. That leaves few choices, however full the bag is.

namespace
{
using Pieces = std::vector<Held<ItemDataAbility>>; // the strongest first

std::array<Pieces, +eEQUIPTYPE::EQUIPTYPE_EARRING + 1> piecesByType(const _USER_DATA& user)
{
    std::array<Pieces, +eEQUIPTYPE::EQUIPTYPE_EARRING + 1> pieces;
    GetItemData(user, [&](const Held<_ITEM_DATA>& item) {
        const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(item->nItemID);
        if (!row || row->dwItemType != eITEMTYPE::ITEMTYPE_EQUIP) return;
        const bool isForClass = row->dwReqClass == 0 || std::cmp_equal(row->dwReqClass, +user.eClass);
        const auto type = static_cast<size_t>(+row->dwEquipItemType);
        if (isForClass && type > 0 && type < pieces.size())
            pieces[type].push_back(PlayerAbilityTool::GetItemDataAbility(*item));
    });
    // Of equal ones he keeps what he wears.
    const auto place = [&](const auto& piece) { return static_cast<uint32_t>(GetEquipSlot(user, piece->serial)); };
    for (Pieces& list : pieces)
        std::ranges::stable_sort(list, [&](const auto& x, const auto& y) {
            if (ItemSerialPower::Compare(*x, *y)) return true;
            return !ItemSerialPower::Compare(*y, *x) && place(x) < place(y);
        });
    return pieces;
}

constexpr uint32_t slots = 4, allSlots = 0b1111;
using Four = std::array<const ItemDataAbility*, slots>;

/// Some of the four slots with pieces of one set.
struct Group
{
    uint32_t set;
    uint32_t slots; // a bit for each
    int64_t power;
};

std::vector<Group> groupsOf(const std::map<uint32_t, Four>& sets)
{
    PlayerAbilityInfo& own = PlayerAbilityTool::playerAbilityInfo;
    std::vector<Group> groups;
    for (const auto& [set, pieces] : sets)
        for (uint32_t chosen = 0; chosen <= allSlots; ++chosen) {
            if (std::popcount(chosen) < 2) continue;
            own.SetItem_Clear();
            int64_t power = 0;
            bool isThere = true;
            for (uint32_t i = 0; i < slots; ++i) {
                if (!(chosen >> i & 1)) continue;
                isThere &= pieces[i] != nullptr;
                power += pieces[i] ? pieces[i]->power : 0;
                own.SetItem_Add(set, 0);
            }
            if (isThere) groups.push_back({set, chosen, power + static_cast<int64_t>(own.SetItem_GetPower())});
        }
    own.SetItem_Clear();
    return groups;
}

/// Weapon, armour, gauntlets and boots.
Four bestFour(std::span<const Pieces, slots> pieces)
{
    Four strongest{};
    std::map<uint32_t, Four> sets;
    for (uint32_t i = 0; i < slots; ++i)
        for (const auto& piece : pieces[i]) {
            if (!strongest[i]) strongest[i] = piece.get();
            if (piece->setAbilityId == 0) continue;
            const auto& known = sets[piece->setAbilityId][i];
            if (!known) sets[piece->setAbilityId][i] = piece.get();
        }

    const std::vector<Group> groups = groupsOf(sets);
    Four best = strongest;
    int64_t gain = 0; // over the strongest pieces without their sets
    const auto gainOf = [&](const Group& group) {
        int64_t without = 0;
        for (uint32_t i = 0; i < slots; ++i)
            if (group.slots >> i & 1) without += strongest[i]->power;
        return group.power - without;
    };
    const auto consider = [&](std::initializer_list<const Group*> chosen) {
        int64_t sum = 0;
        for (const Group* group : chosen) sum += gainOf(*group);
        if (sum <= gain) return;
        gain = sum;
        best = strongest;
        for (const Group* group : chosen)
            for (uint32_t i = 0; i < slots; ++i)
                if (group->slots >> i & 1) best[i] = sets[group->set][i];
    };
    for (const Group& group : groups) {
        consider({&group});
        if (std::popcount(group.slots) != 2 || !(group.slots & 1)) continue;
        for (const Group& other : groups)
            if (other.slots == (allSlots & ~group.slots) && other.set != group.set) consider({&group, &other});
    }
    return best;
}
} // namespace

std::array<int32_t, 10> BestEquipment(const _USER_DATA& user)
{
    using enum eEQUIPTYPE;
    const auto pieces = piecesByType(user);
    const auto serial = [&](eEQUIPTYPE type, size_t rank) {
        const Pieces& list = pieces[+type];
        return rank < list.size() ? list[rank]->serial : 0;
    };
    std::array<int32_t, 10> equipment{0,
                                      0,
                                      0,
                                      0,
                                      serial(eEQUIPTYPE(5), 0),
                                      serial(EQUIPTYPE_NECKRACE, 0),
                                      serial(EQUIPTYPE_RING, 0),
                                      serial(EQUIPTYPE_RING, 1),
                                      serial(EQUIPTYPE_EARRING, 0),
                                      serial(EQUIPTYPE_EARRING, 1)};
    const Four four = bestFour(std::span(pieces).subspan<+EQUIPTYPE_WEAPON, slots>());
    for (uint32_t i = 0; i < slots; ++i) equipment[i] = four[i] ? four[i]->serial : 0;
    return equipment;
}
