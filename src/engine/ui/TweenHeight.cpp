#include "engine/ui/TweenHeight.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Widget.h"

namespace
{
COMPONENT(TweenHeight)
}

int TweenHeight::value() const { return object()->get<Widget>()->height(); }
void TweenHeight::setValue(int value) { object()->get<Widget>()->setHeight(value); }
