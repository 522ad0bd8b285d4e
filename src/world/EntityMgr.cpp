#include "world/EntityMgr.h"

#include "core/GameMain.h"
#include "net/protocol/records/Creatures.h"
#include "player/GameData.h"
#include "world/SceneChanger.h"

/// Nobody has a body yet: the own character only arrives.
void EntityMgr::InsertPlayer(const Held<_CREATURE_PC>& data, bool arenaPlayer)
{
    const auto game = GameData::Inst();
    if (data->nSequenceID == game->SequenceID) {
        std::exchange(loadMyCharComplete, {})();
        if (game->gamemain) game->gamemain->SetFollowCameraObject({});
        game->isFirstZoneEntering = false;
        SceneChanger::Inst()->loadingDone = true;
    }
    UNBUILT();
}
