#pragma once

#include "features/guild/UIGuildStorageInventory.h"
#include "features/guild/UIGuildStorageLog.h"
#include "features/guild/UIGuildStorageReward.h"

/// Contents of the guild storage window.
class UIGuildStorage : public UIInternalBase
{
public:
    Ref<UIGuildStorageInventory> uiGuildStorageInventory;
    Ref<UIGuildStorageLog> uiGuildStorageLog;
    Ref<UIGuildStorageReward> uiGuildStorageReward;

    void UpdateData();
    /// Requests items and log. The action runs after both replies, or after a timeout.
    void UpdateDataPacket(Action actionResponse);

    LAYOUT_FIELDS(uiGuildStorageInventory, uiGuildStorageLog, uiGuildStorageReward)
};
