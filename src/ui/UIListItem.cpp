/*
 * Writes strings into labels by index, skipping null labels and ignoring surplus strings.
 */
#include "ui/UIListItem.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(UIListItem)
}

void UIListItem::SetData(const std::vector<std::string>& data)
{
    for (size_t i = 0; i < labels.size(); ++i)
        if (labels[i]) labels[i]->setText(i < data.size() ? data[i] : "");
}
