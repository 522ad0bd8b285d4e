#pragma once

#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "net/protocol/Enums.h"

#include <string>

struct _PACKET_BROADCAST_PLAYER_CHAT;

/// The lines of the chat.
class InterChattingMini
{
public:
    static void AddChatData(eCHATTYPE, int32_t, eCLASS, const std::string&, const std::string&, const std::string&)
    {
        UNBUILT();
    }
    static void AddChatData(const Held<_PACKET_BROADCAST_PLAYER_CHAT>& chat) { UNBUILT(); }
};
