/*
 * Keeps each filter as a bit mask that the toggles change, and hands all three masks to `onResult`
 * when the player confirms.
 */
#include "features/items/UIItemMakingSort.h"

#include "engine/LayoutBuilder.h"

#include <span>

namespace
{
PART("UI/Parts/UIItemMakingSort.json", UIItemMakingSort)

void show(std::span<const Ref<Toggle>> toggles, int32_t bits)
{
    // Toggle i shows bit i: a mask of 5 switches on toggles 0 and 2.
    for (size_t i = 0; i < toggles.size(); ++i) toggles[i]->setWithoutNotice((bits >> i & 1) != 0);
}
} // namespace

void UIItemMakingSort::OnOpen(int32_t bitFaction, int32_t bitGender, int32_t bitGrade)
{
    UIInternalBase::OnOpen();
    this->bitFaction = bitFaction;
    this->bitGender = bitGender;
    this->bitGrade = bitGrade;
    show(toggleFaction, bitFaction);
    show(toggleGender, bitGender);
    show(toggleGrade, bitGrade);
}

void UIItemMakingSort::Set(int32_t& bits, int32_t bit)
{
    const auto toggle = Toggle::current();
    // Other bits keep their value, such as 64 in the default grade mask 127.
    bits = toggle && toggle->value() ? bits | bit : bits & ~bit;
}

void UIItemMakingSort::OnButton()
{
    onResult(bitFaction, bitGender, bitGrade);
    OnClose();
}
