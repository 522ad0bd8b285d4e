#pragma once

#include <algorithm>
#include <cstddef>

struct ListHelper
{
    /// Where the sublist stands in the list as one run, looked for from `start` on; -1 when it does not.
    template <class List> static int SublistIndex(const List& list, const List& sublist, size_t start)
    {
        if (start > list.size()) return -1;
        auto found = std::search(list.begin() + start, list.end(), sublist.begin(), sublist.end());
        return found == list.end() && !sublist.empty() ? -1 : static_cast<int>(found - list.begin());
    }
};
