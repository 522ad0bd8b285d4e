/*
 * Shows the three keepers of the manor with a countdown to their next change, and opens the popup
 * that upgrades them. UpdateData() reads the keepers' ids from the player's manor data and
 * remembers their grades, which Appoint() needs later. When the countdown ends, the whole window
 * is updated, which brings the panel back to UpdateData() and a new countdown.
 */
#include "features/guild/UIManorManager.h"

#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "features/guild/InterManor.h"
#include "features/guild/ManorKeepers.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

namespace
{
PART("UI/Parts/UIManorManager.json", UIManorManager)
}

void UIManorManager::OnOpen()
{
    UIInternalBase::OnOpen();
    _popupAppoint->OnClose();
}

void UIManorManager::OnClose()
{
    CancelCalls(this);
    UIInternalBase::OnClose();
}

void UIManorManager::UpdateData()
{
    const _MUNPA_AGIT_DATA& manor = user().AgitData;
    // This order of quest, food and potion keeper gives the index for the labels, models,
    // `mgrGrade` and Appoint().
    const std::array<int32_t, maxGroup> keepers{manor.nQuestNpcID, manor.nFoodNpcID, manor.nPotionNpcID};
    for (size_t i = 0; i < keepers.size(); ++i) {
        const auto* const keeper = TableManager::instance()->mTableAgitAdmin.Find(keepers[i]);
        if (!keeper) continue;
        labelGrade[i]->setText(keeper->Admin());
        mgrGrade[i] = keeper->dwGrade;
        sAnim[i]->Show(keeper->dwCreatureID);
    }
    for (const auto& button : btnAppoint) UICommon::SetEnable(button, GameData::Inst()->bIsGuildManager());
    SetRemainTime();
}

// ---- Change of keepers

void UIManorManager::SetRemainTime()
{
    // The quest keeper's row alone sets the change time shown for the panel. Without that row, the
    // countdown is left as it is.
    const auto* const keeper = TableManager::instance()->mTableAgitAdmin.Find(user().AgitData.nQuestNpcID);
    if (!keeper) return;
    resetRemainTime = nextKeeperChange(*keeper, GameData::Inst()->GetServerDateTimeNow());
    // Each update comes through here, so the old timer must go before a new one starts.
    CancelCalls(this);
    ShowRemainTime();
    CallEvery(1, 1, {this, &UIManorManager::ShowRemainTime});
}

void UIManorManager::ShowRemainTime()
{
    const TimeSpan left = resetRemainTime - GameData::Inst()->GetServerDateTimeNow();
    if (left.totalSeconds() > 0) return labelRemainTime->setText(UICommon::GetStringTimeSpanSimple(left));
    // Cancelling first matters: after CallAfter() it would drop the update as well.
    CancelCalls(this);
    CallAfter(1, {this, [this] { baseNGUI.as<InterManor>()->UpdateData(false); }}); // loads the new keepers
}

// ---- Upgrades

void UIManorManager::Appoint(int32_t index)
{
    if (mgrGrade[index] >= maxGrade) return InterMessage::Set(TableHelper::GetString(944));
    // The popup gets UpdateData() as its callback, so that this panel can show the result of an
    // upgrade.
    _popupAppoint->OnOpen(index, mgrGrade[index], {this, &UIManorManager::UpdateData});
}

void UIManorManager::OnMngSetting() { window<NGUIBehaviour>(NGType::ManorMngSetting)->OnOpen(); }
void UIManorManager::OnMngInfo() { window<NGUIBehaviour>(NGType::ManorMngInfo)->OnOpen(); }
