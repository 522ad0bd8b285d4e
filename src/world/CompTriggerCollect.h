#pragma once

#include "engine/Component.h"

/// Trigger around a gatherable object, which offers it on the CollectButton.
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
