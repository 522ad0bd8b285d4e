#pragma once

#include "engine/Component.h"

/// A place that the camera shows when the own character walks in, once.
class CompTriggerCamTween : public Component
{
public:
    int32_t tween = 0; // the row of the camera's move

protected:
    void triggerEntered(const Ref<Collider>& other) override;
};
