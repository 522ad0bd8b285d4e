#pragma once

#include "engine/Callback.h"
#include "engine/Json.h"

/// Listeners of a widget event, without duplicates. They are added by code, or by a layout that names a component's handler.
class EventList
{
public:
    struct Entry
    {
        Action action;
        std::string function; // name of the handler, if given
        Json::Items arguments;

        friend bool operator==(const Entry& a, const Entry& b);
    };

    void add(Entry entry);
    void add(Action action);
    template <class Owner, class F> void add(Owner&& owner, F function)
    {
        add(Action(std::forward<Owner>(owner), std::move(function)));
    }
    /// Replaces all entries.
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
