#pragma once

#include <algorithm>
#include <concepts>
#include <cstddef>
#include <string>
#include <string_view>

/// Truncates a UTF-8 text to at most `bytes` bytes, at a character boundary.
constexpr std::string_view cutText(std::string_view text, size_t bytes)
{
    if (text.size() <= bytes) return text;
    while (bytes > 0 && (static_cast<unsigned char>(text[bytes]) & 0xC0) == 0x80) --bytes;
    return text.substr(0, bytes);
}

/// A text type: converts to std::string_view, or has view().
template <class T>
concept AnyText = std::convertible_to<const T&, std::string_view> || requires(const T& text) {
    {
        text.view()
    } -> std::same_as<std::string_view>;
};
template <AnyText T> constexpr std::string_view viewOf(const T& text)
{
    if constexpr (std::convertible_to<const T&, std::string_view>)
        return text;
    else
        return text.view();
}

/// A UTF-8 text in an array of N bytes, padded with NULs. The constructor truncates a text of N or more bytes at a character
/// boundary, so that the array is NUL-terminated.
template <size_t N> class FixedText
{
public:
    static constexpr size_t capacity = N;

    constexpr FixedText() = default;
    template <AnyText Text>
        requires(!std::same_as<Text, FixedText>)
    constexpr FixedText(const Text& value)
    {
        std::string_view text = viewOf(value);
        text = cutText(text.substr(0, text.find('\0')), N - 1);
        std::copy(text.begin(), text.end(), bytes_);
    }

    constexpr std::string_view view() const
    {
        return {bytes_, static_cast<size_t>(std::find(bytes_, bytes_ + N, '\0') - bytes_)};
    }
    constexpr operator std::string_view() const { return view(); }
    std::string str() const { return std::string(view()); }
    constexpr bool empty() const { return bytes_[0] == '\0'; }

    /// Removes embedded NULs, so that view() also returns the text after them.
    constexpr void removeNuls() { std::fill(std::remove(bytes_, bytes_ + N, '\0'), bytes_ + N, '\0'); }

    /// All N bytes, for serialization.
    constexpr char* data() { return bytes_; }
    constexpr const char* data() const { return bytes_; }

    friend constexpr bool operator==(const FixedText& a, const FixedText& b) { return a.view() == b.view(); }
    friend constexpr bool operator==(const FixedText& a, std::string_view b) { return a.view() == b; }
    friend constexpr bool operator==(const FixedText& a, const char* b) { return a.view() == b; }

private:
    char bytes_[N] = {};
};
