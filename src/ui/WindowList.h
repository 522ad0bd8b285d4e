#pragma once

#include "ui/NGType.h"

#include <span>

/// Properties of a window type.
struct WindowKind
{
    NGType ngType;
    const char* file; // template path, below UI/ScriptPrefab/
    struct
    {
        bool bCloseable, bFullMode, bUnfocusClose, bCameraHide; // see NGUIBehaviour
    } behaviour;
};

/// Returns the properties of the windows.
std::span<const WindowKind> windowList();
