#pragma once

#include "ui/NGUIBehaviour.h"

/// Empty full-screen window, for screenshots. Hides most other windows, and the names in the world.
class InterEmpty : public NGUIBehaviour
{
public:
    void OnOpen() override;
    void OnClose(bool bBack) override;
};
