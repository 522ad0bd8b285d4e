/*
 * Clears away what is left of a battle, such as the revive window and the dungeon times, and then
 * shows victory, defeat or draw in a message that carries the caller's continuation.
 */
#include "features/guild/BattleResult.h"

#include "features/quests/DungeonAlarm.h"
#include "tables/TableHelper.h"
#include "ui/InterMessage.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"
#include "world/EntityMyself.h"

void AnnounceBattleResult(int32_t result, float seconds, Action then)
{
    using enum eGAME_RESULT;
    constexpr uint32_t victory = 3003, defeat = 3004, draw = 3005;
    const auto own = ownCharacter();
    if (own && own->_bIsDead) EntityMgr::instance()->ReqPlayerRespawn(0); // in case the window opens a moment later
    if (const auto revive = NGUIManager::instance()->GetUI(NGType::Revive, false)) revive->OnClose(false);
    if (const auto times = DungeonAlarm::Get()) times->HideTimes();
    if (own) own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::Normal);
    const bool hasWon = result == +eGAME_WIN || result == +eGAME_OUTWIN;
    // Results other than the two wins and eGAME_LOSE are announced as a draw.
    const uint32_t text = hasWon ? victory : result == +eGAME_LOSE ? defeat : draw;
    InterMessage::Set(TableHelper::GetString(text), seconds, true, then);
}
