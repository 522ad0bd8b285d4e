/*
 * Turns a grade number into the sprite of its letter and replays the surrounding tweens when the
 * grade changes.
 */
#include "features/quests/UIDungeonGrade.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "ui/TweenStarter.h"

#include <array>

LAYOUT_COMPILED_HERE(UIDungeonGrade)

namespace
{
PART("UI/Parts/UIDungeonGrade.json", UIDungeonGrade)
}

void UIDungeonGrade::SetGrade(int32_t grade)
{
    constexpr std::array letters{"D", "C", "B", "A", "S", "SR"};
    // Repeating the current grade does not restart the animation; enabled() resets it to -1, so
    // any valid grade counts as new again.
    if (grade < 0 || grade >= std::ssize(letters) || grade == this->grade) return;
    this->grade = grade;
    spriteGrade->setSpriteName(StringMng::Format("Grade_{0}02", letters[static_cast<size_t>(grade)]));
    if (const auto tweens = spriteGrade->object()->getAbove<TweenStarter>()) tweens->Execute();
}
