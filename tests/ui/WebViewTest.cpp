/*
 * Opens pages through the web window and checks its history, the addresses it accepts and the size
 * of the page. No browser is needed: the fixture listens to the log and collects each address that
 * would be opened, in order and followed by a space. The page itself is found by its object names,
 * so a missing WebPage means that none is open.
 */
#include "device/WebView.h"
#include "engine/Log.h"
#include "engine/ui/Finger.h"
#include "engine/ui/UIRoot.h"
#include "Pilot.h"
#include "ui/InterWebView.h"
#include "Windows.h"

/// Web view tests. The log tells which pages the system's browser would open.
class WebViewTest : public Windows
{
protected:
    std::string opened;
    Log::Subscriber read{[this](const std::string& text, const std::string&, Log::Type) {
        if (text.starts_with("Opens ")) opened += text.substr(6) + ' ';
    }};
    Ref<InterWebView> window = windows->GetUI<InterWebView>(NGType::WebView, true);

    WebViewTest() { Log::subscribe(read); }
    // The subscriber is a member, so the log must let go of it before it is destroyed.
    ~WebViewTest() override { Log::unsubscribe(read); }

    Ref<WebView> view() const { return window->object()->getBelow<WebView>(true); }
    void press(const char* button)
    {
        // A page opened just before needs frames to appear before its buttons can be tapped.
        run(0.1f);
        Finger().tap(window->uiWebView->object()->find(button));
    }
};

TEST_F(WebViewTest, NavigatesBackAndForward)
{
    InterWebView::OpenUrl("https://news.example.com/today?id=7", "News");
    std::string finished;
    view()->OnLoadFinished = [&](int, const std::string& url) { finished = url; };
    run(0.2f);
    EXPECT_EQ(finished, "https://news.example.com/today?id=7");
    EXPECT_EQ(window->uiWebView->m_TitleLable->text(), "News");
    EXPECT_EQ(Pilot::text("WebPage.labelSite"), "news.example.com");

    InterWebView::OpenUrl("http://b", "B");
    // There is no later page yet, so this opens nothing, and neither does the second step back
    // below. `opened` therefore has four entries for the two new pages and the two moves that
    // succeeded.
    press("buttonForward");
    press("buttonBack");
    press("buttonBack");
    EXPECT_EQ(Pilot::text("WebPage.labelAddress"), "https://news.example.com/today?id=7");
    press("buttonForward");
    EXPECT_EQ(Pilot::text("WebPage.labelSite"), "b");
    EXPECT_EQ(opened, "https://news.example.com/today?id=7 http://b https://news.example.com/today?id=7 http://b ");

    // When the page closes itself, its window closes, too.
    Pilot::press("WebPage.buttonClose");
    run(0.1f);
    EXPECT_FALSE(window->IsOpened());
    EXPECT_FALSE(view());
    // The history ended with the window: going back finds no page to open.
    window->OnOpen();
    press("buttonBack");
    EXPECT_FALSE(Pilot::find("WebPage"));
}

TEST_F(WebViewTest, OpensOnlyWebAddresses)
{
    // Other schemes, something that looks like a program option and an empty address are refused
    // before a page is made or an address is logged.
    for (const char* url : {"file:///etc/passwd", "javascript:alert(1)", "--help", ""}) {
        InterWebView::OpenUrl(url, "");
        run(0.1f);
        EXPECT_FALSE(Pilot::find("WebPage")) << url;
    }
    EXPECT_EQ(opened, "");
}

TEST_F(WebViewTest, PageFillsTheScreenBelowTheTitleBar)
{
    // Both screens are 16:9, here with 2340 / 720 = 3.25 pixels per unit, so the page keeps its
    // width of 1280 units.
    Screen::setSize(4160, 2340);
    window->uiWebView->OpenUrl("https://a", ""); // loads when the window opens
    EXPECT_FALSE(view());
    window->OnOpen();
    run(0.2f);
    const auto page = Pilot::find("WebPage.background")->get<Widget>();
    EXPECT_EQ(page->width(), 1280);
    EXPECT_EQ(page->height(), 660); // 720 units without the title bar of 60
    Screen::setSize(1280, 720);
    run(0.2f);
    // The open page follows the new screen size; at one pixel per unit it is one unit lower.
    EXPECT_EQ(page->height(), 659);
}
