#pragma once

#include <array>
#include <string>
#include <string_view>

/// Returns the confusable skeleton: equal for texts that look alike, such as "Lin1", "Linl", and "Linl" with a Cyrillic "i"
/// (homoglyphs). Similar Chinese characters, such as 土 and 士, stay different, because readers distinguish them.
std::string confusableSkeleton(std::string_view text);
/// Whether two texts look alike, ignoring case.
bool areConfusable(std::string_view one, std::string_view other);
/// Returns the two forms of a text that areConfusable() compares, to keep them for many comparisons.
std::array<std::string, 2> confusableForms(std::string_view text);
bool areConfusable(const std::array<std::string, 2>& one, const std::array<std::string, 2>& other);
/// Returns the letters and digits of a text. Special forms, such as full-width letters, become normal ones.
std::string lettersOf(std::string_view text);

/// Shortens each sequence of combining marks to two. More could cover neighbouring lines.
std::string withoutPiledMarks(std::string_view text);
/// Reduces each sequence of blanks to one blank.
std::string withSingleBlanks(std::string_view text);
