/*
 * Starts the effects of a model, places them and ends them when their time is over. FireTriggerFx
 * has FxObjectManager create and register the object, then FireParticle scales and places it and
 * appends an entry to managedFX. ManagedFXUpdate advances the time of these entries. It and
 * Dispose end an effect through DestoryFX, which takes it out of both managedFX and the registry,
 * so the two lists stay in step.
 */
#include "world/effects/AniTriggerFXManager.h"

#include "engine/Skeleton.h"
#include "engine/Time.h"
#include "engine/Trail.h"
#include "engine/ui/Tweener.h"
#include "world/Character.h"
#include "world/effects/AdditionalFX.h"
#include "world/effects/FxObjectManager.h"
#include "world/Entity.h"

Ref<GameObject> AniTriggerFXManager::FireTriggerFx(const FX_Data& data, const Ref<Entity>& _target)
{
    if (!data._transform) return nullptr;
    const auto copy = FxObjectManager::instance()->LoadFxObject(data, owner, _target);
    if (copy) FireParticle(copy, data);
    return copy;
}

void AniTriggerFXManager::FireParticle(const Ref<GameObject>& copy, const FX_Data& data)
{
    Ref<GameObject> anchor = data._transform;
    if (!data._slotname.empty() && data._slotname != "None")
        if (const auto slot = Character::FindChildByName(data._slotname, anchor)) anchor = slot;

    copy->setActive(true);
    if (data._scale != 0) ParticleScaler(copy, data._scale);

    // The id must be the key under which LoadFxObject registered the copy, or RemoveObject would
    // not find it in the registry. It is stored because the effect ends later.
    FX_Normal fx{copy, owner ? owner->_ID : 0, data._duration > 0 ? data._duration : 1};
    fx._destory = data._destory;
    for (const auto& system : copy->getAllBelow<ParticleSystem>(true)) {
        fx._loop |= system->loop;
        if (!system->flat || !system->staysBehind) continue;
        const float yaw = anchor->worldRotation().toEuler().y; // marks on the ground point in the owner's direction
        system->angle.from -= yaw;
        system->angle.to -= yaw;
    }
    for (const auto& tween : copy->getAllBelow<Tweener>(true)) fx._loop |= tween->style != Tweener::Style::Once;

    if (data._childadd) {
        copy->setParent(anchor);
        copy->setRotation(data._childrotation ? Quat::euler(copy->worldRotation().toEuler() + data._rotation) : Quat());
        copy->setPosition(data._offset);
    } else {
        if (const auto skeleton = anchor->getAbove<Skeleton>())
            skeleton->show(); // updates the bones, as the anchor may be one
        const Quat turn = anchor->worldRotation();
        const Vec3 place = copy->worldPosition();
        // Without _useTrail, the copy's own position counts as an offset from the anchor: copy at
        // (0, 1, 0), unturned anchor at (10, 0, 0) and _offset (0, 0, 2) give (10, 1, 2). With
        // _useTrail, LoadFxObject has already set a world position, so the anchor adds only its
        // turn to _offset.
        copy->setWorldPosition((data._useTrail ? place : anchor->worldPosition() + turn * place) + turn * data._offset);
        copy->setWorldRotation(
            Quat::euler(copy->worldRotation().toEuler() + anchor->worldRotation().toEuler() + data._rotation));
    }
    managedFX.push_back(fx);
}

void AniTriggerFXManager::ManagedFXUpdate(float speed)
{
    for (size_t i = 0; i < managedFX.size();) {
        FX_Normal& fx = managedFX[i];
        // The time is compared before it grows: with a duration of 1 and steps of 0.5, the effect
        // ends in the fourth call, when _time is 1.5.
        const bool stays = fx._loop && !fx._destory, isOver = !stays && fx._duration < fx._time;
        if (!fx._fxObj || isOver) {
            DestoryFX(fx);
            // The index stays, because DestoryFX has erased this entry and the next one has moved
            // into its place. `fx` is no longer valid here.
            continue;
        }
        fx._time += Time::step() * speed;
        ++i;
    }
}

void AniTriggerFXManager::DestoryFX(const FX_Normal& fx)
{
    // The argument may refer to an element of managedFX, as it does in both callers here. Erasing
    // would change that element before its id and object are used below.
    const FX_Normal gone = fx;
    std::erase_if(managedFX, [&](const FX_Normal& other) { return other._fxObj == gone._fxObj; });
    if (const auto all = FxObjectManager::Get()) all->RemoveObject(gone._ownerID, gone._fxObj);
}

void AniTriggerFXManager::Dispose()
{
    while (!managedFX.empty()) DestoryFX(managedFX.back());
}

void AniTriggerFXManager::ParticleScaler(const Ref<GameObject>& effect, float scaleFactor)
{
    const auto systems = effect->getAllBelow<ParticleSystem>(true);
    // Systems can be nested, and moving one also moves those below it. With systems at 1 and 3 and
    // a factor of 2, the targets are 2 and 6; if the second were read after the first had moved,
    // it would be at 4 and end at 8.
    std::vector<Vec3> places; // relative to the effect, before any of them moves
    for (const auto& system : systems) places.push_back(effect->fromWorld(system->object()->worldPosition()));
    for (size_t i = 0; i < systems.size(); ++i) {
        if (const auto object = systems[i]->object(); object != effect)
            object->setWorldPosition(effect->toWorld(places[i] * scaleFactor));
        systems[i]->scale(scaleFactor);
    }
    for (const auto& behaviours : effect->getAllBelow<AdditionalFX>(true)) behaviours->scale(scaleFactor);
    for (const auto& trail : effect->getAllBelow<Trail>(true)) {
        trail->startWidth *= scaleFactor;
        trail->endWidth *= scaleFactor;
    }
}
