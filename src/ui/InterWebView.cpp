/*
 * Fetches the web window from the window manager, opens it and then passes the address and title
 * on to the UIWebView inside it.
 */
#include "ui/InterWebView.h"

#include "engine/LayoutBuilder.h"
#include "ui/NGUIManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterWebView.prefab", InterWebView)
}

void InterWebView::OpenUrl(const std::string& url, const std::string& title)
{
    const auto window = NGUIManager::instance()->GetUI<InterWebView>(NGType::WebView, true);
    window->OnOpen();
    window->SetPage(url, title);
}

void InterWebView::SetPage(const std::string& url, const std::string& title) { uiWebView->OpenUrl(url, title); }
