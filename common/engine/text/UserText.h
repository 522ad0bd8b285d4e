#pragma once

// Text typed by users: names, notices, messages. Labels and StringMng::Format escape it, so that markup in it has no effect:
//
//     labelName->setText(member.nickname);
//
// Packets and replies use this type for such text. It does not convert to std::string implicitly, which would lose the
// escaping. Use view() and str() only to compare, store or send it.

#include "engine/FixedText.h"

#include <compare>
#include <string>
#include <string_view>

class UserText
{
public:
    UserText() = default;
    template <AnyText Text>
        requires(!std::same_as<Text, UserText>)
    UserText(const Text& text) : text_(viewOf(text))
    {
    }

    std::string_view view() const { return text_; }
    const std::string& str() const { return text_; }
    bool empty() const { return text_.empty(); }
    /// Returns the text for a label, with its markup escaped.
    std::string ToString() const;

    template <AnyText Text> bool operator==(const Text& other) const { return view() == viewOf(other); }
    friend auto operator<=>(const UserText& a, const UserText& b) { return a.text_ <=> b.text_; }

private:
    std::string text_;
};

/// A UserText in a fixed field of N bytes.
template <size_t N> class FixedUserText : FixedText<N>
{
public:
    using FixedText<N>::FixedText, FixedText<N>::capacity, FixedText<N>::view, FixedText<N>::str, FixedText<N>::empty,
        FixedText<N>::removeNuls, FixedText<N>::data;

    std::string ToString() const { return UserText(*this).ToString(); }

    template <AnyText Text> constexpr bool operator==(const Text& other) const { return view() == viewOf(other); }
};
