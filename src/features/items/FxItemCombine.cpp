/*
 * Plays the combination on the timeline of FxItemUpgrade: two icons jump in one after the other,
 * swing apart and meet in the centre, where slot1 turns into the created item and flies to the
 * result.
 */
#include "features/items/FxItemCombine.h"

#include "engine/LayoutBuilder.h"

namespace
{
PART("UI/Parts/FxItemUpgrade.json", FxItemCombine)

using Fx = FxItemUpgrade;

/// Moves both icons to `distance` from the centre, one to each side.
void moveBoth(const Fx& fx, float distance, float seconds)
{
    Fx::Move(fx.slot1, {-distance, 0, 0}, seconds);
    Fx::Move(fx.slot2, {distance, 0, 0}, seconds);
}

// Each slide ends before the next begins: out to 300 by 1.75 s, in to 105 by 2 s, together by
// 2.625 s, before Change() at 3 s.
constexpr Fx::Step combineSteps[] = {
    {0,
     [](Fx& fx) {
         fx.Sound("s_direct_item_combine_01");
         fx.Jump(fx.slot1, -200);
     }},
    {0.25f,
     [](Fx& fx) {
         fx.Shake();
         fx.ShowFx("FX_UI_InterItemBG_01");
         fx.ShowFx("FX_UI_InterItemCombine_01");
     }},
    {0.5f, [](Fx& fx) { fx.Jump(fx.slot2, 200); }},
    {0.75f,
     [](Fx& fx) {
         fx.Shake();
         fx.Darken();
     }},
    {1.5f, [](Fx& fx) { moveBoth(fx, 300, 0.25f); }},
    {1.75f, [](Fx& fx) { moveBoth(fx, 105, 0.25f); }},
    {2, [](Fx& fx) { fx.Shake(); }},
    {2.5f, [](Fx& fx) { moveBoth(fx, 0, 0.125f); }},
    {3,
     [](Fx& fx) {
         fx.Change();
         // Both icons lie on the centre by now, so slot1 alone shows the new item.
         fx.slot2->setActive(false);
     }},
    {4, [](Fx& fx) { fx.Land(); }},
};
} // namespace

void FxItemCombine::OnOpen(const Held<_ITEM_DATA>& targetData, const Held<_ITEM_DATA>& sacrificeData,
                           const Held<_ITEM_DATA>& createdItem, Action fxDone)
{
    Play(targetData, createdItem, std::move(fxDone), combineSteps);
    // Must follow Play(), whose ClearFx() hides slot2.
    ShowItem(slot2, sacrificeItem, sacrificeData);
}
