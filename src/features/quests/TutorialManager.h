#pragma once

#include "engine/GameObject.h"
#include "engine/Unbuilt.h"

/// The steps of the tutorial.
class TutorialManager
{
public:
    /// Explains a control, unless something is being explained already.
    static void CheckTutorialButtonClick(int32_t tutorialIndex, int32_t type, const Ref<GameObject>& object)
    {
        UNBUILT();
    }
    /// The tutorial of the main quest, once that is in the state for it.
    static void CheckTutorialMainQuest() { UNBUILT(); }
};
