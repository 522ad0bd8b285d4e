#pragma once

#include "features/guild/UIGuildStorage.h"
#include "net/protocol/records/Groups.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

#include <map>

struct _TABLE_ITEM;

/// Guild storage window: the items, their distribution to members, and the log.
class InterGuildStorage : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIGuildStorage> uiGuildStorage;

    /// Requests the items and the log. Opens the window when both requests have ended, or after a timeout, unless the player
    /// has left the guild window meanwhile.
    void OnOpen() override;
    void OnClose(bool bBack) override;
    void Rejoined() override;
    void UpdateData();
    void UpdateDataPacket(Action callback);

    // ---- Stored data
    /// Returns the storage of the player's guild, or null if it is not loaded.
    static const _MUNPA_STORAGE* Storage();
    static void Take(const _MUNPA_STORAGE& storage);
    /// Stored items by serial. An update changes the records in place, since widgets reference them.
    inline static std::map<int32_t, Held<_ITEM_DATA>> items;
    /// Requests the storage unless it is loaded. Then runs `callback`, unless the reply is lost.
    static void SetMunpaStorage(Action callback);
    static void Send_ReqMunpaStorageInfo(Action actionResponse);

    /// Sets the buttons of the item panel for an item of the guild storage. For UIItemInfoNew::onUpdateButton.
    void ItemInfoButton_Inventory(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                                  const _TABLE_ITEM* tblItem);

    LAYOUT_FIELDS(uiTitlebar, uiGuildStorage)

protected:
    void started() override;

private:
    inline static _MUNPA_STORAGE munpaStorage;
};
