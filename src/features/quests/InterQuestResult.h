#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// A zone is done: its reward.
class InterQuestResult : public NGUIBehaviour
{
public:
    void CheckNewContent(bool update) override { UNBUILT(); }
};
