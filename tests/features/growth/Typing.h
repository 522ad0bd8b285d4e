#pragma once

#include "developers/DevelopManager.h"
#include "engine/Frame.h"

/// Runs developer commands, as typed into the chat.
inline void type(std::initializer_list<const char*> commands)
{
    for (const char* command : commands) {
        DevelopManager::Inst()->DevelopeOrder(command);
        for (int frames = 0; frames < 3; ++frames) Frame::run();
    }
}
