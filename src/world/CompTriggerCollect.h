#pragma once

#include "engine/Component.h"

/// Trigger volume around a gatherable object. Tells CollectButton when the player's character enters or leaves the volume.
class CompTriggerCollect : public Component
{
public:
    float radius = 1, height = 2;

    void SetEntity(int32_t id) { id_ = id; }

protected:
    void created() override;
    void triggerEntered(const Ref<Collider>& other) override;
    void triggerLeft(const Ref<Collider>& other) override;

private:
    int32_t id_ = 0; // id of the object
};
