#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// A message on a scroll that unrolls, and closes by itself.
class InterQuestAZMessage : public NGUIBehaviour
{
public:
    /// `step` stands above the message, if there is any. `delay`: until it fades, in seconds.
    static void Set(const std::string& message, const std::string& step, float delay, Action onClose)
    {
        UNBUILT(onClose);
    }
};
