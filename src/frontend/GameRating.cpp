/*
 * Shows the rating symbols that match the service of this client when created, and restarts the
 * timer for hiding at each activation.
 */
#include "frontend/GameRating.h"

#include "device/Purchase.h"
#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "net/StartupServices.h"

namespace
{
PART("UI/ScriptPrefab/Lobby/GameRating.json", GameRating)

constexpr float secondsShown = 5;
} // namespace

void GameRating::created()
{
    ngType = NGType::GameRating;
    const Service* const service = StartupServices::instance()->GetService(Purchase::GetMarkeType());
    // -1 matches no symbol, so that without a service all three stay hidden; 15 shows both the age
    // and the violence symbol.
    const int32_t rating = service ? service->ageRating : -1;
    spriteAgeAll->object()->setActive(rating == 0);
    spriteAge15->object()->setActive(rating == 15);
    spriteViolence->object()->setActive(rating == 15);
    uiTable->reposition();
}

void GameRating::enabled()
{
    CancelCall({this, &GameRating::Hide}); // from the previous activation
    CallAfter(secondsShown, {this, &GameRating::Hide});
}

void GameRating::Hide() { object()->setActive(false); }
