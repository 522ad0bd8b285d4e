#pragma once

#include "engine/ui/Button.h"
#include "ui/UIInternalBase.h"

struct _TABLE_Quest;

/// List item of a main quest or treasure quest. An accepted main quest can be abandoned, and the dialogue of a completed quest
/// can be read again.
class UIMainQuestListSubItem : public UIInternalBase
{
public:
    Ref<Label> labelName;
    Ref<GameObject> objNormal;
    Ref<Button> objRun;
    Opt<Button> btnRead;
    const _TABLE_Quest* row = nullptr;

    void SetData(const std::string& text, bool cleared, bool current);
    void OnCancel();
    void OnRead();

    LAYOUT_FIELDS(labelName, objNormal, objRun, btnRead)
    LAYOUT_HANDLERS(On(objRun, OnCancel), On(btnRead, OnRead))
};
