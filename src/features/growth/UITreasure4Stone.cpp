/*
 * Runs the socket page, where selectStoneSlot is the state that everything else follows. A tap on
 * a socket goes through SetStoneAbility, which changes the index and lets ShowChoice update the
 * highlights and buttons. The same index is sent to the server as the socket number when a stone
 * is put in or taken out. Opening and closing the page both reset the selection.
 */
#include "features/growth/UITreasure4Stone.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/growth/InterTreasure.h"
#include "net/protocol/packets/Treasures.h"
#include "packets/PacketManager.h"
#include "tables/rows/ItemRows.h"
#include "ui/UICommon.h"

LAYOUT_COMPILED_HERE(UITreasure4Stone)

using enum eITEMTYPE;

void UITreasure4Stone::created()
{
    for (size_t i = 0; i < stoneSlots.size(); ++i) {
        // The slot carries its own index, which the click handler passes on and ShowChoice
        // compares with the selection.
        stoneSlots[i]->data = static_cast<int32_t>(i);
        stoneSlots[i]->onClickItem = {this, [this](const Ref<IconSlot>& slot) { SetStoneAbility(slot->data); }};
    }
}

Ref<UITreasureUpgrade> UITreasure4Stone::upgrade() const
{
    const auto window = baseNGUI.as<InterTreasure>();
    return window ? window->uiTreasureUpgrade : nullptr;
}

void UITreasure4Stone::Clear()
{
    selectStoneSlot = -1;
    ShowChoice();
}

void UITreasure4Stone::UpdateData()
{
    constexpr int32_t stones = 3;
    Clear();
    UITreasure::ShowSockets(stoneSlots, upgrade()->giboData());
    // SetStoneAbility behaves differently while this panel is active, so a refreshed page starts
    // with it closed.
    upgrade()->uiISocketStone->OnClose();
    upgrade()->uiInventory->UpdateCondition(
        [](const Ref<IconSlot>& slot) {
            // True marks a slot that does not fit: one that is empty or holds anything but an
            // attribute stone.
            return !slot->tblItem || slot->tblItem->dwItemType != ITEMTYPE_ATTRIBUTE_STONE;
        },
        {}, {}, stones);
}

void UITreasure4Stone::Closing()
{
    Clear();
    const auto host = upgrade();
    if (!host || !host->uiInventory || !host->uiISocketStone) return; // the window is being unloaded
    host->uiInventory->UpdateCondition({});
    host->uiISocketStone->OnClose();
}

// ---- Selection

Ref<IconSlot> UITreasure4Stone::GetSelectStoneSlot() const
{
    return selectStoneSlot == -1 ? nullptr : stoneSlots.at(static_cast<size_t>(selectStoneSlot));
}

/// Selects a socket. A second tap deselects the socket, unless a stone of the inventory is shown.
void UITreasure4Stone::SetStoneAbility(int32_t index)
{
    const auto& stone = upgrade()->uiISocketStone;
    const bool showsStone = stone->object()->isActive();
    // With socket 2 selected, a tap on 2 gives -1, but keeps 2 while the stone panel is active. A
    // tap on socket 3 gives 3 in both cases.
    selectStoneSlot = selectStoneSlot == index && !showsStone ? -1 : index;
    ShowChoice();
    if (const auto slot = GetSelectStoneSlot(); slot && slot->tblItem && !showsStone) slot->ShowToolTip();
    if (showsStone) stone->UpdateButton();
}

void UITreasure4Stone::ShowChoice()
{
    // The slots hold 0 to 3, so a selection of -1 matches none and clears every highlight.
    for (const auto& slot : stoneSlots) slot->SetSelectSwitch(slot->data == selectStoneSlot);
    const auto chosen = GetSelectStoneSlot();
    const _TABLE_ITEM* const stone = chosen ? chosen->tblItem : nullptr;
    UICommon::Show(buttonStoneRemove, stone);
    // Removal is offered for whatever item the socket holds, raising the level only for an
    // attribute stone.
    UICommon::Show(buttonStoneLevelUp, stone && stone->dwItemType == ITEMTYPE_ATTRIBUTE_STONE);
}

// ---- Upgrades

void UITreasure4Stone::OnButtonSocketStoneUpgrade()
{
    if (selectStoneSlot == -1) return;
    Analytics::LogEvent("smithy_stonelevelup_iteminfo");
    // Copied before the menu changes, because switching pages closes this one and resets its
    // selection. The other page reads its own copy in ShowTarget.
    upgrade()->uiTreasure4StoneUpgradeLevelUp->selectStoneSlot = selectStoneSlot;
    upgrade()->OnMenuStoneLevelUp();
}

void UITreasure4Stone::OnButtonSocketStoneRemove()
{
    if (selectStoneSlot == -1) return;
    Analytics::LogEvent("item_info_stoneremove");
    Send_ReqGiboStoneSlotOut();
}

void UITreasure4Stone::Send_ReqGiboStoneSlotIn(int32_t nStoneSerial)
{
    const auto treasure = upgrade()->giboData();
    if (!treasure || selectStoneSlot == -1) return;
    // With `false`, the reply refreshes the page without opening the result panel.
    packets().Send_ReqGiboStoneSlotIn(upgrade()->OnChanged(&_PACKET_RESPONSE_GIBO_STONE_SLOT_IN::StoneData, false),
                                      treasure->nID, nStoneSerial, selectStoneSlot);
}

void UITreasure4Stone::Send_ReqGiboStoneSlotOut()
{
    const auto treasure = upgrade()->giboData();
    if (!treasure || selectStoneSlot == -1) return;
    packets().Send_ReqGiboStoneSlotOut(upgrade()->OnChanged(&_PACKET_RESPONSE_GIBO_STONE_SLOT_OUT::StoneData, false),
                                       treasure->nID, selectStoneSlot);
}
