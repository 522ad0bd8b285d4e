#pragma once

#include "engine/Callback.h"
#include "engine/Component.h"
#include "engine/Math.h"

#include <string>

/// View of a web page. The implementation depends on the platform: desktops open the page in the browser. Destroy the view's
/// object to close it.
class WebView : public Component
{
public:
    /// Creates an empty view on a new child object of `parent`.
    static Ref<WebView> make(const Ref<GameObject>& parent);

    /// Sets the view's rectangle on the screen, in pixels from the bottom left.
    virtual void SetFrame(const Rect& pixels) = 0;
    /// Opens a web page.
    virtual void Load(const std::string& url) = 0;
    virtual void GoBack() = 0;
    virtual void GoForward() = 0;

    Callback<void(int statusCode, const std::string& url)> OnLoadFinished;
    /// Callback for a request to close the view. The view destroys its object if the result is true.
    Callback<bool()> OnShouldClose;
};
