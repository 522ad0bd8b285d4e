#pragma once

#include "engine/Layout.h"
#include "engine/ui/Button.h"

struct _TABLE_Quest;

/// Point for a zone on the progress path of a chapter. A tap shows the rewards.
class UIQuestPgItem : public Component
{
public:
    Ref<Button> btn;
    Ref<::Label> Label;
    Ref<GameObject> Clear, Select; // zone completed; current zone

    void SetData(const _TABLE_Quest& row);
    void OnInfoClick();

    LAYOUT_FIELDS(btn, Label, Clear, Select)
    LAYOUT_HANDLERS(On(btn, OnInfoClick))

private:
    const _TABLE_Quest* _tbl = nullptr;
};
