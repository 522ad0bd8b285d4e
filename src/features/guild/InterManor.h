#pragma once

#include "engine/Unbuilt.h"
#include "features/guild/UIGuildQuest.h"
#include "ui/NGUIBehaviour.h"

/// The tabs of the manor.
class UIManor : public Component
{
public:
    Ref<UIGuildQuest> _quest;

    void UpdateData(bool open, int32_t changeTapNum) { UNBUILT(); }
};

/// The guild's manor.
class InterManor : public NGUIBehaviour
{
public:
    Ref<UIManor> uiManor;
};
