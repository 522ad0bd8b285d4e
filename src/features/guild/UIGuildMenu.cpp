#include "features/guild/UIGuildMenu.h"

#include "engine/LayoutBuilder.h"

void UIGuildMenu::OnOpen(Action update)
{
    _callbackUpdate = std::move(update);
    UIInternalBase::OnOpen();
}

void UIGuildMenu::Done()
{
    if (!object()->isActive()) return;
    const Action update = _callbackUpdate;
    OnClose();
    update();
}
