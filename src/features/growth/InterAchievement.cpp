/*
 * Runs the achievement window: it refreshes the grade and list panels, sets the tab badges and
 * claims rewards singly or all at once. Claims go out through RequestReward(), which keeps the
 * open ids in numRequest, and come back in ReturnRequestReward(), which applies each success with
 * TakeNext(). The closing refresh waits until numRequest is empty. Badges and the claim-all button
 * draw on the same search of the player's records.
 */
#include "features/growth/InterAchievement.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "net/protocol/packets/Events.h"
#include "packets/News.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/Progress.h"
#include "player/User.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/Windows.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterAchievement.prefab", InterAchievement)

using enum eACHIEVESTATE;

constexpr int32_t ContentLimit = 14, dailyReward = 100; // tab for the daily reward's badge

/// Returns the achievements whose reward can be claimed.
std::vector<const _TABLE_Achieve*> rewards()
{
    std::vector<const _TABLE_Achieve*> found;
    for (const _ACHIEVE_DATA& record : GameData::Inst()->_UserData->AchieveData) {
        // Id 0 ends the used part of the records; entries after it are not looked at.
        if (record.nAchieveID == 0) break;
        const auto* const row = TableManager::instance()->mTableAchieve.Find(record.nAchieveID);
        if (record.eAchieveState == ACHIEVESTATE_REWARD && row && row->dwServiceStep <= GameData::Inst()->dwServiceStep)
            found.push_back(row);
    }
    return found;
}
} // namespace

void InterAchievement::started()
{
    constexpr uint32_t title = 217;
    uiTitlebar->SetTitle(TableHelper::GetString(title));
}

void InterAchievement::OnOpen()
{
    // Checked before the base class opens the window, so nothing below runs while the content is
    // locked.
    if (!GameData::CheckContentLimit(ContentLimit, true)) return;
    NGUIBehaviour::OnOpen();
    Repaint();
}

void InterAchievement::Repaint()
{
    UpdateData(true);
    CheckNewContent(false);
}

void InterAchievement::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    BadgeManager::instance()->CheckBadgePath(NGType::Achievement);
}

void InterAchievement::UpdateData(bool updateList)
{
    uiAchievementGrade->UpdateData();
    if (updateList) uiAchievement->UpdateData();
}

void InterAchievement::UpdateData(const _ACHIEVE_DATA& achieve)
{
    uiAchievement->UpdateData(achieve.nAchieveID, achieve, false);
    // Other states add no reward to claim, so the badges are left as they are.
    if (achieve.eAchieveState == ACHIEVESTATE_REWARD) CheckNewContent(false);
}

// ---- Badges

void InterAchievement::CheckBadgeTab(const Callback<void(int32_t, uint32_t)>& callback)
{
    if (!GameData::CheckContentLimit(ContentLimit)) return;
    for (const _TABLE_Achieve* row : rewards()) callback(static_cast<int32_t>(row->dwAchieveType), row->dwID);
    if (UIAchievementGrade::EnableDailyReward()) callback(dailyReward, 1);
}

void InterAchievement::CheckNewContent(bool)
{
    // The callback below just adds badges, so the old ones must go first.
    ClearBadgeTabCurData();
    bool hasRewards = false;
    CheckBadgeTab([&](int32_t tab, uint32_t data) {
        AddBadgeTabCurData(tab, data, nullptr);
        // The daily reward gets a badge but is not part of claim-all, so alone it leaves the
        // button disabled.
        hasRewards |= tab != dailyReward;
    });
    buttonRewardAll->setEnabled(hasRewards);
}

BADGE(NGType::Achievement, InterAchievement, Start)
void InterAchievement::CheckBadgePath(Callback<void(bool)> actionResult)
{
    bool isThere = false;
    CheckBadgeTab([&](int32_t, uint32_t) { isThere = true; });
    actionResult(isThere);
}

// ---- Rewards

void InterAchievement::OnClickRewardAll()
{
    const auto all = rewards();
    // With nothing to claim, requestAll must stay false, because it is cleared when the last reply
    // arrives.
    if (requestAll || all.empty()) return;
    Analytics::LogEvent("achievement_rewardall");
    requestAll = true;
    for (const _TABLE_Achieve* row : all) RequestReward(static_cast<int32_t>(row->dwID));
}

void InterAchievement::RequestReward(int32_t achieveID)
{
    // An id still waiting for its reply is not sent twice, for instance after a double click.
    if (std::ranges::find(numRequest, achieveID) != numRequest.end()) return;
    numRequest.push_back(achieveID);
    packets().Send_ReqAchiveReward({this, &InterAchievement::ReturnRequestReward}, achieveID);
}

int32_t InterAchievement::ReturnRequestReward(const Held<_PACKET_RESPONSE_ACHIEVE_REWARD>& reply)
{
    // Comes before the test for an empty numRequest, since it may request a successor. With A open
    // and A2 ready to claim, the list goes from A to A, A2 and then to A2, so the batch goes on.
    if (reply->nReturnCode > 0) TakeNext(*reply);
    const bool isRefused = reply->nReturnCode < -1;
    // Codes -5 and then -7 are returned as -5 and -1.
    const int32_t code = isRefused && wasRefused ? -1 : reply->nReturnCode; // reports only the first of several errors
    wasRefused |= isRefused;
    // An error reply has no achievement id. Replies arrive in the order of the requests.
    const auto answered = reply->nAchieveID ? std::ranges::find(numRequest, reply->nAchieveID) : numRequest.begin();
    if (answered != numRequest.end()) numRequest.erase(answered);
    if (!numRequest.empty()) return code;

    // Reads requestAll, so the flags are reset after it.
    UpdateData(requestAll);
    CheckNewContent(false);
    requestAll = wasRefused = false;
    const PacketListener<_PACKET_RESPONSE_ACHIEVE_REWARD> listener{this, &InterAchievement::ReturnRequestReward};
    packets().RemoveEvent(_PACKET_RESPONSE_ACHIEVE_REWARD_ID, listener);
    return code;
}

void InterAchievement::TakeNext(const _PACKET_RESPONSE_ACHIEVE_REWARD& reply)
{
    _USER_DATA& user = *GameData::Inst()->_UserData;
    const auto record = std::ranges::find(user.AchieveData, reply.nAchieveID, &_ACHIEVE_DATA::nAchieveID);
    if (record != user.AchieveData.end()) {
        const _ACHIEVE_DATA& next = reply.NextAchieveData;
        if (next.nAchieveID != 0)
            *record = next;
        else
            record->eAchieveState = ACHIEVESTATE_COMPLETE;
        // Passes the answered id, as the record may already hold its successor.
        uiAchievement->UpdateData(reply.nAchieveID, *record, requestAll);
        if (requestAll && record->eAchieveState == ACHIEVESTATE_REWARD) RequestReward(record->nAchieveID);
    }
    // The reply carries new totals, not gains, so they replace the old ones.
    user.nPoint[+ePOINT::ACHIEVEPOINT] = reply.nAchievePoint;
    user.nPoint[+ePOINT::ACHIEVEGRADE] = reply.nAchieveGrade;
}

// ---- Notifications

RECV(_PACKET_BROADCAST_ACHIEVE_UPDATE)
{
    // The player's data comes first, so it is current whether or not a window is there to update.
    UpdateAchieveData(user(), data->AchieveData);
    showOrMark<InterAchievement>(NGType::Achievement,
                                 [&](InterAchievement& window) { window.UpdateData(data->AchieveData); });
    return 1;
}
