#pragma once

#include "ui/NGUIBehaviour.h"

/// Empty window: hides all windows and names, for screenshots.
class InterEmpty : public NGUIBehaviour
{
public:
    void OnOpen() override;
    void OnClose(bool bBack) override;
};
