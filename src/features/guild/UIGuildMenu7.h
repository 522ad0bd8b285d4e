#pragma once

#include "features/guild/NotThereYet.h"
#include "ui/UIInternalBase.h"

/// Gives points to the guild.
class UIGuildMenu7 : public UIInternalBase
{
public:
    void OnOpen(Action update) { SayNotThereYet(); }
};
