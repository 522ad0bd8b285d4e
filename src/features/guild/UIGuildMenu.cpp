/*
 * Gives derived dialogs a close button and a stored callback: closing by the button skips the
 * callback, while Done() closes the dialog first and then runs it.
 */
#include "features/guild/UIGuildMenu.h"

#include "engine/LayoutBuilder.h"

void UIGuildMenu::buildParts(LayoutBuilder& builder)
{
    UIInternalBase::buildParts(builder);
    btnClose = builder.part<Button>("btnClose", {}, "close");
    btnClose->onClick.add(this, &UIGuildMenu::Close);
}

void UIGuildMenu::OnOpen(Action update)
{
    _callbackUpdate = std::move(update);
    UIInternalBase::OnOpen();
}

void UIGuildMenu::Done()
{
    if (!object()->isActive()) return;
    // A copy is run, so that an action which reopens this dialog cannot replace the callback
    // during its own call.
    const Action update = _callbackUpdate;
    OnClose();
    update();
}
