/*
 * Checks how texts are parsed, how a term finds its text in the current language or another one,
 * and how a wanted language is matched to those available. The tests load languages and terms from
 * strings, then switch languages and read texts back. The fixture points the application's data at
 * a temporary folder and records the log. The last test reads the real text files instead and
 * compares the languages with each other.
 */
#include "engine/Localization.h"
#include "engine/ContentLimits.h"

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "TemporaryFolder.h"

#include <gtest/gtest.h>
#include <regex>
#include <set>

namespace
{
class LocalizationTest : public testing::Test
{
protected:
    // Declared first, so the folder exists before the constructor passes on its path and outlasts
    // the other members.
    const TemporaryFolder temporary;
    std::vector<std::string> problems;
    // Messages of all types are recorded, so an empty list means that nothing at all was logged.
    Log::Subscriber logged{
        [this](const std::string& text, const std::string&, Log::Type) { problems.push_back(text); }};

    LocalizationTest()
    {
        App::setDataPath(temporary.path);
        Log::subscribe(logged);
    }
    ~LocalizationTest() override { Log::unsubscribe(logged); }
};
} // namespace

TEST_F(LocalizationTest, FallsBackToOtherLanguages)
{
    EXPECT_EQ(Localization::text("Exit"), "Exit");
    // Mixes what editors may leave behind: a byte order mark, both kinds of line ends, a tab and
    // trailing spaces. A line is split at its first "=", so "Leave\nnow = yes" keeps the second
    // one, and the written \n becomes a line break.
    Localization::loadText("\uFEFF# comment\r\n"
                           "language en = English\r\n"
                           "language zh-TW = Chinese (Traditional)\r\n"
                           "[Exit]\r\n"
                           "en = Leave\\nnow = yes … \r\n"
                           "\tzh-TW = 離開……\r\n"
                           "[문의 접수]\n"
                           "en = Support\n"
                           "zh-TW =\n"
                           "[only here]\n"
                           "zh-TW = 這裡",
                           "test");
    EXPECT_TRUE(problems.empty());
    EXPECT_EQ(Localization::text("Exit"), "Leave\nnow = yes ...")
        << "ellipses are replaced, as the font draws them at half height";
    // English is current but has no text for this term, so the other language supplies it.
    EXPECT_EQ(Localization::text("only here"), "這裡");
    ASSERT_TRUE(Localization::setLanguage("Chinese (Traditional)"));
    EXPECT_EQ(Localization::text("Exit"), "離開……") << "Chinese texts keep their ellipses";
    // The line "zh-TW =" has nothing after the sign and counts as missing, so the English text
    // appears.
    EXPECT_EQ(Localization::text("문의 접수"), "Support");

    // Unlike an empty line in a file, an empty text that is set by code is kept and does not fall
    // back.
    Localization::setText("Exit", "zh-TW", "");
    Localization::setText("new", "en", "New");
    EXPECT_EQ(Localization::text("Exit"), "");
    EXPECT_TRUE(Localization::has("new"));
    EXPECT_FALSE(Localization::has("unknown"));
    EXPECT_EQ(Localization::text("unknown"), "unknown");
}

TEST_F(LocalizationTest, ReportsInvalidLines)
{
    Localization::loadText("en = too early\n"
                           "language en = English\n"
                           "[a]\n"
                           "just text\n"
                           "fr = unknown language\n"
                           "en = right\n",
                           "mail.txt");
    EXPECT_EQ(Localization::text("a"), "right");
    ASSERT_EQ(problems.size(), 3u);
    for (size_t i = 0; i < 3; ++i)
        EXPECT_EQ(problems[i].find(std::array{"mail.txt:1 ", "mail.txt:4 ", "mail.txt:5 "}[i]), 0u);
}

TEST_F(LocalizationTest, LimitsTheNumberOfLanguages)
{
    std::string text;
    // Languages beyond the limit are dropped without stopping the parser, so the term after them
    // is still read.
    for (int i = 0; i < 300; ++i) text += "language l" + std::to_string(i) + " = L\n";
    Localization::loadText(text + "[a]\nl0 = yes\n", "test");
    EXPECT_EQ(Localization::languages().size(), ContentLimits::mostLanguages);
    EXPECT_EQ(Localization::text("a"), "yes");
}

TEST_F(LocalizationTest, SelectsTheClosestLanguage)
{
    Localization::loadText("language en = English\nlanguage zh-TW = Chinese (Traditional)\n", "test");
    int changes = 0;
    Localization::addListener([&] { ++changes; });

    struct Case
    {
        const char* wanted;
        const char* found;
    };
    // The order matters, as each case starts from the language that the previous one left. Names
    // and codes match regardless of case, and a shared beginning is enough: "Chinese (Simplified)"
    // finds the traditional variant.
    for (const auto& [wanted, found] : {
             Case{"english", "en"},
             {"zh-tw", "zh-TW"},
             {"English (Canada)", "en"},
             {"Chinese (Simplified)", "zh-TW"},
             {"en_GB", "en"},
             {"Thai", nullptr},
             {"", nullptr},
         })
    {
        const std::string before = Localization::language().code;
        EXPECT_EQ(Localization::setLanguage(wanted), found != nullptr) << wanted;
        EXPECT_EQ(Localization::language().code, found ? found : before) << wanted;
        // The setting holds the name, not the code, and a failed choice leaves it as it was.
        EXPECT_EQ(Settings::text(Localization::settingsKey), Localization::language().name) << wanted;
    }
    // Five choices succeed, but the first selects English, which is already current. The listener
    // thus hears of four changes, and not of the two failures.
    EXPECT_EQ(changes, 4);
}

TEST_F(LocalizationTest, TextsAreCompleteInEachLanguage)
{
    const auto folder = App::contentPath() / "texts";
    Localization::load(folder);
    EXPECT_TRUE(problems.empty());
    ASSERT_GE(Localization::languages().size(), 2u);

    // Placeholders of the texts, by term and language.
    std::map<std::string, std::map<std::string, std::multiset<std::string>>> terms;
    // The files are read again line by line, because the lookup would hide a missing text by
    // falling back to another language.
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        std::istringstream lines(readFile(file.path()));
        std::string term;
        for (std::string line; std::getline(lines, line);) {
            // Takes the brace and the number without what follows, so "{0}" and "{0:x}" both count
            // as "{0".
            static const std::regex placeholder(R"(\{\d+)");
            if (line.starts_with('[')) term = line;
            if (line.starts_with('#') || line.starts_with("language ") || line.find('=') == line.npos) continue;
            const std::string text = line.substr(line.find('=') + 1);
            // The lookup creates an entry even for a text without placeholders, and the check for
            // missing texts relies on that. The multiset lets translations reorder placeholders
            // but not drop or repeat one.
            auto& found = terms[term][line.substr(0, line.find_first_of(" ="))];
            for (std::sregex_iterator each(text.begin(), text.end(), placeholder), end; each != end; ++each)
                found.insert(each->str());
        }
    }
    // Without this, an empty folder would pass, as the loop below would have nothing to check.
    EXPECT_GT(terms.size(), 10u);
    for (auto& [term, placeholders] : terms)
        for (const auto& language : Localization::languages()) {
            // Must come before the comparison, whose operator[] adds an entry for a language that
            // has none.
            EXPECT_TRUE(placeholders.contains(language.code)) << term << " has no text in " << language.name;
            EXPECT_EQ(placeholders[language.code], placeholders["en"]) << term << " in " << language.name;
        }
}
