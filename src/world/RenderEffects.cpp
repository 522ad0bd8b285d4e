/*
 * Changes the look of models for a time and passes selection and shadow settings on to entities.
 * Flash and glow are tasks that write to the models' Look every frame and reset it at the end;
 * both use light() and so the same fields. Selection keeps the last entity in preSelectFxEntity,
 * to switch off its ring when another is chosen.
 */
#include "core/UserSetting.h"
#include "engine/Camera.h"
#include "engine/Model.h"
#include "engine/Time.h"
#include "world/EntityMgr.h"
#include "world/EntityPet.h"
#include "world/PlayerBuildChar.h"

// Render effects on creatures: flash, glow, selection ring, shadows.

namespace
{
constexpr Color flash_color{204 / 255.f, 204 / 255.f, 1}, outline_color{1, 1, 1};

void light(Look& look, float flash, float outline)
{
    look.flash = flash_color.withAlpha(flash);
    look.outline = outline_color;
    look.outlineWidth = outline;
}
} // namespace

void EntityMgr::SetDamageEffect(const Ref<GameObject>& model)
{
    startTask([model]() -> Task {
        const auto flash = [&](float amount, float width) { // without the weapon
            for (const auto& part : model->getAllBelow<Model>(true))
                if (part->bentBy()) light(part->look, amount, width);
        };
        // Checks the model each round, as it can vanish while the task waits. With frames of 0.04
        // seconds, it flashes at 0, 0.04 and 0.08, so for three frames.
        for (float time = 0; model && time < 0.1f; time += Time::step()) { // at least one frame
            flash(0.75f, 0.03f);
            co_await NextFrame();
        }
        if (model) flash(0, 0);
    });
}

void EntityMgr::SetInvicibleEffect(const Ref<Entity>& entity, int32_t aura)
{
    startTask([entity, aura]() -> Task {
        const auto glow = [&](float amount, float width) {
            for (const auto& part : entity->entityGO->getAllBelow<Model>(true))
                if (!part->look.adds && !part->look.unlit) light(part->look, amount, width); // without effects
        };
        // Set anew each frame, because a damage flash that ends meanwhile resets the same fields
        // to 0.
        while (entity && entity->entityGO && entity->dicAbnormalStateFx.contains(aura)) {
            glow(0.75f, 0.01f);
            co_await NextFrame();
        }
        if (entity && entity->entityGO) glow(0, 0);
    });
}

void EntityMgr::SetSelectFx(const Ref<Entity>& entity)
{
    if (entity && entity == preSelectFxEntity) return;
    if (const auto before = std::exchange(preSelectFxEntity, entity)) before->SetSelectFx(false);
    if (entity) return entity->SetSelectFx(true);
    // Reached only without a new selection: clears every ring, not just the remembered one.
    ForEach([](Entity& other) { other.SetSelectFx(false); });
}

void EntityMgr::SetCastShadow(int32_t quality) { Camera::hasShadows = quality > 0; }

void EntityMgr::ChangeShadow(int32_t level)
{
    ForEach([](Entity& entity) {
        entity.ChangeShadow();
        const auto* player = dynamic_cast<EntityPlayer*>(&entity);
        if (!player) return;
        // Pet and mount hang on the player and either can be missing.
        for (const Held<EntityPet>& companion : {player->_pet, player->_ride})
            if (companion) companion->ChangeShadow();
        // Weapons are handled one by one and follow the player's own isCastShadow().
        const Character::Equip_Data& weapon = player->_PBC->_character->EquipWeapon;
        for (const Ref<GameObject>& item : {weapon._item, weapon._item2})
            if (const auto model = item ? item->getBelow<Model>(true) : nullptr)
                model->castsShadow = player->isCastShadow();
    });
    SetCastShadow(level);
}
