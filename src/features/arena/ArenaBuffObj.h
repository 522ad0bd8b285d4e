#pragma once

#include "engine/Component.h"

/// A blessing in the team arena: who touches it has it. There is one at a time.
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
