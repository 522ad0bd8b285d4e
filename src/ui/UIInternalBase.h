#pragma once

#include "engine/Layout.h"

class NGUIBehaviour;

/// Base of panels inside windows: tabs, pages, lists, headers.
class UIInternalBase : public Component
{
public:
    /// The window that it belongs to: the nearest one above it.
    Ref<NGUIBehaviour> baseNGUI;
    void SetBaseNGUI(const Ref<NGUIBehaviour>& baseNGUI) { this->baseNGUI = baseNGUI; }
    void buildParts(LayoutBuilder& builder) override;

    virtual void Opening() {} // each time it starts to show
    virtual void Closing() {} // each time it stops showing
    virtual void Init() {}    // the window prepares it
    virtual void OnOpen();
    virtual void OnClose();
    /// Nearly unseen for a frame, until everything in it has its place.
    virtual void OnSafeOpen();
    virtual bool IsNewContent() { return false; }

protected:
    void enabled() override { Opening(); }
    void disabled() override { Closing(); }
};
