#pragma once

#include "engine/Component.h"
#include "engine/GameObject.h"

/// Beacon that leads automatic play to the next gate of a dungeon. Removed when the player's character arrives or has a target.
class CompTriggerBeacon : public Component
{
public:
    float radius = 1;

    /// Creates a beacon on the ground at a gate.
    static void CreateBeacon(const Ref<GameObject>& orig);

protected:
    void created() override;
    void started() override;
    void triggerEntered(const Ref<Collider>& other) override;

private:
    void DeleteBeacon();
    Task MoveToBeacon();
};
