#pragma once

#include "engine/Layout.h"

/// Of a recipe, below its owner.
Ref<GameObject> makeLazyPart(const Ref<GameObject>& owner, std::shared_ptr<const LayoutRecipe>& recipe);

/// A part that is made when somebody first reaches for it. Of a long list, most rows never need most of theirs.
///
///     slot->spriteLock->object()->setActive(true);             // it is there now
///     if (slot->spriteLock.isMade()) …                         // for who only wants to hide it
template <class T> class Lazy
{
public:
    using LazyType = T;

    bool isMade() const { return static_cast<bool>(part_); }
    /// False where the layout leaves it out.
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
    mutable std::shared_ptr<const LayoutRecipe>* recipe_ = nullptr; // the owner's recipe has it
};
