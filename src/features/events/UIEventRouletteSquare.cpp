/*
 * Shows the prize board and runs the draws on it. Replies from the server are written to the
 * player's record, and updated compares that record with the snapshot in shown to decide whether
 * to redraw. A draw goes from OnClickRoulette through the reply to Turn, which animates the
 * highlight through Select. Redraws pause while the wheel rotates, and the end of the rotation
 * resets shown so that the result appears.
 */
#include "features/events/UIEventRouletteSquare.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/events/InterEvent.h"
#include "net/protocol/packets/Events.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"

#include <algorithm>

namespace
{
COMPONENT(UIEventRouletteSquare)

bool isFree(int32_t mark) { return mark == 0; }
} // namespace

int32_t UIEventRouletteSquare::ROULETTEINDEX()
{
    const int32_t own = user().nPoint[+ePOINT::ROULETTEPOINT2INDEX];
    // Used if the record holds no board yet. An event value of 3 gives 3 * 10 - 9 = 21, the first
    // of boards 21 to 30.
    const _TABLE_EVENT_CONTROL* const control = GameData::Inst()->tblEventControl;
    if (own != 0) return own;
    return control ? control->dwEvent_roulette2 * 10 - 9 : 1; // first of the event's ten boards
}

// ---- Content

void UIEventRouletteSquare::Opening()
{
    // Makes the next updated call load the board again, even if nothing in the record has changed.
    shown.reset();
    uiEventPanel->SetData(InterEvent::Board);
}

/// Redraws the board after changes in the player's record.
void UIEventRouletteSquare::updated()
{
    // The record already holds the result during a rotation, so a redraw would reveal the prize
    // early.
    if (rouletteRotation->rotating) return;
    const int32_t board = ROULETTEINDEX();
    if (!shown || shown->board != board) SetData();
    const auto purse = [](eITEMTYPE type) { return GetPointByItemType(user(), type); };
    // Read after SetData, which may have replaced the pointer.
    const auto* const row = tblEventRoulette2;
    // Without a table row, both balances count as 0. The snapshot still compares equal next time,
    // which avoids a redraw on each update.
    const Shown now{board, row ? purse(row->dwSpinItem) : 0, row ? purse(row->dwResetItem) : 0, user().nRoulette2};
    if (shown == now) return;
    shown = now;
    UpdateData();
    UpdateButton();
}

void UIEventRouletteSquare::SetData()
{
    auto& tables = *TableManager::instance();
    // The pointer becomes null for an unknown board, and UpdateButton then disables both buttons.
    const auto* const row = tblEventRoulette2 = tables.mTableEventRoulette2.Find(ROULETTEINDEX());
    if (!row) return;
    needSlotCount = 0;
    // The shortest of the three lists sets the limit, so no index runs past an end.
    const size_t prizes = std::min({uiRouletteItem.size(), row->dwItemID.size(), row->dwItemCount.size()});
    for (size_t i = 0; i < prizes; ++i) {
        uiRouletteItem.at(i)->SetItem(row->dwItemID[i], row->dwItemCount[i]);
        // A draw yields one prize, so the largest need counts and not the sum: prizes that take 1,
        // 3 and 2 slots require 3.
        needSlotCount = std::max(
            needSlotCount, uiEventRoulette::SlotsFor(tables.mTableItem.Find(row->dwItemID[i]), row->dwItemCount[i]));
    }
    const auto showPrice = [](const Ref<Sprite>& icon, const Ref<Label>& label, eITEMTYPE type, int32_t price) {
        const _TABLE_ITEM* currency = nullptr;
        if (TableHelper::GetItemByType(type, currency)) AtlasLink::UISprite(icon, currency->dwIcon_index);
        label->setText(UICommon::GetDigitNumber(price));
    };
    showPrice(spriteRouletteItem, labelRouletteCost, row->dwSpinItem, row->dwSpinItemValue);
    showPrice(spriteInitItem, labelInitCost, row->dwResetItem, row->dwResetValue);
    if (const auto events = baseNGUI.as<InterEvent>()) events->ShowPurse(row->dwSpinItem);
}

void UIEventRouletteSquare::UpdateData()
{
    for (size_t i = 0; i < uiRouletteItem.size(); ++i) {
        uiRouletteItem.at(i)->SetSelect(false);
        uiRouletteItem.at(i)->SetReceive(!isFree(user().nRoulette2.at(i)));
    }
}

void UIEventRouletteSquare::UpdateButton()
{
    const auto* const row = tblEventRoulette2;
    const bool isStill = row && !rouletteRotation->rotating;
    UICommon::SetEnable(buttonInit, isStill && GetPointByItemType(user(), row->dwResetItem) >= row->dwResetValue);
    // A draw needs a still wheel, at least one prize left and enough currency.
    UICommon::SetEnable(buttonRoulette, isStill && std::ranges::any_of(user().nRoulette2, isFree) &&
                                            GetPointByItemType(user(), row->dwSpinItem) >= row->dwSpinItemValue);
}

// ---- Drawing a prize

void UIEventRouletteSquare::OnClickRoulette()
{
    constexpr uint32_t bagIsFull = 428;
    if (rouletteRotation->rotating) return;
    // Checked before the request, because the prize is not known until the reply. The limit
    // therefore covers the largest prize on the board.
    if (EmptyInvenSlotCount(user()) < needSlotCount) return MessageBox::Set(TableHelper::GetString(bagIsFull));
    const auto won = [self = Ref(this)](const Held<_PACKET_RESPONSE_ROULETTE_REWARD2>& reply) {
        // The old marks are kept for Turn, which finds the prize by comparing them with the new
        // ones.
        const Marks before = std::exchange(user().nRoulette2, reply->nRouletteReward);
        user().nPoint[+ePOINT::ROULETTEPOINT2] = reply->nRoulettePoint2;
        user().nPoint[+ePOINT::LUCKYCOIN] = reply->nLuckyCoin;
        // The record is updated even if the window has gone or is hidden; only the animation
        // depends on it.
        if (self && self->isActive()) self->Turn(before);
        InterEvent::MarkNew();
    };
    packets().Send_ReqRouletteReward2(covered(won));
}

void UIEventRouletteSquare::Turn(const Marks& before)
{
    constexpr int32_t jumps = 20;
    std::vector<int32_t> free;
    int32_t won = -1;
    // Old marks 0, 5, 0 and new marks 0, 5, 7 give the free fields 0 and 2 and the prize on field
    // 2. The won field is among the free ones, so the highlight can stop there.
    for (size_t i = 0; i < before.size(); ++i) {
        const auto place = static_cast<int32_t>(i);
        if (isFree(before.at(i))) free.push_back(place);
        if (before.at(i) != user().nRoulette2.at(i)) won = place;
    }
    if (won < 0) return; // no new prize
    fxRoulette->play();
    if (const auto events = baseNGUI.as<InterEvent>()) events->HoldPurse(true);
    const auto finished = [this] {
        Stopped();
        shown.reset(); // forces a redraw
    };
    rouletteRotation->StartRotation(jumps, won, free, {this, &UIEventRouletteSquare::Select}, {this, finished});
    // updated returns early during the rotation, so the buttons have to be refreshed here, after
    // the start.
    UpdateButton();
}

// Also called by Closing, so it has to work without a running turn. It releases the purse that
// Turn put on hold.
void UIEventRouletteSquare::Stopped()
{
    fxRoulette->stop();
    if (const auto events = baseNGUI.as<InterEvent>()) events->HoldPurse(false);
}

// Moves the highlight: after field 3, Select(4) clears 3 and marks 4. A negative place just
// removes it.
void UIEventRouletteSquare::Select(int32_t place)
{
    if (indexSelect >= 0) uiRouletteItem.at(static_cast<size_t>(indexSelect))->SetSelect(false);
    if (place >= 0) uiRouletteItem.at(static_cast<size_t>(place))->SetSelect(true);
    indexSelect = place;
}

// ---- Replacing the board

void UIEventRouletteSquare::OnClickInit()
{
    constexpr uint32_t question = 1111;
    if (!tblEventRoulette2 || rouletteRotation->rotating) return;
    // The currency is copied, because tblEventRoulette2 may point to another board or to nothing
    // when the reply comes.
    const auto answered = [currency = tblEventRoulette2->dwResetItem] {
        packets().Send_ReqRouletteReward2Init(
            covered([currency](const Held<_PACKET_RESPONSE_ROULETTE_REWARD2_INIT>& reply) {
                // Writing the record is enough: updated notices the new board id and loads its
                // prizes.
                user().nPoint[+ePOINT::ROULETTEPOINT2INDEX] = reply->nInitIndex;
                SetPointByItemType(user(), currency, reply->nInitPoint);
                user().nRoulette2 = reply->nRouletteReward;
            }));
    };
    MessageBox::Ask(TableHelper::GetString(question), answered);
}
