#pragma once

#include "engine/Layout.h"

class Label;

/// Shows the text of the label on its object letter by letter, from when it becomes active.
class Typewriter : public Component
{
public:
    int charactersPerSecond = 30;
    /// The last letter shows.
    EventList onFinished;

    /// From the first letter of the present text.
    void restart();
    /// Shows all that is left at once.
    void finish();
    bool isTyping() const { return typing_; }

    EventList* event(const std::string& name) override;
    LAYOUT_FIELDS(charactersPerSecond)

protected:
    void enabled() override;
    void updated() override;

private:
    Ref<Label> label_;
    float shown_ = 0;
    bool typing_ = false;
};
