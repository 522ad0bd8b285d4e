/*
 * Shows one achievement in a list and passes a claim on to the achievement window. SetData() binds
 * the table row, and UpdateData() applies the player's record to it, so the row must be bound
 * first. CheckActive() and Compare() then filter and order items by the stored type, state and id.
 */
#include "features/growth/AchievementItem.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/growth/InterAchievement.h"
#include "features/quests/CTutorial.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableManager.h"
#include "ui/FilterComponent.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(AchievementItem)

using enum eACHIEVESTATE;
} // namespace

int32_t AchievementItem::AchieveID() const { return tblAchieve ? static_cast<int32_t>(tblAchieve->dwID) : 0; }
int32_t AchievementItem::AchieveGroup() const { return tblAchieve ? tblAchieve->dwAchieveGroup : 0; }

void AchievementItem::started()
{
    // AchieveID() is 0 until SetData() has run, so the tutorial mark depends on data being set
    // before this call.
    constexpr int32_t firstOfAll = 10001, keyOfItsReward = 300302;
    Ref<GameObject> button;
    if (AchieveID() == firstOfAll && UICommon::TryFind(object(), "widget Right/ui_complete_bt", button))
        button->getOrAdd<CTutorial>()->keyValue = keyOfItsReward;
}

void AchievementItem::SetData(int32_t achieveID)
{
    const _TABLE_Achieve* const row = TableManager::instance()->mTableAchieve.Find(achieveID);
    if (!row) return;
    tblAchieve = row;
    labelName->setText(row->TitleName());
    labelComment->setText(row->AchieveComment());
    slotReward[0]->SetItemIcon(row->dwCompensationReward_1, row->dwCompensationCount_1);
    slotReward[1]->SetItemIcon(row->dwCompensationReward_2, row->dwCompensationCount_2);
    filterComponent = object()->getOrAdd<FilterComponent>();
    filterComponent->filter = static_cast<int32_t>(row->dwAchieveType);
}

void AchievementItem::UpdateData()
{
    // A pending change of achievement goes first, since the search below uses the new id. The
    // exchange clears it, so it is applied once.
    if (lateUpdateID != 0) SetData(std::exchange(lateUpdateID, 0));
    const auto& records = user().AchieveData;
    const auto own = std::ranges::find(records, AchieveID(), &_ACHIEVE_DATA::nAchieveID);
    if (own != records.end()) UpdateData(*own);
}

void AchievementItem::UpdateData(const _ACHIEVE_DATA& data)
{
    if (!tblAchieve) return;
    state = data.eAchieveState;
    // Progress above the goal is capped: 130 of 100 shows as 100/100. A goal of 0 gives a full bar
    // instead of a division by zero.
    const int32_t goal = tblAchieve->dwAchieveClearCount_1, count = std::min(data.nCount, goal);
    slider->setValue(goal > 0 ? static_cast<float>(count) / static_cast<float>(goal) : 1);
    labelCount->setText(StringMng::Format("({0:N0}/{1:N0})", count, goal));
    const bool isDone = state == ACHIEVESTATE_COMPLETE;
    UICommon::Show(spriteComplete, isDone);
    UICommon::Show(buttonReward, !isDone);
    buttonReward->setEnabled(state == ACHIEVESTATE_REWARD);
}

void AchievementItem::CheckActive(int32_t type)
{
    // SetData() assigns tblAchieve before filterComponent, so a non-null filter guarantees the row
    // read after it.
    object()->setActive(filterComponent && filterComponent->filter == type &&
                        tblAchieve->dwServiceStep <= GameData::Inst()->dwServiceStep);
}

int AchievementItem::Compare(const AchievementItem& a, const AchievementItem& b)
{
    // Returning here for equal states means that at most one side can match the tests below. Ids
    // 10003 and 10001 give 2, so 10001 comes first.
    if (a.state == b.state) return a.AchieveID() - b.AchieveID();
    if (a.state == ACHIEVESTATE_REWARD) return -1;
    if (b.state == ACHIEVESTATE_REWARD) return 1;
    return +a.state - +b.state;
}

void AchievementItem::OnReward()
{
    Analytics::LogEvent("achievement_reward");
    if (tblAchieve->dwServiceStep > GameData::Inst()->dwServiceStep) return;
    NGUIManager::instance()->GetUI<InterAchievement>(NGType::Achievement, true)->RequestReward(AchieveID());
}
