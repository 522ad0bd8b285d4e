#pragma once

#include "features/guild/NotThereYet.h"
#include "ui/UIInternalBase.h"

/// Who is in the guild, and who wants to be.
class UIGuildMember : public UIInternalBase
{
public:
    void OnOpen() override { SayNotThereYet(); }
};
