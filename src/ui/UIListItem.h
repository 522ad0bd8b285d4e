#pragma once

#include "engine/ui/Label.h"

/// List item with several texts.
class UIListItem : public Component
{
public:
    std::vector<Ref<Label>> labels;
    /// Sets each label to the text at its index in `data`, or clears the label if there is none.
    void SetData(const std::vector<std::string>& data);

    LAYOUT_FIELDS(labels)
};
