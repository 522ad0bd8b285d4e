#pragma once

// Weak handles to engine objects. A scene owns its objects, an object its components; all other code holds a Ref, which becomes
// null when the object is destroyed.

#include <atomic>
#include <compare>
#include <concepts>
#include <cstdint>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>
#include <utility>

/// Exception that `->` and `*` throw on a null Ref.
struct NoneError : std::logic_error
{
    explicit NoneError(const std::type_info& type);
    ~NoneError() override;
};

/// Control block of an object, shared by its Refs.
class Life
{
public:
    Life() : serial_(next_++) {}
    void hold() { ++holders_; }
    void release()
    {
        if (--holders_ == 0) remove();
    }
    bool ended() const { return ended_; }
    void end() { ended_ = true; }
    uint64_t serial() const { return serial_; }

private:
    void remove(); // defined in a source: otherwise GCC reports a use after free

    static std::atomic<uint64_t> next_;
    const uint64_t serial_;
    std::atomic<uint32_t> holders_ = 0;
    std::atomic<bool> ended_ = false;
};

template <class T> class Ref;

/// Base class of everything that a Ref can refer to.
class Object
{
public:
    Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

protected:
    /// Makes every Ref to this object null.
    void endLife() { life_->end(); }

private:
    template <class> friend class Ref;
    Life* life_;
};

/// The part of Ref that does not depend on the object's class.
class AnyRef
{
public:
    explicit operator bool() const { return life_ && !life_->ended(); }
    uint64_t serial() const { return life_ ? life_->serial() : 0; }

protected:
    AnyRef() = default;
    explicit AnyRef(Life* life) : life_(life)
    {
        if (life_) life_->hold();
    }
    AnyRef(const AnyRef& other) : AnyRef(other.life_) {}
    AnyRef(AnyRef&& other) noexcept : life_(std::exchange(other.life_, nullptr)) {}
    ~AnyRef()
    {
        if (life_) life_->release();
    }

    Life* life_ = nullptr;
};

/// Weak handle of an object, which becomes null when the object is destroyed. T may be incomplete where a Ref is only declared,
/// copied or compared. `<` orders Refs by the creation of their objects, including destroyed ones.
template <class T> class Ref : public AnyRef
{
public:
    using type = T;

    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : AnyRef(object ? static_cast<const Object*>(object)->life_ : nullptr), object_(object) {}
    Ref(const Ref& other) = default;
    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(const Ref<U>& other) : AnyRef(other), object_(other.object_)
    {
    }
    Ref(Ref&& other) noexcept = default;
    Ref& operator=(Ref other) noexcept
    {
        std::swap(object_, other.object_);
        std::swap(life_, other.life_);
        return *this;
    }

    /// Returns the object or a null pointer, for immediate use only.
    T* get() const { return *this ? object_ : nullptr; }
    T* operator->() const
    {
        if (!*this) throw NoneError(typeid(T));
        return object_;
    }
    T& operator*() const { return *operator->(); }

    /// Casts to another class. Null if the object is not of that class.
    template <class U> Ref<U> as() const { return Ref<U>(dynamic_cast<U*>(get())); }

    template <class U> friend bool operator==(const Ref& a, const Ref<U>& b) { return a.serial() == b.serial(); }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }
    friend std::strong_ordering operator<=>(const Ref& a, const Ref& b) { return a.serial() <=> b.serial(); }

private:
    template <class> friend class Ref;

    T* object_ = nullptr;
};

template <class T> struct std::hash<Ref<T>>
{
    size_t operator()(const Ref<T>& ref) const { return std::hash<uint64_t>()(ref.serial()); }
};
