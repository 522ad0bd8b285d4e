#pragma once

#include "engine/Layout.h"

/// Tells its listeners each time that its object shows.
class EventActive : public Component
{
public:
    EventList onAction; // its main event
    void Execute() { onAction(); }

    EventList* event(const std::string& name) override
    {
        return name.empty() || name == "onAction" ? &onAction : nullptr;
    }
    LAYOUT_HANDLERS(Execute)

protected:
    void enabled() override { Execute(); }
};
