#pragma once

#include "engine/Layout.h"

class NGUIBehaviour;

/// Base class of panels inside windows. Calls OnInit() whenever the panel is shown, to load its content.
class UIInternalBehaviour : public Component
{
public:
    /// Innermost window that contains the panel.
    Ref<NGUIBehaviour> baseNGUI;
    void SetBaseNGUI(const Ref<NGUIBehaviour>& baseNGUI) { this->baseNGUI = baseNGUI; }
    void buildParts(LayoutBuilder& builder) override;

    virtual void OnInit() {}        // before the first frame, and each time the panel is shown again
    virtual void OnSafeDisable() {} // each time the panel is hidden, except at shutdown
    virtual void OnOpen();
    virtual void OnClose();

protected:
    // Overrides must call the base function.
    void enabled() override;
    void started() override;
    void disabled() override;

private:
    bool mStarted = false;
};
