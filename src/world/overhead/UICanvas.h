#pragma once

#include "core/MonoSingleton.h"
#include "world/overhead/DamageText.h"
#include "world/overhead/UIEntityText.h"

/// The texts over the heads of all that stands in the zone, and the numbers that rise from them. Nothing is made during a
/// fight: the oldest number of a type is used again.
class UICanvas : public MonoSingleton<UICanvas>
{
public:
    Template<UIEntityText> baseCanvasMy, baseCanvasNpc, baseCanvasPlayer;
    std::vector<std::string> titleGrade;    // sprites beside titles, from grade 1 on
    std::vector<int32_t> titleGradeOffsetY; // twice as far up as they stand

    static constexpr size_t damageTypes = 11;
    std::array<Template<DamageText>, damageTypes> baseDamageText; // by eDamageText
    Ref<GameObject> tranGroupDamage;

    struct DamageTextData
    {
        std::vector<Ref<DamageText>> list;
        size_t index = 0; // of the last that was taken

        Ref<DamageText> Get();
    };
    std::array<DamageTextData, damageTypes> arrayDamageText;

    /// Unless it is there already.
    static void LoadUICanvas();
    /// The next one; none of a type that has none.
    Ref<DamageText> GetDamageText(eDamageText type);
    /// Those of this entity; new ones, unless its model has some. None for pets.
    Ref<UIEntityText> AddUIEntityText(const Ref<Entity>& entity);

    LAYOUT_FIELDS(baseCanvasMy, baseCanvasNpc, baseCanvasPlayer, titleGrade, titleGradeOffsetY, baseDamageText,
                  tranGroupDamage)

protected:
    void Initializations() override;
    void afterUpdated() override { UIEntityText::PlaceAll(); }
    Priority priority() const override { return Priority::OverheadTexts; }
};
