#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The tutorial.
class InterTutorial : public NGUIBehaviour
{
public:
    bool isSendingTutorial = false; // until its reply has come
    /// Takes note of what the tutorial points to in a window.
    static void SetTutorialTrigger(const Ref<GameObject>& go) { UNBUILT(); }
};
