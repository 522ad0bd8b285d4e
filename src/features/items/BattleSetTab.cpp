/*
 * Keeps the preset entries in step with the user's active preset: choosing one sends a request and
 * pauses the buttons, and UpdateDeckData() then refills the entries, as it does one frame after
 * the tab is enabled.
 */
#include "features/items/BattleSetTab.h"

#include "core/CoroutineAgent.h"
#include "engine/LayoutBuilder.h"
#include "features/items/InterBattleSet.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"

namespace
{
PART("UI/Parts/BattleSetTab.json", BattleSetTab)
}

void BattleSetTab::created()
{
    const auto& user = GameData::Inst()->_UserData;
    if (user) curDeckData = user->nDeckPreset;
    for (const auto& item : battleSetItems) item->onSetPreset = {this, &BattleSetTab::OnSetPreset};
}

void BattleSetTab::enabled() { CoroutineAgent::OnNextFrameRoutine({this, &BattleSetTab::UpdateDeckData}); }

void BattleSetTab::UpdateDeckData()
{
    const auto& user = GameData::Inst()->_UserData;
    if (!user) return;
    // `exchange` stores the new preset and returns the old one, so the callback runs only on a
    // change, such as from 0 to 2.
    if (std::exchange(curDeckData, user->nDeckPreset) != user->nDeckPreset) onSetPreset(curDeckData);
    for (int32_t i = 0; i < std::ssize(battleSetItems); ++i)
        battleSetItems[i]->SetData(i, i == curDeckData, user->DeckData[i].szName, "", false);
}

void BattleSetTab::OnSetPreset(int32_t index)
{
    InterBattleSet::Send_ReqDeckPresetChange(index, {this, &BattleSetTab::UpdateDeckData});
    InterBattleSet::PauseButtons(battleSetItems);
}
