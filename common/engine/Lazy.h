#pragma once

#include "engine/Layout.h"

/// Creates the object of a recipe below `owner`.
Ref<GameObject> makeLazyPart(const Ref<GameObject>& owner, std::shared_ptr<const LayoutRecipe>& recipe);

/// Reference to a widget that is created on first access (lazy initialization). For widgets that are rarely needed, such as the
/// lock of an item slot:
///
///     slot->spriteLock->object()->setActive(true);             // creates the widget
///     if (slot->spriteLock.isMade()) …                         // does not create the widget
template <class T> class Lazy
{
public:
    using LazyType = T;

    bool isMade() const { return static_cast<bool>(part_); }
    /// Whether the widget exists or can be created. False if the layout omits it.
    explicit operator bool() const { return part_ || recipe_; }
    T* operator->() const { return made().operator->(); }
    template <class U>
        requires std::convertible_to<T*, U*>
    operator Ref<U>() const
    {
        return made();
    }

    // ---- For LayoutBuilder
    void set(const Ref<T>& part) { part_ = part; }
    void makeLater(const Ref<GameObject>& owner, std::shared_ptr<const LayoutRecipe>& recipe)
    {
        owner_ = owner;
        recipe_ = &recipe;
    }

private:
    const Opt<T>& made() const
    {
        if (auto* const recipe = std::exchange(recipe_, nullptr); recipe && owner_)
            part_ = makeLazyPart(owner_, *recipe)->template get<T>();
        return part_;
    }

    mutable Opt<T> part_;
    Ref<GameObject> owner_;
    mutable std::shared_ptr<const LayoutRecipe>* recipe_ = nullptr; // belongs to the owner's recipe
};
