#pragma once

#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

#include <string>

struct _PACKET_BROADCAST_NOTICE;

/// Notices of the server, and why something went wrong.
class InterMessageWhy : public NGUIBehaviour
{
public:
    static void SetMessage(const std::string& title, const std::string& message, int value, Action onClose = {})
    {
        UNBUILT(onClose);
    }
    void AddNotice(const Held<_PACKET_BROADCAST_NOTICE>& notice) { UNBUILT(); }
};
