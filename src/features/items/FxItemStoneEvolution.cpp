/*
 * Supplies the timeline of an upgrade without visible materials, which FxSkillItemUpgrade plays
 * too: only slot1 moves, changing at 2.5 s and landing from 4 s.
 */
#include "features/items/FxItemStoneEvolution.h"

#include "engine/LayoutBuilder.h"

namespace
{
PART("UI/Parts/FxItemUpgrade.json", FxItemStoneEvolution)

using Fx = FxItemUpgrade;
constexpr Fx::Step evolutionSteps[] = {
    {0,
     [](Fx& fx) {
         fx.Sound("s_direct_item_leveup_01");
         fx.Jump(fx.slot1, 0);
     }},
    {0.25f,
     [](Fx& fx) {
         fx.Glow();
         fx.ShowFx("FX_UI_ItemattributeLevelUp_01");
         Fx::FlashOut(fx.slot1Bright);
     }},
    {2.5f, [](Fx& fx) { fx.Change(); }},
    {4, [](Fx& fx) { fx.Land(); }},
};
} // namespace

// The span points into an array of static duration, so it stays valid while PlayFx() is suspended.
std::span<const FxItemUpgrade::Step> FxItemStoneEvolution::Timeline() { return evolutionSteps; }
