/*
 * Raises a treasure's level by spending stones that hold experience. The chosen stones' experience
 * is added to the treasure's own, and the sum determines the level whose abilities are previewed.
 * Pressing the button repeats that check and then sends the treasure with the serials of the
 * stones.
 */
#include "features/growth/UITreasure2UpgradeLevelUp.h"

#include "engine/LayoutBuilder.h"
#include "features/growth/UITreasureUpgrade.h"
#include "net/protocol/packets/Treasures.h"
#include "packets/PacketManager.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"

LAYOUT_COMPILED_HERE(UITreasure2UpgradeLevelUp)

namespace
{
PART("UI/Parts/TreasureUpgradePage.json", UITreasure2UpgradeLevelUp)

constexpr int32_t levelSupplies = 4;
} // namespace

// The limit of 100 chosen stones has to match Serials<100>() in OnButton1(), which builds the list
// for the request.
UITreasure2UpgradeLevelUp::UITreasure2UpgradeLevelUp() : UITreasureUpgradeBase(levelSupplies) { maxSacrifice = 100; }

/// Whether the item is a stone with collected experience.
bool UITreasure2UpgradeLevelUp::IsMaterial(const _ITEM_DATA& itemData, const _TABLE_ITEM& row) const
{
    return row.dwItemType == eITEMTYPE::ITEMTYPE_GIBO_STONE && itemData.nExp > 0;
}

void UITreasure2UpgradeLevelUp::ShowTarget()
{
    SetTargetExp(TableHelper::GetTreasureExpSet(treasure()->nID), treasure()->nExp);
}

int32_t UITreasure2UpgradeLevelUp::GetTotalExp() const
{
    const auto own = treasure();
    if (!own) return 0;
    int32_t exp = own->nExp;
    // Adds to what the treasure already has: 500 of its own and stones with 120 and 80 give 700.
    for (const auto& chosen : listSacrifices) exp += chosen->nExp;
    return exp;
}

bool UITreasure2UpgradeLevelUp::CheckCondition()
{
    const auto own = treasure();
    if (!own) return false;
    // Surplus experience cannot lift the preview above the highest level: a computed level of 32
    // is previewed as 30.
    SetAbilityPreview(*own, std::min(MaxLevel(), GetLevel(GetTotalExp())));
    return ShowNewLevel(own->nExp);
}

void UITreasure2UpgradeLevelUp::SetAbilityPreview(const _GIBO_DATA& treasure, int32_t newLevel)
{
    if (!abilities) return;
    abilities->Clear();
    TableHelper::GetItemAbility(
        treasure, [this](const auto& base, const auto& added) { UITreasureInfo::ShowBonus(*abilities, base, added); },
        {}, {});
    // Works on a copy, so the preview never changes the player's record. Only the level differs
    // from the original.
    _GIBO_DATA raised = treasure;
    raised.nLevel = newLevel;
    // `after` is taken by value, so adding the bonus to it leaves the caller's data alone. The sum
    // of both is what gets compared with the current abilities.
    const auto compare = [this](_ABILITY_INFO after, const _ABILITY_INFO& added) {
        after.Add(added);
        UITreasureInfo::ShowNextBonus(*abilities, after);
    };
    TableHelper::GetItemAbility(raised, compare, {}, {});
}

void UITreasure2UpgradeLevelUp::OnButton1()
{
    // Also guards the lines below: the check fails without a treasure, so treasure() can be
    // dereferenced afterwards.
    if (!CheckCondition()) return;
    packets().Send_ReqGiboLevelUp(upgrade()->OnChanged(&_PACKET_RESPONSE_GIBO_LEVEL_UP::NeedItemData, true),
                                  treasure()->nID, Serials<100>());
}
