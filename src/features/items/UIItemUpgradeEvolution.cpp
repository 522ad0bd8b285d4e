/*
 * Evolves a piece of equipment to its next grade for gold and material. The evolution row for the
 * current grade plus one supplies the required level and enchantment, the price and the material
 * counts, and a null row means that no evolution is possible. Choosing a target preselects a
 * material stack. CheckCondition then sets price and preview and decides whether the upgrade can
 * go ahead, and OnButton1 repeats that check before it sends the request. The reply becomes an
 * Outcome for the upgrade window.
 */
#include "features/items/UIItemUpgradeEvolution.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/items/InterItemUpgrade.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/records/User.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/UpgradeRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"

LAYOUT_COMPILED_HERE(UIItemUpgradeEvolution)

namespace
{
using enum eITEMTYPE;

PART("UI/Parts/ItemUpgradeTab.json", UIItemUpgradeEvolution)

constexpr uint32_t highestGrade = 7;
/// Item types of the grade stones, which are materials for evolution. The index is the inventory tab of the item to evolve.
constexpr std::array gradeStones{ITEMTYPE_WEAPON_GRADE_STONE, ITEMTYPE_ARMOR_GRADE_STONE,
                                 ITEMTYPE_ACCESSORY_GRADE_STONE};

/// Returns the requirements for evolving an item to the next grade. Null if the item has no further evolution.
const _TABLE_EVOLUTION* nextGradeOf(const _TABLE_ITEM* row)
{
    // An evolution index of 0 marks equipment that can't evolve. For the rest the row is looked up
    // by the target grade, so a grade 3 item gets the requirements for grade 4.
    const bool evolves = row && row->dwItemType == ITEMTYPE_EQUIP && row->dwevolutiont_index != 0;
    return evolves ? TableHelper::FindEvolutionTable(row, static_cast<int32_t>(row->dwGrade) + 1) : nullptr;
}

std::string needs(const char* text, const _TABLE_EVOLUTION& next)
{
    // The order of the arguments is fixed: a localized text gets the level as {0} and the
    // enchantment as {1}.
    return StringMng::Format(Localization::text(text), next.dwlevel, next.dwenchant);
}
} // namespace

const _TABLE_EVOLUTION* UIItemUpgradeEvolution::NextGrade() const { return nextGradeOf(targetRow()); }

void UIItemUpgradeEvolution::Opening()
{
    const auto tables = TableManager::instance();
    const auto grades = tables->Query("dwID != 0", tables->mTableEvolution);
    // The query yields pointers to rows, so the result is an iterator to a pointer and needs two
    // dereferences below. With no target yet, the row with the lowest level stands for the easiest
    // evolution. An empty table leaves the comment as it is.
    const auto first = std::ranges::min_element(grades, {}, [](const auto* next) { return next->dwlevel; });
    if (first != grades.end()) SetComment(0, 0, needs("InterItemUpgrade.EvolutionTarget", **first));
}

void UIItemUpgradeEvolution::TellWhyClosed() const
{
    // Uses the item the window was opened for, since an item that fails the condition is not the
    // tab's target. Nothing is shown if it has no next grade, because there is no requirement to
    // name.
    const _TABLE_EVOLUTION* const next = targetItemData ? nextGradeOf(rowOf(*targetItemData)) : nullptr;
    if (next) MessageBox::Set(needs("InterItemUpgrade.EvolutionNeeds", *next));
}

bool UIItemUpgradeEvolution::Condition_TargetItem(const _ITEM_DATA& itemData) const
{
    const _TABLE_EVOLUTION* const next = nextGradeOf(rowOf(itemData));
    // The item's values and the table's differ in signedness. std::cmp_greater_equal compares them
    // by value, where a plain >= would turn a negative value into a huge one.
    return next && std::cmp_greater_equal(itemData.nEnchant, next->dwenchant) &&
           std::cmp_greater_equal(itemData.nLevel, next->dwlevel);
}

bool UIItemUpgradeEvolution::Condition_SacrificeItem(const _ITEM_DATA& itemData) const
{
    // A count of 0 means that the evolution doesn't use this item.
    return NextGrade() && NextGrade()->GetItemCount(itemData.nItemID) != 0;
}

bool UIItemUpgradeEvolution::InventoryEnable_SacrificeItem(int32_t targetTab, const _ITEM_DATA& itemData,
                                                           const _TABLE_ITEM& tblItem) const
{
    // A negative tab becomes a huge index here, so the one bounds check below rejects it as well
    // as tabs above 2.
    const auto tab = static_cast<size_t>(targetTab);
    return tab < gradeStones.size() && tblItem.dwItemType == gradeStones[tab] && Condition_SacrificeItem(itemData);
}

void UIItemUpgradeEvolution::ChangeDoneTargetItem()
{
    if (target()) interItemUpgrade()->ShowBagTab(); // inventory tab with the materials
    Held<_ITEM_DATA> best;
    // Relies on NextGrade() being non-null. The loop below calls it just for items that have
    // passed Condition_SacrificeItem, which has tested that.
    const auto isEnough = [this](const _ITEM_DATA& item) {
        return item.nCount >= NextGrade()->GetItemCount(item.nItemID);
    };
    GetItemData(user(), [&](const Held<_ITEM_DATA>& item) {
        if (item->nLock == 1 || !Condition_SacrificeItem(*item)) return;
        // The first usable stack is kept unless it is too small and a later one is large enough.
        // With 10 needed and stacks of 4, 12 and 20, the 12 is selected; with 4 and 6, the 4
        // stays.
        if (!best || (!isEnough(*best) && isEnough(*item))) best = item;
    });
    if (!best) return;
    SetSacrificeItem(best, false, false);
    interItemUpgrade()->uiInventory->resetPosition = best->nSerial;
}

bool UIItemUpgradeEvolution::CheckCondition()
{
    const _TABLE_EVOLUTION* const next = NextGrade();
    // The price is set before the early returns, so that it goes back to 0 when there is no
    // evolution to pay for.
    const bool canPay = SetPrice(next ? next->dwGold : 0);
    if (!next) return false;
    if (!sacrifice()) return false;
    sacrificeItem->SetNeedCount(next->GetItemCount(sacrifice()->nItemID));
    // Previews the evolved item at level 1 and enchantment 0, as evolution resets both. The second
    // argument is the last digit of the item ID, raised by one for the next grade: an ID ending in
    // 3 gives 4.
    SetAbilityPreview(*target(), target()->nItemID % 10 + 1, 1, 0);
    bool hasAll = true;
    next->GetItem([&](int32_t item, int32_t count) {
        // The one selected stack is held against each entry of the row. A different item or too
        // small a count makes hasAll false, and it stays false.
        hasAll = hasAll && sacrifice()->nItemID == item && sacrifice()->nCount >= count;
    });
    // A target of grade 7 is refused here even if the table has a row for it.
    return canPay && hasAll && targetRow()->dwGrade < highestGrade;
}

void UIItemUpgradeEvolution::OnButton1()
{
    // Besides price and materials, this ensures that the target used below exists.
    if (!CheckCondition()) return;
    const auto listener = OnUpgraded([](const auto& reply) {
        Outcome outcome{.created = reply.EvolutionItemData, .asksForOwn = true};
        outcome.changed.assign(reply.NeedItemData.begin(), reply.NeedItemData.end());
        outcome.changed.insert(outcome.changed.end(), {reply.ItemData, reply.EvolutionItemData});
        return outcome;
    });
    packets().Send_ReqItemEvolution(listener, target()->nSerial, Serials<5>());
}

void UIItemUpgradeEvolution::PlayFx(const Upgrade& upgrade, Action done)
{
    // The last argument is the number of consumed items, which the level tab takes from the
    // upgrade. Evolution passes a fixed 1.
    interItemUpgrade()->fxItemLevelUp->OnOpen(upgrade.target, upgrade.sacrifice, upgrade.created, std::move(done), 1);
}
