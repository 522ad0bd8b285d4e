/*
 * Shows the pictures of the gallery scene one after another and collects the texts of their
 * labels. Texts from the first half of the pictures count as English, and one that turns up again
 * in the second half is reported as untranslated. Log messages above the information level are
 * gathered along the way and must be absent at the end.
 */
#include "ui/Gallery.h"

#include "engine/Frame.h"
#include "engine/Localization.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "engine/ui/Label.h"

#include <gtest/gtest.h>

TEST(Gallery, ShowsEveryPageInBothLanguages)
{
    std::string problems;
    const Log::Subscriber logged([&](const std::string& text, const std::string&, Log::Type type) {
        if (type != Log::Information) problems += text + "\n";
    });
    // Subscribed before the scene loads, so that problems during loading are counted too.
    Log::subscribe(logged);
    Scenes::load("Gallery");
    Frame::run();
    const auto gallery = Scenes::findComponent<Gallery>();
    ASSERT_TRUE(gallery);
    std::set<std::string> untranslated, english;
    for (int picture = 0; picture < Gallery::pictureCount(); ++picture) {
        gallery->show(picture);
        // Gives a picture several frames to settle before its texts are read.
        for (int i = 0; i < 3; ++i) Frame::run();
        for (const auto& label : gallery->object()->getAllBelow<Label>()) {
            const std::string& text = label->processedText();
            // Relies on all English pictures coming first: of 10 pictures, 0 to 4 fill the English
            // set and 5 to 9 are checked against it. Texts made only of digits, asterisks and
            // spaces, such as "3 * 10", are not reported.
            if (picture < Gallery::pictureCount() / 2)
                english.insert(text);
            else if (english.contains(text) && text.find_first_not_of("0123456789* ") != text.npos)
                untranslated.insert(text);
        }
    }
    // Those that say the same in every language.
    for (const char* text : {"English", "The quick brown fox jumps", "武林高手行走江湖", "다람쥐 헌 쳇바퀴에 타고파",
                             "เป็นมนุษย์สุดประเสริฐ", "Tiếng Việt có nhiều dấu"})
        untranslated.erase(text);
    EXPECT_EQ(untranslated, std::set<std::string>());
    EXPECT_EQ(problems, "");
    // The callback refers to the local string of problems, so it must not outlive this test.
    Log::unsubscribe(logged);
}
