#pragma once

#include "features/guild/NotThereYet.h"
#include "ui/UIInternalBase.h"

/// The war of the guilds.
class UIGuildWar : public UIInternalBase
{
public:
    void OnOpen() override { SayNotThereYet(); }
};
