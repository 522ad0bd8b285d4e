/*
 * Shows the achievement grade with the progress to the next one, and controls the button of the
 * daily reward. The displayed grade and points are kept apart from the user's values, so that a
 * gain can be animated: UpdateData starts the slider, and OnFinishSlider takes over the new values
 * when it stops. The reward depends on `expireTime` alone, which is read from the user record on
 * opening, replaced after a successful claim, and compared with the server time in updated().
 */
#include "features/growth/UIAchievementGrade.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "net/protocol/packets/Events.h"
#include "packets/PacketManager.h"
#include "player/Dates.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/InterMessage.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIAchievementGrade)

int32_t ownPoint(ePOINT point) { return user().nPoint[+point]; }
DateTime dailyTime() { return GetDateTime(user(), eDATETIME::DATETIME_ACHIEVE); }
} // namespace

void UIAchievementGrade::created()
{
    // The leading 0 makes the grade an index: stepsExp[grade] is where a grade begins and
    // stepsExp[grade + 1] where it ends. Table rows with 100 and 300 give {0, 100, 300}.
    stepsExp = {0};
    const auto tables = TableManager::instance();
    for (const _TABLE_AchieveGrade* grade : tables->Query("dwID != 0", tables->mTableAchieveGrade))
        stepsExp.push_back(static_cast<int32_t>(grade->dwAchieveExp_Max));
    tweenExp->SetStep(stepsExp);
    tweenExp->onFinished.add(this, &UIAchievementGrade::OnFinishSlider);
}

void UIAchievementGrade::Opening()
{
    if (GameData::Inst()->_UserData) expireTime = dailyTime();
    NGUIManager::ClearFx(spriteGrade->object()); // otherwise the effect would replay
}

// ---- The grade

void UIAchievementGrade::UpdateData()
{
    // The first call shows the values at once, without animation, as there is no earlier state to
    // start from.
    if (!setData) return SetData();
    // `curPoint` keeps the old value until the slider has finished, so the texts do not run ahead
    // of the bar.
    if (const int32_t points = ownPoint(ePOINT::ACHIEVEPOINT); points != curPoint)
        tweenExp->Play(static_cast<float>(points));
}

void UIAchievementGrade::SetData()
{
    setData = true;
    curGrade = ownPoint(ePOINT::ACHIEVEGRADE);
    curPoint = ownPoint(ePOINT::ACHIEVEPOINT);
    ShowGrade();
    tweenExp->UpdateSlider(static_cast<float>(curPoint), true);
    ShowProgress();
}

void UIAchievementGrade::OnFinishSlider()
{
    curPoint = ownPoint(ePOINT::ACHIEVEPOINT);
    const int32_t grade = ownPoint(ePOINT::ACHIEVEGRADE);
    // Stores the new grade and compares the old one with it, so the effect plays only when the
    // grade has changed.
    if (std::exchange(curGrade, grade) != grade) {
        NGUIManager::ClearFx(spriteGrade->object()); // effect of the previous grade
        NGUIManager::AddFx("FX_UI_InterAchievement_01", spriteGrade, 0);
        ShowGrade();
    }
    ShowProgress();
}

void UIAchievementGrade::ShowGrade()
{
    const _TABLE_AchieveGrade* const row = TableManager::instance()->mTableAchieveGrade.Find(curGrade);
    if (!row) return;
    labelGrade->setText(row->AchieveName());
    AtlasLink::UISprite(spriteGrade, row->dwIcon);
}

void UIAchievementGrade::ShowProgress()
{
    const auto grade = static_cast<size_t>(std::max(curGrade, 0));
    // The last grade has no next step to measure against. With {0, 100, 300}, this is grade 2.
    if (grade + 1 >= stepsExp.size()) return labelExp->setText(StringMng::Format("{0}%", 100));
    // With {0, 100, 300}, grade 1 and 150 points, `begin` is 100, `have` 50 and `need` 200, which
    // shows 25% (50/200). The division drops fractions, and two equal steps show 0% instead of
    // dividing by zero.
    const int32_t begin = stepsExp[grade], have = curPoint - begin, need = stepsExp[grade + 1] - begin;
    labelExp->setText(StringMng::Format("{0}% ({1:N0}/{2:N0})", need == 0 ? 0 : have * 100 / need, have, need));
}

// ---- Daily reward

bool UIAchievementGrade::EnableDailyReward()
{
    return dailyTime() - TimeSpan::seconds(1) < GameData::Inst()->GetServerDateTimeNow();
}

void UIAchievementGrade::updated()
{
    std::string remaining;
    const bool waits = TryExpireTime(remaining);
    UICommon::SetEnable(button, !waits);
    labelRemainTime->setText(remaining);
    UICommon::Show(labelRemainTime, waits);
}

bool UIAchievementGrade::TryExpireTime(std::string& remaining) const
{
    const TimeSpan left = expireTime - GameData::Inst()->GetServerDateTimeNow();
    // With exactly no time left the reward still waits and the label shows 00:00:00; the button is
    // enabled once the time has passed.
    if (left < TimeSpan()) return false;
    remaining = StringMng::Format("{0:00}:{1:00}:{2:00}", left.hours(), left.minutes(), left.seconds());
    return true;
}

void UIAchievementGrade::OnReward()
{
    constexpr uint32_t hereItIs = 451;
    Analytics::LogEvent("achievement_rewardgrade");
    const auto onReply = [this](const Held<_PACKET_RESPONSE_ACHIEVE_DAILY>& reply) {
        if (reply->nReturnCode > 0) {
            const DateTime next = GetDateTime(user(), eDATETIME::DATETIME_ACHIEVE, reply->DateTime);
            // Limits the wait to one day from the current server time, even if the reply leads to
            // a later time.
            expireTime = std::min(next, GameData::Inst()->GetServerDateTimeNow() + TimeSpan::days(1));
            NGUIManager::instance()->GetUI(NGType::Achievement, true)->CheckNewContent(false);
            InterMessage::Set(TableHelper::GetString(hereItIs));
        }
        return reply->nReturnCode;
    };
    packets().Send_ReqAchieveDaily({this, onReply});
}
