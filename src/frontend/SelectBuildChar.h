#pragma once

#include "world/BaseCharBuildInfo.h"

/// A character of the account, in the character selection.
class SelectBuildChar : public BaseCharBuildInfo
{
public:
    uint8_t facestyle = 0, hairstyle = 0, haircolor = 0, voicestyle = 0;
};
