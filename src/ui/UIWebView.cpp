/*
 * Keeps a web page in a panel from the moment it is shown until it is hidden. OpenUrl() and
 * enabled() can come in either order: both end in Load(), which waits for a web view and an
 * address. disabled() drops both, so a panel that is shown again needs a new OpenUrl().
 */
#include "ui/UIWebView.h"

#include "device/NativeManager.h"
#include "device/WebView.h"
#include "engine/LayoutBuilder.h"
#include "engine/render/Window.h"
#include "engine/ui/UIRoot.h"
#include "engine/WebPage.h"
#include "ui/InterWebView.h"
#include "ui/NGUIManager.h"

void UIWebView::enabled()
{
    m_webView = WebView::make(object());
    m_webView->OnLoadFinished = {this, &UIWebView::LoadFinishedDelegate};
    m_webView->OnShouldClose = {this, &UIWebView::ShouldCloseDelegate};
    // Forgetting the old frame makes updated() pass one to the new view even if the screen size is
    // unchanged.
    m_Frame = {};
    updated();
    Load();
}

/// Adapts the frame of the page to the screen size.
void UIWebView::updated()
{
    const auto width = static_cast<float>(NativeManager::GetDisplayWidth()),
               height = static_cast<float>(NativeManager::GetDisplayHeight());
    const float perUnit = height / static_cast<float>(UIRoot::find()->activeHeight());
    // Title bar height in pixels: 1080 pixels for 720 units give 1.5 per unit, so 80 units take
    // 120 + 1 = 121.
    const float margin = std::floor(perUnit * static_cast<float>(m_TopHeight->height())) + 1;
    const Rect frame{0, 0, width, height - margin};
    if (frame != m_Frame) m_webView->SetFrame(m_Frame = frame);
}

void UIWebView::disabled()
{
    if (m_webView) std::exchange(m_webView, {})->object()->destroy();
    m_Url.clear();
}

void UIWebView::OpenUrl(const std::string& url, const std::string& title)
{
    m_Url = url;
    m_TitleLable->setText(title);
    Load();
}

void UIWebView::Load()
{
    if (m_webView && !m_Url.empty() && isWebPage(m_Url)) m_webView->Load(m_Url);
}

void UIWebView::OnClickGoBack()
{
    if (m_webView) m_webView->GoBack();
}

void UIWebView::OnClickGoForward()
{
    if (m_webView) m_webView->GoForward();
}

void UIWebView::OnClickClose() { NGUIManager::instance()->GetUI<InterWebView>(NGType::WebView, false)->OnClickClose(); }

bool UIWebView::ShouldCloseDelegate()
{
    OnClickClose();
    return false;
}
