#pragma once

#include <string>
#include <string_view>

/// Returns the text for a language code: "en", "ko", "zh-TW", "th" or "vi". Empty for any other code.
inline std::string byLanguage(std::string_view code, const std::string& en, const std::string& ko,
                              const std::string& zhTW, const std::string& th, const std::string& vi)
{
    if (code == "en") return en;
    if (code == "ko") return ko;
    if (code == "zh-TW") return zhTW;
    if (code == "th") return th;
    return code == "vi" ? vi : "";
}
