/*
 * Follows one attack at a time through the events of a model's movement. The animator calls heard;
 * a data event starts the attack's clock, tells Infocallback the hits and the length, and reports
 * the hits it lists, while a hit event reports one. updated then advances _time up to
 * _motionLength and calls Endcallback. AttackEndCallBack has to come before the data event, or its
 * `info` misses it.
 */
#include "combat/AniEventTrigger.h"

#include "engine/Animator.h"
#include "engine/Json.h"
#include "engine/Time.h"
#include "net/SocketMng.h"
#include "packets/PacketManager.h"
#include "world/EntityMgr.h"
#include "world/EntityPet.h"

void AniEventTrigger::created()
{
    if (const auto animator = object()->getBelow<Animator>(true)) animator->onEvent.add(this, &AniEventTrigger::heard);
}

void AniEventTrigger::SetOwner(const Ref<Entity>& owner) { entity = owner; }

void AniEventTrigger::Dispose()
{
    entity = nullptr;
    Infocallback = {};
    Endcallback = {};
    _motionLength = 0;
}

// ---- An attack

void AniEventTrigger::AttackEndCallBack(int32_t target, Callback<void(int32_t hits, float seconds)> info)
{
    _attackTargetID = target;
    if (info) Infocallback = std::move(info);
}

void AniEventTrigger::updated()
{
    if (_motionLength == 0) return;
    if (_time < _motionLength) {
        _time += Time::step();
        return;
    }
    // Cleared before the call, so Endcallback runs once per attack and a length set during it is
    // kept.
    _motionLength = 0;
    Endcallback(_attackTargetID);
}

// ---- What the movement tells

void AniEventTrigger::heard(const ClipEvent& event)
{
    if (event.function == "funcTriggerData") funcTriggerData(event.text);
    if (event.function == "funcTriggerHit") funcTriggerHit();
}

void AniEventTrigger::funcTriggerData(const std::string& obj)
{
    fromJson(Json::parse(obj), _trData);
    const TREventData event = _trData; // who is told may end all this
    for (const auto& info : event._infoList) {
        _time = 0;
        // A blend time of 0.9 at attack speed 1.5 lasts 0.6 seconds; without one, _AniLength
        // counts unscaled.
        _motionLength = info._BlendTime != 0 ? info._BlendTime / _attackSpeed : info._AniLength;
        // Emptied before the call, so that a callback set during it is not wiped.
        std::exchange(Infocallback, {})(info._HitCount, _motionLength);
    }
    for (size_t hits = event._hitList.size(); hits > 0; --hits) funcTriggerHit();
}

/// Only this player's blows are for this client to tell.
void AniEventTrigger::funcTriggerHit()
{
    const Ref<EntityPlayer> own = EntityMgr::instance()->_MyChar;
    const auto pet = entity.as<EntityPet>();
    if (!own || (entity != own && !(pet && pet->_parents == own))) return;
    SocketMng::Inst()->PacketManager->Send_ReqPlayerHit(_attackKey, pet ? 1 : 0);
}

// ---- Effects

void AniEventTrigger::PlayTargetFx(const std::vector<Ref<Entity>>& targetList) { UNBUILT(); }
void AniEventTrigger::modelFx(const ModelFxInfo& md) { UNBUILT(); }
void AniEventTrigger::CastingFx(const ModelFxInfo& md) { UNBUILT(); }
void AniEventTrigger::funcFireFx(const std::string& _fxPath, float seconds, const Ref<GameObject>& on, bool keepMemory)
{
    UNBUILT();
}
