#pragma once

#include "engine/Layout.h"

/// Runs its listeners each time its object becomes active.
class EventActive : public Component
{
public:
    EventList onAction; // the default event
    void Execute() { onAction(); }

    EventList* event(const std::string& name) override
    {
        return name.empty() || name == "onAction" ? &onAction : nullptr;
    }
    LAYOUT_HANDLERS(Execute)

protected:
    void enabled() override { Execute(); }
};
