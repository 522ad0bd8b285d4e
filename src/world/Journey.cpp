/*
 * Sends the player's character to a place or a creature. Leaving a dungeon for another zone goes
 * through a message box first; then CheckTeleport() gets a callback that closes the window and
 * passes the answer on.
 */
#include "world/Journey.h"

#include "features/quests/InterDungeonList.h"
#include "player/GameData.h"
#include "ui/NGUIBehaviour.h"
#include "world/EntityMgr.h"

namespace
{
/// For the answer whether to walk.
Callback<void(int32_t)> closing(const Ref<NGUIBehaviour>& window, const Callback<void(int32_t)>& setOut)
{
    return {ownCharacter(), [window, setOut](int32_t teleports) {
                if (window) window->OnClose(false);
                setOut(teleports);
            }};
}
} // namespace

void LeaveFor(int32_t zone, const Action& action)
{
    const auto game = GameData::Inst();
    if (game->isInDungeon() && zone != game->curZoneID)
        InterDungeonList::ExitDungeonMessageBox(action);
    else
        action();
}

void LeaveFor(Begins place, const Action& action)
{
    // Outside zone 0, any place but `Here` counts as another zone, so a dungeon must be left
    // first.
    LeaveFor(place == Begins::Here ? GameData::Inst()->curZoneID : 0, action);
}

void TravelTo(int32_t zone, const Vec3& place, const Vec3& face, const Ref<NGUIBehaviour>& window)
{
    // Captures copies, because the action may run after this call has returned.
    LeaveFor(zone, [=] {
        const auto own = ownCharacter();
        const auto setOut = [=](int32_t teleports) {
            // The character walks for every answer except 1.
            if (teleports != 1) own->AutoMove(zone, place, {}, {}, "", 0, EntityMyself::CurrentBehaviour::Normal);
        };
        if (own) own->CheckTeleport(zone, place, face, closing(window, setOut));
    });
}

void TravelTo(int32_t creature, const Ref<NGUIBehaviour>& window, const Callback<void(int32_t)>& setOut)
{
    const int32_t zone = EntityMgr::instance()->GetQuestPosition(creature).nZone;
    // Creature 0 passes even without a zone.
    if (creature != 0 && zone == 0) return; // he is nowhere
    LeaveFor(zone, [=] {
        if (const auto own = ownCharacter()) own->CheckTeleport(creature, closing(window, setOut));
    });
}
