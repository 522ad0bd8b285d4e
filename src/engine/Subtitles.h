#pragma once

#include <string>
#include <string_view>
#include <vector>

/// What is read while a movie plays.
struct Subtitle
{
    int start = 0, end = 0; // milliseconds of the movie
    std::vector<std::string> lines;
};

/// Of a SubRip file in UTF-8, in its order. Throws std::runtime_error where it is none.
std::vector<Subtitle> readSubtitles(std::string_view text);
