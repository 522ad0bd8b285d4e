#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The tabs of the manor.
class UIManor : public Component
{
public:
    void UpdateData(bool open, int32_t changeTapNum) { UNBUILT(); }
};

/// The guild's manor.
class InterManor : public NGUIBehaviour
{
public:
    Ref<UIManor> uiManor;
};
