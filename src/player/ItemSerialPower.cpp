/*
 * Ranks items by their own power or by the battle power the character would have with them. The
 * second figure is costly, so equipPower() calculates it on demand and keeps it in _equipPower.
 */
#include "player/ItemSerialPower.h"

#include "core/StringMng.h"
#include "net/protocol/records/Creatures.h"
#include "player/Creatures.h"
#include "player/EquipSlots.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "player/UserItems.h"

#include <tuple>

int32_t ItemSerialPower::equipPower() const
{
    // A result of 0 counts as not calculated, so the next call tries again.
    if (_equipPower != 0 || !CanBeWorn(dwItemType)) return _equipPower;
    const auto own = PlayerAbilityTool::playerAbilityInfo.creaturePC();
    const auto user = GameData::Inst()->_UserData;
    if (!own || !user) return 0;
    // A worn item is already part of the character's current power, so no exchange has to be
    // calculated.
    if (serial > 0 && IsEquip(*own, serial)) return _equipPower = static_cast<int32_t>(GetPower(*own));
    auto item = GetItemData(*user, serial);
    if (!item) item = GetStorageData(*user, serial);
    return _equipPower = item ? PlayerAbilityTool::GetEquipPower(*item, dwEquipItemType) : 0;
}

void ItemSerialPower::UpdateEquipPower(const _ITEM_DATA& itemData)
{
    // The key check keeps the power of a different item out of this object.
    if (key == ToKey(itemData)) _equipPower = PlayerAbilityTool::GetEquipPower(itemData, dwEquipItemType);
}

void ItemSerialPower::UpdateLowPower(const ItemSerialPower& other)
{
    // Keeps the weakest item seen: after 50, 30 and 40 it holds 30.
    if (power == 0 || other.power < power) *this = other;
}

bool ItemSerialPower::Compare(const ItemSerialPower& x, const ItemSerialPower& y)
{
    // Later fields matter only when the earlier ones are equal; `>` puts the highest first.
    return std::tie(x.power, x.dwGrade, x.level, x.enchant) > std::tie(y.power, y.dwGrade, y.level, y.enchant);
}

bool ItemSerialPower::CompareEquipPower(const ItemSerialPower& x, const ItemSerialPower& y)
{
    const int32_t ofX = x.equipPower(), ofY = y.equipPower();
    return ofX != ofY ? ofX > ofY : Compare(x, y);
}

std::string ItemSerialPower::ToString() const
{
    return StringMng::Format("T:{0} S:{1} P:{2} P:{3}", dwEquipItemType, serial, equipPower(), power);
}
