#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Table.h"
#include "ui/UIInternalBase.h"

struct LogData;

class UIDeathHistoryItem : public UIInternalBase
{
public:
    Ref<Label> labelContent, labelTime;

    void SetData(const LogData& data);

    LAYOUT_FIELDS(labelContent, labelTime)
};

/// Who has killed the player, and how long ago. It lies over the friends' window.
class UIDeathHistory : public UIInternalBase
{
public:
    Ref<Button> _btnClose;
    Ref<Table> uiTable;
    Template<UIDeathHistoryItem> _item;
    Ref<Label> labelEmptyMsg, labelNoticeMsg;

    /// It shows once the server has answered.
    void OnOpenWnd();

    LAYOUT_FIELDS(_btnClose, uiTable, _item, labelEmptyMsg, labelNoticeMsg)
    LAYOUT_HANDLERS(On(_btnClose, OnClose))

protected:
    void created() override;
};
