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

/// List of the player's recent killers, above the friends window.
class UIDeathHistory : public UIInternalBase
{
public:
    Ref<Button> _btnClose;
    Ref<Table> uiTable;
    Template<UIDeathHistoryItem> _item;
    Ref<Label> labelEmptyMsg, labelNoticeMsg;

    /// Requests the list, and opens with the reply.
    void OnOpenWnd();

    LAYOUT_FIELDS(_btnClose, uiTable, _item, labelEmptyMsg, labelNoticeMsg)
    LAYOUT_HANDLERS(On(_btnClose, OnClose))

protected:
    void created() override;
};
