/*
 * Derives the time left on a pet adventure from the player's record; UpdateAdventureData() must
 * fetch that record before UpdateTime() can use it.
 */
#include "features/growth/ExploreDada.h"

#include "player/Dates.h"
#include "player/GameData.h"
#include "player/Progress.h"
#include "tables/rows/GrowthRows.h"

using enum eADVENTURE_RESULT;

void ExploreDada::UpdateAdventureData()
{
    const auto& user = GameData::Inst()->_UserData;
    _PET_ADVENTURE_DATA* const known = GetPetAdventureDataOfZonID(*user, static_cast<int32_t>(tbl->dwID));
    adventureData = known ? part(user, *known) : nullptr;
}

void ExploreDada::UpdateTime()
{
    // Cleared first, so that the early returns leave 0.
    rate = 0;
    remainTime = {};
    if (!IsAnybodyThere() || AreBack()) return;
    const TimeSpan left = RemainTime(adventureData->DateTime);
    if (left <= TimeSpan()) {
        // Makes AreBack() true, so later calls return early.
        adventureData->eResult = eADVENTURE_RESULT_EXPIRE;
        return;
    }
    remainTime = left;
    // 90 of 120 minutes left give 0.75; more than the full length is capped at 1.
    rate = static_cast<float>(std::min(left.totalSeconds() / LengthOf(adventureData->eType).totalSeconds(), 1.0));
}

bool ExploreDada::IsAnybodyThere() const
{
    return adventureData && adventureData->eType != eADVENTURE_TYPE::eADVENTURE_TYPE_NONE;
}

bool ExploreDada::AreBack() const { return IsAnybodyThere() && adventureData->eResult != eADVENTURE_RESULT_NONE; }
