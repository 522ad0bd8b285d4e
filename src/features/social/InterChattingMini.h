#pragma once

#include "engine/Math.h"
#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "net/protocol/Enums.h"

#include <map>
#include <string>

struct _PACKET_BROADCAST_PLAYER_CHAT;

/// The lines of the chat.
class InterChattingMini
{
public:
    /// How a channel shows.
    struct ChatTypeData
    {
        Color color;
    };
    inline static const std::map<eCHATTYPE, ChatTypeData> dicChatColor{
        {eCHATTYPE::CHATTYPE_NOTICE, {Color::rgb(0xFCD03C)}},  {eCHATTYPE::CHATTYPE_REGION, {Color::rgb(0xFFB249)}},
        {eCHATTYPE::CHATTYPE_PARTY, {Color::rgb(0x4AADFF)}},   {eCHATTYPE::CHATTYPE_MUNPA, {Color::rgb(0x8DDF55)}},
        {eCHATTYPE::CHATTYPE_WHISPER, {Color::rgb(0xC43FFF)}}, {eCHATTYPE::CHATTYPE_PROMOTE, {Color::rgb(0xFF5D21)}},
        {eCHATTYPE::CHATTYPE_EMOTION, {Color::rgb(0xFFFFFF)}}};

    static void AddChatData(eCHATTYPE, int32_t, eCLASS, const std::string&, const std::string&, const std::string&)
    {
        UNBUILT();
    }
    static void AddChatData(const Held<_PACKET_BROADCAST_PLAYER_CHAT>& chat) { UNBUILT(); }
};
