#pragma once

#include "core/MonoSingleton.h"
#include "engine/GameObject.h"
#include "engine/Unbuilt.h"

/// When the tutorial begins, what it can point to, and what the player has done of it.
class TutorialManager : public MonoSingleton<TutorialManager>
{
public:
    /// Explains a control, unless something is being explained already. `type`: 1 asks first, 2 at once and also when it
    /// was done before, 3 at once, 4 as soon as the object shows.
    static void CheckTutorialButtonClick(int32_t tutorialIndex, int32_t type, const Ref<GameObject>& object)
    {
        UNBUILT();
    }
    /// The tutorial of the main quest, once that is in the state for it.
    static void CheckTutorialMainQuest() { UNBUILT(); }
};
