/*
 * Shows an item's details from its table row alone. SetData clears the panel, then fills either
 * the equipment section or the section for other items. The Set and Show methods mostly just
 * switch parts on, so they rely on Clear having hidden everything first. Marking the layout as
 * dirty at the end lets it adapt to the parts that are visible.
 */
#include "features/items/ItemInfoTable.h"

#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"
#include "features/items/ItemTexts.h"
#include "net/protocol/records/Items.h"
#include "player/GameData.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/ItemInfoTable.json", ItemInfoTable)
}

void ItemInfoTable::SetData(int32_t itemId)
{
    // An unknown ID leaves the panel as it was, still showing the previous item, whereas a null
    // row clears and hides it.
    if (const _TABLE_ITEM* row = TableManager::instance()->mTableItem.Find(itemId)) SetData(row);
}

void ItemInfoTable::SetData(const _TABLE_ITEM* row)
{
    Clear();
    object()->setActive(row);
    if (!row) return;
    const bool isEquip = ItemTexts::IsEquipment(row->dwItemType);
    goEquip->setActive(isEquip);
    goUse->setActive(!isEquip);
    isEquip ? SetEquip(*row) : SetUse(*row);
    if (uiReposition) uiReposition->bDirty = true;
}

void ItemInfoTable::Clear()
{
    for (const auto& section : {goEquip, goUse, goProperty, goStone, goAddEffect, goSet, goNeedLevel, goNeedGrade})
        section->setActive(false);
    for (const auto& slot : stoneSlots) slot->setActive(false);
    for (const auto& label : {labelPropertyName, labelPropertyDescription, labelSetName, labelDescription,
                              labelNeedFaction, labelNeedLevel, labelNeedGrade})
        label->setText("");
    abilities->Clear();
    if (panel) panel->resetPosition();
}

void ItemInfoTable::SetEquip(const _TABLE_ITEM& row)
{
    constexpr uint32_t men = 1, women = 2;
    // The value 1 shows only the male mark and 2 only the female one; any other value shows both.
    goNeedGenderMale->setActive(row.dwgender != women);
    goNeedGenderFemale->setActive(row.dwgender != men);
    labelNeedFaction->setText(GameData::GetFactionName(eFACTION(row.dwReqjeongsa)));
    // The ability rows expect an item, so a temporary one at level 1 without upgrades stands for
    // the table row.
    abilities->SetData({.nItemID = static_cast<int32_t>(row.dwID), .nCount = 1, .nLevel = 1});

    if (row.dwitem_Property_Ab_Id != 0) {
        std::string skill, name;
        uint32_t group = 0;
        TableHelper::GetPropertyGroupInfo(static_cast<int32_t>(row.dwitem_Property_Ab_Id), skill, name, group);
        labelPropertyName->setText(skill);
        labelPropertyDescription->setText(name);
        goProperty->setActive(true);
    }
    goStone->setActive(row.dwSlot != 0);
    // An item with 2 sockets shows the first two markers. A count above the number of markers
    // shows them all.
    for (size_t i = 0; i < stoneSlots.size(); ++i) stoneSlots[i]->setActive(i < row.dwSlot);
    goAddEffect->setActive(row.dwItem_Random_Ability_index != 0);
    ShowSet(row);
}

void ItemInfoTable::ShowSet(const _TABLE_ITEM& row)
{
    if (row.dwitem_Set_item_Ab_Id == 0) return;
    goSet->setActive(true);
    const auto* set =
        TableManager::instance()->mTableSetItemGroup.Find(static_cast<int32_t>(row.dwitem_Set_item_Ab_Id));
    if (!set) return;
    labelSetName->setText(set->SetName());
    AbilityRows::ShowSetBonuses(*set, setItems);
    // The colour is set after the bonuses are filled in and is the same for each, whatever the
    // player wears.
    for (const auto& bonus : setItems) bonus->SetColor(Theme::color("ash"));
}

void ItemInfoTable::SetUse(const _TABLE_ITEM& row)
{
    labelDescription->setText(ItemTexts::Description(row));
    const _TABLE_SKILL_BOOK* book = ItemTexts::SkillBook(row);
    const bool isScroll = row.dwItemType == eITEMTYPE::ITEMTYPE_QUESTSCROLL;
    if (book || isScroll) {
        // Skill books carry their own required level. For a quest scroll without a book, the
        // item's dwReqgrade serves as the level. Other items show no level.
        labelNeedLevel->setText(ItemTexts::NeedLevel(book ? book->dwReqLevel : static_cast<int32_t>(row.dwReqgrade)));
        goNeedLevel->setActive(true);
    }
    // Grade 0 means that the book has no grade requirement, so its line stays hidden.
    if (!book || +book->dwReqGrade == 0) return;
    labelNeedGrade->setText(ItemTexts::NeedGrade(+book->dwReqGrade));
    goNeedGrade->setActive(true);
}
