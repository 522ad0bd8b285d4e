#pragma once

#include "engine/Unbuilt.h"
#include "features/items/UIItemInfoNew.h"
#include "net/protocol/Enums.h"
#include "ui/UIInternalBase.h"

/// One of the pets with what it wears.
class UIPet : public UIInternalBase
{
public:
    Opt<UIItemInfoNew> uiItemInfo;
    /// Marks this slot only; -1: none.
    void SetSelectIcon(ePETEQUIPSLOT equipSlot) { UNBUILT(); }
    void UpdateLock() { UNBUILT(); }
};
