// Desktop implementation of WebView: opens pages in the player's browser, and shows their address in the game.

#include "device/WebView.h"
#include "engine/LayoutBuilder.h"
#include "engine/render/Window.h"
#include "engine/text/UserText.h"
#include "engine/Timed.h"
#include "engine/ui/Button.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIRoot.h"

#include <vector>

namespace
{
class DesktopWebView : public WebView
{
public:
    Ref<Widget> background;
    Ref<Label> labelSite, labelAddress;
    Ref<Button> buttonOpen, buttonClose;

    void SetFrame(const Rect& pixels) override
    {
        const auto root = UIRoot::find();
        const Vec2 low = root->fromPixels({pixels.x0, pixels.y0}), high = root->fromPixels({pixels.x1, pixels.y1});
        object()->setWorldPosition(Vec3((low + high) * 0.5f));
        background->setSize(static_cast<int>(std::lround(high.x - low.x)),
                            static_cast<int>(std::lround(high.y - low.y)));
    }

    void Load(const std::string& url) override
    {
        history.resize(shown);
        history.push_back(url);
        Show(shown + 1);
    }
    void GoBack() override
    {
        if (shown > 1) Show(shown - 1);
    }
    void GoForward() override
    {
        if (shown < history.size()) Show(shown + 1);
    }

    void OnOpen() { Window::openUrl(history[shown - 1]); }
    void OnClose()
    {
        if (OnShouldClose()) object()->destroy();
    }

    LAYOUT_FIELDS(background, labelSite, labelAddress, buttonOpen, buttonClose)
    LAYOUT_HANDLERS(On(buttonOpen, OnOpen), On(buttonClose, OnClose))

private:
    void Show(size_t page)
    {
        shown = page;
        const std::string& url = history[shown - 1];
        const size_t site = url.find("//") + 2;
        labelSite->setText(UserText(url.substr(site, url.find_first_of("/?#", site) - site)));
        labelAddress->setText(UserText(url)); // the complete address
        object()->setActive(true);
        OnOpen();
        CallAfter(0, {this, &DesktopWebView::TellFinished});
    }
    void TellFinished() { OnLoadFinished(200, history[shown - 1]); }

    std::vector<std::string> history;
    size_t shown = 0; // current page, counted from 1; 0: none
};
TEMPLATE("Device/WebPage.prefab", DesktopWebView)
} // namespace

Ref<WebView> WebView::make(const Ref<GameObject>& parent)
{
    const auto page = Layouts::make("Device/WebPage.prefab", parent);
    page->get<Panel>()->setDepth(parent->getAbove<Panel>()->depth() + 1);
    return page->get<WebView>();
}
