/*
 * Fills a small item card and keeps it inside the screen. SetData clears the card, fills it and
 * marks the layout as dirty; once the layout is done, StayOnScreen moves the content.
 * UpdateAbilityCompare adds differences to a card that is already filled, so it must follow
 * SetData and has no effect while tbl is null.
 */
#include "features/items/ItemInfoEquipPopup.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/UIRoot.h"
#include "features/items/ItemTexts.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/ItemInfoEquipPopup.json", ItemInfoEquipPopup)
}

void ItemInfoEquipPopup::created()
{
    if (uiReposition) uiReposition->onRepositionDone = {this, &ItemInfoEquipPopup::StayOnScreen};
}

void ItemInfoEquipPopup::SetData(const Held<_ITEM_DATA>& item)
{
    tbl = item ? TableManager::instance()->mTableItem.Find(item->nItemID) : nullptr;
    // With no item or an unknown ID, the method stops before Clear, so the card keeps its earlier
    // content while tbl is already null.
    if (!tbl) return;
    itemData = item;
    object()->setActive(true);
    // The code below only shows what the item needs, so the previous item's slots and level must
    // be hidden first.
    Clear();
    iconSlot->SetItemIcon(itemData);
    labelName->setText(std::string(GameData::gradeColor[tbl->dwGrade]) + tbl->ItemName());
    labelType->setText(TableHelper::GetInventoryTabName(tbl));
    const std::string className = ItemTexts::Class(eCLASS(tbl->dwReqClass));
    labelClass->setText(className);
    UICommon::Show(labelClass, !className.empty());
    abilities->SetData(*itemData);

    const size_t sockets = std::min<size_t>(tbl->dwSlot, stoneSlots.size());
    goStone->setActive(sockets != 0);
    for (size_t i = 0; i < sockets; ++i) {
        UICommon::Show(stoneSlots[i], true);
        stoneSlots[i]->SetItemIcon(part(itemData, itemData->StoneData[i]));
    }
    using enum eITEMTYPE;
    if (tbl->dwItemType != ITEMTYPE_COSTUME && tbl->dwItemType != ITEMTYPE_COSTUME_STONE) goLevel->SetData(*itemData);
    if (uiReposition) uiReposition->bDirty = true;
}

void ItemInfoEquipPopup::SetData(int32_t nItemID)
{
    // The serial -1 marks an item that doesn't come from the player's belongings.
    SetData(std::make_shared<_ITEM_DATA>(_ITEM_DATA{.nSerial = -1, .nItemID = nItemID, .nCount = 1, .nLevel = 1}));
}

void ItemInfoEquipPopup::UpdateAbilityCompare(const Held<_ITEM_DATA>& itemCompare)
{
    if (!itemCompare || !tbl) return;
    abilities->ClearVariation();
    const auto other = PlayerAbilityTool::GetItemDataAbility(*itemCompare);
    if (!other) return;
    abilities->SetVariationTo(other->abilityInfo);
    const _ABILITY_INFO difference =
        PlayerAbilityTool::playerAbilityInfo.AbilityCompare(*itemCompare, tbl->dwEquipItemType);
    // This must follow SetVariationTo, because it replaces the battle power value with the
    // difference from the worn item.
    abilities->SetDifference(eABILITY::BATTLE_POWER, static_cast<float>(difference.power()));
}

void ItemInfoEquipPopup::Clear()
{
    iconSlot->Clear();
    for (const Opt<Label>& label : {Opt<Label>(labelName), labelType, labelClass}) label->setText("");
    UICommon::Show(goLevel, false);
    goStone->setActive(false);
    for (const auto& slot : stoneSlots) {
        slot->Clear();
        UICommon::Show(slot, false);
    }
    abilities->Clear();
}

void ItemInfoEquipPopup::StayOnScreen(const Rect& bounds)
{
    const auto root = UIRoot::find();
    if (!root) return;
    constexpr float margin = 24;
    const Vec2 half{static_cast<float>(root->activeWidth()) / 2 - margin,
                    static_cast<float>(root->activeHeight()) / 2 - margin};
    const Vec2 place(object()->worldPosition());
    // The card is centred on its position. On a screen 1280 wide, half.x is 616; a card 400 wide
    // at x = 500 would start at 300, but is pulled back to 216 so that it ends at 616. If it is
    // too wide, the left limit wins.
    const float left = std::max(std::min(place.x - bounds.width() / 2, half.x - bounds.width()), -half.x);
    // Here y grows upwards and the card stands on its position. If it is too tall, the lower limit
    // wins and its bottom edge stays visible.
    const float top = std::max(std::min(place.y + bounds.height(), half.y), bounds.height() - half.y);
    // Subtracting the card's position turns the screen position into an offset from the card.
    uiReposition->object()->setPosition({left - place.x, top - place.y});
}
