#pragma once

#include "core/MonoSingleton.h"
#include "world/overhead/DamageText.h"
#include "world/overhead/UIEntityText.h"

/// Texts above the heads of entities, and damage numbers. The numbers are pooled: the oldest of a type is reused.
class UICanvas : public MonoSingleton<UICanvas>
{
public:
    Template<UIEntityText> baseCanvasMy, baseCanvasNpc, baseCanvasPlayer;
    std::vector<std::string> titleGrade;    // sprites beside titles, from grade 1
    std::vector<int32_t> titleGradeOffsetY; // in half units, upwards

    static constexpr size_t damageTypes = 11;
    std::array<Template<DamageText>, damageTypes> baseDamageText; // by eDamageText
    Ref<GameObject> tranGroupDamage;

    struct DamageTextData
    {
        std::vector<Ref<DamageText>> list;
        size_t index = 0; // last one used

        Ref<DamageText> Get();
    };
    std::array<DamageTextData, damageTypes> arrayDamageText;

    /// Creates the canvas if there is none.
    static void LoadUICanvas();
    /// Returns the next damage number of a type from the pool, or null.
    Ref<DamageText> GetDamageText(eDamageText type);
    /// Returns the texts of an entity; creates them if its model has none. Null for entities without texts, such as pets.
    Ref<UIEntityText> AddUIEntityText(const Ref<Entity>& entity);

    LAYOUT_FIELDS(baseCanvasMy, baseCanvasNpc, baseCanvasPlayer, titleGrade, titleGradeOffsetY, baseDamageText,
                  tranGroupDamage)

protected:
    void Initializations() override;
    void afterUpdated() override { UIEntityText::PlaceAll(); }
    Priority priority() const override { return Priority::OverheadTexts; }
};
