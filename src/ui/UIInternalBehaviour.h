#pragma once

#include "engine/Layout.h"

class NGUIBehaviour;

/// Base of panels inside windows that fill themselves whenever they show.
class UIInternalBehaviour : public Component
{
public:
    /// The window that it belongs to: the nearest one above it.
    Ref<NGUIBehaviour> baseNGUI;
    void SetBaseNGUI(const Ref<NGUIBehaviour>& baseNGUI) { this->baseNGUI = baseNGUI; }
    void buildParts(LayoutBuilder& builder) override;

    virtual void OnInit() {}        // before its first frame, and each time it shows again
    virtual void OnSafeDisable() {} // each time it stops showing, but not when the program ends
    virtual void OnOpen();
    virtual void OnClose();

protected:
    // A class that overrides one of these calls the one here too.
    void enabled() override;
    void started() override;
    void disabled() override;

private:
    bool mStarted = false;
};
