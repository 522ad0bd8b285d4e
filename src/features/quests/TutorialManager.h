#pragma once

#include "core/MonoSingleton.h"
#include "engine/GameObject.h"

#include <map>

/// Starts the tutorials. InterTutorial displays them.
class TutorialManager : public MonoSingleton<TutorialManager>
{
public:
    /// Registered controls by their key in the tutorial table.
    std::map<int32_t, Ref<GameObject>> pickObject;

    // ---- Starting. Ignored while another tutorial is visible.
    /// Starts a tutorial that is not completed yet. `type`: 1 asks the player first; 2 starts even a completed tutorial; 3
    /// starts without a question; 4 waits until `object` is visible and the moment is suitable.
    static void CheckTutorialButtonClick(int32_t tutorialIndex, int32_t type, const Ref<GameObject>& object);
    /// Starts the tutorial for the current state of the main quest, unless there is none or it is completed. First closes an
    /// outdated tutorial.
    static void CheckTutorialMainQuest();
    /// Whether the main quest's tutorial begins in a moment, or after the level-up effect. The quest dialogue then waits for
    /// the tutorial. Always false once the story has ended.
    static bool IsAboutToBegin();
    /// Whether a tutorial is waiting, its control is visible, and the player is not busy.
    static bool IsAboutToPoint();

    // ---- For InterTutorial
    /// Returns the control with this key, or null.
    Ref<GameObject> PickTrigger(int32_t key) const;
    /// Whether the player's record marks a tutorial step as completed. True for a step that does not exist.
    static bool IsClickedTutorial(int32_t index);
    /// Tells the server that a step is completed, if the server records this step.
    static void SendTutorRegister(int32_t index);
    /// Whether the main quest has to wait, for example for a tutorial. If so, the quest can continue automatically afterwards,
    /// unless the player has to start it by hand.
    bool HoldBack();
    /// If a tutorial has interrupted or delayed the main quest, continues the quest unless the character is busy.
    void OnCloseCheck();
    /// Prevents the main quest from continuing after the tutorial.
    void ForgetMainQuest();
    /// Forgets the waiting tutorial, and that a tutorial has interrupted the main quest. Does not stop a main quest that is
    /// already being resumed.
    void Clear();

private:
    Task Begin(int32_t type, int32_t step, Ref<GameObject> object);
    Task WaitFor(int32_t step, Ref<GameObject> object);
    void AskFirst(int32_t step);
    void OpenTutorial(int32_t type, int32_t step);
    void PauseMainQuest();
    Task GoOn(); // continues the main quest once the player has closed the other windows

    bool bMainSubBoth = false; // continue the main quest after the tutorial
    int32_t waitNum = 0;       // step that waits for its object to be visible; 0: none
    Ref<GameObject> waitsFor_; // object of that step
    TaskHandle goingOn_;
    TaskHandle beginning_; // waits to start the main quest's tutorial
};
