#pragma once

#include "engine/Callback.h"
#include "engine/Component.h"
#include "engine/Math.h"

#include <string>

/// Web page view over the game, with an implementation for each platform. Closed by destroying its object.
class WebView : public Component
{
public:
    /// Creates an empty view on its own object.
    static Ref<WebView> make(const Ref<GameObject>& parent);

    /// Sets the position on the screen, in pixels from the bottom left.
    virtual void SetFrame(const Rect& pixels) = 0;
    /// Loads and shows a page.
    virtual void Load(const std::string& url) = 0;
    virtual void GoBack() = 0;
    virtual void GoForward() = 0;

    Callback<void(int statusCode, const std::string& url)> OnLoadFinished;
    /// Called when the page requests to be closed. Return false if other code closes the view.
    Callback<bool()> OnShouldClose;
};
