/*
 * Keeps dicEffectGood, the worn effects by type, in step with the effect records of a player.
 * UpdateEffectData compares ids and calls DeleteEffectGood or AddEffectGood; adding removes the
 * old effect of the type, enters the new id and then requests the model, so that an outdated load
 * can be told from the current one. Running smoke in the world loads no model here:
 * GetRunSmokeName hands out its prefab names in turn. The marks are separate: LoadAttackMark fills
 * _listAttakMark as objects arrive, and ShowAttackMark and AttackMarkRun work on what is there.
 */
#include "assets/ResourceManager.h"
#include "core/LayerManager.h"
#include "core/StringMng.h"
#include "engine/ContentLimits.h"
#include "engine/ui/Tweener.h"
#include "player/Effects.h"
#include "player/GameData.h"
#include "tables/rows/ShopRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"
#include "world/AttackMark.h"
#include "world/EntityMyself.h"
#include "world/EntityPet.h"
#include "world/PlayerBuildChar.h"
#include "world/PoolManager.h"

#include <charconv>

// Purchased effects of players, and the area marks of their attacks.

namespace
{
constexpr int32_t smokesWhenRunning = 100; // state that enables smoke while running

/// Returns the number of variants of an effect, at most ContentLimits::mostVariants. The number stands between the last two
/// underscores of the effect's name, as in "…/Dust_3_". Returns 0 if the name has none.
int32_t variantsOf(const std::string& name)
{
    // Stays 0 if the text between the underscores does not start with a number or the number
    // overflows, because from_chars then leaves it alone.
    int32_t count = 0;
    // In "Dust_3_" the underscores are at 4 and 6, so the digits are read from index 5 up to 6. An
    // underscore at 0 is excluded because end - 1 would wrap round and the search would find it
    // again.
    const size_t end = name.rfind('_'), before = end == 0 || end == name.npos ? name.npos : name.rfind('_', end - 1);
    if (before != name.npos) std::from_chars(&name[before + 1], &name[end], count);
    return std::min(count, ContentLimits::mostVariants);
}
} // namespace

void EntityPlayer::UpdateEffectData(const std::array<_EFFECT_DATA, 4>& newEffectData, bool bUI)
{
    if (bEffectSkip) return;
    _PBC->SetEffectGood(newEffectData);
    for (size_t i = 0; i < newEffectData.size(); ++i) {
        const _EFFECT_DATA effect = newEffectData[i];
        const auto type = static_cast<eEGType>(i + 1);
        // A record with id 0 equals an absent effect, for which GetEffectID returns 0, so nothing
        // is done for types that stay empty.
        if (GetEffectID(type) != effect.nEffectID) {
            const auto& equipment = bUI || !info ? _PBC->_EquipItem : info->EquipItem;
            const bool canWear = type != eEGType::_Weapon || equipment[+eEQUIPSLOT::EQUIPSLOT_WEAPON].nItemID > 0;
            if (!canWear || effect.nEffectID == 0)
                DeleteEffectGood(type);
            else if (IsActive(effect))
                AddEffectGood(effect.nEffectID, bUI);
        }
        if (info) info->EffectData[i] = effect;
    }
}

int32_t EntityPlayer::GetEffectID(eEGType key) const
{
    const auto worn = dicEffectGood.find(key);
    return worn == dicEffectGood.end() ? 0 : worn->second.effectID;
}

// ---- Adding and removing

void EntityPlayer::AddEffectGood(int32_t tableId, bool playerUI)
{
    const _TABLE_EFFECTGOODS* const row = TableManager::instance()->mTableEffectGoods.Find(tableId);
    if (!row) return;
    const auto type = static_cast<eEGType>(row->dwType);
    DeleteEffectGood(type);
    EffectGood good{.effectID = tableId};
    switch (type) {
    case eEGType::_Weapon: dicEffectGood[type] = good; return _PBC->ChangeWeaponEffectGood(true, row->szFxName);
    case eEGType::_Body:
    case eEGType::_Stamp:
        // The entry must exist before the load starts: LoadEffectGood reads the id from it and
        // later compares against it.
        dicEffectGood[type] = good;
        return LoadEffectGood(type, StringMng::Format("{0}.prefab", row->szFxName), playerUI);
    case eEGType::_RunSmoke:
        if (playerUI) {
            dicEffectGood[type] = good;
            return LoadEffectGood(type, StringMng::Format("{0}00.prefab", row->szFxName), playerUI);
        }
        // Numbers have two digits: a name ending in "Dust_3_" gives "Dust_3_01.prefab" to
        // "Dust_3_03.prefab".
        for (int32_t variant = 1; variant <= variantsOf(row->szFxName); ++variant)
            good.fxNames.push_back(StringMng::Format("{0}{1:d2}.prefab", row->szFxName, variant));
        if (good.fxNames.empty()) return;
        dicEffectGood[type] = good;
        dicTriggerEXFxState.insert(smokesWhenRunning);
        return;
    case eEGType::_None: return;
    }
}

/// Loads a purchased effect and shows it, unless it has been removed or replaced meanwhile.
void EntityPlayer::LoadEffectGood(eEGType type, const std::string& path, bool playerUI)
{
    // id is the effect worn at the time of the request. On arrival the model is dropped if the
    // entry is gone, has another id, or already got an object from an earlier load of the same id.
    auto arrived = [=, this, id = GetEffectID(type)](const Held<ObjectTemplate>& effect) {
        const auto worn = dicEffectGood.find(type);
        if (worn == dicEffectGood.end() || worn->second.effectID != id || worn->second.fxObject) return;
        // Erasing the entry makes GetEffectID return 0, so the next UpdateEffectData with this
        // effect can try again.
        if (!effect || !entityGO) return static_cast<void>(dicEffectGood.erase(worn));
        const bool isBelowMount = type == eEGType::_Stamp && _ride && !playerUI;
        const Ref<GameObject> made = effect->make(isBelowMount ? _ride->entityGO : entityGO);
        made->setPosition(type == eEGType::_RunSmoke ? Vec3(-0.4f, 0.3f, 0) : Vec3());
        made->setRotation({});
        made->setScale({1, 1, 1});
        if (playerUI)
            for (const auto& part : made->getAllBelow<Component>(true)) part->object()->layer = LayerManager::NGUI;
        worn->second.fxObject = made;
        if (!playerUI) SetVisible(bVisible); // the player may be hidden
    };
    ResourceManager::instance()->LoadAsync<ObjectTemplate>(path, {this, arrived});
}

void EntityPlayer::DeleteEffectGood(eEGType egType)
{
    // Taking the entry out first makes loads still under way find nothing to attach to, and keeps
    // its object at hand for destruction.
    const auto worn = dicEffectGood.extract(egType);
    if (!worn) return;
    if (worn.mapped().fxObject) worn.mapped().fxObject->destroy();
    if (egType == eEGType::_Weapon) _PBC->ChangeWeaponEffectGood(false, "");
    if (egType == eEGType::_RunSmoke) dicTriggerEXFxState.erase(smokesWhenRunning);
}

// Starts from the first entry each time, since DeleteEffectGood removes it and would invalidate a
// running iterator.
void EntityPlayer::DeleteAllEffectGood()
{
    while (!dicEffectGood.empty()) DeleteEffectGood(dicEffectGood.begin()->first);
}

// Moves the stamp between the mount and the player. One still loading is skipped, as
// LoadEffectGood chooses the parent on arrival.
void EntityPlayer::RideEffectGood(bool ride)
{
    const auto stamp = dicEffectGood.find(eEGType::_Stamp);
    if (stamp == dicEffectGood.end() || !stamp->second.fxObject) return;
    const Ref<GameObject>& effect = stamp->second.fxObject;
    effect->setParent(ride && _ride ? _ride->entityGO : entityGO, false);
    effect->setPosition({});
    effect->setRotation({});
    effect->setScale({1, 1, 1});
}

std::string EntityPlayer::GetRunSmokeName(const std::string& runsmoke)
{
    const auto worn = dicEffectGood.find(eEGType::_RunSmoke);
    if (worn == dicEffectGood.end() || worn->second.fxNames.empty() || !_PBC->_character->IsVisibleCostumeFx())
        return runsmoke;
    EffectGood& smoke = worn->second;
    const std::string& name = smoke.fxNames[smoke.currentFxName];
    // With 3 names the index runs 0, 1, 2, 0.
    smoke.currentFxName = (smoke.currentFxName + 1) % smoke.fxNames.size();
    return name;
}

// ---- Area marks: of the player's character, and of attacks on it

void EntityPlayer::LoadAttackMark()
{
    const bool isOwn = dynamic_cast<EntityMyself*>(this) != nullptr;
    // Marks of other players have an R: "FX_UI_AttRange_Chr_1d.prefab" becomes
    // "FX_UI_AttRange_RChr_1d.prefab".
    const std::string prefix = isOwn ? "" : "R", letter = GameData::GetSourceName(_PBC->wclass, false);
    using enum eAttackMark;
    for (const auto& [mark, name] : {std::pair(attack, letter + "_01"),
                                     {direct, "Chr_1d"},
                                     {skill90d, "Chr_90d"},
                                     {skill180d, "Chr_180d"},
                                     {skill360d, "Chr_360d"}})
    {
        const auto arrived = [this, mark](const Ref<GameObject>& made) { _listAttakMark[mark] = made; };
        PoolManager::instance()->LoadbaseFx(StringMng::Format("fx/5_ui/FX_UI_AttRange_{0}{1}.prefab", prefix, name),
                                            entityGO, {this, arrived});
    }
}

void EntityPlayer::ShowAttackMark(eAttackMark eMark)
{
    const auto found = _listAttakMark.find(eMark);
    if (found == _listAttakMark.end() || !found->second) return;
    // Switching it off first restarts a mark that is still active from the last attack.
    found->second->setActive(false);
    found->second->setActive(true);
    Tweener::replay(found->second);
}

void EntityPlayer::AttackMarkRun(int32_t skillID, int32_t targetID)
{
    const bool isOwn = dynamic_cast<EntityMyself*>(this) != nullptr;
    if (!isOwn && targetID != GameData::Inst()->SequenceID) return;
    // Only the kinds from skill90d upwards are fitted to the skill, which relies on the order of
    // eAttackMark. Without a table row they keep their size.
    if (const _TABLE_SKILL* const skill = TableManager::instance()->mTableSkill.Find(skillID))
        for (const auto& [kind, mark] : _listAttakMark)
            if (mark && kind >= eAttackMark::skill90d) FitToRange(*mark, *skill);
    Entity::AttackMarkRun(skillID);
}
