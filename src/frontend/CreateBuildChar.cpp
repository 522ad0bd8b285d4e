/*
 * Sets the class, gender, faction and equipment of a preview figure before CharacterBuild starts
 * loading it, and dresses it in OnCharacterLoadCompleted.
 */
#include "frontend/CreateBuildChar.h"

#include "core/StringMng.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "world/AnimationMgr.h"
#include "world/effects/AniEventTrigger.h"

CreateBuildChar::CreateBuildChar(eCLASS newClass, eGENDER newGender, eFACTION newFaction, Action done)
{
    wclass = newClass;
    gender = newGender;
    faction = newFaction;
    grade = eGRADE::GRADE_3;
    isFaceEx = true;
    _animationMgr = std::make_shared<AnimationMgr>();

    // The key puts class, grade, faction and gender into separate decimal places: values 2, 3, 1
    // and 0 give 200310. If the table has no such row, the two slots keep their defaults and the
    // figure is built all the same.
    const int32_t kind = +wclass * 100'000 + +grade * 100 + +faction * 10 + +gender;
    if (const auto* const look = TableManager::instance()->mTableMakeEquip.Find(kind)) {
        _EquipItem[0].nItemID = static_cast<int32_t>(look->dwEquipSlot_1);
        _EquipItem[0].nEnchant = 15;
        _EquipItem[1].nItemID = static_cast<int32_t>(look->dwEquipSlot_2);
    }
    CharacterBuild(std::move(done));
}

void CreateBuildChar::OnCharacterLoadCompleted(const Ref<GameObject>& node)
{
    Present(node, "Create");
    node->getOrAdd<AniEventTrigger>();
    LoadbaseEquip();
    Dress();
}
