#pragma once

#include "ui/NGType.h"

#include <span>

/// What is known of a window before it is loaded.
struct WindowKind
{
    NGType ngType;
    const char* file; // of its template, within the folder of all
    struct
    {
        bool bCloseable, bFullMode, bUnfocusClose, bCameraHide; // see NGUIBehaviour
    } behaviour;
};

/// All windows of the game.
std::span<const WindowKind> windowList();
