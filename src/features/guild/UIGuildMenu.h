#pragma once

#include "engine/ui/Button.h"
#include "ui/UIInternalBase.h"

/// Base of the dialogs over a guild's pages. None outlasts its page.
class UIGuildMenu : public UIInternalBase
{
public:
    Ref<Button> btnClose;

    /// `update` runs when something has changed.
    virtual void OnOpen(Action update);
    void Closing() override { OnClose(); }

    void buildParts(LayoutBuilder& builder) override;

protected:
    /// After a reply: the dialog goes, and the page shows what is new. Who has closed it meanwhile sees nothing.
    void Done();

    Action _callbackUpdate;

private:
    void Close() { OnClose(); }
};
