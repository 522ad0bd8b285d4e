#pragma once

#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

/// The guild's quests.
class UIGuildQuest : public UIInternalBase
{
public:
    void UpdateData() { UNBUILT(); }
};
