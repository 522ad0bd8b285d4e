/*
 * Fills a message box with item or skill icons and tracks which of them the player has chosen. The
 * setters for items and level rewards go through Open(), which cancels the previous message and
 * resets the state, then put their entries in addItem, from which InvokeReposition() makes the
 * icons. Skills get their slots directly. Both ways end in Reposition(), which fits the window to
 * the icons and calls ShowChosen(). Clicks change listSelect, a list of entry indices, and
 * OnClickOK() or OnClose() hands the result to the callback.
 */
#include "features/items/InterIconMessage.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Timed.h"
#include "player/GameData.h"
#include "player/ItemSerialPower.h"
#include "player/PlayerAbilityTool.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "ui/InterWait.h"
#include "ui/UICommon.h"

#include <algorithm>

namespace
{
PART("UI/ScriptPrefab/Messagebox/InterIconMessage.json", InterIconMessage)
TEMPLATE("UI/ScriptPrefab/Messagebox/InterIconMessage.prefab", InterIconMessage)
TEMPLATE("UI/ScriptPrefab/Messagebox/InterIconMessageSelect.prefab", InterIconMessage)

constexpr int32_t onlyShown = -1; // serial of items that the player does not own

// Item ID 0 marks an empty entry, which gets no icon but keeps its index.
bool isThere(const _ITEM_DATA& item) { return item.nItemID != 0; }

// Returns null if the icon has no table row, so a non-null result also proves that icon.tblItem is
// set. InvokeReposition() relies on this when it dereferences the row.
Held<ItemSerialPower> wornInsteadOf(const IconSlot& icon)
{
    int32_t slot = -1;
    return icon.tblItem ? GameData::Inst()->GetEquipTypePower(icon.tblItem->dwEquipItemType, slot) : nullptr;
}
} // namespace

void InterIconMessage::created()
{
    // Read here, before Reposition() shrinks the view and the frame. The differences between the
    // two sizes later serve as the margins around the icons.
    largestView = scrollView->panel()->viewSize();
    largestFrame = Vec2(static_cast<float>(spriteFrame->width()), static_cast<float>(spriteFrame->height()));
    UICommon::Show(itemInfoEquipPopup, false);
}

// ---- Content

void InterIconMessage::SetItemMessage(const std::string& message, std::span<const int32_t> itemIDs, int32_t nSelect,
                                      Callback callback)
{
    std::vector<_ITEM_DATA> items; // with the empty entries, because the callback returns indices
    for (const int32_t id : itemIDs) items.push_back({.nSerial = onlyShown, .nItemID = id, .nCount = 1});
    SetItemMessage(message, items, nSelect, std::move(callback));
}

void InterIconMessage::SetItemMessage(const std::string& message, const std::vector<_ITEM_DATA>& itemDatas,
                                      int32_t nSelect, Callback callback)
{
    // Returns before Open(), so a message that is already shown stays as it is and its callback
    // stays pending.
    if (std::ranges::none_of(itemDatas, isThere)) return;
    Open(message, "", nSelect, std::move(callback));
    addItem = itemDatas;
    InvokeReposition();
}

void InterIconMessage::SetLevelGiftMessage(const std::string& title, const std::string& subTitle, bool receivable,
                                           int32_t itemID, int32_t itemCount, int32_t nSelect, Callback callback)
{
    SetLevelGiftMessage(title, subTitle, receivable, {{.nSerial = onlyShown, .nItemID = itemID, .nCount = itemCount}},
                        nSelect, std::move(callback));
}

void InterIconMessage::SetLevelGiftMessage(const std::string& title, const std::string& subTitle, bool receivable,
                                           const std::vector<_ITEM_DATA>& itemDatas, int32_t nSelect, Callback callback)
{
    if (std::ranges::none_of(itemDatas, isThere)) return;
    Open(title, subTitle, nSelect, std::move(callback));
    // Must come after Open(), which resets both flags to those of an ordinary message.
    levelGift = true;
    this->receivable = receivable;
    addItem = itemDatas;
    InvokeReposition();
}

void InterIconMessage::SetSkillMessage(const std::string& message, const std::vector<int32_t>& skillDatas,
                                       int32_t nSelect, Callback callback)
{
    // Unlike the item setters, this opens the window even for an empty list. The index given to
    // each slot is what the callback returns.
    Open(message, "", nSelect, std::move(callback));
    for (size_t i = 0; i < skillDatas.size(); ++i)
        baseSkillSlot.copy(uiTable->object())
            ->Init(static_cast<int32_t>(i), skillDatas[i], {this, &InterIconMessage::OnClickSkill});
    Reposition();
}

void InterIconMessage::Open(const std::string& message, const std::string& under, int32_t count, Callback newCallback)
{
    // The member is emptied before the old callback runs, so that callback cannot be run a second
    // time by a later close.
    std::exchange(callback, {})(false, {}); // cancels the previous message
    OnOpen();
    title->setText(message);
    subTitle->setText(under);
    callback = std::move(newCallback);
    nSelect = count;
    levelGift = false;
    receivable = true;
    listSelect.clear();
    UICommon::Show(itemInfoEquipPopup, false);
    UICommon::DestroyAllChild(uiTable->object());
}

void InterIconMessage::AddItemMessage(const std::vector<_ITEM_DATA>& itemDatas)
{
    constexpr float aMoment = 1;
    addItem.insert(addItem.end(), itemDatas.begin(), itemDatas.end());
    InterWait::Show(true, aMoment);
    const Action show(this, &InterIconMessage::InvokeReposition);
    // Each call restarts the wait, so that one redraw shows everything collected. With calls at 0
    // and 0.8 seconds, all icons appear at 1.8 seconds.
    CancelCall(show);
    CallAfter(aMoment, show);
}

void InterIconMessage::InvokeReposition()
{
    for (size_t i = 0; i < addItem.size(); ++i) {
        if (!isThere(addItem[i])) continue;
        const auto icon = baseIconSlot.copy(uiTable->object());
        // The index counts the skipped empty entries too. For the item IDs 5, 0, 7, the two icons
        // get 0 and 2.
        icon->data = static_cast<int32_t>(i);
        icon->SetItemIcon(std::make_shared<_ITEM_DATA>(addItem[i]));
        icon->onClickItem = {this, &InterIconMessage::OnClickItem};
        // Icons without a matching entry for equipped items get no power and no comparison mark.
        if (!wornInsteadOf(*icon)) continue;
        icon->power = PlayerAbilityTool::GetEquipPower(addItem[i], icon->tblItem->dwEquipItemType);
        icon->UpdateBetter(PlayerAbilityTool::playerAbilityInfo.charaterAbility.power());
    }
    // Emptied so that a later AddItemMessage() appends only its own items and the icons above are
    // not made twice.
    addItem.clear();
    Reposition();
    InterWait::Show(false);
}

/// Fits the window to its content. If there are more than three rows of icons, they scroll.
void InterIconMessage::Reposition()
{
    constexpr size_t mostLines = 3;
    constexpr float leastWidth = 500;
    const auto columns = static_cast<size_t>(uiTable->columns);
    // With 5 columns, 15 icons are still centered, and the 16th makes the list start at the top
    // left. If `columns` is 0, the icons are always centered.
    const bool isLong = columns > 0 && uiTable->items().size() > mostLines * columns;
    scrollView->contentPivot = isLong ? Pivot::TopLeft : Pivot::Center;
    uiTable->reposition();

    // Measured after the table has placed its icons, because the size of the view follows from
    // their bounds.
    const Rect contents = scrollView->bounds();
    const Vec2 view{largestView.x, std::min(contents.height(), largestView.y)};
    // The parent lies at the top edge of the view, so half the height below it is the center. It
    // must be computed before setView() changes the height. With y = 200 and a height of 400, the
    // center is 0; for a new height of 150, the parent moves to y = 75, and the center stays.
    const float middle = scrollView->object()->parent()->position().y - scrollView->panel()->viewSize().y / 2;
    scrollView->panel()->setView({view.x / 2, -view.y / 2}, view);
    scrollView->object()->parent()->setPosition({-view.x / 2, middle + view.y / 2});
    scrollView->resetPosition();
    // The margin is added to the width of the contents. With a frame of 800, a view of 700 and
    // contents of 300, the sum is 400, so the minimum of 500 applies.
    const float width = std::max(leastWidth, largestFrame.x - largestView.x + contents.width());
    spriteFrame->setSize(static_cast<int>(width), static_cast<int>(largestFrame.y - largestView.y + view.y));
    ShowChosen();
}

// ---- Selection

void InterIconMessage::OnClickItem(const Ref<IconSlot>& icon)
{
    if (nSelect <= 0) return;
    // A click on a chosen icon removes it; erase() returns 0 only if the icon was not chosen.
    const bool chooses = std::erase(listSelect, icon->data) == 0;
    if (chooses) {
        // If the choice is full, the oldest entry makes room. With nSelect = 2 and the choice 4,
        // 1, a click on 3 gives 1, 3.
        if (std::ssize(listSelect) >= nSelect) listSelect.erase(listSelect.begin());
        listSelect.push_back(icon->data);
    }
    ShowChosen();
    UICommon::Show(itemInfoEquipPopup, false);
    if (chooses) CompareWithWorn(*icon);
}

void InterIconMessage::OnClickSkill(const Ref<SkillSlot>& icon)
{
    // In contrast to items, a click on a further skill is ignored while the choice is full. The
    // player must first remove one. With nSelect = 0, nothing can be chosen.
    if (std::erase(listSelect, icon->index) == 0 && std::ssize(listSelect) < nSelect) listSelect.push_back(icon->index);
    ShowChosen();
}

void InterIconMessage::ShowChosen()
{
    const auto isChosen = [this](int32_t place) { return std::ranges::find(listSelect, place) != listSelect.end(); };
    for (const auto& child : uiTable->items()) {
        if (const auto item = child->get<IconSlot>()) item->SetSelect(isChosen(item->data));
        if (const auto skill = child->get<SkillSlot>()) skill->SetSelect(isChosen(skill->index));
    }
    labelQuantity->setText(StringMng::Format("{0}/{1}", listSelect.size(), nSelect));
    buttons[0]->label->setText(Localization::text(levelGift ? "Receive" : "Ok"));
    // Needs exactly nSelect entries, so a message that only shows its icons can be confirmed at
    // once.
    buttons[0]->setEnabled(receivable && std::ssize(listSelect) == nSelect);
}

void InterIconMessage::CompareWithWorn(const IconSlot& icon)
{
    const auto power = wornInsteadOf(icon);
    // The power entry only names the serial, so the item itself is looked up in the player's data.
    // Without one, the popup stays hidden, as OnClickItem() left it.
    const auto worn = power ? GetItemData(user(), power->serial) : nullptr;
    if (!worn) return;
    UICommon::Show(itemInfoEquipPopup, true);
    itemInfoEquipPopup->SetData(worn);
    itemInfoEquipPopup->UpdateAbilityCompare(icon.itemData);
    UICommon::TouchPosition(itemInfoEquipPopup->object(), {0, 50, 0});
}

// ---- Result

void InterIconMessage::OnClickOK()
{
    if (!receivable || std::ssize(listSelect) != nSelect) return;
    UICommon::Show(itemInfoEquipPopup, false);
    // The callback may open the next message in this window.
    const auto chosen = listSelect;
    // A level reward keeps its callback for the next OK. Otherwise the member is emptied here, so
    // that the OnClose() below does not also report a cancellation.
    const Callback answer = levelGift ? callback : std::exchange(callback, {});
    if (!levelGift) OnClose(false);
    answer(true, chosen);
}

void InterIconMessage::OnClose(bool bBack)
{
    // A repeated close does nothing, so the callback is not run for it.
    if (!IsOpened()) return;
    NGUIBehaviour::OnClose(bBack);
    // Items from AddItemMessage() may still be waiting. Their call is canceled and the wait
    // display removed here, because InvokeReposition() will no longer do it.
    if (const Action show(this, &InterIconMessage::InvokeReposition); IsCallPending(show)) {
        CancelCall(show);
        InterWait::Show(false);
    }
    addItem.clear();
    UICommon::DestroyAllChild(uiTable->object());
    // Comes last, when the window is already cleared, so that the callback can show a new message
    // in it. After an ordinary OK, the callback is already empty.
    std::exchange(callback, {})(false, {});
}
