#pragma once

#include "ui/NGUIBehaviour.h"

/// Nothing at all: clears the screen of windows and names, for pictures.
class InterEmpty : public NGUIBehaviour
{
public:
    void OnOpen() override;
    void OnClose(bool bBack) override;
};
