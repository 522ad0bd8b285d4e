/*
 * Plays the enchantment: the target jumps to the centre, the materials flash and vanish at 1 s,
 * and the icon becomes the created item at 3 s.
 */
#include "features/items/FxItemEnchant.h"

#include "engine/LayoutBuilder.h"

namespace
{
PART("UI/Parts/FxItemUpgrade.json", FxItemEnchant)

using Fx = FxItemUpgrade;
constexpr Fx::Step enchantSteps[] = {
    {0,
     [](Fx& fx) {
         fx.Sound("s_direct_item_enchant_01");
         fx.Jump(fx.slot1, 0);
     }},
    {0.25f,
     [](Fx& fx) {
         fx.Glow();
         Fx::FlashOut(fx.slot1Bright);
         Fx::FlashIn(fx.slot2Bright);
     }},
    {0.75f,
     [](Fx& fx) {
         fx.ShowFx("FX_UI_InterItemEnchant_01");
         Fx::FlashIn(fx.slot3Bright);
     }},
    {1,
     [](Fx& fx) {
         fx.slot2->setActive(false);
         fx.slot3->setActive(false);
     }},
    {3, [](Fx& fx) { fx.Change(); }},
    {3.5f, [](Fx& fx) { fx.Land(); }},
};
} // namespace

void FxItemEnchant::OnOpen(const Held<_ITEM_DATA>& targetData, const Held<_ITEM_DATA>& sacrificeData,
                           const Held<_ITEM_DATA>& addData, const Held<_ITEM_DATA>& createdItem, Action fxDone)
{
    Play(targetData, createdItem, std::move(fxDone), enchantSteps);
    // The materials are filled in after Play(), because its ClearFx() hides slot2 and slot3.
    // ShowItem() leaves slot3 hidden if its icon has no table row, as without a second material.
    ShowItem(slot2, sacrificeItem, sacrificeData);
    ShowItem(slot3, addItem, addData);
}
