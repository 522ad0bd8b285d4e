// Joining a zone that has been loaded.

#include "assets/AudioManager.h"
#include "assets/ResourceManager.h"
#include "core/CoroutineAgent.h"
#include "core/LayerManager.h"
#include "core/StringMng.h"
#include "core/UserSetting.h"
#include "engine/Animator.h"
#include "engine/Physics.h"
#include "engine/Scene.h"
#include "engine/Timed.h"
#include "engine/ui/ParticleSystem.h"
#include "features/guild/InterGuild.h"
#include "hud/InterBuff.h"
#include "hud/InterMainQuickSlot.h"
#include "hud/InterMiniMap.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/records/User.h"
#include "net/SocketMng.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/TextRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "world/CameraTweenManager.h"
#include "world/effects/AniEventTrigger.h"
#include "world/EntityMgr.h"
#include "world/EntityMyself.h"
#include "world/EntityNpc.h"
#include "world/SceneChanger.h"

namespace
{
/// Runs a step of joining a zone. An exception in it does not prevent the other steps.
template <class F> void tell(F what) { Guard("joining a zone", what); }

bool isCovered() { return NGUIManager::instance()->IsLoadedActive(NGType::Loading); }

// Switches the object of each particle system off now and on again in the next frame, so that the
// effects start anew.
void restartEffects(const Ref<GameObject>& of)
{
    for (const auto& effect : of->getAllBelow<ParticleSystem>()) {
        const auto object = effect->object();
        object->setActive(false);
        CoroutineAgent::OnNextFrameRoutine({object, [object] { object->setActive(true); }});
    }
}

Task waitForConnection()
{
    co_await NextFrame();
    co_await Until([] { return SocketMng::Inst()->behaviorState() == SocketMng::BehaviorState::GameProcess; });
}
} // namespace

// Does nothing while joinsLater_ is set; a direct call of StartJoining goes ahead regardless and
// clears it.
void SceneChanger::JoinZone()
{
    if (!joinsLater_) StartJoining();
}

void SceneChanger::StartJoining()
{
    // StartJoining also repeats a failed attempt, so the task, the pending position check and the
    // boss scene of the last one must end first.
    StopJoining();
    joinsLater_ = false;
    // Each stage adds its own power of two, and AskToEnterAgain prints the sum, which tells how
    // far the attempt came. Counted from 0, a refusal of the join request gives 4 + 8 + 16 + 32 +
    // 64 + 128 = 252.
    stepMyPc += 4;
    joining_ = startTask(Join());
}

void SceneChanger::StopJoining()
{
    ++joinings_; // ignores replies to earlier attempts
    joining_.stop();
    CancelCall({this, &SceneChanger::JoinZoneCheckMyPos});
    ClearSceneEvent();
}

Task SceneChanger::Join()
{
    Task connection = waitForConnection();
    co_await connection;
    ReqMyPcInfo();
    // Set by loadMyCharComplete and not by the reply itself, so the request to join waits for the
    // character. After a refused reply the task stays here until StopJoining ends it.
    co_await Until([this] { return hasCharacter_; });
    if (scene == "Guild_Dungeon00") {
        Task entrance = SceneEvent();
        co_await entrance;
        ClearSceneEvent();
    }
    // The connection may have changed while the character loaded or the entrance played.
    Task again = waitForConnection();
    co_await again;
    ReqJoinZone();
}

// ---- The player's character

void SceneChanger::ReqMyPcInfo()
{
    hasCharacter_ = false;
    // Set before the request is sent, so that the completion cannot be missed.
    EntityMgr::instance()->loadMyCharComplete = {this, [this] { hasCharacter_ = true; }};
    stepMyPc += 8;
    // The lambda keeps the number of its attempt. Once StopJoining has raised joinings_, a late
    // reply only returns its code and changes nothing.
    const auto onReply = [this, joining = joinings_](const Held<_PACKET_RESPONSE_MYPC_INFO>& reply) {
        return joining == joinings_ ? OnMyPcInfo(reply) : reply->nReturnCode;
    };
    packets().Send_ReqMyPcInfo({this, onReply});
}

int32_t SceneChanger::OnMyPcInfo(const Held<_PACKET_RESPONSE_MYPC_INFO>& reply)
{
    stepMyPc += 16;
    const auto creature = part(reply, reply->CreaturePC);
    // Zone and position are noted before the check of the return code because AskToEnterAgain
    // shows them after a refusal.
    ReqMyPcZoneId = creature->Move.nZone;
    const _VECTOR3& place = creature->Move.vFrom;
    ReqMyPcPos = {place.x, place.y, place.z};
    if (reply->nReturnCode < 1) return Refused(reply->nReturnCode);

    stepMyPc += 32;
    const auto entities = EntityMgr::instance();
    if (entities->_MyChar)
        entities->_MyChar->JoinZone(creature);
    else
        entities->InsertPlayer(creature, false);
    const auto game = GameData::Inst();
    game->UpdateMyCreaturePC(creature, true);
    InterGuild::HearOfMembership(*creature);
    game->_UserData->AuraData = creature->AuraData;
    NGUIManager::instance()->GetUI<InterBuff>(NGType::Buff, true)->SetData();
    return reply->nReturnCode;
}

// ---- Boss entrance; skipped without its creature, model or camera sequence

Task SceneChanger::SceneEvent()
{
    goSceneEvent = GameObject::create("SceneEvent");
    const auto audio = AudioManager::instance();
    // Kept for ClearSceneEvent, which brings this music back, also when the entrance is skipped or
    // interrupted.
    szBgm = audio->strCurSceneBGM;
    audio->ChangeBGM("Sounds/Musics/bgm_dungeon_guild_01.ogg", 0.6f);

    const auto tables = TableManager::instance();
    const auto* const level = tables->mTableGuildDungeon.Find(GameData::Inst()->nMunpaDungeonLevel);
    const _TABLE_CREATURE* const creature = level ? tables->mTableCreature.Find(level->dwCreatureID) : nullptr;
    if (!creature) co_return;
    // Shared with the callback, which can still run after the task has been stopped. The optional
    // is empty until the load answers; a null asset inside it means that there is no model to
    // show.
    const auto look = std::make_shared<std::optional<Held<ObjectTemplate>>>();
    ResourceManager::instance()->LoadAsync<ObjectTemplate>(
        creature->szMonsterLook + ".prefab", [look](const Held<ObjectTemplate>& asset) { *look = asset; });
    while (!look->has_value()) co_await NextFrame();
    if (!**look) co_return;

    const auto object = (**look)->make(goSceneEvent);
    object->name = "EventNPC";
    object->setPosition({66.28f, 0, 47.5f});
    object->setRotation(Quat::euler({0, -172.7955f, 0}));
    // The trigger on the model gets only a raw pointer, so bossNpc has to keep the NPC alive.
    // ClearSceneEvent therefore destroys the scene object before it lets go of the NPC.
    bossNpc = std::make_shared<EntityNpc>();
    bossNpc->entityGO = object;
    bossNpc->eventEntity = true;
    object->add<AniEventTrigger>()->SetOwner(bossNpc.get());

    const auto camera = Scenes::findComponent<CameraTweenManager>();
    if (!camera) co_return;
    constexpr float untilItIsNear = 3.5f;
    const auto appear = [animator = object->getBelow<Animator>()] {
        if (animator) animator->trigger("BossAppear");
    };
    // Runs alongside the camera sequence: the delay counts from here, and only the end of the
    // sequence lets the task go on.
    CoroutineAgent::DelaySecondsRoutine(appear, untilItIsNear);
    const auto hasEnded = std::make_shared<bool>();
    camera->TweenStart("3001_boss_enter", [hasEnded] { *hasEnded = true; });
    while (!*hasEnded) co_await NextFrame();
}

void SceneChanger::ClearSceneEvent()
{
    if (goSceneEvent) goSceneEvent->destroy();
    bossNpc = nullptr;
    // The exchange empties szBgm, so a second call, such as the one in StopJoining after the one
    // in Join, leaves the music alone.
    if (!szBgm.empty()) AudioManager::instance()->ChangeBGM(std::exchange(szBgm, ""), 0.6f);
}

// ---- Arrival

void SceneChanger::ReqJoinZone()
{
    stepMyPc += 64;
    const auto game = GameData::Inst();
    const auto packets = SocketMng::Inst()->PacketManager;
    // The flag in GameData is set by the first call, so the broadcast packets are not added again
    // on later joins.
    if (!std::exchange(game->_bAddBroadcastPck, true)) packets->AddBroadcastPck();
    const auto own = EntityMgr::instance()->_MyChar;
    if (own && own->entityGO) restartEffects(own->entityGO);
    const auto onReply = [this, joining = joinings_](const Held<_PACKET_RESPONSE_JOIN_ZONE>& reply) {
        return joining == joinings_ ? OnJoinZone(reply) : reply->nReturnCode;
    };
    packets->Send_ReqJoinZone({this, onReply});
}

int32_t SceneChanger::OnJoinZone(const Held<_PACKET_RESPONSE_JOIN_ZONE>& reply)
{
    stepMyPc += 128;
    ++joinings_; // ignores a second reply
    // joinings_ has to rise before this: Refused may open a message that stores the number, and a
    // later rise would make its answer count as outdated.
    if (reply->nReturnCode < 1) return Refused(reply->nReturnCode);

    stepMyPc += 256;
    const auto game = GameData::Inst();
    const auto entities = EntityMgr::instance();
    const auto windows = NGUIManager::instance();
    game->nChannelID = reply->nChannelID;
    tell([&] { windows->GetUI<InterMiniMap>(NGType::MiniMap, true)->UpdateChannelLabel(); });
    RunAll(callbackAfterJoinZone);
    tell([&] {
        if (entities->_MyChar) entities->_MyChar->JoinZoneComplete();
    });
    tell([&] { entities->SetCastShadow(GameData::userSetting.shadow); });
    CoroutineAgent::DelaySecondsRoutine({entities, &EntityMgr::GetDungeonAutoKey},
                                        game->curZoneType == eZONETYPE::ZONETYPE_SCHEDULE_DUNGEON ? 3 : 0.1f);
    tell([&] { windows->GetUI<InterMainQuickSlot>(NGType::MainQuickSlot, true)->SetSummon(); });
    JoinZoneCheckMyPos();
    return reply->nReturnCode;
}

/// Asks the player to enter the zone again if the position of the player's character is not set, or if there is no ground at
/// this position. Does nothing in the single arena, which sets the position itself.
void SceneChanger::JoinZoneCheckMyPos()
{
    if (GameData::Inst()->curZoneType == eZONETYPE::ZONETYPE_ARENA) return; // the arena sets the position
    const auto own = EntityMgr::instance()->_MyChar;
    // Without a character the check calls itself again later. StopJoining cancels the repetition.
    if (!own) return CallAfter(1, {this, &SceneChanger::JoinZoneCheckMyPos});

    const Vec3 place = own->entityGO->worldPosition();
    const float x = std::trunc(place.x), z = std::trunc(place.z);
    // Both coordinates are cut to whole numbers first: x = 1.9 and z = 0.5 count as not set, x = 2
    // and z = 0 as set.
    const bool isInZone = x > 1 || z > 1;
    // The ray covers heights from 300 down to -700.
    if (!isInZone || !Physics::ray({{x, 300, z}, {0, -1, 0}}, 1000, LayerManager::DefaultMask)) AskToEnterAgain();
}

// ---- Failure

int32_t SceneChanger::Refused(int32_t code)
{
    // No reply can arrive after a disconnect. The next login joins again.
    if (SocketMng::Inst()->State != SocketMng::SocketState::Connected) return code;
    if (!isCovered()) {
        AskToEnterAgain();
        return code;
    }
    // A separate box would only appear once the player has arrived.
    const _TABLE_ERRORMESSAGE* reason = TableManager::instance()->mTableErrorMessage.Find(-code);
    // The reason was looked up under the negated code, so -5 finds row 5. As the message already
    // contains it, 0 is returned below instead of the code.
    AskToEnterAgain(reason ? "\r\n" + reason->Text() : "");
    return 0;
}

void SceneChanger::AskToEnterAgain(const std::string& reason)
{
    constexpr int32_t cannotEnter = 391;
    const std::string message = StringMng::Format(
        "{0}\r\n    ==== ReqJoinZone step({1}) ====\r\nzone({2}), pos({3:F1},{4:F1},{5:F1})",
        TableHelper::GetString(cannotEnter), stepMyPc, ReqMyPcZoneId, ReqMyPcPos.x, ReqMyPcPos.y, ReqMyPcPos.z);
    const auto isOver = [this, joining = joinings_] { return joining != joinings_; }; // another attempt has begun
    // With a character and a loaded zone, the zone is entered through ChangeZone; otherwise
    // joining is repeated from the start.
    const auto answer = [this, isOver](bool again) {
        if (!again || isOver()) return;
        const auto own = EntityMgr::instance()->_MyChar;
        if (own && loadingDone)
            own->ChangeZone(GameData::Inst()->curZoneID, {});
        else
            StartJoining();
    };
    // The loading window would hide an ordinary box, and "Cancel" would lead nowhere.
    MessageBox::MessageData data(message + reason, {this, answer}, 0, MessageBox::BS_OKCANCEL);
    if (isCovered()) {
        data.state = MessageBox::BS_OK;
        data.ngType = NGType::_AlwaysTop;
    }
    data.funcClose = {this, isOver};
    MessageBox::Set(data);
}
