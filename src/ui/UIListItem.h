#pragma once

#include "engine/ui/Label.h"

/// A row of texts.
class UIListItem : public Component
{
public:
    std::vector<Ref<Label>> labels;
    /// Labels beyond the last text become empty.
    void SetData(const std::vector<std::string>& data);

    LAYOUT_FIELDS(labels)
};
