#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

#include <string>

/// A web page inside a window.
class UIWebView : public Component
{
public:
    void OpenUrl(const std::string&, const std::string&) { UNBUILT(); }
};
