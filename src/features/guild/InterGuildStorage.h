#pragma once

#include "features/guild/UIGuildStorage.h"
#include "net/protocol/records/Groups.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

#include <map>

struct _TABLE_ITEM;

/// What the guild has together, where it came from, and, for the master, whom he gives it to.
class InterGuildStorage : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIGuildStorage> uiGuildStorage;

    /// Asks first, and shows once it knows, or after some seconds.
    void OnOpen() override;
    void OnClose(bool bBack) override;
    void Rejoined() override;
    void UpdateData();
    void UpdateDataPacket(Action callback);

    // ---- What the client knows of it
    /// Null before the first reply, and when that was about another guild than the present one.
    static const _MUNPA_STORAGE* Storage();
    static void Take(const _MUNPA_STORAGE& storage);
    /// Its things as the windows show them, by serial. They stay the same records when it changes.
    inline static std::map<int32_t, Held<_ITEM_DATA>> items;
    /// Asks for it unless it is known. The action runs in any case.
    static void SetMunpaStorage(Action callback);
    static void Send_ReqMunpaStorageInfo(Action actionResponse);

    /// For UIItemInfoNew::onUpdateButton
    void ItemInfoButton_Inventory(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                                  const _TABLE_ITEM* tblItem);

    LAYOUT_FIELDS(uiTitlebar, uiGuildStorage)

protected:
    void started() override;

private:
    inline static _MUNPA_STORAGE munpaStorage;
};
