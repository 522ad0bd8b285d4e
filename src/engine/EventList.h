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

        friend bool operator==(const Entry& a, const Entry& b)
        {
            if (a.function.empty() || b.function.empty()) return a.action == b.action;
            return a.function == b.function && a.arguments == b.arguments && a.action.owner() == b.action.owner();
        }
    };

    void add(Entry entry)
    {
        if (entry.action && std::find(entries_.begin(), entries_.end(), entry) == entries_.end())
            entries_.push_back(std::move(entry));
    }
    void add(Action action) { add(Entry{std::move(action), {}, {}}); }
    template <class Owner, class F> void add(Owner&& owner, F function)
    {
        add(Action(std::forward<Owner>(owner), std::move(function)));
    }
    /// In the place of all others.
    void set(Action action)
    {
        clear();
        add(std::move(action));
    }
    template <class Owner, class F> void set(Owner&& owner, F function)
    {
        set(Action(std::forward<Owner>(owner), std::move(function)));
    }
    void remove(const Action& action)
    {
        std::erase_if(entries_, [&](const Entry& entry) { return entry.action == action; });
    }
    void clear() { entries_.clear(); }

    bool empty() const { return entries_.empty(); }
    const std::vector<Entry>& entries() const { return entries_; }

    void operator()() const
    {
        for (const Entry& entry : std::vector(entries_))
            Guard(entry.function.empty() ? "an event handler" : entry.function.c_str(), [&] { entry.action(); });
    }

private:
    std::vector<Entry> entries_;
};
