#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/TweenScale.h"
#include "ui/NGUIBehaviour.h"

/// How many hits the own character has landed in a row. It shows from the second one on.
class InterCombo : public NGUIBehaviour
{
public:
    Ref<GameObject> goCombo;
    Ref<Label> labelCount;
    Ref<TweenScale> tweenCount; // plays with each hit

    inline static int32_t nCount = 0;
    /// One more.
    static void AddCombo();
    void Add();
    void Clear();

    LAYOUT_FIELDS(goCombo, labelCount, tweenCount)

protected:
    void created() override { Clear(); }
};
