#pragma once

#include "engine/Layout.h"
#include "engine/ui/Button.h"

struct _TABLE_Quest;

/// A zone as a point on the way through its chapter. A touch shows what it brings.
class UIQuestPgItem : public Component
{
public:
    Ref<Button> btn;
    Ref<::Label> Label;
    Ref<GameObject> Clear, Select; // it is done; the player is there

    void SetData(const _TABLE_Quest& row);
    void OnInfoClick();

    LAYOUT_FIELDS(btn, Label, Clear, Select)
    LAYOUT_HANDLERS(On(btn, OnInfoClick))

private:
    const _TABLE_Quest* _tbl = nullptr;
};
