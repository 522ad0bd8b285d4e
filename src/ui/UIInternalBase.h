#pragma once

#include "engine/Layout.h"

class NGUIBehaviour;

/// Base class of panels inside windows, such as pages, dialogs and list items.
class UIInternalBase : public Component
{
public:
    /// Innermost window that contains the panel.
    Ref<NGUIBehaviour> baseNGUI;
    void SetBaseNGUI(const Ref<NGUIBehaviour>& baseNGUI) { this->baseNGUI = baseNGUI; }
    void buildParts(LayoutBuilder& builder) override;

    virtual void Opening() {} // called when the panel is shown
    virtual void Closing() {} // called when the panel is hidden
    virtual void Init() {}    // called by the window, for preparation
    virtual void OnOpen();
    virtual void OnClose();
    /// Opens the panel. Until the next frame, the panel is nearly transparent, to hide an unfinished layout.
    virtual void OnSafeOpen();
    virtual bool IsNewContent() { return false; }

protected:
    void enabled() override { Opening(); }
    void disabled() override { Closing(); }
};
