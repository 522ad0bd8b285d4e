#pragma once

#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "features/items/UIItemUpgradeStonLevelUp.h"
#include "net/protocol/records/Items.h"
#include "ui/NGUIBehaviour.h"

/// The smithy.
class InterItemUpgrade : public NGUIBehaviour
{
public:
    Opt<UIItemUpgradeStonLevelUp> uiItemUpgradeStonLevelUp;
    using NGUIBehaviour::OnOpen;
    /// With this item, or with none.
    void OnOpen(const Held<_ITEM_DATA>& item, int32_t tab)
    {
        OnOpen();
        UNBUILT();
    }
};
