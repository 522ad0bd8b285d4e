/*
 * Runs a wheel whose prize comes with the server's reply: the client checks points and bag space,
 * sends the request and turns the wheel to the segment of the answered reward. created() loads
 * titles, prizes, cost and daily limit from the tables, and updated() redraws the point labels
 * when the user's points differ from those shown. StartRoulette() leads through the reply to
 * TurnTo() and from there to ShowItemMessage(). TurnTo() puts a hold on the purse of the enclosing
 * InterEvent, which ShowItemMessage() or disabled() releases.
 */
#include "features/events/uiEventRoulette.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/events/InterEvent.h"
#include "net/protocol/Constants.h"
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
#include "ui/MessageBox.h"
#include "ui/UICommon.h"
#include "ui/WhyNot.h"

#include <algorithm>

namespace
{
COMPONENT(uiEventRoulette)
using UITitle = uiEventRoulette::UITitle;
COMPONENT(UITitle)

using STATE = RouletteRotation::STATE;
} // namespace

int32_t uiEventRoulette::SlotsFor(const _TABLE_ITEM* item, int32_t count)
{
    if (!item || item->dwitemDropgroup == 0) return 0;
    // The extra slot covers a partial stack: 12 items at 5 per stack give 12 / 5 + 1 = 3. An exact
    // fit counts one too many, as 10 at 5 also gives 3.
    return item->dwMaxOverlapCount > 1 ? count / item->dwMaxOverlapCount + 1 : count;
}

// ---- Content

void uiEventRoulette::UITitle::SetTitle(const _TABLE_EVENT* row)
{
    labelTitle->setText(row ? row->EventComment() : "-");
    labelPoint->setText(row ? TableHelper::GetString(static_cast<uint32_t>(row->dwCount)) : "-");
}

void uiEventRoulette::created()
{
    auto& tables = *TableManager::instance();
    const auto events = tables.Query("dwMainEventGroup = {0}", tables.mTableEvent, +InterEvent::Wheel);
    auto row = std::ranges::find(events, GameData::Inst()->eventControl, &_TABLE_EVENT::CONTROL);
    for (const auto& title : uiTitle) {
        // Stepping before use skips the wheel's own row. At the end of the query result the
        // iterator stays put, and the title gets null and shows dashes.
        if (row != events.end()) ++row; // the rows after that of the wheel
        title->SetTitle(row != events.end() ? *row : nullptr);
    }
    SetData();
}

void uiEventRoulette::SetData()
{
    constexpr int32_t prizes = 10;
    auto& tables = *TableManager::instance();
    const _TABLE_EVENT_CONTROL* const control = GameData::Inst()->tblEventControl;
    // dwEvent_roulette is the last id of a block of ten: 20 gives 10 here, so the query takes ids
    // 11 to 20. Without a control row or with 0, it takes 1 to 10.
    const int32_t before = control && control->dwEvent_roulette ? control->dwEvent_roulette - prizes : 0;
    size_t place = 0;
    for (const auto* prize : tables.Query("dwID > {0} and dwID <= {0} + 10", tables.mTableEventRouletteReward, before))
    {
        if (place == iconSlot.size()) break;
        const int32_t item = prize->GetItemID();
        // The prize is unknown before the turn, so the largest need among these prizes counts.
        needSlotCount = std::max(needSlotCount, SlotsFor(tables.mTableItem.Find(item), prize->dwItemCount));
        dicItemIndex[prize->dwID] = static_cast<int32_t>(place);
        iconSlot.at(place++)->SetItemIcon(item, prize->dwItemCount);
    }
    uiEventPanel->SetData(InterEvent::Wheel);
    if (const auto* const row = tables.mTableRoulettePoint.Find(Define::ROULETTE_USE_POINT_INDEX))
        rouletteCost = row->dwPoint;
    if (const auto* const row = tables.mTableRoulettePoint.Find(Define::MAX_DAILY_ROULETTE_INDEX))
        dailyMaxPoint = row->dwPoint;
    labelCost->setText(StringMng::Format("x{0}", rouletteCost));
}

void uiEventRoulette::updated()
{
    const auto& points = user().nPoint;
    const std::array now{points[+ePOINT::ROULETTEPOINT], points[+ePOINT::ROULETTEDAILYPOINT]};
    // The initial -1 values make points of 0 or more trigger the first drawing.
    if (std::exchange(shown, now) != now) UpdatePoint();
}

void uiEventRoulette::UpdatePoint()
{
    const auto [points, left] = shown;
    // The daily value is what can still be earned: a limit of 1000 with 300 left means 700 gained.
    const int32_t gained = std::max(0, dailyMaxPoint - left);
    labelPoint->setText(UICommon::GetDigitNumber(points));
    labelDailyPoint->setText(StringMng::Format("{0:N0}/{1:N0}", gained, dailyMaxPoint));
    progressDailyPoint->setValue(UICommon::Rate(0, static_cast<float>(dailyMaxPoint), static_cast<float>(gained)));
    EnableUnless(btnStart, points >= rouletteCost
                               ? ""
                               : StringMng::Format(Localization::text("WhyNot.WheelPoints"), rouletteCost));
}

// ---- Turning the wheel

void uiEventRoulette::StartRoulette()
{
    constexpr uint32_t bagIsFull = 428;
    if (user().nPoint[+ePOINT::ROULETTEPOINT] < rouletteCost || rouletteRotation->state != STATE::STOP) return;
    if (EmptyInvenSlotCount(user()) < needSlotCount) return MessageBox::Set(TableHelper::GetString(bagIsFull));
    const auto turned = [self = Ref(this)](const Held<_PACKET_RESPONSE_ROULETTE_REWARD>& reply) {
        // The balances come from the server and are stored even if the widget is gone or hidden;
        // just the turn is skipped then.
        user().nPoint[+ePOINT::ROULETTEPOINT] = reply->nRoulettePoint;
        user().nPoint[+ePOINT::ROULETTEDAILYPOINT] = reply->nRouletteDailyPoint;
        if (self && self->isActive()) self->TurnTo(reply->nRewardID);
        InterEvent::MarkNew();
    };
    packets().Send_ReqRouletteReward(covered(turned));
}

void uiEventRoulette::TurnTo(int32_t reward)
{
    // Set before the lookup, because ShowItemMessage() reads it in both cases.
    rewardID = reward;
    const auto place = dicItemIndex.find(reward);
    if (place == dicItemIndex.end()) return ShowItemMessage(); // there is no segment to stop at
    if (const auto events = object()->getAbove<InterEvent>()) events->HoldPurse(true);
    rouletteRotation->StartRotation({this, &uiEventRoulette::ShowItemMessage});
    rouletteRotation->StopRotation(place->second, false);
}

void uiEventRoulette::disabled()
{
    if (rouletteRotation->state != STATE::STOP) rouletteRotation->StopRotation(0, true);
    // A wheel halted here may not reach ShowItemMessage(), so the hold ends here too.
    if (const auto events = object()->getAbove<InterEvent>()) events->HoldPurse(false);
}

void uiEventRoulette::ShowItemMessage()
{
    constexpr uint32_t won = 61;
    // Released first, so that a missing prize or item row, which suppresses the message, does not
    // leave the purse held.
    if (const auto events = object()->getAbove<InterEvent>()) events->HoldPurse(false);
    auto& tables = *TableManager::instance();
    const auto* const prize = tables.mTableEventRouletteReward.Find(rewardID);
    if (const _TABLE_ITEM* const item = prize ? tables.mTableItem.Find(prize->GetItemID()) : nullptr)
        rouletteMessage->SetMessage(StringMng::Format(TableHelper::GetString(won), item->ItemName()),
                                    item->dwIcon_index);
}
