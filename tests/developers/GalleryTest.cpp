/*
 * Shows each page of the gallery in two languages, one picture after the other, and collects the
 * texts of its labels. A page passes if its two sets of texts differ, and the whole run must log
 * nothing but information.
 */
#include "developers/Gallery.h"

#include "../engine/TemporaryFolder.h"
#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "engine/ui/Label.h"
#include "local/SampleGame.h"

#include <gtest/gtest.h>

TEST(Gallery, ShowsEveryPageInBothLanguages)
{
    const TemporaryFolder folder;
    App::setDataPath(folder.path / "data");
    Time::setFrameStep(0.1);
    const server::SampleGame game(folder.path / "service"); // its tables define the characters' equipment
    std::string problems;
    const Log::Subscriber logged([&](const std::string& text, const std::string&, Log::Type type) {
        if (type != Log::Information) problems += text + "\n";
    });
    Log::subscribe(logged);
    Scenes::load("Gallery");
    Frame::run();
    const auto gallery = Scenes::findComponent<Gallery>();
    ASSERT_TRUE(gallery);
    // The pictures run through the pages in one language and then again in the other. With 5
    // pages, picture 7 shows the same page as picture 2.
    const int pages = Gallery::pictureCount() / 2;
    std::vector<std::set<std::string>> texts;
    for (int picture = 0; picture < 2 * pages; ++picture) {
        gallery->show(picture);
        // Ten frames of 0.1 give the page one second to settle before its texts are read.
        for (int i = 0; i < 10; ++i) Frame::run();
        auto& shown = texts.emplace_back();
        for (const auto& label : gallery->object()->getAllBelow<Label>()) shown.insert(label->processedText());
        if (picture >= pages) {
            EXPECT_NE(shown, texts[static_cast<size_t>(picture - pages)]);
        }
    }
    EXPECT_EQ(problems, "");
    // The subscriber refers to the local string, so it must not stay registered after the test.
    Log::unsubscribe(logged);
}
