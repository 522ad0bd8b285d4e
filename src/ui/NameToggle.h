#pragma once

#include "engine/ui/Toggle.h"

#include <any>

/// One of several names to choose from.
class NameToggle : public Component
{
public:
    Opt<Label> labelName;
    Ref<Toggle> toggle;

    // ---- For its owner
    int32_t data = 0;
    std::any obj;
    /// It was switched on, in the frame before.
    Callback<void(const Ref<NameToggle>&)> actionChange;

    void SetData(const std::string& strName, bool select);

    LAYOUT_FIELDS(labelName, toggle)

private:
    void OnChange();
};
