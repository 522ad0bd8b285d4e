#include "engine/ui/TweenWidth.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Widget.h"

namespace
{
COMPONENT(TweenWidth)
}

int TweenWidth::value() const { return object()->get<Widget>()->width(); }
void TweenWidth::setValue(int value) { object()->get<Widget>()->setWidth(value); }
