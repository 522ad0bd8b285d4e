/*
 * Tests the subtitles of the media player with a movie that exists only in memory. play() installs
 * a file source that answers with a one-picture movie and the given subtitles, builds the player
 * from a prefab and starts it. The tests then run frames and read the label.
 */
#include "frontend/UIMdiaPlayer.h"
#include "engine/App.h"
#include "engine/Asset.h"
#include "engine/Files.h"
#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Time.h"

#include <gtest/gtest.h>

namespace
{
TEMPLATE("test/Movie.prefab", UIMdiaPlayer)

/// Plays a test movie of one picture, and returns the media player. `subtitles`: content of the default subtitle file.
Ref<UIMdiaPlayer> play(const std::string& subtitles)
{
    // Captures by value, because the player may still read files after play() has returned.
    Assets::setFiles([subtitles, program = App::contentPath()](const std::string& path) -> std::optional<std::string> {
        if (path == "movie.json") return R"({"pictures": [{"picture": "Movies/Dawn.jpg", "seconds": 60}]})";
        if (path == "movie.srt") return subtitles;
        if (path == "movie.zh-TW.srt") return "1\n00:00:00,000 --> 00:01:00,000\n山河萬里";
        if (path.starts_with("Movies/")) return readFile(program / path);
        return std::nullopt;
    });
    const auto player = Layouts::make("test/Movie.prefab")->get<UIMdiaPlayer>();
    player->isSubtitle = true;
    Frame::run();
    player->Play("movie.json", "movie.srt");
    return player;
}
} // namespace

TEST(UIMdiaPlayer, ShowsSubtitlesInFileOrder)
{
    // One frame lasts one second, so each word in `shown` below stands for one second.
    Time::setFrameStep(1);
    // Mixes a byte order mark, both kinds of line ends and extra blank lines. Entries 1 and 2
    // overlap, and the first stays until its end. Entries 3 and 4 lie between the seconds 5 and 6,
    // so no frame shows them.
    const auto player = play("\uFEFF1\r\n00:00:01,000 --> 00:00:03,000\r\nfirst\r\n\r\n"
                             "2\n00:00:02,000 --> 00:00:05,500\nsecond\nof two lines\n\n\n"
                             "3\n00:00:05,600 --> 00:00:05,700\npassed\n\n"
                             "4\n00:00:05,700 --> 00:00:05,800\npassed\n\n"
                             "5\n00:00:06,000 --> 00:01:00,000\nlast");
    std::string shown;
    for (int second = 0; second < 11; ++second) {
        Frame::run();
        const std::string& text = player->m_Subtitle->text();
        shown += (text.empty() ? "-" : text.substr(0, text.find('\n'))) + " ";
    }
    EXPECT_EQ(shown, "- - first first first second second - - last last ");
    player->Stop();
    EXPECT_EQ(player->m_MediaPlayer->frame(), nullptr);
}

TEST(UIMdiaPlayer, ShowsSubtitlesInChosenLanguage)
{
    Localization::load(App::contentPath() / "texts");
    // No file movie.en.srt exists, so English gets the default subtitles.
    for (const auto& [language, first] : {std::pair("en", "for everybody\n"), {"zh-TW", "山河萬里\n"}}) {
        Localization::setLanguage(language);
        const auto player = play("1\n00:00:00,000 --> 00:01:00,000\nfor everybody");
        for (int frames = 0; frames < 3; ++frames) Frame::run();
        EXPECT_EQ(player->m_Subtitle->text(), first);
    }
}

TEST(UIMdiaPlayer, PlaysMovieWithDamagedSubtitles)
{
    // The last case starts after 2,160,000,000 ms, more than a signed 32-bit number holds, and
    // ends before it starts.
    for (const char* damaged :
         {"", "1", "1\n00:00:01 --> 2", "\xFF\xFE rubbish\n\n", "1\n600:00:00,000 --> 00:01:00,000\nat hour 600"})
    {
        const auto player = play(damaged);
        for (int frames = 0; frames < 3; ++frames) Frame::run();
        EXPECT_TRUE(player->m_Texture->picture()) << damaged;
        EXPECT_EQ(player->m_Subtitle->text(), "");
    }
}
