#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Table.h"
#include "ui/NGUIBehaviour.h"

/// Lines in the field that tell how something goes on. Each goes away by itself.
class TempMessage : public NGUIBehaviour
{
public:
    Template<Label> baseMessageCenter;
    Ref<Table> uiTableCenter;

    /// Only while the window shows.
    static void AddMessage(const std::string& message);
    void Message(const std::string& message);
    /// For the tween of a line: its end is the line's end.
    void TimeDestroy();

    LAYOUT_FIELDS(uiTableCenter, baseMessageCenter)
    LAYOUT_HANDLERS(TimeDestroy)
};
