#pragma once

#include "features/guild/NotThereYet.h"
#include "ui/UIInternalBase.h"

/// What its leaders can do with a guild.
class UIGuildMenu2 : public UIInternalBase
{
public:
    /// `update` runs when something has changed.
    void OnOpen(Action update) { SayNotThereYet(); }
};
