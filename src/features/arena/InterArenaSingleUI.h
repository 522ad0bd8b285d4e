#pragma once

#include "core/Mode.h"
#include "features/arena/UIArenaGameIntro.h"
#include "features/arena/UIArenaGameResult.h"
#include "features/arena/UIArenaStatusSingle.h"
#include "ui/EventInAnimation.h"
#include "ui/NGUIBehaviour.h"

#include <memory>

class ArenaPlayerLoader;
struct _PACKET_REPONSE_ARENA_RESULT;

/// Window that runs a match of the single arena, from the intro to the result.
class InterArenaSingleUI : public NGUIBehaviour
{
public:
    Ref<UIArenaGameIntro> uiArenaGameIntro;
    Ref<GameObject> goArenaGameStart; // its animation sends event 1 when the fight begins
    Ref<GameObject> goArenaGameWin, goArenaGameLose;
    Ref<EventInAnimation> eventInAnimation;
    Ref<UIArenaStatusSingle> uiArenaStatusSingle;
    Ref<UIArenaGameResult> uiArenaGameResult;

    InterArenaSingleUI();
    ~InterArenaSingleUI() override;

    /// Starts the match against the opponent `arenadata`.
    void EnterArena(const _ARENA_DATA& arenadata);
    /// Sends the result of the match after a reconnect, if the connection was lost before the server's reply.
    void LineIsBack();
    void OnClose(bool bBack) override;

    MODE_STATES(eState, Intro, Start, Battle, ResultDelay, Result, Result2, None)
    eState State() const { return arenaState.Get(); }

    LAYOUT_FIELDS(uiArenaGameIntro, goArenaGameStart, goArenaGameWin, goArenaGameLose, eventInAnimation,
                  uiArenaStatusSingle, uiArenaGameResult)

protected:
    void created() override;
    void updated() override;

private:
    Mode<InterArenaSingleUI, eState> arenaState{this};
    _ARENA_DATA targetArenaData, resultArenaData;
    eGAME_RESULT arenaResult{};
    float remaintime = 60;
    std::unique_ptr<ArenaPlayerLoader> loader_;
    bool isResultLost_ = false;

    void HideAll();
    void After(float seconds, eState state);
    void End(eGAME_RESULT result, eState next);
    /// Cancels the match because a fighter is missing.
    void Leave();
    void Intro_Init();
    void Intro_Term();
    void Start_Init();
    void Start_Term();
    void Battle_Init();
    void Battle_Proc();
    void Battle_Term();
    void ResultDelay_Init();
    void Result_Init();
    void Result_Term();
    void Result2_Init();
    void Result2_Term();
    void SendResult();
    int32_t OnResult(const Held<_PACKET_REPONSE_ARENA_RESULT>& reply);
};
