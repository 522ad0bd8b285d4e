#pragma once

#include "ui/NGUIBehaviour.h"
#include "ui/UIWebView.h"

/// A web page over the game.
class InterWebView : public NGUIBehaviour
{
public:
    Ref<UIWebView> uiWebView;

    /// Opens the window with this page.
    static void OpenUrl(const std::string& url, const std::string& title);
    /// Only shows another page in it.
    void SetPage(const std::string& url, const std::string& title);
    /// Also when the page asks for it.
    void OnClickClose() { OnClose(false); }

    LAYOUT_FIELDS(uiWebView)
};
