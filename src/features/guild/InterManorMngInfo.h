#pragma once

#include "ui/NGUIBehaviour.h"

/// Help window about the manor keepers.
class InterManorMngInfo : public NGUIBehaviour
{
public:
    void OnClose(bool bBack) override;
};
