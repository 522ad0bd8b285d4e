/*
 * Runs the banner and notice service, and the two windows that show its banners, against an
 * in-memory web server, with a controlled clock and a temporary data folder. A test fills the
 * server's pages, then request() asks for the intro and exit lists, cleans the cache once the exit
 * list is answered, and lets frames pass for the images. actives() and cached() turn the result
 * into values that are easy to compare. The last test covers a component that hides objects of
 * other editions.
 */
#include "../engine/TemporaryFolder.h"
#include "../engine/TimeZone.h"
#include "device/SupportProject.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Frame.h"
#include "engine/Json.h"
#include "engine/Settings.h"
#include "engine/Time.h"
#include "engine/ui/Finger.h"
#include "engine/ui/TouchHandler.h"
#include "Pilot.h"
#include "ui/InterExitMessage.h"
#include "ui/InterWebBanner.h"
#include "ui/NGUIManager.h"

#include <fstream>
#include <gtest/gtest.h>
#include <set>

namespace
{
/// Web server for `pages`. Requests for other URLs get an incomplete reply. Requests for URLs in `slow` wait for
/// answerSlowOnes().
struct Server : HttpTransport
{
    std::map<std::string, std::string> pages;
    std::set<std::string> slow;
    std::vector<std::unique_ptr<HttpExchange>> waiting;
    int requests = 0;

    void send(std::unique_ptr<HttpExchange> exchange) override
    {
        ++requests;
        if (slow.contains(exchange->request().url))
            waiting.push_back(std::move(exchange));
        else
            answer(*exchange);
    }
    // An unknown URL promises 10 bytes but delivers only the 4 of "half", so the client has to
    // notice the missing rest.
    void answer(HttpExchange& exchange)
    {
        if (const auto page = pages.find(exchange.request().url); page != pages.end())
            return exchange.answer(200, {}, page->second);
        exchange.begin(200, {{"content-length", "10"}});
        exchange.receive("half");
    }
    void answerSlowOnes()
    {
        // Takes the whole list first. Requests that are sent while these are answered collect in
        // the emptied list and need another call.
        for (const auto& exchange : std::exchange(waiting, {})) answer(*exchange);
    }
};

class SupportServiceTest : public testing::Test
{
protected:
    using ReturnCode = SupportService::ReturnCode;
    const std::string intro = "http://host/users/introbanner", ends = "http://host/users/exitbanner",
                      notice = "http://host/users/intronotice";

    // The sign is that of POSIX, where UTC-8 lies eight hours ahead of UTC, so 12:00 UTC is 20:00
    // here. A mix-up of local time and UTC would therefore change the date checks.
    const TimeZone taipei{"UTC-8"}; // 20:00 local time at the start of each test
    TemporaryFolder folder;
    std::shared_ptr<Server> server = std::make_shared<Server>();
    Ref<SupportService> support;

    SupportServiceTest()
    {
        App::setDataPath(folder.path);
        Time::setFrameStep(0.1);
        Time::setUtcNow(DateTime(2026, 5, 10, 12));
        Http::setTransport(server);
        server->pages = {{intro, R"({"popup":[]})"}, {ends, R"({"popup":[]})"}, {"http://cdn/a.png", "image a"}};
        support = SupportService::Inst();
        support->Setup("http://host");
    }

    // Valid from 10 May to 1 June 2026. The version identifies a banner in the cache and for
    // hiding, and no sets its place in the list.
    static Json banner(const std::string& version, int no, const std::string& image = "http://cdn/a.png")
    {
        return Json::object({{"version", version},
                             {"flag", 1},
                             {"no", no},
                             {"datestart", "20260510000000"},
                             {"dateend", "20260601000000"},
                             {"title", "Banner " + version},
                             {"image", image},
                             {"link", ""}});
    }
    static std::string popups(Json::Items banners)
    {
        return Json::object({{"popup", Json::array(std::move(banners))}}).text();
    }

    std::string pngOf(int width, int height) const
    {
        Picture(width, height).savePng(folder.path / "made.png");
        return readFile(folder.path / "made.png");
    }

    void request()
    {
        support->RequestPopups();
        support->RequestEnds(
            {support.get(), [this](ReturnCode, Held<SupportService::Popups>) { support->CleanCache(); }});
        // Images can be requested only after the list that names them has arrived, so a single
        // frame may not be enough.
        for (int i = 0; i < 3; ++i) Frame::run();
    }
    std::string actives() const
    {
        std::string versions;
        for (const auto& popup : support->GetActives()) versions += popup->version + (popup->cached ? "+ " : "- ");
        return versions;
    }
    std::set<std::string> cached() const
    {
        std::set<std::string> names;
        for (const auto& file : std::filesystem::directory_iterator(folder.path / "ImageCache"))
            names.insert(file.path().filename());
        return names;
    }
};
} // namespace

TEST_F(SupportServiceTest, CachesOnlyCompleteImagesUnderSafeNames)
{
    const std::string dots = "../../../etc/x", longOne(500, 'v');
    // File names join the version and the last part of the image address. Slashes become
    // underscores, so ../../../etc/x gives .._.._.._etc_x_a.png, and an empty version with the
    // address part .. gives _.. as an ordinary name. The 500 letters are cut to 194, which with
    // the 6 characters of _a.png makes 200.
    server->pages[intro] = popups({banner("3", 3), banner("half", 2, "http://cdn/missing.png"), banner(dots, 1),
                                   banner(longOne, 4), banner("신규/版", 5), banner("", 6, "http://cdn/..")});
    server->pages["http://cdn/.."] = "image of a folder";
    request();
    EXPECT_EQ(actives(), dots + "+ half- 3+ " + longOne + "+ 신규/版+ + ");
    EXPECT_EQ(cached(), (std::set<std::string>{"3_a.png", ".._.._.._etc_x_a.png", longOne.substr(0, 194) + "_a.png",
                                               "신규_版_a.png", "_.."}));
    EXPECT_EQ(readFile(support->GetActives()[0]->cacheFile()), "image a");

    // Only the incomplete image is requested again.
    server->pages["http://cdn/missing.png"] = "here it is";
    server->requests = 0;
    request();
    // The two lists and the one missing image.
    EXPECT_EQ(server->requests, 3);
    EXPECT_TRUE(support->GetActives()[1]->cached);
}

TEST_F(SupportServiceTest, CleansTheCacheWhenAllBannersAreKnown)
{
    server->pages[intro] = popups({banner("1", 1)});
    request();
    for (const char* name : {"old_b.png", "package.bin", "Second.BIN"})
        std::ofstream(folder.path / "ImageCache" / name) << "x";
    // Package files share the folder and must survive the cleaning. Only the last part of the path
    // counts, and case does not: second.bin protects Second.BIN.
    Settings::setText("PackageFiles", R"(["Library/package.bin"])");
    Settings::setText("PackageFiles2", R"(["second.bin"])");

    // The exit banners arrive first. Cleaning waits for the other list, but not for images.
    server->pages[intro] = popups({banner("1", 1), banner("2", 2, "http://cdn/slow.png")});
    server->pages["http://cdn/slow.png"] = "slow";
    server->slow = {intro, "http://cdn/slow.png"};
    request();
    EXPECT_TRUE(cached().contains("old_b.png"));
    // This answers only the list. The slow image is requested afterwards, is held back in turn,
    // and needs the second call below.
    server->answerSlowOnes();
    Frame::run();
    EXPECT_EQ(cached(), (std::set<std::string>{"1_a.png", "package.bin", "Second.BIN"}));
    server->answerSlowOnes();
    Frame::run();
    EXPECT_EQ(actives(), "1+ 2+ ");

    // A failed request counts as answered.
    server->slow.clear();
    server->pages.erase(intro);
    // With the intro list failed, no banner owns an image any more, so cleaning leaves just the
    // package files.
    request();
    EXPECT_FALSE(support->IsValid());
    EXPECT_EQ(cached(), (std::set<std::string>{"package.bin", "Second.BIN"}));
}

TEST_F(SupportServiceTest, BannerCanBeHiddenForADay)
{
    server->pages[intro] = popups({banner("a", 1), banner("b", 2)});
    request();
    support->GetActives()[0]->viewDate = Time::now();
    support->Save();
    EXPECT_EQ(actives(), "b+ ");

    // The hidden state is found by version without regard to case, so A inherits it from a.
    server->pages[intro] = popups({banner("A", 1), banner("b", 2)}); // as after the next start
    // The three frames of request() add 0.3 s, so the check comes 9.7 s before the 86400 s are
    // over, and 11 s more pass the limit. The local midnight, 4 hours after the start, does not
    // end the hiding.
    Time::advance(86400 - 10);
    request();
    EXPECT_EQ(actives(), "b+ ");
    Time::advance(11);
    EXPECT_EQ(actives(), "A+ b+ ");
}

TEST_F(SupportServiceTest, WindowShowsBannersOneAfterTheOther)
{
    server->pages[intro] = popups({banner("a", 1), banner("b", 2, "http://cdn/slow.png")});
    server->pages["http://cdn/a.png"] = server->pages["http://cdn/slow.png"] = pngOf(30, 20);
    server->slow = {"http://cdn/slow.png"};
    request();
    NGUIManager::LoadManager();
    const auto window = NGUIManager::instance()->GetUI<InterWebBanner>(NGType::WebBanner, true);
    int done = 0;
    window->Setup([&] { ++done; });
    EXPECT_EQ(Pilot::text("InterWebBanner.labelTitle"), "Banner a");
    EXPECT_EQ(window->imgBanner->picture()->width(), 30);
    Pilot::press("InterWebBanner.checkBox");
    // Closing moves on to the next banner. The checked box hides banner a for a day and must not
    // carry over to b.
    Pilot::press("InterWebBanner.btnClose");

    EXPECT_EQ(Pilot::text("InterWebBanner.labelTitle"), "Banner b");
    EXPECT_FALSE(window->imgBanner->picture()) << "the image is still loading";
    EXPECT_FALSE(window->checkBox->value());
    server->answerSlowOnes();
    Frame::run();
    EXPECT_TRUE(window->imgBanner->picture());
    EXPECT_EQ(done, 0);

    // The back key closes the page opened from the banner, and then the banner.
    Pilot::press("InterWebBanner.imgBanner");
    const auto page = NGUIManager::instance()->GetUI(NGType::WebView, true);
    ASSERT_TRUE(page->IsActive());
    Finger::key(Key::Back);
    EXPECT_FALSE(page->IsActive());
    EXPECT_EQ(done, 0);
    Finger::key(Key::Back);
    EXPECT_EQ(done, 1);
    EXPECT_FALSE(window->IsOpened());
    EXPECT_EQ(actives(), "b+ ");

    // Without a banner, the callback still runs, in the next frame.
    Time::advance(30 * 86400);
    // It is now 9 June, past the end date of both banners.
    window->Setup([&] { ++done; });
    EXPECT_EQ(done, 1);
    Frame::run();
    EXPECT_EQ(done, 2);
    EXPECT_FALSE(window->IsOpened());
}

TEST_F(SupportServiceTest, ExitDialogBrowsesBanners)
{
    // Must not appear in the dialog, which counts only the three exit banners.
    server->pages[intro] = popups({banner("intro", 1)});
    server->pages[ends] =
        popups({banner("a", 1), banner("b", 2, "http://cdn/slow.png"), banner("c", 3, "http://cdn/c.png")});
    // The width tells in shown() whose image is on display: 30 for a, 40 for b, 50 for c.
    server->pages["http://cdn/a.png"] = pngOf(30, 20);
    server->pages["http://cdn/slow.png"] = pngOf(40, 20);
    server->pages["http://cdn/c.png"] = pngOf(50, 20);
    server->slow = {"http://cdn/slow.png"};
    request();
    NGUIManager::LoadManager();
    const auto window = NGUIManager::instance()->GetUI<InterExitMessage>(NGType::ExitMessage, true);
    std::string answers;
    const auto ask = [&] { window->SetMessage("Leave?", [&](bool leaves) { answers += leaves ? "yes " : "no "; }); };
    const auto shown = [&] {
        Frame::run();
        return window->labelPage->text() + " " + std::to_string(window->imgTexture->picture()->width());
    };
    ask();
    EXPECT_EQ(shown(), "1/3 30");
    Pilot::press("InterExitMessage.goBanners.left");
    EXPECT_EQ(shown(), "3/3 50");
    Pilot::press("InterExitMessage.goBanners.left");
    EXPECT_EQ(shown(), "2/3 50") << "the previous image stays while the next one loads";
    // Goes from 2 over 3 back to 1, as browsing wraps around. The image of b then arrives while a
    // is on display, and a width of 40 would show that it replaced the right one.
    Pilot::press("InterExitMessage.goBanners.right");
    Pilot::press("InterExitMessage.goBanners.right");
    server->answerSlowOnes();
    EXPECT_EQ(shown(), "1/3 30") << "the late image belongs to another banner";

    // Opening the page closes the dialog and counts as not leaving.
    Pilot::press("InterExitMessage.imgTexture");
    EXPECT_TRUE(NGUIManager::instance()->IsLoadedActive(NGType::WebView));
    EXPECT_FALSE(window->IsOpened());
    EXPECT_EQ(answers, "no ");
}

TEST_F(SupportServiceTest, RejectsInvalidReplies)
{
    for (const char* reply : {"", "<html>", "[]", "{}", R"({"popup":{}})", R"({"popup":[{"no":"x"}]})"}) {
        server->pages[intro] = reply;
        // Starts as OK so that a callback that never runs fails the test too.
        auto code = ReturnCode::OK;
        support->RequestPopups([&](ReturnCode result, Held<SupportService::Popups> popups) {
            code = result;
            EXPECT_FALSE(popups);
        });
        Frame::run();
        EXPECT_EQ(code, ReturnCode::Failed) << reply;
    }
}

TEST_F(SupportServiceTest, ReturnsTheFirstValidNotice)
{
    // Both limits are exclusive: at 12:00:00 a start or end at 120000 is refused, while limits one
    // second to either side are accepted. The times are UTC, as local time is already 20:00. Flag
    // 1 is for all and 2 for Android, while notices with 0 or 3 are passed over.
    const struct
    {
        const char *title, *start, *end;
        int flag;
        bool valid;
    } cases[] = {
        {"nobody's", "20260510000000", "20260511000000", 0, false},
        {"for the others", "20260510000000", "20260511000000", 3, false},
        {"starts now", "20260510120000", "20260511000000", 1, false},
        {"over", "20260509000000", "20260510120000", 1, false},
        {"no date", "2026-05-10", "20260511000000", 1, false},
        {"for Android", "20260510115959", "20260510120001", 2, true},
        {"for all", "20260510000000", "20260511000000", 1, true},
    };
    Json::Items notices;
    for (const auto& one : cases)
        notices.push_back(Json::object(
            {{"title", one.title}, {"datestart", one.start}, {"dateend", one.end}, {"flag", one.flag}, {"type", 4}}));
    const auto titleOf = [&](Json::Items list) {
        server->pages[notice] = Json::object({{"notice", Json::array(std::move(list))}}).text();
        // Tells a missing callback apart from an answer without a notice, which is OK with null.
        std::string title = "not answered";
        support->RequestNotice([&](ReturnCode code, Held<SupportService::Notice> found) {
            EXPECT_EQ(code, ReturnCode::OK);
            title = found ? found->title : "none";
        });
        // Set anew for each call, because the frame moves the clock by 0.1 s and the cases with a
        // limit at noon need exactly noon.
        Time::setUtcNow(DateTime(2026, 5, 10, 12) - TimeSpan::seconds(0.1)); // noon after the next frame
        Frame::run();
        return title;
    };
    for (size_t i = 0; i < notices.size(); ++i)
        EXPECT_EQ(titleOf({notices[i]}), cases[i].valid ? cases[i].title : "none");
    // Two notices are valid here, and the earlier one in the list wins.
    EXPECT_EQ(titleOf(notices), "for Android");
}

TEST(SupportProject, HidesButtonsOfOtherEditions)
{
    using Support = SupportProject::Support;
    const auto isShown = [](std::vector<Support> supports) {
        const auto object = GameObject::createInactive("button");
        object->add<SupportProject>()->supports = std::move(supports);
        // The component checks supports when the object becomes active, so the list is filled
        // while it is inactive. A list without the current edition switches the object off again.
        object->setActive(true);
        return object->isActive();
    };
    EXPECT_TRUE(isShown({Support::Global, SupportProject::edition}));
    EXPECT_FALSE(isShown({Support::Global}));
    EXPECT_FALSE(isShown({}));
}
