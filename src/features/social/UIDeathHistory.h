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

/// Death history: panel of the friends window that lists the player's defeats by other players.
class UIDeathHistory : public UIInternalBase
{
public:
    Ref<Button> _btnClose;
    Ref<Table> uiTable;
    Template<UIDeathHistoryItem> _item;
    Ref<Label> labelEmptyMsg, labelNoticeMsg;

    /// Requests the list of defeats, and opens the panel after a successful reply.
    void OnOpenWnd();

    LAYOUT_FIELDS(_btnClose, uiTable, _item, labelEmptyMsg, labelNoticeMsg)
    LAYOUT_HANDLERS(On(_btnClose, OnClose))

protected:
    void created() override;
};
