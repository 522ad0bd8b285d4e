#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/TweenScale.h"
#include "ui/NGUIBehaviour.h"

/// Combo counter: consecutive hits of the own character on monsters. Visible from the second hit on.
class InterCombo : public NGUIBehaviour
{
public:
    Ref<GameObject> goCombo;
    Ref<Label> labelCount;
    Ref<TweenScale> tweenCount; // plays at each hit

    inline static int32_t nCount = 0;
    static void AddCombo();
    void Add();
    void Clear();

    LAYOUT_FIELDS(goCombo, labelCount, tweenCount)

protected:
    void created() override { Clear(); }
};
