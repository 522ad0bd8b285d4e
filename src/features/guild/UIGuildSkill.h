#pragma once

#include "engine/Unbuilt.h"
#include "features/guild/NotThereYet.h"
#include "ui/UIInternalBase.h"

/// What the guild can learn.
class UIGuildSkill : public UIInternalBase
{
public:
    void OnOpen() override { SayNotThereYet(); }

    void SetData() { UNBUILT(); }
};
