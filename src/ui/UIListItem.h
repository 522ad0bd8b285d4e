#pragma once

#include "engine/ui/Label.h"

/// List item with several texts.
class UIListItem : public Component
{
public:
    std::vector<Ref<Label>> labels;
    /// Shows the texts, and clears the remaining labels.
    void SetData(const std::vector<std::string>& data);

    LAYOUT_FIELDS(labels)
};
