#pragma once

#include "engine/Callback.h"
#include "engine/Json.h"

/// Who is told when something happens to a widget. The entries come from layouts, which name a handler of a
/// component, or from code. An equal entry is there only once.
class EventList
{
public:
    struct Entry
    {
        Action action;
        std::string function; // the handler's name, when a layout or the code has given it
        Json::Items arguments;

        friend bool operator==(const Entry& a, const Entry& b);
    };

    void add(Entry entry);
    void add(Action action);
    template <class Owner, class F> void add(Owner&& owner, F function)
    {
        add(Action(std::forward<Owner>(owner), std::move(function)));
    }
    /// In the place of all others.
    void set(Action action);
    template <class Owner, class F> void set(Owner&& owner, F function)
    {
        set(Action(std::forward<Owner>(owner), std::move(function)));
    }
    void remove(const Action& action);
    void clear();

    bool empty() const { return entries_.empty(); }
    const std::vector<Entry>& entries() const { return entries_; }

    void operator()() const;

private:
    std::vector<Entry> entries_;
};
