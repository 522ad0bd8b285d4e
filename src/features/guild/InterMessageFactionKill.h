#pragma once

#include "engine/Unbuilt.h"
#include "net/protocol/Enums.h"
#include "ui/NGUIBehaviour.h"

#include <string>

/// Who has killed whom in the war of the factions.
class InterMessageFactionKill : public NGUIBehaviour
{
public:
    void SetMessage(const std::string& attacker, const std::string& victim, eFACTION faction) { UNBUILT(); }
};
