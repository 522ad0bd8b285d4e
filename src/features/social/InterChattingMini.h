#pragma once

#include "engine/Unbuilt.h"
#include "net/protocol/Enums.h"

#include <string>

/// The lines of the chat.
class InterChattingMini
{
public:
    static void AddChatData(eCHATTYPE, int32_t, eCLASS, const std::string&, const std::string&, const std::string&)
    {
        UNBUILT();
    }
};
