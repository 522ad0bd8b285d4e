/*
 * Shows what an upgrade did to an item, by comparing its state before and after. OnOpen clears the
 * panel, fills the common labels and then lets the window's current tab decide which parts appear.
 * For tabs that can fail, success is derived from the two states, as the panel gets no separate
 * flag. Tell adds the message, effect and sound for most outcomes. Closing the panel runs
 * onResultDone, which lets the upgrade window continue.
 */
#include "features/items/UIItemUpgradeResult.h"

#include "assets/AudioManager.h"
#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Theme.h"
#include "features/items/InterInventory.h"
#include "features/items/InterItemUpgrade.h"
#include "player/Items.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "ui/UIFx.h"

LAYOUT_COMPILED_HERE(UIItemUpgradeResult)

namespace
{
constexpr uint32_t highestLevelText = 168, hasGrownText = 323;
constexpr uint32_t enchanted = 251, failed = 252, combined = 253, evolved = 254, levelUp = 255;

// The child at this index must carry a Label, since its text is set without a check.
void setLine(const Ref<GameObject>& group, size_t child, const std::string& text)
{
    group->child(child)->get<Label>()->setText(text);
}
} // namespace

void UIItemUpgradeResult::Clear()
{
    // Hides the optional parts, because each tab turns on just those it needs and the panel is
    // reused for other tabs.
    for (const auto& part : {goLevel, tweenExp->object(), labelExp->object(), abilities->object(), goPropertySuccess,
                             goPropertyFail, tableOption})
        part->setActive(false);
    resultSlot->Clear();
    for (const auto& label : {labelUpgradeName, labelName, labelBrfore, labelAfter}) label->setText("");
    // ShowOptions adds copies to these tables on each use. Without removing them, the rows of
    // earlier rerolls would pile up.
    for (const auto& table : {tableOptionBrfore, tableOptionAfter}) UICommon::DestroyActiveChild(table->object());
}

void UIItemUpgradeResult::OnClose()
{
    // The panel is closed before the callback runs, so the callback may open it again without
    // having that undone here.
    UIInternalBase::OnClose();
    onResultDone();
}

void UIItemUpgradeResult::Closing()
{
    if (const auto effects = UIFx::Get()) effects->ClearUpgradeFx();
}

void UIItemUpgradeResult::OnOpen(const Held<_ITEM_DATA>& afterData, const Held<_ITEM_DATA>& beforeData)
{
    const auto window = baseNGUI.as<InterItemUpgrade>();
    // The current tab provides the title and the kind of result, so without a window or tab the
    // panel doesn't open at all.
    if (!window || !window->curItemUpgrade) return;
    OnOpen();
    // Must come before the first label is set, as it empties the labels too.
    Clear();
    labelUpgradeName->setText(window->curItemUpgrade->tabName());
    // Refreshes the inventory if there is one, without creating it.
    if (const auto bag = NGUIManager::instance()->GetUI<InterInventory>(NGType::Inventory, false))
        bag->UpdateInvenData(false);

    // Both items have to be non-null, as they are dereferenced without a check.
    const _ITEM_DATA &after = *afterData, &before = *beforeData;
    auto& rows = TableManager::instance()->mTableItem;
    const _TABLE_ITEM *const row = rows.Find(after.nItemID), *const rowBefore = rows.Find(before.nItemID);
    // If either item is missing from the table, the panel stays open with just the tab name.
    if (!row || !rowBefore) return;
    resultSlot->SetItemIcon(afterData);
    labelName->setText(row->ItemName());
    switch (window->CurrentTab()) {
    case InterItemUpgrade::LevelUp:
    case InterItemUpgrade::StoneLevelUp:
        ShowExp(after);
        ShowAbilities(after, before);
        // Experience was gained but not enough for a level, so the level line stays hidden and
        // another message is used.
        if (after.nLevel == before.nLevel) return Tell(Localization::text("ItemExperience"), true);
        ShowLevel(std::to_string(before.nLevel), std::to_string(after.nLevel));
        return Tell(TableHelper::GetString(levelUp), true);
    case InterItemUpgrade::Enchant: {
        // An equal or lower enchantment counts as a failure. From 5 to 6 is a success; from 5 to 5
        // or 4 is shown as failed.
        const bool hasWorked = after.nEnchant > before.nEnchant;
        ShowLevel("+" + std::to_string(before.nEnchant), "+" + std::to_string(after.nEnchant), hasWorked);
        ShowAbilities(after, before);
        return Tell(TableHelper::GetString(hasWorked ? enchanted : failed), hasWorked);
    }
    case InterItemUpgrade::Evolution:
    case InterItemUpgrade::StoneEvolution:
        // Evolution can change the item ID, so each grade comes from the row of its own state.
        ShowLevel(TableHelper::GetGradeName(static_cast<int32_t>(rowBefore->dwGrade)),
                  TableHelper::GetGradeName(static_cast<int32_t>(row->dwGrade)));
        ShowAbilities(after, before);
        return Tell(TableHelper::GetString(evolved), true);
    case InterItemUpgrade::Property: return ShowProperty(after, before, *row);
    case InterItemUpgrade::Transcendence:
        goPropertySuccess->setActive(true);
        // Borrows the two lines of the property success group to show the maximum level before and
        // after. This case ends without message, effect or sound.
        for (const auto& [line, item] : {std::pair(0, &before), std::pair(1, &after)})
            setLine(goPropertySuccess, static_cast<size_t>(line),
                    StringMng::Format("{0} {1}", TableHelper::GetString(highestLevelText), GetMaxLevel(*item)));
        return;
    case InterItemUpgrade::Option:
        tableOption->setActive(true);
        ShowOptions(tableOptionBrfore, before);
        // A reroll has no success or failure to announce, so it ends after filling the two lists.
        return ShowOptions(tableOptionAfter, after);
    default: ShowAbilities(after, before); return Tell(TableHelper::GetString(combined), true);
    }
}

// ---- Parts

void UIItemUpgradeResult::ShowExp(const _ITEM_DATA& after)
{
    const auto steps = TableHelper::GetItemGradeExpSet(after.nItemID);
    const bool isHighest = after.nLevel >= GetMaxLevel(after);
    tweenExp->object()->setActive(true);
    // The steps come from the item's ID and must be set before the slider is given the experience
    // to place among them.
    tweenExp->SetStep({steps.begin(), steps.end()});
    tweenExp->UpdateSlider(static_cast<float>(after.nExp), true);
    // At the maximum level the bar is shown full whatever the experience says. This has to follow
    // UpdateSlider to override its value.
    if (isHighest) tweenExp->slider->setValue(1);
    labelExp->object()->setActive(isHighest);
}

void UIItemUpgradeResult::ShowLevel(const std::string& before, const std::string& after, bool hasWorked)
{
    goLevel->setActive(true);
    labelBrfore->setText(before);
    labelAfter->setText(after);
    // The color of the new value alone marks the outcome: "jade" for success, "rose" for failure.
    labelAfter->setColor(Theme::color(hasWorked ? "jade" : "rose"));
}

void UIItemUpgradeResult::ShowAbilities(const _ITEM_DATA& after, const _ITEM_DATA& before)
{
    abilities->object()->setActive(true);
    abilities->SetData(after);
    // The variation is relative to the values set just before, so the order of these two calls
    // matters.
    abilities->SetVariation(before, true);
}

void UIItemUpgradeResult::ShowProperty(const _ITEM_DATA& after, const _ITEM_DATA& before, const _TABLE_ITEM& row)
{
    // A failed attempt leaves the level as it was, and what may have changed is the saved rate. So
    // success shows the two property names, and failure the rate before and after, where 1250 in
    // the record becomes 12.5%.
    const bool hasWorked = after.nPropertyLevel > before.nPropertyLevel;
    const auto& group = hasWorked ? goPropertySuccess : goPropertyFail;
    group->setActive(true);
    for (const auto& [line, item] : {std::pair(0, &before), std::pair(1, &after)})
        setLine(group, static_cast<size_t>(line),
                hasWorked ? UIItemUpgradeProperty::GetPropertyName(row, item->nPropertyLevel)
                          : StringMng::Format("{0}%", static_cast<float>(item->nPropertyRate) / 100));
    // Just the failure group has a third line, which explains the change of the rate.
    if (!hasWorked) setLine(group, 2, TableHelper::GetString(hasGrownText));
    InterMessage::Set(TableHelper::GetString(hasWorked ? enchanted : failed));
}

void UIItemUpgradeResult::ShowOptions(const Ref<Table>& table, const _ITEM_DATA& item) const
{
    GetRandomAbility(item, [&](int32_t ability, float base, float added) {
        // One row shows the sum of both parts: a base of 12 with 3 added appears as 15. Sums of 0
        // and battle power get no row.
        if (ability != +eABILITY::BATTLE_POWER && base + added != 0)
            baseOptionAbility.copy(table->object())->SetAbility(ability, base + added);
    });
    // Needed after the rows are added, so that the table lays them out.
    table->repositionLater();
}

void UIItemUpgradeResult::Tell(const std::string& text, bool hasWorked)
{
    InterMessage::Set(text);
    // Inst() is used here because the effect has to be shown, while Closing uses Get() and skips
    // the cleanup if there is no effects object.
    UIFx::Inst()->SetFx(hasWorked ? "FX_UI_InterItemUp_success" : "FX_UI_InterItemUp_fail", object(), 0, true);
    AudioManager::instance()->PlayOneShot("UI", hasWorked ? "s_direct_item_success_01" : "s_direct_item_fail_01");
}
