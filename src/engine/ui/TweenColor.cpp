#include "engine/ui/TweenColor.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Widget.h"

namespace
{
COMPONENT(TweenColor)
}

Color TweenColor::value() const { return object()->get<Widget>()->color(); }
void TweenColor::setValue(Color value) { object()->get<Widget>()->setColor(value); }
