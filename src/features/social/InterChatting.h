#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

#include <string>

/// The large view of the chat.
class InterChatting : public NGUIBehaviour
{
public:
    /// A line for developers.
    static void AddDevText(const std::string& text, bool log) { UNBUILT(); }
};
