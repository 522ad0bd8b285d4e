/*
 * Works out which equipment a character in the selection shows. The serials of the chosen preset
 * are looked up in `items`, the item table turns each item's type into a slot, and the item's id
 * and enchant go into the inherited slot arrays. A character without items takes its equipment
 * from the start table instead.
 */
#include "frontend/SelectBuildChar.h"

#include "engine/Log.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "world/AnimationMgr.h"

namespace
{
const _TABLE_ITEM* findItem(int32_t id) { return TableManager::instance()->mTableItem.Find(id); }
} // namespace

SelectBuildChar::SelectBuildChar()
{
    isFaceEx = true;
    _animationMgr = std::make_shared<AnimationMgr>();
}

void SelectBuildChar::SetEquipItem()
{
    if (items.empty()) return SetStartEquip();
    const struct
    {
        const Serials& equip;
        const Hidden& costume;
        const Hidden& hide;
    } presets[] = {{equipitem0, equipcostume0, hidecostume0},
                   {equipitem1, equipcostume1, hidecostume1},
                   {equipitem2, equipcostume2, hidecostume2}};
    // With a preset outside 0 to 2, the slots and the hide flags stay as they were.
    if (deckpreset < 0 || deckpreset > 2) return;
    const auto& preset = presets[deckpreset];

    auto wear = [&](const auto& serials, eEQUIPTYPE first, auto& slots, size_t count) {
        for (const int32_t serial : serials) {
            const item* const worn = GetCurItem(serial);
            const _TABLE_ITEM* const row = worn ? findItem(worn->itemid) : nullptr;
            if (!row) continue;
            // The slot is the distance from the first type of the group. A type below `first`
            // wraps round to a huge number, so the single check against `count` rejects types on
            // both sides.
            const auto slot = static_cast<size_t>(+row->dwEquipItemType - +first);
            if (slot >= count) continue;
            slots[slot].nItemID = worn->itemid;
            slots[slot].nEnchant = worn->enchant;
        }
    };
    wear(preset.equip, eEQUIPTYPE::EQUIPTYPE_WEAPON, _EquipItem, 2); // only these slots are visible
    wear(preset.costume, eEQUIPTYPE::EQUIPTYPE_COSTUME_1, _EquipCostume, 3);
    SetHideCostume(preset.hide);
}

const SelectBuildChar::item* SelectBuildChar::GetCurItem(int32_t serial) const
{
    // Serial 0 means an empty position and must give null even if an item has serial 0. The result
    // points into `items`, so it is valid only until that vector changes.
    const auto found = std::ranges::find(items, serial, &item::serial);
    return serial <= 0 || found == items.end() ? nullptr : &*found;
}

void SelectBuildChar::SetStartEquip()
{
    // The key packs three values into decimal places: class 3, faction 2 and gender 1 give 300021.
    const int32_t kind = +wclass * 100'000 + +faction * 10 + +gender;
    const _TABLE_STARTEQUIP* const start = TableManager::instance()->mTableStartEquip.Find(kind);
    if (!start) return Log::error("_TABLE_STARTEQUIP error " + std::to_string(kind));
    // Type 1 goes to slot 0. Ids without a table row are skipped, and the enchant is left alone.
    for (int i = 0; i < 3; ++i)
        if (const _TABLE_ITEM* const row = findItem(start->dwEquipSlot[i]))
            if (const auto slot = static_cast<size_t>(+row->dwEquipItemType - 1); slot < _EquipItem.size())
                _EquipItem[slot].nItemID = start->dwEquipSlot[i];
}

void SelectBuildChar::SetActive(bool on)
{
    if (_Object) _Object->setActive(on);
    _animationMgr->SetArmed(_equipWeapon);
}
