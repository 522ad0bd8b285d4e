#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Table.h"
#include "ui/NGUIBehaviour.h"

/// Short messages in the game field. Each disappears by itself.
class TempMessage : public NGUIBehaviour
{
public:
    Template<Label> baseMessageCenter;
    Ref<Table> uiTableCenter;

    /// Adds a message if the window is visible.
    static void AddMessage(const std::string& message);
    void Message(const std::string& message);
    /// Removes a message at the end of its tween.
    void TimeDestroy();

    LAYOUT_FIELDS(uiTableCenter, baseMessageCenter)
    LAYOUT_HANDLERS(TimeDestroy)
};
