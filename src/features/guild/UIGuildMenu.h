#pragma once

#include "engine/ui/Button.h"
#include "ui/UIInternalBase.h"

/// Base class of dialogs in the guild and manor windows. A dialog closes when its page is hidden.
class UIGuildMenu : public UIInternalBase
{
public:
    Ref<Button> btnClose;

    /// Opens the dialog, and stores `update` for Done().
    virtual void OnOpen(Action update);
    void Closing() override { OnClose(); }

    void buildParts(LayoutBuilder& builder) override;

protected:
    /// Closes the dialog, and runs the action that OnOpen() has received. Does nothing if the dialog is already closed.
    void Done();

    Action _callbackUpdate;

private:
    void Close() { OnClose(); }
};
