#pragma once

// Weak handles to engine objects. A scene owns its objects, an object its components; everybody else holds a
// Ref, which tests as none once the object is gone.

#include <atomic>
#include <compare>
#include <concepts>
#include <cstdint>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>
#include <utility>

/// Thrown by `->` and `*` on a Ref to nothing. The engine catches it at the boundary to the game and logs it.
struct NoneError : std::logic_error
{
    explicit NoneError(const std::type_info& type);
    ~NoneError() override;
};

/// What remains of an object for those who refer to it.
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
    void remove(); // in a source of its own, or GCC believes that it is used afterwards

    static std::atomic<uint64_t> next_;
    const uint64_t serial_;
    std::atomic<uint32_t> holders_ = 0;
    std::atomic<bool> ended_ = false;
};

template <class T> class Ref;

/// Base of all that a Ref can refer to.
class Object
{
public:
    Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

protected:
    /// From here on every Ref to this object tests as none.
    void endLife() { life_->end(); }

private:
    template <class> friend class Ref;
    Life* life_;
};

/// What does not depend on the class that a Ref is of.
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

/// A weak handle. Headers may hold a Ref to a class that is only declared; its members need the definition.
/// == and < compare identity, also of what is gone; < is the order of creation.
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

    /// The object, or none as a null pointer: for code that tests and uses it at once.
    T* get() const { return *this ? object_ : nullptr; }
    T* operator->() const
    {
        if (!*this) throw NoneError(typeid(T));
        return object_;
    }
    T& operator*() const { return *operator->(); }

    /// The same object as another class, or none when it is not of that class.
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
