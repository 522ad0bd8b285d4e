/*
 * Switches between the eight panels of the manor window and passes updates to the one in the
 * current tab. Selecting a toggle closes the old panel at once, then opens and refreshes the new
 * one a frame later. The index `tab` is shared by the toggles, the event names, panels() and the
 * switch in Refresh(), so a moved tab must move in each of them.
 */
#include "features/guild/UIManor.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/ToggledObjects.h"
#include "features/guild/UIGuildQuest.h"
#include "features/guild/UIManorFire.h"
#include "features/guild/UIManorFoodMake.h"
#include "features/guild/UIManorFoodStorage.h"
#include "features/guild/UIManorInfo.h"
#include "features/guild/UIManorManager.h"
#include "features/guild/UIManorPotion.h"
#include "features/guild/UIManorSymbol.h"
#include "net/protocol/records/User.h"
#include "player/Dates.h"
#include "player/User.h"
#include "ui/UICommon.h"

LAYOUT_COMPILED_HERE(UIManor)

namespace
{
PART("UI/Parts/UIManor.json", UIManor)

constexpr const char* events[] = {"guild_information", "guild_keeper", "guild_quest",    "guild_cooking",
                                  "guild_foodstorage", "guild_potion", "guild_guardian", "guild_greatstove"};
} // namespace

void UIManor::created()
{
    for (const auto& each : toggleTab)
        if (const auto objects = each->object()->get<ToggledObjects>())
            objects->activate.clear(); // OpenTab() opens the panels
}

std::array<Ref<UIInternalBase>, 8> UIManor::panels() const
{
    return {_info, _manager, _quest, _foodmake, _foodstorage, _potion, _symbol, _file};
}

void UIManor::UpdateData(bool open, int32_t changeTapNum)
{
    // Turning the toggle on runs its handler, which opens and refreshes the panel, so this case
    // needs no Refresh() of its own.
    if (open && !toggleTab[tab]->value())
        toggleTab[tab]->setValue(true);
    else if (open || changeTapNum == -1)
        Refresh();
    else
        tab = changeTapNum;
}

void UIManor::OnClose()
{
    panels()[tab]->OnClose();
    // `tab` keeps its value while the toggle goes off, so the next UpdateData(true, ...) turns it
    // on again and takes the full opening path.
    toggleTab[tab]->setValue(false);
}

void UIManor::SetToggleTab(int32_t newTab)
{
    // The handler can also run for a toggle that goes off, which must not open a panel.
    if (!toggleTab[newTab]->value()) return;
    panels()[tab]->OnClose();
    tab = newTab;
    OpenTab(newTab);
}

void UIManor::OpenTab(int32_t newTab)
{
    Analytics::LogEvent(events[newTab]);
    startTask(UICommon::NextFrame({this, [this, newTab] {
                                       if (tab != newTab || !toggleTab[newTab]->value())
                                           return; // another tab was selected
                                       panels()[newTab]->OnOpen();
                                       Refresh();
                                   }}));
}

void UIManor::Refresh()
{
    // The difference is negative once the fire has ended. Tabs 0 and 7 take 0 as "no fire".
    const auto fire = static_cast<int32_t>(std::max(RemainTime(user().AgitData.FireDateTime).totalSeconds(), 0.0));
    switch (tab) {
    case 0: return _info->UpdateData(fire);
    case 1: return _manager->UpdateData();
    case 2: return _quest->UpdateData();
    case 3: return _foodmake->UpdateDinner();
    case 4: return _foodstorage->ReqMunpaAgitFoodInfo();
    case 5: return _potion->UpdatePotion();
    case 6: return _symbol->UpdateSymbol();
    case 7: return _file->UpdateFire(fire);
    default: return;
    }
}
