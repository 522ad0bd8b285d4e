/*
 * Creates the canvas for overhead texts, fills its pools of damage numbers and gives entities
 * their texts. Initializations measures each template and copies it into the pool of its type,
 * from which GetDamageText then hands out numbers in turn. AddUIEntityText reuses the text that an
 * entity or its model already has, and otherwise copies the template for that kind of entity.
 */
#include "world/overhead/UICanvas.h"

#include "assets/ResourceManager.h"
#include "engine/LayoutBuilder.h"
#include "player/CharacterScope.h"
#include "player/GameData.h"
#include "world/EntityMyself.h"
#include "world/EntityNpc.h"
#include "world/overhead/UIEntityText.h"

namespace
{
constexpr const char* path = "UI/ScriptPrefab/UICanvas/UICanvas.prefab";
TEMPLATE("UI/ScriptPrefab/UICanvas/UICanvas.prefab", UICanvas)

ON_CHARACTER_LEFT
{
    if (const auto canvas = UICanvas::Get()) canvas->stopTasks();
}
} // namespace

void UICanvas::LoadUICanvas()
{
    if (Get()) return;
    if (const auto canvas = ResourceManager::instance()->Load<ObjectTemplate>(path)) canvas->make()->keepAcrossScenes();
}

void UICanvas::Initializations()
{
    // Pool sizes by eDamageText. No kind has the value 3, so its pool stays empty.
    constexpr std::array<size_t, damageTypes> counts{10, 3, 3, 0, 5, 3, 3, 3, 3, 3, 3};
    for (size_t type = 0; type < damageTypes; ++type) {
        const auto& base = baseDamageText[type];
        if (!base) continue;
        // DamageText::Add reads the lifetime from the template, not from the copy.
        base->CalcLifeTime();
        for (size_t i = 0; i < counts[type]; ++i) {
            const auto number = base.copy(tranGroupDamage);
            number->object()->setActive(false);
            arrayDamageText[type].list.push_back(number);
        }
    }
}

Ref<UIEntityText> UICanvas::AddUIEntityText(const Ref<Entity>& entity)
{
    if (!entity || !entity->entityGO) return nullptr;
    // A reference, so that a text found or made below is also stored in the entity.
    Ref<UIEntityText>& text = entity->entityText;
    if (!text) text = UIEntityText::find(*entity->entityGO);
    if (!text && entity.as<EntityMyself>())
        text = UIEntityText::make(baseCanvasMy, entity->entityGO);
    else if (!text && entity.as<EntityPlayer>())
        text = UIEntityText::make(baseCanvasPlayer, entity->entityGO);
    else if (!text && entity.as<EntityNpc>())
        text = UIEntityText::make(baseCanvasNpc, entity->entityGO);
    if (!text) return nullptr;
    text->Show(!GameData::EmptyUI);
    text->SetEntity(entity);
    return text;
}

Ref<DamageText> UICanvas::GetDamageText(eDamageText type)
{
    const auto index = static_cast<size_t>(type);
    // A negative type becomes a huge index and also gives null.
    return index < damageTypes ? arrayDamageText[index].Get() : nullptr;
}

Ref<DamageText> UICanvas::DamageTextData::Get()
{
    // Also prevents a division by zero below. A pool of three yields 1, 2, 0, 1 and so on.
    if (list.empty()) return nullptr;
    index = (index + 1) % list.size();
    return list[index];
}
