#pragma once

#include "engine/Component.h"

/// Buff pickup of the team arena. Asks the server for the buff when the player's character touches it. At most one exists at a
/// time.
class ArenaBuffObj : public Component
{
public:
    static void CreateArenaBuffObj(int32_t buffid);
    static void DestroyArenaBuffObj();

protected:
    void triggerEntered(const Ref<Collider>& other) override;

private:
    void SetBuffID(int32_t id);

    int32_t buffID = 0;
};
