/*
 * Shows the player's items as icons in a scrolling table, filtered by tab, with item counts and
 * empty places. Choosing a tab leads to SetData(), which rebuilds the icons and asks the table for
 * a new layout; once that is done, OnReposition() draws the empty places and adjusts the
 * scrolling. Between such calls, updated() compares a hash of the player's data with the one last
 * drawn and redraws on a difference. A tap on an icon either opens the item panel or, in selection
 * mode, goes to the owner's callback.
 */
#include "features/items/ItemGrid.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"
#include "engine/Time.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UIScrollView.h"
#include "features/items/UIInventorySort.h"
#include "features/items/UIItemInfoNew.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/Items.h"
#include "player/PlayerAbilityTool.h"
#include "tables/TableHelper.h"
#include "ui/InterMessage.h"
#include "ui/NGUIBehaviour.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

LAYOUT_COMPILED_HERE(ItemGrid)

void ItemGrid::buildParts(LayoutBuilder& builder)
{
    UIInternalBase::buildParts(builder);
    goButton = GameObject::create("goButton", object());
}

/// Prepares the widgets. If the grid has a tab for all items and no other tab is selected yet, selects it.
void ItemGrid::created()
{
    // Can be null if the table is not inside a scroll view, so the functions for layout and
    // scrolling check it.
    scrollView = uiTable->object()->getAbove<UIScrollView>();
    uiTable->onReposition.add(this, &ItemGrid::OnReposition);
    if (toggleAll && std::ranges::none_of(toggleTab, [](const auto& tab) { return tab && tab->value(); })) {
        // Selected without an event, so nothing is drawn yet. The filter therefore has to be set
        // by hand to match the toggle.
        toggleAll->setWithoutNotice(true);
        nFilterType = -1;
    }
    Gather(goButton, {"OnSort"});
    // A sibling of the table and not a child, so that the table does not lay out the empty places
    // as icons.
    freePlaces = GameObject::create("freePlaces", uiTable->object()->parent());
    freePlaces->isWrapper = true;
    if (uiItemInfo) uiItemInfo->object()->setActive(false);
    if (!uiInventorySort) return;
    uiInventorySort->object()->setActive(false);
    uiInventorySort->uiTable = uiTable;
    // Sorting changes only the order, so a new layout is enough and the icons are kept.
    uiInventorySort->onExecute = {uiTable, &Container::repositionLater};
}

void ItemGrid::Gather(const Ref<GameObject>& group, std::initializer_list<const char*> buttons) const
{
    for (const char* each : buttons)
        if (const auto button = object()->find(each)) button->setParent(group, false);
}

// ---- Content

void ItemGrid::SetData(int32_t nNewFilterType)
{
    // Redraws the same tab at most once per frame. A second call in that frame only sets the flag,
    // while a switch to another tab is drawn at once. A call that does redraw clears the flag.
    isOutdated = nNewFilterType == nFilterType && frameLast == Time::frame();
    if (isOutdated) return; // updated() redraws in the next frame
    const auto game = GameData::Get();
    if (!game || !game->_UserData) return;
    nFilterType = nNewFilterType;
    frameLast = Time::frame();
    UIInventorySort::Setting(uiTable, game->_UserData);
    // Stored together with the redraw, as updated() compares against it. While checks are
    // suspended it keeps the old value, so a change made in that time is still noticed afterwards.
    drawn = Fingerprint(*game->_UserData);
    ShowItems(*game->_UserData);
    uiTable->repositionLater();
    activeCount = nFilterType == -1 ? slotCount : tabCount.at(nFilterType);
    UICommon::Show(labelNoHave, activeCount == 0);
    for (size_t i = 0; i < tabCount.size(); ++i) labelTabCount[i]->setText(std::to_string(tabCount[i]));
    UpdateSlotCount();
    // The icons may be new, so the blocked and selected marks set up by UpdateCondition() are
    // applied again.
    onUpdateItemState();
}

/// Redraws the grid if a redraw is pending or the displayed data has changed. Does not check for changes while
/// NGUIManager::IsActiveForceObject() is true, for example during an upgrade animation: a redraw would reveal the result too
/// early.
void ItemGrid::updated()
{
    const auto hasChanged = [this] {
        const auto& user = GameData::Inst()->_UserData;
        return user && !NGUIManager::instance()->IsActiveForceObject() && Fingerprint(*user) != drawn;
    };
    if (isOutdated || hasChanged()) UpdateData();
}

/// Returns a hash of the displayed data. Records change in place, so comparing pointers is not enough.
size_t ItemGrid::Fingerprint(const _USER_DATA& user) const
{
    size_t all = 0;
    const auto add = [&all]<class T>(const T& record) {
        // Hashing raw bytes needs a type without padding. Padding bytes could differ between equal
        // records and cause needless redraws.
        static_assert(std::has_unique_object_representations_v<T>);
        const std::string_view bytes(reinterpret_cast<const char*>(&record), sizeof record);
        // The factor makes the result depend on the order, so two records that swap places also
        // count as a change.
        all = all * 31 + std::hash<std::string_view>()(bytes);
    };
    // Putting an item on or off changes the decks but not necessarily the item's record, so the
    // decks are hashed as well.
    for (const _DECK_DATA& deck : user.DeckData) {
        add(deck.nEquipItem);
        add(deck.nEquipCostume);
        add(deck.nEquipCouple);
    }
    add(user.nDeckPreset);
    add(GetPlaces(user).count);
    GetItems(user, [&](const Held<_ITEM_DATA>& item) {
        if (IsValid(*item)) add(*item);
    });
    return all;
}

void ItemGrid::ShowItems(const _USER_DATA& user)
{
    // Icons are reused by serial. If 1, 2 and 3 were shown and now 2, 3 and 4 are, then 2 and 3
    // are taken out of `before`, 4 is created, and 1 is left over to be destroyed at the end.
    auto before = std::exchange(dicIconSlots, {});
    tabCount = {};
    slotCount = 0;
    const bool marksNews = baseNGUI->ngType == NGType::Inventory || // other windows have their own badges
                           baseNGUI->ngType == NGType::GuildStorage;
    if (marksNews) baseNGUI->ClearBadgeTabCurData();
    GetItems(user, [&](const Held<_ITEM_DATA>& item) {
        const auto ability = IsValid(*item) ? PlayerAbilityTool::GetItemDataAbility(*item) : nullptr;
        if (!ability) return;
        ++slotCount;
        const int32_t tab = TabOf(ability->tab);
        // Such an item takes up a place and is counted in the total, but belongs to no tab and
        // gets no icon.
        if (tab == -1) return;
        ++tabCount.at(static_cast<size_t>(tab));
        Ref<Sprite> newMark;
        if (nFilterType == -1 || nFilterType == tab) {
            const auto known = before.extract(item->nSerial);
            const Ref<IconSlot> slot = known ? known.mapped() : MakeSlot();
            slot->power = ability->equipPower();
            slot->SetItemIcon(item);
            dicIconSlots[item->nSerial] = slot;
            if (marksNews && baseNGUI->GetBadgeTabItem(tab)) newMark = slot->spriteNew;
        }
        // Items of the tabs that are not shown are registered too, with a null mark, so their tabs
        // can still have a badge.
        if (marksNews) baseNGUI->AddBadgeTabCurData(tab, static_cast<uint32_t>(item->nSerial), newMark);
    });
    for (const auto& [serial, slot] : before) UICommon::HideDestroy(slot->object());
}

Ref<IconSlot> ItemGrid::MakeSlot()
{
    const auto slot = baseIconSlot.copy(uiTable->object());
    // Takes a pointer to the member and not the callback itself, so the callback is read at the
    // moment of the press. An owner can therefore set or replace it after the icons were created.
    const auto whenSelecting = [this](const ItemCallback ItemGrid::*callback) {
        return Callback<void(const Ref<IconSlot>&)>(this, [this, callback](const Ref<IconSlot>& pressed) {
            if (slotClickType == Select) (this->*callback)(pressed->itemData);
        });
    };
    slot->onClickItem = {this, &ItemGrid::OnClickItem};
    slot->onPressItem = whenSelecting(&ItemGrid::onPressItem);
    slot->onPressItemRepeat = whenSelecting(&ItemGrid::onPressItemRepeat);
    return slot;
}

void ItemGrid::UpdateSlotCount()
{
    const auto& user = GameData::Inst()->_UserData;
    if (!user) return;
    const Places places = GetPlaces(*user);
    constexpr int32_t most = 250;
    // `slotCount` is from the last redraw, so after buying places this can run alone, without
    // rebuilding the icons.
    freeCount = places.count - slotCount;
    labelSlotCount->setText(StringMng::Format("[a0a0a0]{0}/{1}{2}", slotCount,
                                              places.count > places.free ? "[a0ffa0]" : "[a0a0a0]", places.count));
    // The button is hidden when the number of places is 0 or has reached the limit.
    UICommon::Show(goAddSlot, places.count != 0 && places.count < most);
}

/// Draws only the empty slots that complete the last row or are visible without scrolling.
void ItemGrid::ShowFreePlaces() const
{
    UICommon::DestroyAllChild(freePlaces);
    // Without a line length there is no grid to complete, and the division below would be by zero.
    if (!scrollView || uiTable->perLine < 1) return;
    const auto taken = static_cast<int32_t>(dicIconSlots.size());
    const auto lines = static_cast<int32_t>(scrollView->panel()->viewSize().y / uiTable->cellHeight);
    // With 5 per line, 12 icons and room for 4 lines: the icons need 3 lines, the view has 4, so
    // 20 cells are filled. With 30 free places the loop draws cells 12 to 19, with 3 free places
    // only 12 to 14.
    const int32_t shown = std::max((taken + uiTable->perLine - 1) / uiTable->perLine, lines) * uiTable->perLine;
    freePlaces->setPosition(uiTable->object()->position());
    for (int32_t i = taken; i < std::min(shown, taken + freeCount); ++i) {
        const auto place = GameObject::create("place", freePlaces)->add<Sprite>();
        Theme::dress(*place, "slot");
        // Drawn below the icons.
        place->setDepth(-1);
        place->object()->setPosition(Vec3(uiTable->placeOf(static_cast<size_t>(i))));
    }
}

void ItemGrid::OnReposition()
{
    ShowFreePlaces();
    // 0 keeps the scroll position, and any other value returns to the start. If the value is the
    // serial of an icon, the grid then scrolls to that icon; -1, which the tabs use, matches none.
    // The exchange makes the request apply to one layout only.
    const int32_t wanted = std::exchange(resetPosition, 0);
    if (!scrollView) return;
    if (wanted == 0) return scrollView->updatePosition();
    scrollView->resetPosition();
    if (!GetSlot(wanted)) return;
    // The icon is looked up again in the next frame, because a redraw in between may have removed
    // it.
    NGUIManager::StartCoroutine_NextFrame({{this, [this, wanted] {
                                                if (const auto slot = GetSlot(wanted))
                                                    UICommon::SetDragContent(scrollView, slot->object(), true);
                                            }}});
}

// ---- Slots

Ref<IconSlot> ItemGrid::GetSlot(int32_t nSerial) const
{
    const auto found = dicIconSlots.find(nSerial);
    return found != dicIconSlots.end() ? found->second : nullptr;
}

// Copies the slots, because the actions may redraw the grid.
void ItemGrid::GetSlots(const SlotAction& action) const
{
    const auto slots = dicIconSlots;
    for (const auto& [serial, slot] : slots) action(slot);
}

void ItemGrid::GetSlotsReverse(const SlotAction& action) const
{
    const auto slots = dicIconSlots;
    for (auto slot = slots.rbegin(); slot != slots.rend(); ++slot) action(slot->second);
}

void ItemGrid::RefleshItem(int32_t nSerial)
{
    if (const auto slot = GetSlot(nSerial)) slot->Reflesh();
}

void ItemGrid::SetSelectIcon(int32_t nSerial)
{
    // Leaves at most one icon selected. A serial without an icon in this tab clears the selection.
    for (const auto& [serial, slot] : dicIconSlots) slot->SetSelect(serial == nSerial);
}

// Keeps the conditions in `onUpdateItemState`, which SetData() runs after each redraw, so the
// marks survive changes of tab and data. A null `blockCondition` ends this and clears the marks.
// With `tab` -1 nothing is applied right away, only at the next run of `onUpdateItemState`.
void ItemGrid::UpdateCondition(Condition blockCondition, Condition selectCondition, Count countCondition, int32_t tab)
{
    if (!blockCondition) {
        onUpdateItemState = nullptr;
        GetSlots([](const Ref<IconSlot>& slot) {
            slot->SetSelect(false);
            slot->SetBlock(false, true);
        });
        return;
    }
    onUpdateItemState = {this, [=, this] {
                             GetSlots([&](const Ref<IconSlot>& slot) {
                                 // A locked item is blocked without asking the condition.
                                 slot->SetBlock(slot->itemData->nLock == 1 || blockCondition(slot), true);
                                 slot->SetSelect(selectCondition && selectCondition(slot));
                                 if (countCondition) slot->UpdateCount(countCondition(slot));
                             });
                         }};
    // Passed as the action too, because a tab that is already selected sends no event and so would
    // not be redrawn.
    if (tab != -1) SetTab(tab, onUpdateItemState);
}

// ---- Item panel

/// Places the item panel over `infoOver`, or over this grid if `infoOver` is null, aligned to the left.
void ItemGrid::PlaceItemInfo() const
{
    constexpr float width = 380;
    const auto list = (infoOver ? infoOver->scrollView : scrollView)->panel();
    // The left edge of the list is converted through world coordinates, since the list may belong
    // to the other grid.
    const Vec3 left = object()->fromWorld(list->object()->toWorld({list->clipRect().x0, 0, 0}));
    const auto info = uiItemInfo->object();
    // The panel is positioned by its centre, hence half the width: a left edge at -600 gives x =
    // -410.
    info->setPosition({left.x + width / 2, info->position().y});
}

void ItemGrid::OnClickItem(const Ref<IconSlot>& iconSlot)
{
    if (slotClickType == Select) return onClickItem(iconSlot->itemData);
    if (!uiItemInfo) return;
    PlaceItemInfo();
    // The panel gets UpdateData() as its callback, so it can have this grid redrawn.
    uiItemInfo->SetData(PlayerAbilityTool::playerAbilityInfo.creaturePC(), iconSlot->itemData,
                        {this, &ItemGrid::UpdateData});
}

void ItemGrid::RefleshItemInfo()
{
    if (!uiItemInfo || !uiItemInfo->object()->isActive()) return;
    // Repeats the tap on the panel's own icon, which fills the panel with the current data.
    if (uiItemInfo->itemData && IsValid(*uiItemInfo->itemData))
        OnClickItem(uiItemInfo->iconSlot);
    else
        uiItemInfo->OnClose(); // the item is gone
}

// ---- Tabs

/// Whether the current event comes from the toggle that was switched on. The toggle that was switched off also sends an event.
static bool isSwitchedOn()
{
    const auto toggle = Toggle::current();
    return toggle && toggle->value();
}

void ItemGrid::OnFilterType(int32_t tab)
{
    if (isSwitchedOn()) FilterType(tab, true);
}

void ItemGrid::OnFilterTypeAll()
{
    if (!isSwitchedOn()) return;
    resetPosition = -1;
    SetData(-1);
}

// With `bToggle` the switch has already happened, so the tab is drawn, scrolled to the start and
// reported to the owner. Without it the request goes through SetTab(), which also closes the item
// panel.
void ItemGrid::FilterType(int32_t type, bool bToggle)
{
    if (!bToggle) return SetTab(type);
    resetPosition = -1;
    SetData(type);
    onUpdateFilterType(type);
}

// Runs the action at once if the grid is active, otherwise only when it becomes active. Callers
// cannot rely on the action having run when this returns.
void ItemGrid::WhenActive(Action action)
{
    if (object()->isActive())
        action();
    else
        NGUIManager::instance()->startTask(UICommon::WaitActive(object(), std::move(action)));
}

// With `notify`, the event of the toggle leads to OnFilterType() and from there to SetData().
// Without it only the toggle changes, and the icons and the filter stay as they are. A tab without
// a toggle is drawn directly. The -1 is handled first because it is no valid index. `action` runs
// last, so it finds the new icons if the tab was drawn.
void ItemGrid::ChooseTab(int32_t tab, const Action& action, bool notify)
{
    const Ref<Toggle> toggle = tab == -1 ? toggleAll : toggleTab.at(tab);
    if (!toggle)
        SetData(tab);
    else if (notify)
        toggle->setValue(true);
    else
        toggle->setWithoutNotice(true);
    action();
}

void ItemGrid::SetTab(int32_t tab, Action action, bool notify)
{
    WhenActive({this, [=, this] {
                    ChooseTab(tab, action, notify);
                    // The open panel may show an item that is not in the new tab, so it is closed.
                    if (!uiItemInfo || !uiItemInfo->object()->isActive()) return;
                    uiItemInfo->Clear();
                    uiItemInfo->OnClose();
                }});
}

void ItemGrid::SetTab(std::span<const int32_t> tabs, Action action)
{
    // Any of the given tabs will do. For tabs 2 and 3, a grid on 3 stays there and one on 0
    // switches to 2. `tabs` must not be empty, as its first entry is the fallback.
    if (std::ranges::find(tabs, nFilterType) != tabs.end()) return action();
    // Copies the first tab now, because the span may no longer be valid when the action runs.
    WhenActive({this, [=, this, tab = tabs[0]] { ChooseTab(tab, action, true); }});
}

void ItemGrid::SetTabNextFrame(int32_t tab)
{
    WhenActive({this, [=, this] {
                    NGUIManager::StartCoroutine_NextFrame({{this, [=, this] { ChooseTab(tab, {}, true); }}});
                }});
}

void ItemGrid::EnableTab(int32_t startTab, std::span<const bool> bEnabledTab)
{
    // Sets only the filter and the toggle, without an event; the icons are not redrawn here.
    if (startTab != -1) {
        nFilterType = startTab;
        toggleTab.at(startTab)->setWithoutNotice(true);
    }
    // `bEnabledTab` needs an entry for each toggle. A single false entry also disables the tab for
    // all items, which would otherwise show the items of the disabled tab.
    for (size_t i = 0; i < toggleTab.size(); ++i) toggleTab[i]->setEnabled(bEnabledTab[i]);
    toggleAll->setEnabled(std::ranges::find(bEnabledTab, false) == bEnabledTab.end());
}

// ---- Buttons

void ItemGrid::OnSort()
{
    Analytics::LogEvent("inven_sort");
    if (uiInventorySort) uiInventorySort->OnOpen();
}

void ItemGrid::OnAddSlot()
{
    Analytics::LogEvent("inven_addslot");
    constexpr uint32_t thanks = 615;
    BuySlots({this, [this] {
                  InterMessage::Set(TableHelper::GetString(thanks));
                  // Updates `freeCount` before the new layout, because OnReposition() uses it to
                  // decide how many empty places to draw.
                  UpdateSlotCount();
                  uiTable->repositionLater(); // shows the new slots
              }});
}
