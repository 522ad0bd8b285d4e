/*
 * Raises the property level of equipment by consuming one material, with a chance of failure. The
 * grades of target and material and the current property level determine the rate and price, which
 * GetStep looks up for both the material filter and CheckCondition. CheckCondition also shows the
 * current and next property beside the rates. After the request the item remains the target until
 * it reaches level 7.
 */
#include "features/items/UIItemUpgradeProperty.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/items/InterItemUpgrade.h"
#include "net/protocol/packets/Upgrades.h"
#include "packets/PacketManager.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"

LAYOUT_COMPILED_HERE(UIItemUpgradeProperty)

namespace
{
PART("UI/Parts/ItemUpgradeTab.json", UIItemUpgradeProperty)

constexpr int32_t lastLevel = 7;
constexpr uint32_t chanceText = 321, savedText = 322;
} // namespace

std::string UIItemUpgradeProperty::GetPropertyName(const _TABLE_ITEM& tblItem, int32_t level)
{
    std::string skill, name;
    uint32_t group = 0;
    const auto first = static_cast<int32_t>(tblItem.dwitem_Property_Ab_Id);
    // The levels of a property have consecutive IDs, beginning with level 1 at the item's own ID.
    // With a first ID of 501, level 3 is read from 503. Level 0 must not get that far, as it would
    // read the ID before the first.
    const bool isThere = level > 0 && TableHelper::GetPropertyGroupInfo(first + level - 1, skill, name, group);
    return isThere ? StringMng::Format("{0} : {1}", skill, name) : "";
}

/// Returns the base success rate and the price of raising the target's property level with `material`.
UIItemUpgradeProperty::Step UIItemUpgradeProperty::GetStep(const _TABLE_ITEM& material) const
{
    // Requires a target. Both callers check for one before they get here.
    Step step;
    float addRate = 0;
    // An item with no property level yet is looked up as level 1, so levels 0 and 1 share their
    // rate and price.
    TableHelper::GetItemPropertEnchant(static_cast<int32_t>(targetRow()->dwGrade),
                                       std::max(target()->nPropertyLevel, 1), static_cast<int32_t>(material.dwGrade),
                                       step.rate, addRate, step.gold);
    return step;
}

// ---- Conditions

bool UIItemUpgradeProperty::Condition_TargetItem(const _ITEM_DATA& itemData) const
{
    const _TABLE_ITEM* const row = rowOf(itemData);
    // Level 6 can still be raised, level 7 is the end.
    return row && row->dwItemType == eITEMTYPE::ITEMTYPE_EQUIP && row->dwitem_Property_Ab_Id != 0 &&
           itemData.nPropertyLevel < lastLevel;
}

bool UIItemUpgradeProperty::Condition_SacrificeItem(const _ITEM_DATA& itemData) const
{
    const _TABLE_ITEM* const row = rowOf(itemData);
    if (!row || !targetRow()) return false;
    const bool isSame = row->dwitem_Property_Ab_Id == targetRow()->dwitem_Property_Ab_Id;
    // A rate of 0 excludes materials that could never succeed. This test comes last, since GetStep
    // needs the target checked above.
    return (isSame || row->dwItemType == eITEMTYPE::ITEMTYPE_PROPERTY) && GetStep(*row).rate != 0;
}

void UIItemUpgradeProperty::ChangeDoneTargetItem()
{
    if (target()) interItemUpgrade()->ShowBagTab();
}

bool UIItemUpgradeProperty::CheckCondition()
{
    // Without both items the step stays at its defaults, so the price shown is 0.
    const Step step = target() && sacrifice() ? GetStep(*sacrificeItem->tblItem) : Step();
    const bool canPay = SetPrice(step.gold);
    if (!target()) return false;
    const auto percent = [](uint32_t text, float rate) {
        return StringMng::Format("{0} {1}%", TableHelper::GetString(text), rate);
    };
    // The line break is kept even without a material, so the saved rate stays on the second line.
    // That rate is stored in hundredths of a percent: 1250 is shown as 12.5%.
    const std::string rates = (sacrifice() ? percent(chanceText, step.rate) : "") + "\n" +
                              percent(savedText, static_cast<float>(target()->nPropertyRate) / 100);
    // Both comment groups get the same texts: the current property, the next one and the rates. At
    // level 0 the first is empty.
    for (const size_t group : {1, 2}) {
        SetComment(group, 0, GetPropertyName(*targetRow(), target()->nPropertyLevel));
        SetComment(group, 1, GetPropertyName(*targetRow(), target()->nPropertyLevel + 1));
        SetComment(group, 2, rates);
    }
    return canPay && sacrifice();
}

// ---- Request

void UIItemUpgradeProperty::OnButton1()
{
    if (!CheckCondition()) return;
    const auto listener = OnUpgraded([](const auto& reply) {
        const _ITEM_DATA& item = reply.ItemData;
        // The listener also serves a failed attempt: the level is then unchanged and the item
        // stays the target. At level 7 the next target is 0, meaning none.
        return Outcome{.created = item,
                       .changed = {item, reply.NeedItemData},
                       .nextTarget = item.nPropertyLevel < lastLevel ? item.nSerial : 0};
    });
    packets().Send_ReqItemProperty(listener, target()->nSerial, sacrifice()->nSerial);
}

void UIItemUpgradeProperty::PlayFx(const Upgrade& upgrade, Action done)
{
    interItemUpgrade()->fxItemCombine->OnOpen(upgrade.target, upgrade.sacrifice, upgrade.created, std::move(done));
}
