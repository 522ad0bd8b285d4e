/*
 * Fills the body of an item panel from the item's table row, and adds what only a concrete item
 * has, such as lock state and expiry. The row must be set through SetItemInfo or SetTable before
 * SetData runs. SetData resets the widgets with Clear, writes the texts of the row, then lets
 * ShowSkill and ShowItem switch on the groups that apply. For an item that expires, a repeating
 * call keeps the remaining time current until Clear or disabled cancels it.
 */
#include "features/items/ItemInfoUse.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "features/items/ItemTexts.h"
#include "features/items/UIInventory.h"
#include "features/items/UIItemInfoNew.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(ItemInfoUse)

void showText(const Opt<Label>& label, const std::string& text)
{
    label->setText(text);
    UICommon::Show(label, !text.empty());
}
} // namespace

void ItemInfoUse::SetItemInfo(const Ref<UIItemInfoNew>& panel)
{
    // The row is taken over once, while itemData is read from the panel at each use. After the
    // panel changes to another item, this must run again, or the two would belong to different
    // items.
    itemInfo = panel;
    tbl = panel->tbl;
}

void ItemInfoUse::SetData()
{
    if (!tbl) return;
    object()->setActive(true);
    // ShowSkill and ShowItem only switch groups on, so without this reset a group of the previous
    // item would stay visible.
    Clear();
    labelType->setText(TableHelper::GetInventoryTabName(tbl));
    showText(labelClass, ItemTexts::Class(eCLASS(tbl->dwReqClass)));
    labelDescription->setText(ItemTexts::Description(*tbl));
    // Runs after labelClass is set, because a skill book replaces the class of the item row with
    // that of the book row.
    ShowSkill();
    if (tbl->dwItemType == eITEMTYPE::ITEMTYPE_QUESTSCROLL) ShowNeedLevel(static_cast<int32_t>(tbl->dwReqgrade));
    if (itemInfo && itemInfo->itemData) ShowItem();
    if (uiReposition) uiReposition->bDirty = true;
}

void ItemInfoUse::ShowSkill()
{
    const _TABLE_SKILL_BOOK* book = ItemTexts::SkillBook(*tbl);
    if (!book) return;
    showText(labelClass, ItemTexts::Class(book->dwCategory_Class));
    ShowNeedLevel(book->dwReqLevel);
    if (+book->dwReqGrade == 0) return;
    labelNeedGrade->setText(ItemTexts::NeedGrade(+book->dwReqGrade));
    goNeedGrade->setActive(true);
}

void ItemInfoUse::ShowNeedLevel(int32_t level)
{
    labelNeedLevel->setText(ItemTexts::NeedLevel(level));
    goNeedLevel->setActive(true);
}

void ItemInfoUse::ShowItem()
{
    const _ITEM_DATA& item = *itemInfo->itemData;
    if (tbl->dwItemType == eITEMTYPE::ITEMTYPE_GIBO_STONE) {
        // With nExp 40 and dwItemexp 100 this appends "[ff8080]40[-]/100" after a blank line. From
        // 100 on, the colour is ffffff.
        const bool isFull = item.nExp >= static_cast<int32_t>(tbl->dwItemexp);
        labelDescription->setText(labelDescription->text() + StringMng::Format("\n\n[{2}]{0:N0}[-]/{1:N0}", item.nExp,
                                                                               tbl->dwItemexp,
                                                                               isFull ? "ffffff" : "ff8080"));
    }
    if (tbl->dwItemType == eITEMTYPE::ITEMTYPE_QUESTSCROLL) {
        constexpr int32_t mostOfADay = 10;
        constexpr size_t scrolls = 3;
        const auto& user = GameData::Inst()->_UserData;
        // The count belongs to the logged-in player, so for another player's creature, or without
        // one, the label shows 0.
        const bool isOwn = user && itemInfo->creaturePC && itemInfo->creaturePC->dwPlayerID == user->dwPlayerID;
        labelDayCount->setText(StringMng::Format("{0}/{1}", isOwn ? user->nQuestCount[scrolls] : 0, mostOfADay));
        goDayCount->setActive(true);
    }
    UpdateButtonLock();
    if (item.dtExpireTime.nDate != 0) {
        // Called once directly, so that the label has its text before the first repeat.
        Invoke_ExpireTime();
        CallEvery(0.5f, 0.5f, {this, &ItemInfoUse::Invoke_ExpireTime});
    }
}

void ItemInfoUse::Clear()
{
    // Invoke_ExpireTime uses itemInfo and its itemData unchecked, so the repeating call must not
    // outlive the item it was started for.
    CancelCalls(this);
    for (const auto& label : {labelDescription, labelNeedLevel, labelNeedGrade, labelDayCount}) label->setText("");
    showText(labelTime, "");
    for (const auto& group : {goNeedLevel, goNeedGrade, goDayCount}) group->setActive(false);
}

void ItemInfoUse::disabled() { CancelCalls(this); }

void ItemInfoUse::Invoke_ExpireTime() { showText(labelTime, ItemTexts::TimeLeft(itemInfo->itemData->dtExpireTime)); }

// ---- Lock

void ItemInfoUse::UpdateButtonLock()
{
    // Only the value 1 counts as locked. Exactly one button is offered: the one that changes the
    // current state.
    const bool isLocked = itemInfo->itemData->nLock == 1;
    UICommon::Show(buttonLockOn, !isLocked);
    UICommon::Show(buttonLockOff, isLocked);
}

void ItemInfoUse::OnItemLockOn() { LockChange(true); }
void ItemInfoUse::OnItemLockOff() { LockChange(false); }

void ItemInfoUse::LockChange(bool lock)
{
    // Without an item panel there is no serial to send. The callback reads nLock again instead of
    // assuming that the requested state was reached.
    if (!itemInfo || !itemInfo->itemData) return;
    UIInventory::Send_ReqItemLockChange(itemInfo->itemData->nSerial, lock, {this, &ItemInfoUse::UpdateButtonLock});
}
