#pragma once

#include "features/guild/NotThereYet.h"
#include "ui/UIInternalBase.h"

/// What has happened in the guild.
class UIGuildHistory : public UIInternalBase
{
public:
    void OnOpen() override { SayNotThereYet(); }
};
