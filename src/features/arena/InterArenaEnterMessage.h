#pragma once

#include "engine/ui/Label.h"
#include "ui/NGUIBehaviour.h"

/// Countdown before a match of the team arena.
class InterArenaEnterMessage : public NGUIBehaviour
{
public:
    Ref<Label> labelCount;

    void OnOpen() override;
    void SetCount(int32_t count);

    static void Open();
    static void Set(int32_t count);
    static void Close();

    LAYOUT_FIELDS(labelCount)
};
