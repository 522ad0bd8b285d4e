#pragma once

#include "core/Mode.h"
#include "features/arena/UIArenaArrangementResult.h"
#include "features/arena/UIArenaGameIntro2.h"
#include "features/arena/UIArenaGameResult2.h"
#include "features/arena/UIArenaLeagueUp.h"
#include "features/arena/UIArenaStatusTeam.h"
#include "ui/EventInAnimation.h"
#include "ui/NGUIBehaviour.h"

/// Window for a match of the team arena, from the intro to the result.
class InterArenaTeamUI : public NGUIBehaviour
{
public:
    MODE_STATES(eState, Intro, Start, Battle, ResultDelay, Result, Result2, None)

    Ref<UIArenaGameIntro2> uiArenaGameIntro;
    Ref<GameObject> goArenaGameStart, goArenaGameWin, goArenaGameLose, goArenaGameDraw; // banners
    Ref<UIArenaGameResult2> uiArenaGameResult;
    Ref<UIArenaArrangementResult> uiArenaArrangementResult;
    Ref<UIArenaLeagueUp> uiArenaLeagueUp;
    Ref<UIArenaStatusTeam> uiArenaStatusTeam;
    Ref<EventInAnimation> eventInAnimation; // of the start banner, which ends with event 1

    void OnOpen() override;
    void OnClose(bool bBack) override;
    /// Stops the respawn countdown after a reconnect. Its respawn request would interfere with rejoining the zone.
    void Rejoined() override;

    void EnterArena();
    void ArenaStart() { arenaState.Set(eState::Start); }
    /// Starts or continues the battle.
    void BattleStart() { arenaState.Set(eState::Battle); }
    void ArenaResult(eGAME_RESULT result, const _ARENA_DATA& oldData);
    /// Whether the client has received the result.
    bool IsOver() const { return arenaResult != eGAME_RESULT{}; }

    LAYOUT_FIELDS(uiArenaGameIntro, goArenaGameStart, goArenaGameWin, goArenaGameLose, goArenaGameDraw,
                  uiArenaGameResult, uiArenaArrangementResult, uiArenaLeagueUp, uiArenaStatusTeam, eventInAnimation)

protected:
    void created() override;
    void updated() override;

private:
    void HideAll();
    void Intro_Init();
    void Intro_Term();
    void Start_Init();
    void Start_Term();
    void Battle_Init();
    void Battle_Term();
    void ResultDelay_Init();
    void Result_Init();
    void Result_Term();
    void Result2_Init();
    void Result2_Term();
    /// Shows the results of the placement matches if the player had no league before this match. Then calls CheckLeagueUp().
    void CheckArrangement();
    void CheckLeagueUp();
    void ShowResult();
    /// Runs `action` after `seconds`, unless the window has closed by then.
    void After(float seconds, Action action);

    Mode<InterArenaTeamUI, eState> arenaState{this};
    _ARENA_DATA oldArenaData;
    eGAME_RESULT arenaResult{};
};
