#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

#include <string>

class WebView;

/// Panel with a web page below a title bar. The page is loaded only while the panel is visible.
class UIWebView : public Component
{
public:
    Ref<Sprite> m_TopHeight; // the title bar
    Ref<Label> m_TitleLable;

    /// Sets the title, and loads the page `url` as soon as the panel is visible. Only http and https addresses are loaded.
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
    Rect m_Frame; // frame of the page
};
