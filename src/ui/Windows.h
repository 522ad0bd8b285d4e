#pragma once

// Helpers for packet handlers that update windows. A window is null if its layout is missing.

#include "ui/BadgeManager.h"
#include "ui/NGUIManager.h"

/// Returns a window, and loads it if necessary.
template <class Window> Ref<Window> window(NGType type)
{
    return NGUIManager::instance()->GetUI(type, true).template as<Window>();
}

/// Returns a part of a window, at any depth.
template <class Part> Ref<Part> partOf(NGType type, bool bLoad = true)
{
    const auto found = NGUIManager::instance()->GetUI(type, bLoad);
    return found ? found->object()->template getBelow<Part>(true) : nullptr;
}

/// Returns a window if it is visible, otherwise null.
template <class Window> Ref<Window> shownWindow(NGType type)
{
    return NGUIManager::instance()->IsLoadedActive(type) ? window<Window>(type) : nullptr;
}

/// Checks whether the badges that lead to a window must change.
inline void checkBadge(NGType type) { BadgeManager::instance()->CheckBadgePath(type); }

/// Updates a visible window with `show`; otherwise checks its badges.
template <class Window, class Show> void showOrMark(NGType type, Show show)
{
    if (const auto shown = shownWindow<Window>(type))
        show(*shown);
    else
        checkBadge(type);
}
