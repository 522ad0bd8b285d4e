#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/TweenScale.h"
#include "ui/NGUIBehaviour.h"

/// Combo counter of the own character. Attacks on monsters increase it; after a pause, it begins again at 0.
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
