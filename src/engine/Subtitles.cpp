/*
 * Parses subtitles block by block: readSubtitles() skips blank lines, takes the next line as the
 * number without checking it, passes the one after it to readTimes() and collects text up to a
 * blank line or the end.
 */
#include "engine/Subtitles.h"

#include <climits>
#include <cstdint>
#include <cstdio>
#include <sstream>
#include <stdexcept>

namespace
{
bool readLine(std::istream& text, std::string& line)
{
    if (!std::getline(text, line)) return false;
    // With Windows line ends, a blank line would otherwise hold '\r' and not end the subtitle.
    if (line.ends_with('\r')) line.pop_back();
    return true;
}

/// Reads the start and end of a subtitle from a line such as "00:00:01,500 --> 00:00:04,000". False if this fails.
bool readTimes(const std::string& line, Subtitle& subtitle)
{
    int h[2], m[2], s[2], ms[2];
    // `%*1[,.]` accepts a comma or a point and stores nothing, so a full match counts eight
    // values.
    if (std::sscanf(line.c_str(), "%3d:%2d:%2d%*1[,.]%3d --> %3d:%2d:%2d%*1[,.]%3d", &h[0], &m[0], &s[0], &ms[0], &h[1],
                    &m[1], &s[1], &ms[1]) != 8)
        return false;
    auto readTime = [&](int i, int& time) {
        // Three digits of hours can exceed an int: 596 hours give 2,145,600,000 and fit, 597 give
        // 2,149,200,000 and are refused.
        const int64_t milliseconds = ((int64_t{h[i]} * 60 + m[i]) * 60 + s[i]) * 1000 + ms[i];
        time = static_cast<int>(milliseconds);
        return milliseconds >= 0 && milliseconds <= INT_MAX;
    };
    return readTime(0, subtitle.start) && readTime(1, subtitle.end);
}
} // namespace

std::vector<Subtitle> readSubtitles(std::string_view text)
{
    if (text.starts_with("\uFEFF")) text.remove_prefix(3);
    std::istringstream file{std::string(text)};
    std::vector<Subtitle> all;
    std::string line;
    while (readLine(file, line)) {
        if (line.empty()) continue;
        Subtitle& next = all.emplace_back(); // this line is the number; the times follow
        if (!readLine(file, line) || !readTimes(line, next))
            throw std::runtime_error("Subtitle " + std::to_string(all.size()) + " has no times.");
        while (readLine(file, line) && !line.empty()) next.lines.push_back(line);
    }
    return all;
}
