#pragma once

#include <string>
#include <string_view>
#include <vector>

struct Subtitle
{
    int start = 0, end = 0; // milliseconds of the movie
    std::vector<std::string> lines;
};

/// Parses a SubRip file in UTF-8. Throws std::runtime_error if a subtitle has no valid times.
std::vector<Subtitle> readSubtitles(std::string_view text);
