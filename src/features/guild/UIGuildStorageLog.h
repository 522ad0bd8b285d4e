#pragma once

#include "engine/ui/Label.h"
#include "features/guild/GuildData.h"
#include "ui/UIInternalBase.h"
#include "ui/UIReuseContainer.h"

class UIGuildStorageLogItem : public Component
{
public:
    Ref<Label> labelWhen, labelWhere, labelHow, labelWhat;

    void SetTestLog(const MunpaStorageLog& log);

    LAYOUT_FIELDS(labelWhen, labelWhere, labelHow, labelWhat)
};

/// Log of the guild storage: received and distributed items.
class UIGuildStorageLog : public UIInternalBase
{
public:
    Template<UIGuildStorageLogItem> baseUIGuildStorageLogItem;
    Ref<UIReuseContainer> uiReuseContainer;
    std::vector<MunpaStorageLog> listMunpaStorageLog, listFilter; // all entries; displayed entries

    /// Requests the log. The action runs also on failure.
    void GetMunpaStorageLog(Action actionResponse);
    /// Filters the log. 0: all, 1: received, 2: distributed items.
    void SetFilter(int32_t type);
    void UpdateData() { SetFilter(0); }

    void OnClickLogAll() { SetFilter(0); }
    void OnClickLogAdd() { SetFilter(1); }
    void OnClickLogReward() { SetFilter(2); }

    LAYOUT_FIELDS(baseUIGuildStorageLogItem, uiReuseContainer)
    LAYOUT_HANDLERS(OnClickLogReward, OnClickLogAdd, OnClickLogAll)

protected:
    void created() override;

private:
    void OnResetData(int32_t index, const Ref<GameObject>& row);
};
