#pragma once

#include "engine/Component.h"
#include "engine/GameObject.h"

/// Leads who plays by itself to the next gate of a dungeon, until it is there or has found somebody to fight.
class CompTriggerBeacon : public Component
{
public:
    float radius = 1;

    /// On the ground at this gate.
    static void CreateBeacon(const Ref<GameObject>& orig);

protected:
    void created() override;
    void started() override;
    void triggerEntered(const Ref<Collider>& other) override;

private:
    void DeleteBeacon();
    Task MoveToBeacon();
};
