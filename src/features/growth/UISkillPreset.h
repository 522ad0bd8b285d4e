#pragma once

#include "ui/UIInternalBase.h"

/// The quick slots of the present preset, in the window of the skills.
class UISkillPreset : public UIInternalBase
{
public:
    bool changeAutoToggle = false; // what is used automatically has changed
};
