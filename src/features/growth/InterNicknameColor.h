#pragma once

#include "ui/NGUIBehaviour.h"

/// Chooses the colours of the player's name.
class InterNicknameColor : public NGUIBehaviour
{
public:
    int32_t nItemSerial = 0; // that pays for it
};
