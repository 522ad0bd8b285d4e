#pragma once

#include "engine/Layout.h"

class Label;

/// Typewriter effect: reveals the text of the label on its object character by character. Starts again at each activation.
class Typewriter : public Component
{
public:
    int charactersPerSecond = 30;
    /// Event: the whole text is visible.
    EventList onFinished;

    /// Starts again with the first character.
    void restart();
    /// Shows the whole text immediately.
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
