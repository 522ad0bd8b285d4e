#pragma once

// What users have typed: names, notices, messages. Labels and StringMng::Format show it as it is written, whatever marks
// may stand in it:
//
//     labelName->setText(member.nickname);
//
// It is of this type from the packet or reply on that brings it, and does not turn into a plain text by itself, or somebody
// would show that one. view() and str() are for comparing, keeping and sending it.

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
    /// For a label: its marks are none.
    std::string ToString() const;

    template <AnyText Text> bool operator==(const Text& other) const { return view() == viewOf(other); }
    friend auto operator<=>(const UserText& a, const UserText& b) { return a.text_ <=> b.text_; }

private:
    std::string text_;
};

/// The same in a fixed field of N bytes.
template <size_t N> class FixedUserText : FixedText<N>
{
public:
    using FixedText<N>::FixedText, FixedText<N>::capacity, FixedText<N>::view, FixedText<N>::str, FixedText<N>::empty,
        FixedText<N>::removeNuls, FixedText<N>::data;

    std::string ToString() const { return UserText(*this).ToString(); }

    template <AnyText Text> constexpr bool operator==(const Text& other) const { return view() == viewOf(other); }
};
