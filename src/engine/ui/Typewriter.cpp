/*
 * Counts characters as time passes and limits the label to that number. Activation and restart()
 * begin at zero; finish() ends the typing, early or when the count reaches the text's length.
 */
#include "engine/ui/Typewriter.h"

#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "engine/ui/Label.h"

namespace
{
COMPONENT(Typewriter)
}

EventList* Typewriter::event(const std::string& name)
{
    return name.empty() || name == "onFinished" ? &onFinished : nullptr;
}

void Typewriter::enabled()
{
    label_ = object()->get<Label>();
    restart();
}

void Typewriter::restart()
{
    shown_ = 0;
    typing_ = true;
    if (label_) label_->setShownCharacters(0);
}

void Typewriter::finish()
{
    if (!typing_) return;
    // Cleared before the event, so that a listener can call restart().
    typing_ = false;
    if (label_) label_->setShownCharacters(SIZE_MAX);
    onFinished();
}

void Typewriter::updated()
{
    if (!typing_) return;
    // Keeps fractions: at 30 characters per second, a frame of 1/60 s adds 0.5.
    shown_ += Time::step() * static_cast<float>(charactersPerSecond);
    const auto shown = static_cast<size_t>(shown_);
    if (!label_ || shown >= label_->characterCount())
        finish();
    else
        label_->setShownCharacters(shown);
}
