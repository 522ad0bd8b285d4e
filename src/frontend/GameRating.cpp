#include "frontend/GameRating.h"

#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"

namespace
{
PART("UI/ScriptPrefab/Lobby/GameRating.json", GameRating)

constexpr float secondsShown = 5;
} // namespace

void GameRating::created()
{
    ngType = NGType::GameRating;
    spriteAgeAll->object()->setActive(false);
    spriteAge15->object()->setActive(true);
    spriteViolence->object()->setActive(true);
    uiTable->reposition();
}

void GameRating::enabled()
{
    CancelCall({this, &GameRating::Hide}); // of the time before
    CallAfter(secondsShown, {this, &GameRating::Hide});
}

void GameRating::Hide() { object()->setActive(false); }
