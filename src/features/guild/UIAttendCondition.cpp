/*
 * Shows the attendance counts of the loaded guild and lets the player collect the reward for
 * yesterday. Opening the tab requests the counts; the reply stores them, and SetNextCount and
 * SetReward derive the remaining labels from them. The reward amounts are kept for the
 * confirmation text in onReceive. The button stays disabled until a reply contains no refusal and
 * there is something to collect.
 */
#include "features/guild/UIAttendCondition.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/guild/GuildRequests.h"
#include "features/guild/InterGuild.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/TextRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"
#include "ui/WhyNot.h"
#include "ui/Windows.h"

namespace
{
PART("UI/Parts/UIAttendCondition.json", UIAttendCondition)

/// Returns the reward level for a number of attendees, or null above the highest one.
const _TABLE_GUILDREWARD* bandOf(int32_t count)
{
    // Takes the first match, so the rows must come in ascending order of dwguildpeople, which is
    // the upper bound of a level. With rows for 10 and 20, 10 attendees give the first and 11 the
    // second.
    for (const _TABLE_GUILDREWARD* const row : TableManager::instance()->mTableGuildReward.Values())
        if (row->dwguildpeople >= count) return row;
    return nullptr;
}
} // namespace

void UIAttendCondition::created()
{
    for (const auto& label : {labelCurrentCount, labelNextCount, labelYesterdayCount, labelReward01, labelReward02})
        label->setText("");
    UICommon::SetEnable(btnReceive, false); // until the reward is loaded
}

void UIAttendCondition::OnOpen()
{
    UIInternalBase::OnOpen();
    CheckAttendMunpa();
}

void UIAttendCondition::CheckAttendMunpa()
{
    const auto answered = [this](const Json* reply) {
        if (!reply) return;
        const auto text = [](int32_t count) {
            return StringMng::Format(TableHelper::GetString(914), count, InterGuild::_sMemberCount);
        };
        // Both counts must be stored before SetNextCount() and SetReward(), which read them.
        yesterdayCount = static_cast<int32_t>((*reply)["prevattend"].toInt());
        todayCount = static_cast<int32_t>((*reply)["currattend"].toInt());
        labelYesterdayCount->setText(text(yesterdayCount));
        labelCurrentCount->setText(text(todayCount));
        SetNextCount();
        SetReward();
        const auto* const refusal = TableManager::instance()->mTableErrorMessage.Find((*reply)["refusal"].toInt());
        EnableUnless(btnReceive, refusal ? refusal->Text() : ""); // earlier services refuse only the request itself
        // Comes after EnableUnless(), which would otherwise enable the button again for an empty
        // reward.
        if (rewardPoint == 0 && rewardGold == 0) UICommon::SetEnable(btnReceive, false);
    };
    if (UIGuild::_sLoadMunpa) RequestMunpa("munpaattend", UIGuild::_sLoadMunpa->munpaid, {this, answered});
}

/// Shows how many more attendees are needed to get beyond the current reward level. Shows nothing at the highest level.
void UIAttendCondition::SetNextCount()
{
    const auto* const band = bandOf(todayCount);
    // The bound still belongs to the current level, hence the 1. With rows for 10 and 20, 7
    // attendees need 4 more, as 11 is the first count of the next level.
    const int32_t missing = band ? band->dwguildpeople - todayCount + 1 : 0;
    const bool hasNext = band && bandOf(todayCount + missing);
    labelNextCount->setText(hasNext ? StringMng::Format(TableHelper::GetString(841), missing) : "");
}

/// Shows the reward for yesterday's number of attendees.
void UIAttendCondition::SetReward()
{
    // Zero needs its own case, because bandOf(0) would return the lowest level and promise a
    // reward.
    const auto* const band = yesterdayCount > 0 ? bandOf(yesterdayCount) : nullptr;
    rewardPoint = band ? band->dwguild_Point : 0;
    rewardGold = band ? band->dwGold : 0;
    labelReward01->setText(UICommon::GetDigitNumber(rewardPoint));
    labelReward02->setText(UICommon::GetDigitNumber(rewardGold));
}

void UIAttendCondition::onReceive()
{
    // Captures the window instead of the page, and stores the new balances even if the window is
    // gone.
    const auto received = [window = baseNGUI](const auto& reply) {
        user().nPoint[+ePOINT::MUNPAGOLD] = reply->nMunpaGold;
        user().nPoint[+ePOINT::MUNPAPOINT] = reply->nMunpaPoint;
        if (window) window->OnClose(false);
    };
    const auto answered = [received](bool) {
        packets().Send_ReqMunpaRewardAttend(covered(received), user().MunpaData.dwMunpaID);
    };
    MessageBox::Set(StringMng::Format(TableHelper::GetString(324), yesterdayCount, rewardPoint, rewardGold), answered);
}
