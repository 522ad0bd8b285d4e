/*
 * Turns the events in a model's animation into effects, sounds, camera shakes and hit reports, and
 * measures how long an attack lasts. The animator calls `heard`, which picks a handler by the
 * event's function name; the handlers parse the JSON text and pass each entry on. An attack is
 * prepared with `AttackEndCallBack`; a later data event reports its length through `Infocallback`
 * and starts the timer, and `updated` calls `Endcallback` when the time is over. Effects meant for
 * targets are only stored, until `PlayTargetFx` shows them. The effects themselves are played by
 * `fxManager`.
 */
#include "world/effects/AniEventTrigger.h"

#include "core/UserSetting.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Json.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "world/CameraManager.h"
#include "world/CameraTweenManager.h"
#include "world/effects/ModelFxData.h"
#include "world/EntityArenaPlayer.h"
#include "world/EntityMgr.h"
#include "world/EntityPet.h"
#include "world/GameMain.h"
#include "world/PlayerBuildChar.h"
#include "world/PoolManager.h"

namespace
{
/// Returns the entity itself if it is a player, its owner if it is a pet, otherwise null.
Ref<EntityPlayer> playerOf(const Ref<Entity>& entity)
{
    const auto pet = entity.as<EntityPet>();
    return pet ? pet->_parents : entity.as<EntityPlayer>();
}

/// Returns the ending of effects in the colour of a fighter: the letter of the class, or M for monsters and animals.
std::string colorOf(const Ref<Entity>& fighter)
{
    const auto player = fighter.as<EntityPlayer>();
    return player ? GameData::GetSourceName(player->_PBC->wclass, false) : "M";
}

// Fields not copied here keep the defaults of `FX_Data`.
FX_Data requestOf(const TriggerFx& td, const Ref<GameObject>& on)
{
    FX_Data data;
    data._transform = on;
    data._slotname = td._slotName;
    data._fxPath = td._fxPath;
    data._duration = td._duration;
    data._keepMemory = td._keepMemory;
    data._childadd = td._childadd;
    data._offset = td._offset;
    data._rotation = td._rotation;
    data._scale = td._Scale;
    data._useTrail = td._trail;
    data._bonePos = td._bonePos;
    return data;
}
} // namespace

void AniEventTrigger::created()
{
    if (const auto animator = object()->getBelow<Animator>(true)) animator->onEvent.add(this, &AniEventTrigger::heard);
}

// Sets both references together, so that the component and its effect manager agree on the owner.
// Null clears them.
void AniEventTrigger::SetOwner(const Ref<Entity>& owner) { entity = fxManager.owner = owner; }

void AniEventTrigger::Dispose()
{
    fxManager.Dispose();
    SetOwner(nullptr);
    Infocallback = {};
    Endcallback = {};
    // Stops the timer, so an attack that is still running ends without a call of `Endcallback`.
    _motionLength = 0;
    _targetFX = {};
}

// ---- Attacks

void AniEventTrigger::AttackEndCallBack(int32_t target, Callback<void(int32_t hits, float seconds)> info)
{
    _attackTargetID = target;
    // An empty `info` leaves a callback from an earlier call in place.
    if (info) Infocallback = std::move(info);
}

void AniEventTrigger::updated()
{
    if (_motionLength == 0) return;
    if (_time < _motionLength) {
        _time += Time::step();
        return;
    }
    // Cleared before the call, so the end is reported once, and a length that the callback sets
    // for a next attack is kept.
    _motionLength = 0;
    Endcallback(_attackTargetID);
}

void AniEventTrigger::afterUpdated() { fxManager.ManagedFXUpdate(1); }

// ---- Animation events

void AniEventTrigger::heard(const ClipEvent& event)
{
    if (event.function == "funcTriggerData") funcTriggerData(event.text);
    if (event.function == "funcTriggerFx") funcTriggerFx(event.text);
    if (event.function == "funcTriggerHit") funcTriggerHit();
    if (event.function == "funcTriggerShake") funcTriggerShake(event.text);
}

void AniEventTrigger::funcTriggerData(const std::string& obj)
{
    fromJson(Json::parse(obj), _trData);
    const TREventData event = _trData; // a copy: callbacks may end the attack
    // Depends on the animation type in `_trData`, so it has to come after the parsing.
    if (IsFireAttackFx()) {
        for (const auto& effect : event._fxList) Fire(effect);
        for (const auto& effect : event._exfxList) Fire(effect);
    }
    for (const auto& info : event._infoList) {
        // Timer and length are set before the callback runs. If the callback calls `Dispose`, the
        // length stays 0 and the attack is over.
        _time = 0;
        // A blend time is divided by the attack speed: 1.2 at speed 2 gives 0.6 seconds. Without
        // one, `_AniLength` is used unchanged.
        _motionLength = info._BlendTime != 0 ? info._BlendTime / _attackSpeed : info._AniLength;
        std::exchange(Infocallback, {})(info._HitCount, _motionLength);
    }
    for (const auto& sound : event._sndList) Play(sound);
    // Only the number of entries counts: three entries report three hits.
    for (size_t hits = event._hitList.size(); hits > 0; --hits) funcTriggerHit();
    for (const auto& shake : event._shakeList) Shake(shake);
}

void AniEventTrigger::funcTriggerFx(const std::string& obj)
{
    fromJson(Json::parse(obj), _trFx);
    Fire(_trFx);
}

/// Reports a hit by the player's character or its pet to the server. In the single arena, the client computes the hit instead.
void AniEventTrigger::funcTriggerHit()
{
    const auto player = playerOf(entity);
    const int32_t type = entity == player ? 0 : 1; // 1: by a pet
    // Checked first, so that in the arena the hits of either fighter are computed, not only those
    // of the player's own character.
    if (const auto fighter = player.as<EntityArenaPlayer>()) return fighter->Send_ReqPlayerHit(_attackKey, type);
    const Ref<EntityPlayer> own = EntityMgr::instance()->_MyChar;
    // Attacks of other players and of monsters are animated here too, but their hits are not
    // reported.
    if (player && player == own) packets().Send_ReqPlayerHit(_attackKey, type);
}

void AniEventTrigger::funcTriggerShake(const std::string& obj) { Shake(fromJson<TriggerShake>(Json::parse(obj))); }

void AniEventTrigger::Play(const TriggerSnd& td) const
{
    // Used only if the sound depends on gender and there is an entity; any gender other than
    // female gets the male sound.
    const std::string& own = entity && entity->gender == eGENDER::GENDER_FEMALE ? td._femalePath : td._malePath;
    PoolManager::instance()->PlaySnd(td._gender && entity ? own : td._sndPath, entity, td._isStep);
}

/// Shakes the camera of the cut-scene or of the field. Unless `td._bossNPC` is set, only attacks of the player's character
/// shake the camera, each at most once.
void AniEventTrigger::Shake(const TriggerShake& td)
{
    if (isHidden()) return;
    // Reading the flag also clears it, which limits an attack to one shake. A boss shake skips
    // this test and leaves the flag untouched.
    if (!td._bossNPC && !std::exchange(_isMyAttack, false)) return;
    // Without a main camera, the shake goes to the cut-scene camera, provided that one is active.
    if (!Camera::main()) {
        const auto tweens = Scenes::findComponent<CameraTweenManager>();
        if (tweens && tweens->goTweenCamera && tweens->goTweenCamera->isActive()) tweens->Shake(td._intensity);
        return;
    }
    const auto main = GameData::Inst()->gamemain;
    if (main && main->cameramanager) main->cameramanager->Shake(td._intensity);
}

// ---- Effects

bool AniEventTrigger::isHidden() const { return entity && !entity->bVisible; }

/// Whether the player's setting for attack effects allows the effects of the current animation. Always true if the animation is
/// not an attack.
bool AniEventTrigger::IsFireAttackFx() const
{
    enum { none, all, own };
    constexpr int32_t attack = 1;
    if (!entity || _trData._animationType != attack) return true;
    const int32_t wanted = GameData::userSetting.fx;
    // With `own`, only entities that report `isOtherPlayer()` lose their effects; with `none`, the
    // attacks of every entity do.
    return wanted != none && !(wanted == own && entity->isOtherPlayer());
}

void AniEventTrigger::Fire(const TriggerFx& td)
{
    if (isHidden()) return;
    // A later effect of this kind replaces the stored one, so `PlayTargetFx` shows only the last.
    if (td._useTargetPos)
        _targetFX = td; // shown on the targets of the hit
    else {
        FX_Data data = requestOf(td, object());
        if (entity) data._fxPath = PoolManager::instance()->EffectVariant(data._fxPath, colorOf(entity));
        fxManager.FireTriggerFx(data, entity);
    }
}

// Takes a copy, because the path may be replaced by the player's own running smoke.
void AniEventTrigger::Fire(TriggerEXFx td)
{
    constexpr int32_t runningSmoke = 100;
    if (isHidden() || !entity) return;
    const auto player = playerOf(entity);
    if (player && td._statusValue == runningSmoke && entity->TriggerEXFxState(runningSmoke))
        td._fxPath = player->GetRunSmokeName(td._fxPath);
    fxManager.FireTriggerFx(requestOf(td, object()), entity);
}

void AniEventTrigger::PlayTargetFx(const std::vector<Ref<Entity>>& targetList)
{
    if (isHidden() || !IsFireAttackFx()) return;
    // Each target gets its own request, attached to the target's object and with the target as the
    // entity, not the attacker.
    for (const auto& target : targetList)
        if (target && target->entityGO && target->bVisible)
            fxManager.FireTriggerFx(requestOf(_targetFX, target->entityGO), target);
}

void AniEventTrigger::modelFx(const ModelFxInfo& md)
{
    if (isHidden()) return;
    FX_Data data;
    data._transform = object();
    data._slotname = md._BoneName;
    data._fxPath = md._fxPath;
    data._offset = md._Position;
    data._rotation = md._Rotation;
    data._scale = md._Scale;
    data._destory = false;
    data._keepMemory = md._keepMemory;
    fxManager.FireTriggerFx(data);
}

void AniEventTrigger::CastingFx(const ModelFxInfo& md)
{
    if (isHidden()) return;
    FX_Data data;
    data._transform = object();
    data._fxPath = md._fxPath;
    data._duration = static_cast<float>(md._lifeTime);
    data._offset = md._Position;
    data._rotation = md._Rotation;
    data._scale = md._Scale;
    data._childadd = false;
    data._keepMemory = md._keepMemory;
    // Kept so that `EndCastingFx` can remove the effect before its lifetime is over.
    castingFx_ = fxManager.FireTriggerFx(data);
}

void AniEventTrigger::EndCastingFx()
{
    if (castingFx_) castingFx_->destroy();
}

Ref<GameObject> AniEventTrigger::LeaveFx(const std::string& path, float seconds)
{
    if (isHidden()) return nullptr;
    FX_Data data;
    data._transform = object();
    data._fxPath = path;
    data._duration = seconds;
    data._childadd = false;
    return fxManager.FireTriggerFx(data);
}

void AniEventTrigger::funcFireFx(const std::string& _fxPath, float seconds, const Ref<GameObject>& on, bool keepMemory)
{
    if (isHidden()) return;
    FX_Data data;
    // Passes no entity and keeps the path as given, so unlike in `Fire`, no colour variant is
    // chosen.
    data._transform = on ? on : object();
    data._fxPath = _fxPath;
    data._duration = seconds;
    data._keepMemory = keepMemory;
    fxManager.FireTriggerFx(data);
}
