#pragma once

#include "features/guild/NotThereYet.h"
#include "ui/UIInternalBase.h"

/// Gives gold to the guild.
class UIGuildMenu8 : public UIInternalBase
{
public:
    void OnOpen(Action update) { SayNotThereYet(); }
};
