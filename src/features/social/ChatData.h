#pragma once

#include "engine/Slots.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"

#include <algorithm>
#include <string>
#include <vector>

/// Chat message.
struct ChatData
{
    /// Text of a message for the chat window or for the chat panel of the HUD, with the measured height.
    struct ChatMessage
    {
        std::string message;
        int32_t height = 0, fontSize = 0;
    };

    eCHATTYPE chatType{};
    int32_t nSenderID = 0;
    bool bMy = false;
    std::string nameInfo; // channel, class icon, name
    std::string time;
    UserText whisperer;          // partner of a whisper
    ChatMessage chatMessage;     // for the chat window, below the name
    ChatMessage chatMessageMini; // for the chat panel of the HUD, in one line with the name
    bool hide = false;           // visible only in the "all" channel
};

using ChatLines = std::vector<Held<ChatData>>;

inline void forget(const ChatLines& old, ChatLines& lines)
{
    std::erase_if(lines, [&](const auto& line) { return std::ranges::find(old, line) != old.end(); });
}
