#pragma once

#include "engine/Unbuilt.h"
#include "features/guild/NotThereYet.h"
#include "ui/UIInternalBase.h"

/// The guild's quests.
class UIGuildQuest : public UIInternalBase
{
public:
    void OnOpen() override { SayNotThereYet(); }
    void UpdateData() { UNBUILT(); }
};
