#pragma once

#include "ui/NGUIBehaviour.h"
#include "ui/UIWebView.h"

/// Web page in a full-screen window.
class InterWebView : public NGUIBehaviour
{
public:
    Ref<UIWebView> uiWebView;

    static void OpenUrl(const std::string& url, const std::string& title);
    /// Replaces the page.
    void SetPage(const std::string& url, const std::string& title);
    /// Closes the window and the page in it.
    void OnClickClose() { OnClose(false); }

    LAYOUT_FIELDS(uiWebView)
};
