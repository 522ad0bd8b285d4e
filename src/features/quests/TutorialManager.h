#pragma once

#include "core/MonoSingleton.h"
#include "engine/GameObject.h"

#include <map>

/// Decides when the tutorial begins, and knows what it can point to and what the player has done of it. InterTutorial
/// shows it.
class TutorialManager : public MonoSingleton<TutorialManager>
{
public:
    /// What the steps name by a key. A control that has gone is none.
    std::map<int32_t, Ref<GameObject>> pickObject;

    // ---- It begins, unless something is being explained already
    /// `type`: 1 asks first, 2 in the next frame and also when it was done before, 3 in the next frame, 4 as soon as the
    /// object shows.
    static void CheckTutorialButtonClick(int32_t tutorialIndex, int32_t type, const Ref<GameObject>& object);
    /// That of the main quest, once the quest is in the state for it.
    static void CheckTutorialMainQuest();
    /// That one only waits for the light of a new level to fade. Meanwhile nobody begins to talk of the quest.
    static bool IsAboutToBegin();
    /// One that waits for its object begins in a moment, unless the player does something.
    static bool IsAboutToPoint();

    // ---- For its window
    /// The control with this key, or none.
    Ref<GameObject> PickTrigger(int32_t key) const;
    /// A step that does not exist counts as done.
    static bool IsClickedTutorial(int32_t index);
    /// Tells the server that the player has done it, if that matters for this step.
    static void SendTutorRegister(int32_t index);
    /// What the player reads is about the hunt that his character would now set out for: it does that afterwards.
    bool HoldBack();
    /// It is over: the character goes on with the main quest, if it did that by itself before.
    void OnCloseCheck();
    /// It does not: there is something else that it waits for.
    void ForgetMainQuest();
    /// The player leaves the game.
    void Clear();

private:
    Task Begin(int32_t type, int32_t step, Ref<GameObject> object);
    Task WaitFor(int32_t step, Ref<GameObject> object);
    void AskFirst(int32_t step);
    void OpenTutorial(int32_t type, int32_t step);
    void PauseMainQuest();
    Task GoOn(); // once the player is back from the page that he was led to

    bool bMainSubBoth = false; // the character goes on with the main quest afterwards
    int32_t waitNum = 0;       // the step that waits for its object to show
    Ref<GameObject> waitsFor_; // that object
    TaskHandle goingOn_;
    TaskHandle beginning_; // that of the main quest, once it may
};
