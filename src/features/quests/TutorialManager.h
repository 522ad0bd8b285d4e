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
    /// Starts a tutorial. `type`: 1 asks the player first; 2 starts even a completed one; 3 starts it unless completed; 4 waits
    /// until `object` is visible.
    static void CheckTutorialButtonClick(int32_t tutorialIndex, int32_t type, const Ref<GameObject>& object);
    /// Starts the tutorial of the main quest, once the quest is in the right state.
    static void CheckTutorialMainQuest();
    /// Whether the main quest's tutorial waits only for the level-up effect to end. The quest dialogue then waits, too.
    static bool IsAboutToBegin();
    /// Whether a tutorial of type 4 starts in a moment, unless the player does something.
    static bool IsAboutToPoint();

    // ---- For InterTutorial
    /// Returns the control with this key, or null.
    Ref<GameObject> PickTrigger(int32_t key) const;
    /// Whether a step is completed. True for a step that does not exist.
    static bool IsClickedTutorial(int32_t index);
    /// Tells the server that a step is completed, if the server records this step.
    static void SendTutorRegister(int32_t index);
    /// Whether the main quest has to wait, for example for a tutorial.
    bool HoldBack();
    /// Continues the interrupted main quest at the end of a tutorial.
    void OnCloseCheck();
    /// Prevents the main quest from continuing after the tutorial.
    void ForgetMainQuest();
    /// Resets the state when the player leaves the game.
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
