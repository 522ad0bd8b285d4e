#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

class Entity;

/// Somebody talks to the player.
class InterNpcTalk : public NGUIBehaviour
{
public:
    /// `finish` runs when the last of the lines has been read, or all are skipped. Nobody needs to stand there.
    void OnOpenTalk(const std::vector<uint32_t>& listTalk, Action finish, const Ref<Entity>& entity)
    {
        UNBUILT(finish);
    }
};
