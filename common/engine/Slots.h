#pragma once

// Records that keep their identity while their array is sorted or received again.

#include <algorithm>
#include <array>
#include <cstddef>
#include <iterator>
#include <memory>
#include <utility>
#include <vector>

/// Shared ownership of an object, which lives as long as its last holder.
template <class T> using Held = std::shared_ptr<T>;

/// Returns a shared pointer to `field`. The pointer keeps `owner` alive: part(packet, packet->item).
template <class Owner, class Field> Held<Field> part(const Held<Owner>& owner, Field& field)
{
    return Held<Field>(owner, &field);
}

/// Array that holds its elements by shared pointers: pointers to an element stay valid when sort() changes the order. A copy of
/// the array has copies of the elements.
template <class T, size_t N> class Slots
{
    using Elements = std::array<Held<T>, N>;

    template <class Value, class Inner> class Iterator
    {
    public:
        using iterator_category = std::random_access_iterator_tag;
        using value_type = T;
        using difference_type = std::ptrdiff_t;
        using pointer = Value*;
        using reference = Value&;

        Iterator() = default;
        explicit Iterator(Inner at) : at_(at) {}
        Value& operator*() const { return **at_; }
        Value* operator->() const { return at_->get(); }
        Value& operator[](difference_type n) const { return *at_[n]; }
        Iterator& operator++() { return ++at_, *this; }
        Iterator operator++(int) { return Iterator(at_++); }
        Iterator& operator--() { return --at_, *this; }
        Iterator operator--(int) { return Iterator(at_--); }
        Iterator& operator+=(difference_type n) { return at_ += n, *this; }
        Iterator& operator-=(difference_type n) { return at_ -= n, *this; }
        friend Iterator operator+(Iterator i, difference_type n) { return i += n; }
        friend Iterator operator-(Iterator i, difference_type n) { return i -= n; }
        friend difference_type operator-(const Iterator& a, const Iterator& b) { return a.at_ - b.at_; }
        friend bool operator==(const Iterator&, const Iterator&) = default;
        friend auto operator<=>(const Iterator& a, const Iterator& b) { return a.at_ <=> b.at_; }

    private:
        Inner at_{};
    };

public:
    using value_type = T;

    Slots()
    {
        for (auto& element : elements_) element = std::make_shared<T>();
    }
    Slots(const Slots& other)
    {
        for (size_t i = 0; i < N; ++i) elements_[i] = std::make_shared<T>(other[i]);
    }
    Slots& operator=(const Slots& other)
    {
        if (this != &other) *this = Slots(other);
        return *this;
    }
    /// Swaps the elements, so that `other` keeps N elements, too.
    Slots(Slots&& other) : Slots() { elements_.swap(other.elements_); }
    Slots& operator=(Slots&& other) noexcept
    {
        elements_.swap(other.elements_);
        return *this;
    }

    static constexpr size_t size() { return N; }
    T& operator[](size_t i) { return *elements_.at(i); }
    const T& operator[](size_t i) const { return *elements_.at(i); }
    const Held<T>& held(size_t i) const { return elements_.at(i); }
    /// Returns the first element for which `is` returns true, or null.
    template <class Is> Held<T> find(Is is) const
    {
        for (const Held<T>& element : elements_)
            if (is(std::as_const(*element))) return element;
        return nullptr;
    }
    auto begin() { return Iterator<T, const Held<T>*>(elements_.data()); }
    auto end() { return Iterator<T, const Held<T>*>(elements_.data() + N); }
    auto begin() const { return Iterator<const T, const Held<T>*>(elements_.data()); }
    auto end() const { return Iterator<const T, const Held<T>*>(elements_.data() + N); }

    /// Replaces an element. Shared pointers to the old element stay valid.
    void replace(size_t i, Held<T> element) { elements_.at(i) = element ? std::move(element) : std::make_shared<T>(); }
    void exchange(size_t i, size_t j) { elements_.at(i).swap(elements_.at(j)); }

    template <class Less> void sort(Less less)
    {
        std::stable_sort(elements_.begin(), elements_.end(),
                         [&](const Held<T>& a, const Held<T>& b) { return less(*a, *b); });
    }

    /// Replaces the elements by those of `received`, in their order. If the array already has an element with the key of a
    /// received one, that element gets the new content, so that pointers to it stay valid. Key 0 marks an empty element.
    template <class Key> void merge(const Slots& received, Key key)
    {
        using KeyValue = std::decay_t<decltype(key(received[0]))>;
        std::vector<std::pair<KeyValue, Held<T>>> known;
        for (auto& element : elements_)
            if (key(std::as_const(*element)) != KeyValue{}) known.emplace_back(key(std::as_const(*element)), element);
        auto byKey = [](const auto& a, const auto& b) { return a.first < b.first; };
        std::stable_sort(known.begin(), known.end(), byKey);

        for (size_t i = 0; i < N; ++i) {
            std::pair<KeyValue, Held<T>> wanted(key(received[i]), nullptr);
            auto found = std::lower_bound(known.begin(), known.end(), wanted, byKey);
            if (found != known.end() && found->first == wanted.first && found->second) {
                *found->second = received[i];
                elements_[i] = std::move(found->second);
            } else {
                elements_[i] = std::make_shared<T>(received[i]);
            }
        }
    }

private:
    Elements elements_;
};
