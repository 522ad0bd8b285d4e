#pragma once

#include "engine/Slots.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"

#include <algorithm>
#include <string>
#include <vector>

/// A line of the chat.
struct ChatData
{
    /// One of the two forms in which it shows, with the room that this takes.
    struct ChatMessage
    {
        std::string message;
        int32_t height = 0, fontSize = 0;
    };

    eCHATTYPE chatType{};
    int32_t nSenderID = 0;
    bool bMy = false;
    std::string nameInfo; // channel, sign of the class, name
    std::string time;
    UserText whisperer;          // with whom one whispers
    ChatMessage chatMessage;     // below the name, in the window
    ChatMessage chatMessageMini; // all in one, on the field
    bool hide = false;           // shows only among all lines
};

using ChatLines = std::vector<Held<ChatData>>;

inline void forget(const ChatLines& old, ChatLines& lines)
{
    std::erase_if(lines, [&](const auto& line) { return std::ranges::find(old, line) != old.end(); });
}
