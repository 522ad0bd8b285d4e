#pragma once

#include "engine/ui/Toggle.h"

#include <any>

/// Toggle with a name, for lists of options.
class NameToggle : public Component
{
public:
    Opt<Label> labelName;
    Ref<Toggle> toggle;

    // ---- For the owner
    int32_t data = 0;
    std::any obj;
    /// Called in the frame after the toggle was switched on.
    Callback<void(const Ref<NameToggle>&)> actionChange;

    void SetData(const std::string& strName, bool select);

    LAYOUT_FIELDS(labelName, toggle)

private:
    void OnChange();
};
