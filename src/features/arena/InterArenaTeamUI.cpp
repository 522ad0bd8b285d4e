/*
 * Runs the display of a team match through its states, from the intro to the result. EnterArena
 * begins the intro, and ArenaResult ends the fight by storing the outcome and the player's earlier
 * data; from there timers lead through Result to Result2. Result2 shows up to three panels in
 * turn, where the callback of one opens the next. OnClose resets the match, and updated calls it
 * as soon as the zone is no longer the team arena.
 */
#include "features/arena/InterArenaTeamUI.h"

#include "core/CoroutineAgent.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "hud/InterMainQuickSlot.h"
#include "player/GameData.h"
#include "player/User.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"
#include "world/ArenaIdentifyFX.h"
#include "world/CameraManager.h"
#include "world/EntityMgr.h"
#include "world/EntityMyself.h"
#include "world/GameMain.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterArenaTeamUI.prefab", InterArenaTeamUI)

/// Windows that InterArenaTeamUI hides before and after the fight.
const std::vector<NGType> AdditionalShowUI{NGType::MiniMap, NGType::MainJoystick, NGType::MainQuickSlot,
                                           NGType::ChattingMini, NGType::Buff};

void removeRing()
{
    const auto own = ownCharacter();
    // The character or its object may be missing, for example while the window closes; then there
    // is no ring to remove.
    if (!own || !own->entityGO) return;
    if (const auto ring = own->entityGO->get<ArenaIdentifyFX>()) ring->destroy();
}

Ref<InterMainQuickSlot> slots() { return window<InterMainQuickSlot>(NGType::MainQuickSlot); }
} // namespace

void InterArenaTeamUI::created()
{
    NGUIBehaviour::created();
    HideAll();
}

void InterArenaTeamUI::HideAll()
{
    for (const auto& banner : {goArenaGameStart, goArenaGameWin, goArenaGameLose, goArenaGameDraw})
        banner->setActive(false);
    UICommon::Show(uiArenaGameIntro, false);
    UICommon::Show(uiArenaStatusTeam, false);
    UICommon::Show(uiArenaGameResult, false);
    UICommon::Show(uiArenaArrangementResult, false);
    UICommon::Show(uiArenaLeagueUp, false);
}

void InterArenaTeamUI::OnOpen()
{
    NGUIBehaviour::OnOpen();
    // Take off an old ring first, so that opening the window again does not leave two.
    removeRing();
    if (const auto own = ownCharacter(); own && own->entityGO)
        own->entityGO->add<ArenaIdentifyFX>()->SetFX(user().dwPlayerID);
}

void InterArenaTeamUI::OnClose(bool bBack)
{
    removeRing();
    ArenaManager::arenaType = ArenaManager::ARENATYPE::NONE;
    ArenaManager::isInBattle = false;
    arenaResult = {};
    arenaState.Init(eState::None);
    NGUIBehaviour::OnClose(bBack);
    // The match can end in any state, so every panel and banner is hidden.
    HideAll();
}

void InterArenaTeamUI::Rejoined()
{
    NGUIBehaviour::Rejoined();
    // Ends a revival countdown that was still running from before the rejoin.
    uiArenaStatusTeam->StopCountToRevive();
}

void InterArenaTeamUI::updated()
{
    NGUIBehaviour::updated();
    arenaState.Proc();
    if (GameData::Inst()->curZoneType == eZONETYPE::ZONETYPE_ARENA_3VS3) return;
    // OnClose does not bring back the slots that Battle_Init hid, so the next line does.
    OnClose(false);
    slots()->SetSlotVisible(true);
}

void InterArenaTeamUI::After(float seconds, Action action)
{
    startTask(CoroutineAgent::DelaySeconds(std::move(action), seconds));
}

// ---- Match

void InterArenaTeamUI::EnterArena()
{
    // The status panel would otherwise begin with the points of the previous match.
    uiArenaStatusTeam->ResetPoints();
    arenaState.Set(eState::Intro);
}

void InterArenaTeamUI::Intro_Init() { UICommon::Show(uiArenaGameIntro, true); }
void InterArenaTeamUI::Intro_Term() { UICommon::Show(uiArenaGameIntro, false); }

void InterArenaTeamUI::Start_Init()
{
    // Set before the banner is switched on, so the handler is in place when its animation sends
    // event 1.
    eventInAnimation->SetEvent(1, {this, &InterArenaTeamUI::BattleStart});
    goArenaGameStart->setActive(true);
}

void InterArenaTeamUI::Start_Term() { goArenaGameStart->setActive(false); }

void InterArenaTeamUI::Battle_Init()
{
    UICommon::Show(uiArenaStatusTeam, true);
    // The windows follow 1.5 seconds after the fight begins; Result_Init hides them again.
    After(1.5f, [] { NGUIManager::instance()->InstantShowUI(AdditionalShowUI); });
    ArenaManager::isInBattle = true;
    slots()->SetSlotVisible(false);
    if (const auto own = ownCharacter()) own->SetBattleMode(true);
    // Asks for each summoned pet to be sent away. An entry of 0 holds no pet.
    for (const int32_t pet : user().nSummonPet)
        if (pet != 0) slots()->ReqPetDeSummon(pet);
}

void InterArenaTeamUI::Battle_Term()
{
    ArenaManager::isInBattle = false;
    // Without this the character could keep running after the fight is over.
    if (const auto own = ownCharacter()) own->MoveStop();
}

// ---- Result

void InterArenaTeamUI::ArenaResult(eGAME_RESULT result, const _ARENA_DATA& oldData)
{
    // Both values are stored before the state changes. The later states read them, and the old
    // data shows whether the league has changed.
    arenaResult = result;
    oldArenaData = oldData;
    arenaState.Set(eState::ResultDelay);
}

void InterArenaTeamUI::ResultDelay_Init()
{
    After(1, {this, [this] { arenaState.Set(eState::Result); }});
}

void InterArenaTeamUI::Result_Init()
{
    const auto own = ownCharacter();
    // The target is the place where he already is, so a dead fighter does not change his position.
    if (own && own->_bIsDead) own->Warp(own->entityGO->worldPosition());
    UICommon::Show(uiArenaStatusTeam, false);
    NGUIManager::instance()->HideInstanceUI(AdditionalShowUI);
    if (const auto game = GameData::Inst()->gamemain) game->cameramanager->ArenaResult();
    // Two results count as a win and share a banner. A result that none of these three lines names
    // shows no banner.
    goArenaGameWin->setActive(arenaResult == eGAME_RESULT::eGAME_WIN || arenaResult == eGAME_RESULT::eGAME_OUTWIN);
    goArenaGameLose->setActive(arenaResult == eGAME_RESULT::eGAME_LOSE);
    goArenaGameDraw->setActive(arenaResult == eGAME_RESULT::eGAME_DREW);
    After(3, {this, [this] { arenaState.Set(eState::Result2); }});
    if (own) own->MoveStop();
}

void InterArenaTeamUI::Result_Term()
{
    for (const auto& banner : {goArenaGameWin, goArenaGameLose, goArenaGameDraw}) banner->setActive(false);
}

void InterArenaTeamUI::Result2_Init() { CheckArrangement(); }

void InterArenaTeamUI::Result2_Term()
{
    // The state can end while any of the three panels is open, so all are hidden.
    UICommon::Show(uiArenaArrangementResult, false);
    UICommon::Show(uiArenaLeagueUp, false);
    UICommon::Show(uiArenaGameResult, false);
}

// Picks the first panel by the league before the match. From league 0 to 3, the arrangement, the
// league panel and the result follow each other; from 3 to 4 the arrangement is skipped; from 3 to
// 3 only the result is shown.
void InterArenaTeamUI::CheckArrangement()
{
    if (oldArenaData.nLeague != 0) return CheckLeagueUp();
    const auto goOn = [this] {
        UICommon::Show(uiArenaArrangementResult, false);
        CheckLeagueUp();
    };
    UICommon::Show(uiArenaArrangementResult, true);
    uiArenaArrangementResult->SetData(ArenaManager::instance()->arenaArrangementResult, {this, goOn});
}

void InterArenaTeamUI::CheckLeagueUp()
{
    const _ARENA_DATA now = ArenaManager::ArenaTeamData();
    // Any difference counts, not just a higher league.
    if (now.nLeague == oldArenaData.nLeague) return ShowResult();
    Analytics::LogEvent("arena_team_leagueup");
    const auto goOn = [this] {
        UICommon::Show(uiArenaLeagueUp, false);
        ShowResult();
    };
    UICommon::Show(uiArenaLeagueUp, true);
    // The flag tells the panel that the player had no league before, which is the case right after
    // the arrangement.
    uiArenaLeagueUp->SetData(now, oldArenaData.nLeague == 0, {this, goOn});
}

void InterArenaTeamUI::ShowResult()
{
    UICommon::Show(uiArenaGameResult, true);
    // Gets the data from after and before the match, so the panel has both sides of the change.
    uiArenaGameResult->SetData(ArenaManager::ArenaTeamData(), oldArenaData, arenaResult);
}
