/*
 * Shows and hides a panel by switching its object on and off, with an optional dimmed first frame.
 */
#include "ui/UIInternalBase.h"

#include "engine/ui/Panel.h"
#include "ui/NGUIManager.h"

void UIInternalBase::buildParts(LayoutBuilder&) { baseNGUI = object()->getAbove<NGUIBehaviour>(); }

void UIInternalBase::OnOpen() { object()->setActive(true); }
void UIInternalBase::OnClose() { object()->setActive(false); }

void UIInternalBase::OnSafeOpen()
{
    // A widget takes precedence over a panel. The fade ends at 1, whatever the alpha was before.
    const auto fade = [widget = object()->get<Widget>(), panel = object()->get<Panel>()](float alpha) {
        if (widget)
            widget->setAlpha(alpha);
        else if (panel)
            panel->setAlpha(alpha);
    };
    if (NGUIManager::Get()) fade(0.1f);
    object()->setActive(true);
    NGUIManager::StartCoroutine_NextFrame({[fade] { fade(1); }});
}
