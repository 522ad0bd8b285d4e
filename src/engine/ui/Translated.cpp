/*
 * Gives the label a modifier that looks its text up in Localization, and sets that modifier again
 * each time Localization calls the listener.
 */
#include "engine/ui/Translated.h"

#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/ui/Control.h"

namespace
{
COMPONENT(Translated)
}

void Translated::created()
{
    Localization::addListener({this, &Translated::Translate});
    Translate();
}

void Translated::Translate()
{
    const auto control = object()->get<Control>();
    const Ref<Label> label = control ? control->label : object()->get<Label>();
    label->setModifier([](const std::string& term) { return Localization::text(term); });
}
