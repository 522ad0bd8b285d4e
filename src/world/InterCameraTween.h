#pragma once

#include "engine/ui/Button.h"
#include "ui/NGUIBehaviour.h"

/// Overlay of a cut-scene. Closing it skips the cut-scene.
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
