#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

#include <string>

class WebView;

/// A web page in a window, below a bar with its title. The page is there only while the panel shows.
class UIWebView : public Component
{
public:
    Ref<Sprite> m_TopHeight; // the bar
    Ref<Label> m_TitleLable;

    /// Now, or else when the panel shows the next time. Nothing but http and https is loaded.
    void OpenUrl(const std::string& url, const std::string& title);

    void OnClickGoBack();
    void OnClickGoForward();
    void OnClickClose();

    LAYOUT_FIELDS(m_TopHeight, m_TitleLable)
    LAYOUT_HANDLERS(OnClickGoBack, OnClickGoForward, OnClickClose)

protected:
    void enabled() override;
    void updated() override;
    void disabled() override;

private:
    void Load();
    void LoadFinishedDelegate(int, const std::string&) {}
    bool ShouldCloseDelegate();

    std::string m_Url;
    Ref<WebView> m_webView;
    Rect m_Frame; // of the view
};
