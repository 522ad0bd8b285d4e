/*
 * Checks how the window manager loads, opens, hides, restores and unloads windows. Most tests
 * replace the real windows by TestWindow, which notes the calls that it receives, and compare the
 * string from shown() after each step. Tests that change windows go through load() or open(),
 * which first make the entry of a type point to the test template. The last test runs without the
 * fixture, because it examines the start of the manager itself.
 */
#include "engine/ui/Button.h"
#include "engine/ui/Finger.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UIScrollView.h"
#include "Pilot.h"
#include "ui/BadgeItem.h"
#include "ui/MessageBox.h"
#include "ui/MessagePopup.h"
#include "Windows.h"

namespace
{
/// Window that records calls by the window system.
class TestWindow : public NGUIBehaviour
{
public:
    struct Row : Component
    {
        Ref<Toggle> toggle;
        Ref<UIScrollView> list;
        LAYOUT_FIELDS(toggle, list)
    };
    // Copied in a test to see that copies get the same depths and groups as the window itself.
    Template<Row> baseRow;
    Ref<Toggle> toggle;
    Ref<UIScrollView> list;
    Ref<BadgeItem> badgeOwn, badgeOther;

    // Calls received by this window, in order. It is not cleared between steps, so expected values
    // grow: "repaint " becomes "repaint repaint ".
    std::string told;
    void ClearUI() override { told += "clear "; }
    void DestroyReady() override { removed += enumName(ngType) + " "; }
    void Repaint() override { told += "repaint "; }
    void UpdateLanguage() override { told += "language "; }
    // Static, because it is read after the windows are gone. It is shared by all TestWindows and
    // nothing here clears it, so removals in earlier tests of the same process count too.
    inline static std::string removed;

    LAYOUT_FIELDS(baseRow, toggle, list, badgeOwn, badgeOther)
};
TEMPLATE("Test/AnyWindow.prefab", TestWindow)
} // namespace

class NGUIManagerTest : public Windows
{
protected:
    NGUIManagerTest()
    {
        // Only the test template gets a layout; other paths get an empty one. The group 5 and the
        // paths of the two badges are what EachWindowHasItsOwnDepthsAndToggleGroups checks.
        Layouts::setSource([](const std::string& path) {
            return path == "Test/AnyWindow.json" ? Json::parse(R"({
                "toggle": {"group": 5},
                "baseRow": {"toggle": {"group": 5}},
                "badgeOwn": {"badgeType": "Tab", "listPath": ["Mail"]},
                "badgeOther": {"badgeType": "Tab", "listPath": ["Friend"]}})")
                                                 : Json();
        });
    }

    /// Loads a TestWindow as the window of this type.
    Ref<TestWindow> load(NGType type)
    {
        auto& data = entry(type);
        // A window of another class would otherwise be returned by GetUI, and the new file name
        // would have no effect.
        if (data.IsLoaded() && !data.ngui.as<TestWindow>()) windows->RemoveNGUI(data); // loaded at the start
        data.fileName = "Test/AnyWindow.prefab";
        return windows->GetUI<TestWindow>(type, true);
    }
    Ref<TestWindow> open(NGType type)
    {
        const auto window = load(type);
        window->OnOpen();
        return window;
    }
    /// Returns the names of the visible windows.
    std::string shown() const
    {
        std::string names;
        // The names come in the order of dicNGUI, not in the order of opening. Expected strings
        // must follow that order.
        for (const auto& data : windows->dicNGUI)
            if (windows->IsLoadedActive(data.ngType)) names += enumName(data.ngType) + " ";
        return names;
    }
};

TEST_F(NGUIManagerTest, EveryWindowOpensByItsType)
{
    makeAndOpen("");
    // Has to be adapted whenever a window is registered or removed.
    EXPECT_EQ(windows->dicNGUI.size(), 122u);
    for (const auto& [name, type] : enumEntries<NGType>()) {
        // Some values of the enum have no window. For those GetUI must return null instead of
        // failing.
        const bool isRegistered = std::ranges::count(windows->dicNGUI, type, &NGUIManager::NGUIData::ngType);
        const auto window = windows->GetUI(type, true);
        EXPECT_EQ(static_cast<bool>(window), isRegistered) << name;
        if (!window) continue;
        EXPECT_EQ(window->ngType, type) << name;
        EXPECT_FALSE(window->IsOpened()) << name;
        // Each window has its own range of 1000 depths, which starts at 1000 times its type. The
        // search includes inactive objects, as the window is still closed.
        EXPECT_EQ(window->object()->getBelow<Panel>(true)->depth() / 1000, +type) << name;
        EXPECT_NO_THROW(window->OnOpen()) << name;
        window->OnClose(false);
        windows->GetUI(NGType::Message, true)->OnClose(false); // closes the message about missing data
    }
}

TEST_F(NGUIManagerTest, FullScreenWindowHidesOthersUntilClosed)
{
    // The lowest window, which is expected back after the full-screen windows have closed.
    const auto field = open(NGType::MainStatus);
    const auto message = open(NGType::Message);
    message->object()->setPosition({0, 1000}); // away from the buttons of other windows
    const auto chat = open(NGType::Chatting);  // closes for full-screen windows
    const auto mail = open(NGType::Mail);
    EXPECT_FALSE(chat->IsOpened());
    EXPECT_EQ(shown(), "Message Mail ");
    // A window that is hidden by another one is still open and its own object is still on, so
    // neither tells whether it can be seen. shown() does.
    EXPECT_TRUE(field->IsOpened() && field->object()->isOn());

    // "Back" returns to the previous window.
    const auto shop = open(NGType::Shop);
    EXPECT_EQ(shown(), "Message Shop ");
    Finger().tap(shop->object()->find("OnButtonBack"));
    EXPECT_EQ(shown(), "Message Mail ");
    // Only the window that comes back is repainted. The field is still hidden by the mail window,
    // so it is told nothing yet.
    EXPECT_EQ(mail->told, "repaint ");
    EXPECT_EQ(field->told, "");
    mail->OnButtonBack();
    EXPECT_EQ(shown(), "MainStatus Message ");
    EXPECT_EQ(field->told, "repaint ");

    // "Close" returns to the game.
    mail->OnOpen();
    shop->OnOpen();
    shop->OnButtonClose();
    EXPECT_EQ(shown(), "MainStatus Message ");
    EXPECT_FALSE(mail->IsOpened());
    EXPECT_EQ(field->told, "repaint repaint ");
}

TEST_F(NGUIManagerTest, HiddenWindowsPauseTheirTasks)
{
    const auto mini = open(NGType::ChattingMini);
    int ticks = 0;
    mini->startTask([&]() -> Task {
        // The counter rises after the wait, so it counts the frames in which the task was resumed,
        // not its start.
        for (;; ++ticks) co_await NextFrame();
    });
    // The first argument is the window on whose behalf the others are hidden. PopHideUI must be
    // given the same type to show them again.
    windows->PushHideUI(NGType::Chatting, {NGType::ChattingMini, NGType::MiniMap});
    run(0.3f);
    EXPECT_EQ(ticks, 0);
    EXPECT_EQ(shown(), "");

    Ref<NGUIBehaviour> found;
    // The mini map was not opened in this test, so nothing was hidden that would have to be
    // restored.
    EXPECT_FALSE(windows->IsHideUI(NGType::MiniMap, found));
    EXPECT_TRUE(windows->IsHideUI(NGType::ChattingMini, found));
    EXPECT_EQ(found, mini);
    // Shows a hidden window for a while without ending the hiding: HideInstanceUI hides it again,
    // and PopHideUI still restores it.
    windows->InstantShowUI({NGType::ChattingMini});
    EXPECT_EQ(shown(), "ChattingMini ");
    windows->HideInstanceUI({NGType::ChattingMini});
    windows->PopHideUI(NGType::Mail); // without effect, as this window has hidden nothing
    EXPECT_EQ(shown(), "");
    windows->PopHideUI(NGType::Chatting);
    EXPECT_EQ(shown(), "ChattingMini ");
}

TEST_F(NGUIManagerTest, BackKeyClosesTheTopWindow)
{
    MessageBox::Inst();
    open(NGType::MainStatus);
    // The main window of the game is not closed by the key, so the call reports that it did
    // nothing.
    EXPECT_FALSE(windows->CloseLastUI());

    open(NGType::Setting);
    open(NGType::Mail);
    open(NGType::PriceMessage);
    windows->GetUI(NGType::ToolTip, false)->OnOpen();
    MessageBox::Set("question", {});
    MessageBox::Set("another", {});
    run(0.1f);
    // Adds one question mark for each message box to the names of the visible windows.
    auto rest = [&] {
        const auto boxes = windows->managerCamera->getAllBelow<MessagePopup>().size();
        return shown() + std::string(boxes, '?');
    };
    EXPECT_EQ(rest(), "PriceMessage Mail ToolTip ??");
    // The tooltip goes first, then the boxes one by one, then the windows from the last opened to
    // the first. Closing the mail window also brings back the two windows that it had hidden.
    for (const char* left : {"PriceMessage Mail ??", "PriceMessage Mail ?", "PriceMessage Mail ", "Mail ",
                             "MainStatus Setting ", "MainStatus "})
    {
        EXPECT_TRUE(windows->CloseLastUI());
        EXPECT_EQ(rest(), left);
    }
    EXPECT_FALSE(windows->CloseLastUI());

    // A closed window that has not restored hidden ones does not consume the key.
    windows->PushHideUI(NGType::Chatting, {NGType::MainStatus});
    EXPECT_FALSE(windows->CloseLastUI());
    EXPECT_EQ(shown(), "MainStatus ");
}

TEST_F(NGUIManagerTest, UnloadsClosedWindowsAfterADelay)
{
    for (NGType type : {NGType::Mail, NGType::Shop, NGType::Quest}) open(type)->OnClose(false);
    // load() returns the window that exists already, and the call starts its countdown of 60
    // seconds. Quest gets no countdown and must stay.
    load(NGType::Mail)->EnableNGUIDestroy(60);
    load(NGType::Shop)->EnableNGUIDestroy(60);
    run(30);
    open(NGType::Shop)->OnClose(false); // reopened, which cancels the unloading
    // 130 seconds after the countdowns began. Shop would be gone as well if opening it had only
    // delayed the unloading.
    run(100);
    EXPECT_FALSE(windows->IsLoaded(NGType::Mail));
    EXPECT_TRUE(windows->IsLoaded(NGType::Shop));
    EXPECT_TRUE(windows->IsLoaded(NGType::Quest));
    EXPECT_EQ(TestWindow::removed, "Mail ");

    load(NGType::Shop)->EnableNGUIDestroy(60);
    windows->RemoveNGUI(); // without a delay
    EXPECT_FALSE(windows->IsLoaded(NGType::Shop));
}

TEST_F(NGUIManagerTest, GameWindowsSurviveAZoneChange)
{
    const auto status = open(NGType::MainStatus); // before the game loads its windows
    windows->LoadGameUI();
    run(0.2f);
    for (NGType type : {NGType::Combo, NGType::Distance, NGType::Wait, NGType::Attend})
        EXPECT_TRUE(windows->IsLoaded(type)) << enumName(type);
    windows->ShowInGameUI(true);
    const auto mail = open(NGType::Mail);
    // Leaving a zone unloads the mail window, but only clears and hides the main window, which is
    // shown again by the call with false.
    windows->UIGameExit(true);
    EXPECT_FALSE(windows->IsLoaded(NGType::Mail));
    EXPECT_EQ(status->told, "clear ");
    EXPECT_FALSE(status->IsActive());
    windows->UIGameExit(false); // in the next zone
    EXPECT_TRUE(status->IsActive());

    // Each of these calls removes the window that the previous one had shown.
    windows->NGUIInstant(NGType::Lobby);
    windows->NGUIInstant(NGType::CharacterSelect);
    EXPECT_FALSE(windows->IsLoaded(NGType::Lobby));
    EXPECT_TRUE(windows->IsLoadedActive(NGType::CharacterSelect));
    windows->NGUIInstant(NGType::_LOBBY);
    EXPECT_FALSE(windows->IsLoaded(NGType::CharacterSelect));
}

TEST_F(NGUIManagerTest, EachWindowHasItsOwnDepthsAndToggleGroups)
{
    const auto mail = open(NGType::Mail);
    // 48 is the value of the type Mail: 48 * 1000 plus the group 5 of the layout. The depth of the
    // list's panel is moved into the same range.
    EXPECT_EQ(mail->toggle->group, 48'005);
    EXPECT_EQ(mail->list->panel()->depth(), 48'001);
    // The offset must be applied once only. If a copy added it again, the group would be 96'005.
    const auto row = mail->baseRow.copy();
    EXPECT_EQ(row->toggle->group, 48'005);
    EXPECT_EQ(row->list->panel()->depth(), 48'001);

    // Badges for tabs of other windows, which come with shared parts, are removed.
    EXPECT_EQ(mail->listBadgeItem, std::vector{mail->badgeOwn});
    // The badge is destroyed a little later than it leaves the list, and then its reference
    // becomes empty.
    run(0.1f);
    EXPECT_FALSE(mail->badgeOther);
}

TEST_F(NGUIManagerTest, LoadsATemplateOnceInTheBackground)
{
    entry(NGType::Mail).fileName = "Test/AnyWindow.prefab";
    std::string done;
    auto note = [&](bool loaded) { done += loaded ? "+" : "-"; };
    // Three requests arrive before the template has loaded. They must share one load, and each
    // callback runs once, in the order of the requests.
    entry(NGType::Mail).LoadAsync(NGUIManager::NGUIData::LoadType::Async, note);
    entry(NGType::Mail).LoadAsync(NGUIManager::NGUIData::LoadType::Async, note);
    windows->GetUIAsync<TestWindow>(NGType::Mail,
                                    [&](const Ref<TestWindow>& window) { done += window->object()->name; });
    EXPECT_EQ(done, "");
    run(0.1f);
    EXPECT_EQ(done, "++AnyWindow");
    // Inactive objects are included, so a second, hidden copy would be counted too.
    EXPECT_EQ(windows->managerCamera->getAllBelow<TestWindow>(true).size(), 1u);

    // Into an inactive object of a window.
    const auto window = windows->GetUI(NGType::Mail, false)->object();
    const auto page = GameObject::createInactive("page", window);
    Ref<TestWindow> piece;
    const auto keep = [&](const Ref<TestWindow>& loaded) { piece = loaded; };
    windows->LoadAsync<TestWindow>(page, "Test/AnyWindow.prefab", keep);
    run(0.1f);
    // The page was inactive when the load was requested, so it is switched on at the end, while
    // the loaded piece itself stays off.
    EXPECT_TRUE(page->isOn());
    EXPECT_FALSE(piece->object()->isOn());

    window->setActive(true);
    windows->LoadAsync<TestWindow>(window, "Test/AnyWindow.prefab", keep);
    // Here the object was active at the request. Switching it on after the load would reopen a
    // window that has been closed meanwhile.
    window->setActive(false); // closed before the template has loaded
    run(0.1f);
    EXPECT_FALSE(window->isOn());
}

TEST_F(NGUIManagerTest, ActionWaitsForAnOpenQuestion)
{
    const auto question = GameObject::create("question");
    windows->AddFocusObject(question);
    bool opened = false;
    windows->SafeOpen([&] { opened = true; });
    run(3);
    EXPECT_FALSE(opened);
    // Destroying the object is enough to let the action run; it is not removed from the manager
    // separately.
    question->destroy();
    run(1.1f);
    EXPECT_TRUE(opened);
}

TEST(NGUIManagerStart, AllListenersAreCalledAfterTheStart)
{
    // With steps of 0.1 seconds, the 95 frames below are 9.5 seconds, and the 15 after them make
    // 11. The limit of the wait lies between the two.
    Time::setFrameStep(0.1);
    EXPECT_TRUE(NGUIManager::instance()->managerCamera); // requested before the start
    int done = 0;
    // Two listeners, as the second one must not replace the first.
    NGUIManager::LoadManager([&] { ++done; });
    NGUIManager::LoadManager([&] { ++done; });
    for (int i = 0; i < 95; ++i) Frame::run();
    EXPECT_EQ(done, 0); // waits for the texts, but not without a limit
    for (int i = 0; i < 15; ++i) Frame::run();
    EXPECT_EQ(done, 2);
    EXPECT_TRUE(NGUIManager::instance()->IsLoaded(NGType::Loading));
}
