#pragma once

#include <string>
#include <string_view>

/// What a text looks like. It is the same for "Lin1", "Linl" and one whose "i" is Cyrillic. Chinese characters that only
/// resemble each other, such as 土 and 士, are others: who reads them sees that.
std::string confusableSkeleton(std::string_view text);
/// To who does not look closely: capitals make no difference, either.
bool areConfusable(std::string_view one, std::string_view other);
/// Its letters and digits, without what stands between them.
std::string lettersOf(std::string_view text);

/// At most two marks lie on a letter, others do not hide the lines around it.
std::string withoutPiledMarks(std::string_view text);
/// Where several blanks follow each other, one is left.
std::string withSingleBlanks(std::string_view text);
