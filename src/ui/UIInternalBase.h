#pragma once

#include "engine/Layout.h"

class NGUIBehaviour;

/// Base class of panels inside windows: tabs, pages, lists, headers.
class UIInternalBase : public Component
{
public:
    /// Window that contains the panel: the nearest one above it.
    Ref<NGUIBehaviour> baseNGUI;
    void SetBaseNGUI(const Ref<NGUIBehaviour>& baseNGUI) { this->baseNGUI = baseNGUI; }
    void buildParts(LayoutBuilder& builder) override;

    virtual void Opening() {} // called when the panel is shown
    virtual void Closing() {} // called when the panel is hidden
    virtual void Init() {}    // called by the window, for preparation
    virtual void OnOpen();
    virtual void OnClose();
    /// Opens the panel nearly transparent for a frame, until its layout is complete.
    virtual void OnSafeOpen();
    virtual bool IsNewContent() { return false; }

protected:
    void enabled() override { Opening(); }
    void disabled() override { Closing(); }
};
