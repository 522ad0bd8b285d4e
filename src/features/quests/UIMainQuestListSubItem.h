#pragma once

#include "engine/ui/Button.h"
#include "ui/UIInternalBase.h"

/// A main quest. The one that is under way can be given up.
class UIMainQuestListSubItem : public UIInternalBase
{
public:
    Ref<Label> labelName;
    Ref<GameObject> objNormal;
    Ref<Button> objRun;

    void SetData(const std::string& text, bool cleared, bool current);
    void OnCancel();

    LAYOUT_FIELDS(labelName, objNormal, objRun)
    LAYOUT_HANDLERS(On(objRun, OnCancel))
};
