#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The dungeons of the week.
class InterDungeonWeek : public NGUIBehaviour
{
public:
    void UpdateData() { UNBUILT(); }
};
