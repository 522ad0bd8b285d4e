#pragma once

#include "features/guild/UIGuildStorageInventory.h"
#include "features/guild/UIGuildStorageLog.h"
#include "features/guild/UIGuildStorageReward.h"

/// The panels of the guild storage.
class UIGuildStorage : public UIInternalBase
{
public:
    Ref<UIGuildStorageInventory> uiGuildStorageInventory;
    Ref<UIGuildStorageLog> uiGuildStorageLog;
    Ref<UIGuildStorageReward> uiGuildStorageReward;

    void UpdateData();
    /// Asks for things and log. The action runs when both are here, or after some seconds.
    void UpdateDataPacket(Action actionResponse);

    LAYOUT_FIELDS(uiGuildStorageInventory, uiGuildStorageLog, uiGuildStorageReward)
};
