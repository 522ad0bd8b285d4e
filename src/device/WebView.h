#pragma once

#include "engine/Callback.h"
#include "engine/Component.h"
#include "engine/Math.h"

#include <string>

/// The platform's view of web pages, over the game. Each platform has its own; on a desktop it is
/// device/desktop/DesktopWebView.cpp. It is there until its object is destroyed.
class WebView : public Component
{
public:
    /// A new one, on an object of its own, which shows nothing yet.
    static Ref<WebView> make(const Ref<GameObject>& parent);

    /// Where it lies on the screen, in pixels from the bottom left.
    virtual void SetFrame(const Rect& pixels) = 0;
    /// Loads a page, and shows the view.
    virtual void Load(const std::string& url) = 0;
    virtual void GoBack() = 0;
    virtual void GoForward() = 0;

    Callback<void(int statusCode, const std::string& url)> OnLoadFinished;
    /// The page asks to be closed; false: somebody else closes the view.
    Callback<bool()> OnShouldClose;
};
