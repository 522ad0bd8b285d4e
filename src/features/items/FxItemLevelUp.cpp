/*
 * Plays the level-up with one material: the target jumps to the centre, the material flashes and
 * vanishes at 1 s, and the new item appears at 3 s. The icon of an experience material shows the
 * number of units used.
 */
#include "features/items/FxItemLevelUp.h"

#include "engine/LayoutBuilder.h"
#include "tables/rows/ItemRows.h"

namespace
{
PART("UI/Parts/FxItemUpgrade.json", FxItemLevelUp)

using Fx = FxItemUpgrade;
constexpr Fx::Step levelUpSteps[] = {
    {0,
     [](Fx& fx) {
         fx.Sound("s_direct_item_leveup_01");
         fx.Jump(fx.slot1, 0);
     }},
    {0.25f,
     [](Fx& fx) {
         fx.Glow();
         fx.ShowFx("FX_UI_InterItemLevelUp_01");
         Fx::FlashOut(fx.slot1Bright);
         Fx::FlashIn(fx.slot2Bright);
     }},
    {1, [](Fx& fx) { fx.slot2->setActive(false); }},
    {3, [](Fx& fx) { fx.Change(); }},
    {4, [](Fx& fx) { fx.Land(); }},
};

/// Whether the item is a stackable experience material.
bool isCounted(const _TABLE_ITEM& row)
{
    using enum eMATERIALTYPE;
    // Equipment is never counted, whatever its dwmaterialType, so sacrificed gear keeps the icon
    // as ShowItem() set it.
    return row.dwItemType != eITEMTYPE::ITEMTYPE_EQUIP &&
           (row.dwmaterialType == MATERIALTYPE_WEAPON || row.dwmaterialType == MATERIALTYPE_ARMOR ||
            row.dwmaterialType == MATERIALTYPE_ACCESSORY);
}
} // namespace

void FxItemLevelUp::OnOpen(const Held<_ITEM_DATA>& targetData, const Held<_ITEM_DATA>& sacrificeData,
                           const Held<_ITEM_DATA>& createdItem, Action fxDone, int32_t lastDataCount)
{
    Play(targetData, createdItem, std::move(fxDone), levelUpSteps);
    ShowItem(slot2, sacrificeItem, sacrificeData);
    // Runs after ShowItem(), which fills the icon and its tblItem. The null check covers a
    // material without a table row.
    if (sacrificeItem->tblItem && isCounted(*sacrificeItem->tblItem)) sacrificeItem->UpdateCount(lastDataCount);
}
