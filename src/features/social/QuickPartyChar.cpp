/*
 * Fills one reusable item with a party member's data. SetData() stores the member's id, which
 * OnClick() later uses to travel there, while SetPlace() and ShowWay() adapt the item to where the
 * member is.
 */
#include "features/social/QuickPartyChar.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Touch.h"
#include "features/quests/Journey.h"
#include "net/protocol/records/Creatures.h"
#include "player/GameData.h"
#include "ui/AtlasLink.h"

#include <algorithm>

namespace
{
PART("UI/Parts/QuickPartyChar.json", QuickPartyChar)

float share(int32_t value, float most)
{
    // 50 of 200 gives 0.25, and 250 of 200 is limited to 1. A maximum of 0 gives an empty bar
    // instead of a division by zero.
    return most > 0 ? std::clamp(static_cast<float>(value) / most, 0.0f, 1.0f) : 0;
}
} // namespace

void QuickPartyChar::SetData(const _CREATURE_PC& PCInfo)
{
    // Stores the new id and compares the old one, so touches are forgotten only when the member
    // changes.
    if (std::exchange(playerID_, PCInfo.dwPlayerID) != PCInfo.dwPlayerID) Touch::forget(object());
    object()->setActive(true);
    AtlasLink::UISprite(_img, GameData::GetClassIcon(PCInfo.eGender, PCInfo.eClass), true);
    _level->setText(std::to_string(PCInfo.nLevel));
    _name->setText(PCInfo.szName);
    _hp->setValue(share(PCInfo.nPoint[+ePOINT::HP], PCInfo.fAbility[+eABILITY::HEALTH_POINT]));
    _mp->setValue(share(PCInfo.nPoint[+ePOINT::MP], PCInfo.fAbility[+eABILITY::MANA_POINT]));
}

void QuickPartyChar::SetPlace(const std::string& place)
{
    labelPlace->setText(place);
    for (const auto& bar : {_hp, _mp}) bar->object()->setActive(place.empty());
}

bool QuickPartyChar::ShowWay(bool canFollow)
{
    const bool showed = btnFollow->object()->isOn();
    btnFollow->object()->setActive(canFollow);
    return showed != canFollow;
}

void QuickPartyChar::OnClick() { TravelToFriend(playerID_); }
