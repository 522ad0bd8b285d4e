#pragma once

// Helpers for packet handlers that update windows. A window is null if its layout is missing.

#include "ui/BadgeManager.h"
#include "ui/NGUIManager.h"

/// Returns a window, and loads it if necessary.
template <class Window> Ref<Window> window(NGType type)
{
    return NGUIManager::instance()->GetUI(type, true).template as<Window>();
}

/// Returns the first component of the type `Part` in a window, at any depth, or null. `bLoad`: loads the window if necessary.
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

/// Checks a window for news, and updates the badges that lead to the window.
inline void checkBadge(NGType type) { BadgeManager::instance()->CheckBadgePath(type); }

/// Calls `show` with the window if it is visible. Otherwise, checks the window for news with checkBadge().
template <class Window, class Show> void showOrMark(NGType type, Show show)
{
    if (const auto shown = shownWindow<Window>(type))
        show(*shown);
    else
        checkBadge(type);
}
