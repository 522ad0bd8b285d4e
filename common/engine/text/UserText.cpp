#include "engine/text/UserText.h"

std::string UserText::ToString() const
{
    constexpr char unseen = '\x7F';
    std::string result;
    for (const char c : text_) {
        result += c;
        if (c == '[') result += unseen; // no tag begins like this
    }
    return result;
}
