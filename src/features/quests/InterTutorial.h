#pragma once

#include "ui/NGUIBehaviour.h"

/// The tutorial.
class InterTutorial : public NGUIBehaviour
{
public:
    bool isSendingTutorial = false; // until its reply has come
};
