#pragma once

#include "engine/ui/Label.h"

/// List item with several texts.
class UIListItem : public Component
{
public:
    std::vector<Ref<Label>> labels;
    /// Clears the labels beyond the last text.
    void SetData(const std::vector<std::string>& data);

    LAYOUT_FIELDS(labels)
};
