// Notices from the host.

#include "engine/Files.h"
#include "engine/Time.h"
#include "engine/Utf8.h"
#include "server/accounts/Names.h"
#include "server/net/Answer.h"
#include "tables/rows/Row.h"

#include <sstream>

using namespace server;

/// Returns the time in a line that begins with `word`, such as "from 2027-01-02 18:00" or "From: 2027-01-02". Empty if there is
/// none. `intoDay`: time of day for a date without one.
static std::optional<DateTime> timeIn(std::string_view line, std::string_view word, TimeSpan intoDay)
{
    const std::string letters = lowerCase(line);
    std::string_view time = letters;
    if (!time.starts_with(word)) return std::nullopt;
    time = trimmed(time.substr(word.size()));
    if (time.starts_with(':')) time = trimmed(time.substr(1));
    if (const auto day = DateTime::parse(time, "yyyy-MM-dd")) return *day + intoDay;
    return DateTime::parse(time, "yyyy-MM-dd HH:mm");
}

/// Returns the host's notice to the players, from notice.txt in the data folder: see docs/hosting.md. Its dates are in the
/// machine's time zone. Empty if there is no notice at this time.
static std::string noticeOf(const GameService& service)
{
    const auto file = service.options.data / "notice.txt";
    std::error_code isNone;
    if (!is_regular_file(file, isNone)) return "";
    std::istringstream lines(readableLines(withoutMark(readFile(file))));
    std::string text;
    for (std::string line; std::getline(lines, line);) {
        const std::string words(trimmed(line)); // also removes carriage returns
        const auto from = timeIn(words, "from", {}), until = timeIn(words, "until", TimeSpan::days(1));
        if ((from && Time::now() < *from) || (until && Time::now() >= *until)) return "";
        if (!from && !until) text += words + '\n';
    }
    return std::string(trimmed(text));
}

/// Returns the host's notice. Players can close the notice and continue. The reply sets no practical time limit, since clients'
/// clocks may be wrong.
WEB_ANSWER(intronotice, RequestAccess::Anyone)
{
    constexpr int32_t forAll = 1, closes = 1;
    Json notices = Json::array();
    if (const std::string text = noticeOf(service); !text.empty())
        notices.add(Json::object({{"version", "1"},
                                  {"flag", forAll},
                                  {"type", closes},
                                  {"datestart", "20000101000000"},
                                  {"dateend", "29991231235959"},
                                  {"title", ""},
                                  {"message", text},
                                  {"link", ""}}));
    reply.set("notice", notices);
}

// Banners with pictures exist only in tests.
WEB_ANSWER(introbanner, RequestAccess::Anyone) { reply.set("popup", Json::array()); }
WEB_ANSWER(exitbanner, RequestAccess::Anyone) { reply.set("popup", Json::array()); }
