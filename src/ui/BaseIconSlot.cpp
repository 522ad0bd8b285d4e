#include "ui/BaseIconSlot.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "ui/AtlasLink.h"

namespace
{
COMPONENT(BaseIconSlot)
}

void BaseIconSlot::SetDataItem(uint32_t iconIndex, const std::string& name, int32_t count, int32_t needCount)
{
    AtlasLink::UISprite(spriteIcon, iconIndex);
    labelName->setText(name);
    if (needCount != 0)
        labelCount->setText(
            StringMng::Format("{0}{1}[-]/{2}", count < needCount ? "[DF6B55]" : "[6BDF55]", count, needCount));
    else
        labelCount->setText(count < 2 ? "" : std::to_string(count));
}
