#pragma once

#include "ui/NGUIBehaviour.h"

/// What the manor's keepers are good for. All of it stands in the layout.
class InterManorMngInfo : public NGUIBehaviour
{
public:
    void OnClose(bool bBack) override;
};
