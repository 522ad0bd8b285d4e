#pragma once

#include "engine/ui/Button.h"
#include "ui/NGUIBehaviour.h"

/// Lies over a cut-scene. To close it is to skip that.
class InterCameraTween : public NGUIBehaviour
{
public:
    Ref<Button> BtnSkip;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void OnClickSkip();

    LAYOUT_FIELDS(BtnSkip)
    LAYOUT_HANDLERS(On(BtnSkip, OnClickSkip))
};
