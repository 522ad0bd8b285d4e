/*
 * Shows both fighters of a single match and the time. SetData binds the characters, and
 * afterUpdated then refreshes their health and mana twice a second.
 */
#include "features/arena/UIArenaStatusSingle.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "world/EntityPlayer.h"

namespace
{
COMPONENT(UIArenaStatusSingle)
}

void UIArenaStatusSingle::SetData(const Ref<EntityPlayer>& player1, const Ref<EntityPlayer>& player2)
{
    arenaStatusItems[0]->SetEntity(player1);
    arenaStatusItems[1]->SetEntity(player2);
}

void UIArenaStatusSingle::SetTime(int32_t time)
{
    // 125 seconds read "02:05".
    labelTime->setText(StringMng::Format("{0:00}:{1:00}", time / 60, time % 60));
}

void UIArenaStatusSingle::afterUpdated()
{
    constexpr double seconds = 0.5;
    if (Time::game() - lastUpdate < seconds) return;
    lastUpdate = Time::game();
    for (const auto& item : arenaStatusItems) item->UpdateEntityInfo();
}
