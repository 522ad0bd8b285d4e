#pragma once

#include "engine/Component.h"

class BoxCollider;

/// Wall that stops players, except for players of its own faction.
class TriggerObstacle : public Component
{
public:
    void Init(int32_t classifyforce, const Ref<BoxCollider>& collider);

protected:
    void triggerEntered(const Ref<Collider>& other) override;
    void triggerLeft(const Ref<Collider>& other) override;

private:
    int32_t _nClassifyForce = 0;
};
