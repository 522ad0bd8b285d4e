#pragma once

#include <string>
#include <string_view>

/// Returns the confusable skeleton: equal for texts that look alike, such as "Lin1", "Linl", and "Linl" with a Cyrillic "i"
/// (homoglyphs). Similar Chinese characters, such as 土 and 士, stay different, because readers distinguish them.
std::string confusableSkeleton(std::string_view text);
/// Whether two texts look alike, ignoring case.
bool areConfusable(std::string_view one, std::string_view other);
/// Returns only the letters and digits.
std::string lettersOf(std::string_view text);

/// Removes all but two combining marks per letter; more would cover neighbouring lines.
std::string withoutPiledMarks(std::string_view text);
/// Reduces each sequence of blanks to one blank.
std::string withSingleBlanks(std::string_view text);
