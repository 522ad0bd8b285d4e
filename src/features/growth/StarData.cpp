#include "features/growth/StarData.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(StarData)
}

Ref<StarData> StarData::parent() const
{
    const auto other = parent_.empty() ? nullptr : object()->parent()->find(parent_);
    return other ? other->get<StarData>() : nullptr;
}
