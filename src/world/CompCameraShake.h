/*
 * Publishes the field camera's shake component through a static reference, set when the component
 * is created; until then, Shake() does nothing and isShaking() is false.
 */
#pragma once

#include "world/CompUICameraShake.h"

/// Shake effect of the field camera, with global access.
class CompCameraShake : public CompUICameraShake
{
public:
    inline static Ref<CompCameraShake> Inst;

    // Replaces only level 6 of the base class; levels 1 to 5 stay the same.
    CompCameraShake() { strongest = {2.5f, 0.01f, 70, 2}; }

    static void Shake(float duration, float amount, float speed, float pow)
    {
        if (Inst) Inst->CompUICameraShake::Shake(duration, amount, speed, pow);
    }
    static bool isShaking() { return Inst && Inst->CompUICameraShake::isShaking(); }

protected:
    void created() override { Inst = this; }
};
