/*
 * Runs a match of the single arena as a chain of states: Intro, Start, Battle, ResultDelay, Result
 * and Result2. EnterArena stores the opponent and starts the chain, and updated runs the current
 * state. Timers, an animation event, the end of the fight or the server's reply bring the next
 * one. End records who won, and the later states read it for the banner, the report to the server
 * and the result panel. OnClose resets all of this, also when the player is found outside the
 * arena zone.
 */
#include "features/arena/InterArenaSingleUI.h"

#include "assets/AudioManager.h"
#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "engine/Timed.h"
#include "features/arena/ArenaPlayerLoader.h"
#include "hud/InterMainQuickSlot.h"
#include "net/protocol/packets/Arena.h"
#include "net/SocketMng.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"
#include "world/AnimationMgr.h"
#include "world/CameraManager.h"
#include "world/EntityArenaPlayer.h"
#include "world/EntityMgr.h"
#include "world/EntityPet.h"
#include "world/GameMain.h"
#include "world/SceneChanger.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterArenaSingleUI.prefab", InterArenaSingleUI)

using enum eGAME_RESULT;
// Shown by Battle_Init and hidden again by Result_Init, so the player can steer during the fight.
const std::vector controls{NGType::MainJoystick, NGType::MainQuickSlot};

Ref<InterMainQuickSlot> quickSlots() { return window<InterMainQuickSlot>(NGType::MainQuickSlot); }
Ref<CameraManager> camera() { return GameData::Inst()->gamemain->cameramanager; }
} // namespace

InterArenaSingleUI::InterArenaSingleUI() = default;
InterArenaSingleUI::~InterArenaSingleUI() = default;

void InterArenaSingleUI::created()
{
    arenaState.Init(eState::None);
    HideAll();
}

void InterArenaSingleUI::HideAll()
{
    for (const Ref<Component>& panel :
         std::initializer_list<Ref<Component>>{uiArenaGameIntro, uiArenaStatusSingle, uiArenaGameResult})
        UICommon::Show(panel, false);
    for (const auto& banner : {goArenaGameStart, goArenaGameWin, goArenaGameLose}) banner->setActive(false);
}

void InterArenaSingleUI::EnterArena(const _ARENA_DATA& arenadata)
{
    arenaResult = {};
    // Must be stored before the state changes, because Intro_Init loads the opponent by the id in
    // it.
    targetArenaData = arenadata;
    arenaState.Set(eState::Intro);
}

void InterArenaSingleUI::updated()
{
    arenaState.Proc();
    if (GameData::Inst()->curZoneType != eZONETYPE::ZONETYPE_ARENA)
        OnClose(false); // the player left the arena in another way
}

void InterArenaSingleUI::OnClose(bool bBack)
{
    ArenaManager::arenaType = ArenaManager::ARENATYPE::NONE;
    ArenaManager::isInBattle = isResultLost_ = false;
    arenaResult = {};
    loader_ = nullptr;
    // Drops the waiting timers of this window; one of them could otherwise set a new state after
    // the match was closed.
    CancelCalls(this);
    arenaState.Init(eState::None);
    NGUIBehaviour::OnClose(bBack);
    // The match can be closed in any state, so all panels and banners are hidden, whichever was
    // showing.
    HideAll();
    if (const auto slots = quickSlots()) slots->SetSlotVisible(true);
    // Start_Init gave the listener to the arena fighter; it goes back to the player's normal
    // character.
    if (const auto own = ownCharacter()) AudioManager::instance()->SetListner(own->entityGO);
}

void InterArenaSingleUI::After(float seconds, eState state)
{
    CallAfter(seconds, {this, [this, state] { arenaState.Set(state); }});
}

void InterArenaSingleUI::End(eGAME_RESULT result, eState next)
{
    // Stored before the state changes, since the states that follow read it.
    arenaResult = result;
    arenaState.Set(next);
}

void InterArenaSingleUI::Leave()
{
    constexpr uint32_t lineWasLost = 6;
    MessageBox::Set(TableHelper::GetString(lineWasLost));
    ArenaManager::instance()->ExitArenaSingle();
}

// ---- Intro

void InterArenaSingleUI::Intro_Init()
{
    UICommon::Show(uiArenaGameIntro, true);
    const auto loaded = [this](bool done) {
        // Set before the outcome is looked at, so it also becomes true when loading failed.
        SceneChanger::Inst()->loadArenaPlayer = true;
        if (!done) return Leave();
        // A copy for the intro: the id, the description and the power are filled in here without
        // changing the stored data.
        _ARENA_DATA own = ArenaManager::ArenaSingleData();
        own.nPlayerID = user().dwPlayerID;
        ArenaManager::DescribePlayer(own);
        // Read from the arena fighter, so this works only after the loader has reported success.
        const int32_t power = EntityArenaPlayer::Own()->nfightingPower(); // with the arena preset
        own.fBattlepower = static_cast<float>(power);
        uiArenaGameIntro->SetData(own, targetArenaData);
        After(3, eState::Start);
    };
    // Kept in a member so that the loader outlives this method and can report later.
    loader_ = std::make_unique<ArenaPlayerLoader>();
    loader_->LoadPlayer(user().dwPlayerID, targetArenaData.nPlayerID, {this, loaded});
}

void InterArenaSingleUI::Intro_Term() { UICommon::Show(uiArenaGameIntro, false); }

void InterArenaSingleUI::Start_Init()
{
    // `other` is null if either fighter is missing, so one test covers both before the camera and
    // the listener use them.
    const auto mine = EntityArenaPlayer::Own(), other = mine ? mine->Opponent() : nullptr;
    if (!other) return Leave();
    goArenaGameStart->setActive(true);
    AudioManager::instance()->SetListner(mine->entityGO);
    camera()->ArenaEnter(mine, other);
    eventInAnimation->SetEvent(1, {this, [this] { arenaState.Set(eState::Battle); }});
}

void InterArenaSingleUI::Start_Term() { goArenaGameStart->setActive(false); }

// ---- Fight

void InterArenaSingleUI::Battle_Init()
{
    const auto mine = EntityArenaPlayer::Own();
    UICommon::Show(uiArenaStatusSingle, true);
    uiArenaStatusSingle->SetData(mine, mine ? mine->Opponent() : nullptr);
    const _TABLE_ZONE* const zone = TableManager::instance()->mTableZone.Find(GameData::Inst()->curZoneID);
    // Without a table row the earlier value stays, which is 60 at first. A play time of 0 switches
    // the limit off in Battle_Proc.
    if (zone) remaintime = static_cast<float>(zone->dwPlayTime);
    uiArenaStatusSingle->SetTime(static_cast<int32_t>(remaintime));
    NGUIManager::instance()->InstantShowUI(controls);
    quickSlots()->UpdateShortcut();
    // Cleared here and again in Result_Init, so that no cooldown is carried into the fight or out
    // of it.
    quickSlots()->ClearCoolTime();
    ArenaManager::isInBattle = true;
    if (const auto own = ownCharacter()) own->SetBattleMode(true);
}

void InterArenaSingleUI::Battle_Proc()
{
    const auto mine = EntityArenaPlayer::Own(), other = mine ? mine->Opponent() : nullptr;
    // Deaths are checked before the clock, so a fighter who falls in the last moment still decides
    // the match. A valid `other` also means that `mine` is valid.
    if (other && (mine->_bIsDead || other->_bIsDead)) {
        for (const auto& fighter : {mine, other}) fighter->Stop();
        if (mine->_pet) {
            mine->_pet->Stop();
            mine->_pet->StandBeside();
        }
        // The player's own death is tested first: if both are dead, he loses.
        return End(mine->_bIsDead ? eGAME_LOSE : eGAME_WIN, eState::ResultDelay);
    }
    if (remaintime <= 0) return; // no time limit
    // Cut off at 0 so that the exact comparison below works: 0.01 left and a step of 0.03 give 0,
    // not -0.02. Running out of time counts as a loss.
    remaintime = std::max(remaintime - Time::step(), 0.0f);
    if (remaintime == 0) End(eGAME_LOSE, eState::ResultDelay);
    uiArenaStatusSingle->SetTime(static_cast<int32_t>(remaintime));
}

void InterArenaSingleUI::Battle_Term() { ArenaManager::isInBattle = false; }

void InterArenaSingleUI::ResultDelay_Init() { After(1, eState::Result); }

// ---- Result

void InterArenaSingleUI::Result_Init()
{
    UICommon::Show(uiArenaStatusSingle, false);
    NGUIManager::instance()->HideInstanceUI(controls);
    quickSlots()->ClearCoolTime();
    if (EntityArenaPlayer::Own()) camera()->ArenaResult();
    EntityMgr::instance()->DeleteEntity(ArenaManager::TARGETID);
    (arenaResult == eGAME_WIN ? goArenaGameWin : goArenaGameLose)->setActive(true);
    SendResult();
}

void InterArenaSingleUI::SendResult()
{
    // If the connection is not ready for game packets, the result is not sent but marked as lost,
    // and LineIsBack tries again.
    isResultLost_ = SocketMng::Inst()->behaviorState() != SocketMng::BehaviorState::GameProcess;
    if (isResultLost_) return;
    packets().Send_ReqArenaResult({this, &InterArenaSingleUI::OnResult}, targetArenaData,
                                  ArenaManager::ArenaSingleData().nRanking, arenaResult == eGAME_WIN,
                                  ArenaManager::SINGLEZONEID);
}

// A positive code stores the new data and leads to the result panel after 2.5 seconds. With any
// other code the match is marked for another try if the connection is down, or left after the same
// delay if it is up.
int32_t InterArenaSingleUI::OnResult(const Held<_PACKET_REPONSE_ARENA_RESULT>& reply)
{
    constexpr float seconds = 2.5f;
    // A reply that arrives after the match was closed or moved on must not start timers or change
    // the data.
    if (arenaState.Get() != eState::Result) return reply->nReturnCode;
    if (reply->nReturnCode > 0) {
        resultArenaData = reply->ArenaData;
        After(seconds, eState::Result2);
    } else if (SocketMng::Inst()->State != SocketMng::SocketState::Connected) {
        isResultLost_ = true;
    } else {
        CallAfter(seconds, {this, [] { ArenaManager::instance()->ExitArenaSingle(); }});
    }
    return reply->nReturnCode;
}

void InterArenaSingleUI::LineIsBack()
{
    // SendResult sets the flag anew, so a try that comes too early leaves it set for the next
    // call.
    if (isResultLost_) SendResult();
}

void InterArenaSingleUI::Result_Term()
{
    constexpr int32_t cheer = 808, grieve = 802;
    // Runs as the banner goes away. Whatever is not a win gets the second emotion.
    if (const auto mine = EntityArenaPlayer::Own())
        mine->_animationMgr->SetEmotion(arenaResult == eGAME_WIN ? cheer : grieve, false);
    for (const auto& banner : {goArenaGameWin, goArenaGameLose}) banner->setActive(false);
}

void InterArenaSingleUI::Result2_Init()
{
    // Raised before both uses below, so the panel and the stored data get the same grade.
    if (resultArenaData.nHonorGrade == 0) resultArenaData.nHonorGrade = 1;
    UICommon::Show(uiArenaGameResult, true);
    uiArenaGameResult->SetData(resultArenaData, ArenaManager::ArenaSingleData(), arenaResult);
    // Stored last, because the panel above needs the earlier data next to the new.
    ArenaManager::SetArenaData(eZONETYPE::ZONETYPE_ARENA, resultArenaData);
}

void InterArenaSingleUI::Result2_Term() { UICommon::Show(uiArenaGameResult, false); }
