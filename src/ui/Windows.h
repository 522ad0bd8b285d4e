#pragma once

// Windows that show what packets bring. A window can be missing: its layout may not be there.

#include "ui/BadgeManager.h"
#include "ui/NGUIManager.h"

/// Loaded first if need be.
template <class Window> Ref<Window> window(NGType type)
{
    return NGUIManager::instance()->GetUI(type, true).template as<Window>();
}

/// A part of a window, wherever it lies there.
template <class Part> Ref<Part> partOf(NGType type, bool bLoad = true)
{
    const auto found = NGUIManager::instance()->GetUI(type, bLoad);
    return found ? found->object()->template getBelow<Part>(true) : nullptr;
}

/// None unless the player sees it.
template <class Window> Ref<Window> shownWindow(NGType type)
{
    return NGUIManager::instance()->IsLoadedActive(type) ? window<Window>(type) : nullptr;
}

/// Something has changed that the badges which lead to a window may have to show.
inline void checkBadge(NGType type) { BadgeManager::instance()->CheckBadgePath(type); }

/// A window that the player sees shows the news; for another its badges are checked.
template <class Window, class Show> void showOrMark(NGType type, Show show)
{
    if (const auto shown = shownWindow<Window>(type))
        show(*shown);
    else
        checkBadge(type);
}
