/*
 * Lets the player pick one of up to three rest rewards and claim it, once or multiplied for
 * rubies. SetData rebuilds the choices from the rest points and clicks one of them; that click
 * runs through the item's callback into Select, which draws the prices and sets the buttons. A
 * claim passes through SendReqReward and Request, and a successful reply stores the new rest
 * points and calls SetData again. While waitResponse is set, SendReqReward starts nothing.
 */
#include "features/events/UIAttendRestReward.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Timed.h"
#include "features/events/InterAttend.h"
#include "net/protocol/Constants.h"
#include "net/protocol/packets/Upgrades.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"

#include <algorithm>

LAYOUT_COMPILED_HERE(UIAttendRestItem)
LAYOUT_COMPILED_HERE(UIAttendRestReward)

namespace
{
COMPONENT(UIAttendRestItem)
COMPONENT(UIAttendRestReward)

int32_t point(ePOINT point) { return user().nPoint[+point]; }

const _TABLE_ITEM* itemOf(const _TABLE_ATTEND& row)
{
    return TableManager::instance()->mTableItem.Find(row.GetItemID());
}

/// Returns the id of the text that explains why the player cannot receive `count` units of `item`. 0 if the player can.
uint32_t refusalOf(const _TABLE_ITEM& item, int32_t count)
{
    constexpr uint32_t highestLevel = 339, tooMuchGold = 340, fullBag = 428;
    switch (item.dwItemType) {
    // The sum is widened to 64 bits, since two large int32_t amounts such as 2,000,000,000 and
    // 500,000,000 would overflow.
    case eITEMTYPE::ITEMTYPE_GOLD: return count + int64_t(point(ePOINT::GOLD)) > Define::MAX_GOLD ? tooMuchGold : 0;
    case eITEMTYPE::ITEMTYPE_EXP: return point(ePOINT::LEVEL) >= TableHelper::GetMaxLevel() ? highestLevel : 0;
    default: return HasRoomFor(user(), static_cast<int32_t>(item.dwID), count) ? 0 : fullBag;
    }
}

bool canBeTaken(const Ref<UIAttendRestItem>& choice)
{
    // Covers the first opening, when nothing is selected yet, and choices whose SetData found no
    // item row. The cost is not tested here; Select disables the buttons for that.
    const _TABLE_ITEM* const item = choice && choice->tblAttend ? itemOf(*choice->tblAttend) : nullptr;
    return item && refusalOf(*item, choice->rewardCount) == 0;
}
} // namespace

// ---- Choice

void UIAttendRestItem::SetData(const _TABLE_ATTEND& tblAttend, Callback<void(const Ref<UIAttendRestItem>&)> ret)
{
    const _TABLE_ITEM* const item = itemOf(tblAttend);
    if (!item) return;
    this->tblAttend = &tblAttend;
    this->ret = std::move(ret);
    rewardCount = tblAttend.dwCompensationCount;
    if (item->dwItemType == eITEMTYPE::ITEMTYPE_EXP)
        if (const auto* const level = TableManager::instance()->mTableExp.Find(point(ePOINT::LEVEL)))
            rewardCount = level->dwRestEXP;
    const int32_t needed = tblAttend.dwNeedRestPoint;
    // Whole portions only: 250 points at 100 each pay for 2. A price of 0 gives 0 portions instead
    // of a division by zero.
    costCount = needed > 0 ? point(ePOINT::RESTTIME) / needed : 0;
    // With no portion affordable, the icon still shows the amount of one: 50 stays 50, while 2
    // portions make 100.
    rewardCount *= std::max(1, costCount);
    iconSlot->SetItemIcon(static_cast<int32_t>(item->dwID), rewardCount);
    iconSlot->onClickItem = {this, [this](const Ref<IconSlot>&) { Click(); }};
}

void UIAttendRestItem::OnClick()
{
    if (ret && toggleClick->value()) ret(this);
}

void UIAttendRestItem::Click()
{
    // Setting the toggle silently and then calling OnClick runs the callback once, even if the
    // toggle was already on.
    toggleClick->setWithoutNotice(true);
    OnClick();
}

// ---- Panel

void UIAttendRestReward::Opening()
{
    const auto game = GameData::Get();
    if (game && game->_UserData) SetData();
}

void UIAttendRestReward::SetData()
{
    const int32_t rest = point(ePOINT::RESTTIME);
    sliderPoint->setValue(static_cast<float>(rest) / Define::MAX_REST);
    labelPoint->setText(StringMng::Format("{0:N0}/{1:N0}", rest, Define::MAX_REST));

    auto& tables = *TableManager::instance();
    const auto rows = tables.Query("dwAttendType = {0}", tables.mTableAttend, +eATTENDTYPE::eATTENDTYPE_RESTTIME);
    for (size_t i = 0; i < std::min(rows.size(), uiAttendRestItem.size()); ++i)
        uiAttendRestItem[i]->SetData(*rows[i], {this, &UIAttendRestReward::Select});
    // A selection that can still be received survives a refresh; otherwise the first receivable
    // choice is taken, or failing that the first in the array.
    if (!canBeTaken(selectItem)) {
        const auto first = std::ranges::find_if(uiAttendRestItem, canBeTaken);
        selectItem = first == uiAttendRestItem.end() ? uiAttendRestItem[0] : *first;
    }
    // Needed even for an unchanged selection, because its prices and buttons depend on the new
    // rest points.
    selectItem->Click();
}

void UIAttendRestReward::Select(const Ref<UIAttendRestItem>& item)
{
    const _TABLE_ATTEND& row = *item->tblAttend;
    const int32_t portions = std::max(1, item->costCount), rubies = portions * row.dwRestPointCash;
    constexpr uint32_t times = 455;
    const std::string points = UICommon::GetDigitNumber(portions * row.dwNeedRestPoint);
    labelCost->setText(points);
    labelCostMultiple->setText(points);
    labelCostRuby->setText(UICommon::GetDigitNumber(rubies));
    labelMultiple->setText(StringMng::Format(TableHelper::GetString(times), row.dwRestPointAdd));
    buttonReward->setEnabled(item->costCount != 0);
    buttonRewardMultiple->setEnabled(item->costCount != 0 && point(ePOINT::RUBY) >= rubies);
    selectItem = item;
}

void UIAttendRestReward::SendReqReward(const Ref<UIAttendRestItem>& item, int32_t multiple)
{
    Analytics::LogEvent("reward_recess");
    // A choice without a table row keeps costCount 0, so this also guards the use of tblAttend
    // below.
    if (waitResponse || !item || item->costCount == 0) return;
    const _TABLE_ITEM* const reward = itemOf(*item->tblAttend);
    if (!reward) return;
    // The parameter is only a flag; the factor comes from the row. With rewardCount 100 and a
    // factor of 3, room for 300 is tested.
    const int32_t times = multiple ? std::max(1, item->tblAttend->dwRestPointAdd) : 1;
    if (const uint32_t refusal = refusalOf(*reward, item->rewardCount * times))
        return InterMessage::Set(TableHelper::GetString(refusal));

    const int32_t id = item->tblAttend->dwID;
    if (multiple == 0) return Request(id, multiple);
    MessageBox::Ask(
        StringMng::Format(Localization::text("InterAttend.AskMore"), labelMultiple->text(), labelCostRuby->text()),
        {this, [this, id, multiple] { Request(id, multiple); }});
}

void UIAttendRestReward::Request(int32_t id, int32_t multiple)
{
    waitResponse = true;
    const auto answered = [this](const Held<_PACKET_RESPONSE_RESTTIME_REWARD>& reply) {
        waitResponse = false;
        // A code below 1 means failure: the points stay as they are, and the cleared flag permits
        // another try.
        if (reply->nReturnCode < 1) return reply->nReturnCode;
        user().nPoint[+ePOINT::RESTTIME] = reply->nRestPoint;
        SetData();
        constexpr uint32_t thereItIs = 451;
        InterMessage::Set(TableHelper::GetString(thereItIs));
        const auto window = baseNGUI.as<InterAttend>();
        window->CheckEnableReward();
        // The player can close the panel within this half second, so both are checked again.
        CallAfter(0.5f, {this, [this, window] {
                             if (object()->isActive() && window->IsActive()) window->OpenTab();
                         }});
        return reply->nReturnCode;
    };
    packets().Send_ReqRestimeReward({this, answered}, id, multiple);
}
