#pragma once

#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

/// A party that was found.
class UIPartyData : public UIInternalBase
{
public:
    void OnJoin() { UNBUILT(); }
    void OnSearchMember() { UNBUILT(); }
};
