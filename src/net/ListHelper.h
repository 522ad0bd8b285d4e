#pragma once

#include <algorithm>
#include <cstddef>

struct ListHelper
{
    /// Returns the index of the first occurrence of `sublist` in `list` from `start` on; -1 if there is none.
    template <class List> static int SublistIndex(const List& list, const List& sublist, size_t start)
    {
        if (start > list.size()) return -1;
        auto found = std::search(list.begin() + start, list.end(), sublist.begin(), sublist.end());
        return found == list.end() && !sublist.empty() ? -1 : static_cast<int>(found - list.begin());
    }
};
