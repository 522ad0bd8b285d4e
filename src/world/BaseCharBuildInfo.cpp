/*
 * Turns class, gender, faction, grade, equipment and costumes into model paths and has a Character
 * load them. CharacterBuild() creates the object and requests the skeleton node. When the node
 * arrives, OnCharacterLoadCompleted() places it, finds the base parts and calls Dress(). Equipment
 * that changes while the node is loading is only stored, and that Dress() picks it up. Dress()
 * counts its loads with Expect(), which is what loadUserEquipComplete() relies on.
 */
#include "world/BaseCharBuildInfo.h"

#include "assets/ResourceManager.h"
#include "core/LayerManager.h"
#include "core/StringMng.h"
#include "engine/Animator.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "world/AnimationMgr.h"
#include "world/CharBlink.h"

namespace
{
using enum Character::eEquipParts;

const _TABLE_ITEM* findItem(int32_t id) { return TableManager::instance()->mTableItem.Find(id); }

/// Returns the model name in a table column; empty for "0".
std::string meshIn(const std::string& column) { return column == "0" ? "" : column.substr(0, column.find('.')); }
// Items have one column for men and one for the rest. An empty result means that the item brings
// no hair.
std::string hairOf(const _TABLE_ITEM& item, eGENDER gender)
{
    return meshIn(gender == eGENDER::GENDER_MALE ? item.hair_mesh : item.hair_mesh_1);
}
std::string bodyOf(const _TABLE_ITEM& item, eGENDER gender)
{
    return meshIn(gender == eGENDER::GENDER_MALE ? item.body_mesh : item.body_mesh_1);
}

const char* letterOf(eGENDER gender) { return gender == eGENDER::GENDER_MALE ? "M" : "F"; }
} // namespace

// ---- Figure

void BaseCharBuildInfo::CharacterBuild(Action callback)
{
    // Replaces a layer that was set before this call.
    _layermask = LayerManager::Default;
    _Object = GameObject::create(nickname.str());
    _character = _Object->add<Character>();
    LoadNode(callback);
}

void BaseCharBuildInfo::LoadNode(const Action& callback)
{
    isBuilding_ = true;
    if (callback) _nodeLoadComplete = callback;
    auto arrived = [this](const Ref<GameObject>& node) {
        // Must be cleared before dressing, because ChangeWearCalc() does nothing while it is set.
        isBuilding_ = false;
        if (node) Guard("dressing a character", [&] { OnCharacterLoadCompleted(node); });
        // Runs after a failed load too. The member is emptied before the call, so the callback can
        // request another node with its own callback.
        std::exchange(_nodeLoadComplete, {})();
    };
    _character->CreateCharacter(wclass, {this, arrived}, _bLowLevel);
}

void BaseCharBuildInfo::OnCharacterLoadCompleted(const Ref<GameObject>& node)
{
    Present(node, "Select");
    // Must come before Dress(), which reads the paths found here.
    LoadbaseEquip();
    Dress();
}

void BaseCharBuildInfo::Present(const Ref<GameObject>& node, const std::string& scene)
{
    const std::string controller = StringMng::Format("_ExtraBundles/CharacterCreate/PC_{0}_Character{1}.controller",
                                                     GameData::GetSourceName(wclass, false), scene);
    if (const auto animator = node->getBelow<Animator>(true))
        animator->setController(ResourceManager::instance()->Load<AnimatorController>(controller));
    _animationMgr->Init(node);
    node->setWorldPosition({});
    node->setRotation(Quat::euler({0, 180, 0}));
}

// ---- Base parts

void BaseCharBuildInfo::LoadbaseEquip()
{
    // Keeps no path of an earlier look for slots that the new row leaves empty.
    _baseEquip = {};
    TableManager* const tables = TableManager::instance();
    const bool isUniform = _bLowLevel && faction != eFACTION::FACTION_NONE;
    // A uniform depends on the faction alone: faction value 1 uses row 3. A low-detail figure
    // without a faction is looked up like any other.
    const auto rows = isUniform
                          ? tables->Query("dwID = {0}", tables->mTableCreature, 2 + +faction)
                          : tables->Query("dwClass > 0 and {0} = dwGrade and {1} = dwSexType and {2} = dwClassifyForce"
                                          " and {3} = dwClass",
                                          tables->mTableCreature, +grade, +gender, +faction, +wclass);
    if (rows.empty()) return;
    const _TABLE_CREATURE& look = *rows.front();
    // Taken from the row and not from `gender`, since a uniform row is not chosen by gender.
    const char* const kind = letterOf(static_cast<eGENDER>(look.dwSexType));
    for (int32_t slot = 0; slot < +PartsNum; ++slot) {
        const std::string mesh = meshIn(look.szPartMesh[slot]);
        if (mesh.empty()) continue;
        std::string& path = _baseEquip[static_cast<size_t>(slot)];
        // The order matters: faces have common folders even at low detail, and the detailed face
        // goes before the ordinary one.
        if (slot == +FACE && isFaceEx)
            path = StringMng::Format("Character/Common/PC_Face_C/{0}_EX.prefab", mesh);
        else if (slot == +FACE)
            path = StringMng::Format("Character/Common/PC_Face_{0}/{1}.prefab", kind, mesh);
        else if (_bLowLevel)
            path = StringMng::Format("Character/PC_K/Parts_M/{0}.prefab", mesh);
        else
            path = StringMng::Format("Character/PC_{0}/Parts_{1}/{2}.prefab",
                                     GameData::GetSourceName(static_cast<eCLASS>(look.dwClass), false), kind, mesh);
    }
}

// Counts as one load, even if the base path is empty.
void BaseCharBuildInfo::WearBase(eEquipParts parts) { ChangeWearCalc(0, parts, Expect(1)); }

void BaseCharBuildInfo::FaceLoad(eGRADE newGrade)
{
    // Hair and the other base parts also get new paths, but only the face changes now. The rest
    // follows with the next Dress(). This load is not counted for loadUserEquipComplete().
    grade = newGrade;
    LoadbaseEquip();
    ChangeWearCalc(0, FACE);
}

void BaseCharBuildInfo::UpdateGrade(eGRADE newGrade)
{
    if (newGrade != grade) FaceLoad(newGrade);
}

// ---- Items

void BaseCharBuildInfo::UserEquipment(const Equipment& equip, const Costumes& costume, const Hidden& nHideCostume)
{
    // A low-detail figure keeps its uniform, so the items are not even stored.
    if (_bLowLevel) return;
    _EquipItem = equip;
    _EquipCostume = costume;
    SetHideCostume(nHideCostume);
    // While the node is loading, storing is enough, because the figure is dressed on arrival.
    if (_character && !isBuilding_) Dress();
}

void BaseCharBuildInfo::SetHideCostume(const Hidden& hidecostume) { _HideCostume = hidecostume; }

void BaseCharBuildInfo::Dress()
{
    // Loads of the previous look carry the old number and no longer change the count, which starts
    // again from 0.
    ++look_;
    _LoadEquipCount = 0;
    const auto costumeIn = [&](eCOSTUMESLOT slot) {
        return _HideCostume[+slot] == 0 ? _EquipCostume[+slot].nItemID : 0;
    };
    const auto shown = [&](eCOSTUMESLOT costume, eEQUIPSLOT equip) {
        const int32_t id = costumeIn(costume);
        // Costume 500 over item 200 gives (500, true). If the costume is hidden or absent, the
        // result is (200, false).
        return std::pair(id > 0 ? id : _EquipItem[+equip].nItemID, id > 0);
    };
    const auto [weapon, isCostumeWeapon] = shown(eCOSTUMESLOT::COSTUMESLOT_WEAPON, eEQUIPSLOT::EQUIPSLOT_WEAPON);
    const auto [armour, isCostume] = shown(eCOSTUMESLOT::COSTUMESLOT_ARMOR, eEQUIPSLOT::EQUIPSLOT_ARMOR);
    _character->_coustumArmor = isCostume;

    WearBase(FACE);
    const auto bringsHair = [&](int32_t id) {
        const _TABLE_ITEM* const item = findItem(id);
        return item && !hairOf(*item, gender).empty();
    };
    const int32_t hat = costumeIn(eCOSTUMESLOT::COSTUMESLOT_HELMET);
    // Base hair uses the same slot as hair from the armour or hat, so it is requested only if
    // neither brings any.
    if (!bringsHair(armour) && !bringsHair(hat)) WearBase(HAIR);
    Wear(weapon, WEAPON);
    Wear(armour, ARMOR);
    if (bringsHair(hat)) Wear(hat, HAIR); // also replaces hair that belongs to the armour
}

Action BaseCharBuildInfo::Expect(int32_t parts)
{
    _LoadEquipCount += parts;
    // Remembers the look at the time of the request, so that a late load cannot lower the count of
    // a newer look.
    return {this, [this, look = look_] {
                if (look == look_) --_LoadEquipCount;
            }};
}

void BaseCharBuildInfo::Wear(int32_t itemIndex, eEquipParts parts)
{
    // Expect() runs before ChangeWearCalc() starts, so the count is already raised if `complete`
    // is called at once, as for an empty hand.
    ChangeWearCalc(itemIndex, parts, Expect(ItemPartsCount(itemIndex)));
}

int32_t BaseCharBuildInfo::ItemPartsCount(int32_t itemIndex) const
{
    // Item 0 ends with one call: for the base part, or for the removed weapon.
    if (itemIndex == 0) return 1;
    const _TABLE_ITEM* const item = findItem(itemIndex);
    if (!item) return 0;
    // Has to match the loads that ChangeWearCalc() starts, or the count would not return to 0.
    // Armour with a body and hair counts as 2, an unknown item as 0.
    return !bodyOf(*item, gender).empty() + !hairOf(*item, gender).empty() + !meshIn(item->weaponmesh).empty();
}

void BaseCharBuildInfo::ChangeWearCalc(int32_t itemIndex, eEquipParts parts, const Action& complete)
{
    // `complete` is not called here, so count loads only once the skeleton is ready.
    if (!_character || isBuilding_) return;
    if (itemIndex == 0 && parts != WEAPON) {
        auto placed = [=, this] {
            // The detailed faces of men and women share a texture.
            if (parts == FACE && _character) CharBlink::ShowEyes(_character->_equipItem[+FACE]._item, gender, true);
            complete();
        };
        return _character->ChangeParts(parts, _baseEquip.at(static_cast<size_t>(parts)), _layermask, {this, placed});
    }
    // Taking the weapon away loads nothing that is waited for, so `complete` is called directly.
    if (itemIndex == 0) {
        _equipWeapon = false;
        _character->ChangeWeapon("", wclass, _layermask);
        _character->ChangeWeaponEffect("", wclass, _layermask);
        if (_animationMgr) _animationMgr->SetArmed(false);
        return complete();
    }

    const _TABLE_ITEM* const item = findItem(itemIndex);
    if (!item) return;
    // Costumes ask for their own source name for body and hair. The weapon path below uses the
    // ordinary one, even for a costume.
    const std::string letter = GameData::GetSourceName(wclass, item->dwItemType == eITEMTYPE::ITEMTYPE_COSTUME);
    // The meshes of the item decide the slots, not `parts`. Armour with hair therefore fills both
    // ARMOR and HAIR.
    for (const auto& [slot, mesh] : {std::pair(ARMOR, bodyOf(*item, gender)), {HAIR, hairOf(*item, gender)}})
        if (!mesh.empty())
            _character->ChangeParts(
                slot, StringMng::Format("Character/PC_{0}/Parts_{1}/{2}.prefab", letter, letterOf(gender), mesh),
                _layermask, complete);

    const std::string weapon = meshIn(item->weaponmesh);
    if (weapon.empty()) return;
    _equipWeapon = true;
    _character->ChangeWeapon(
        StringMng::Format("Character/Weapon/WP_{0}/{1}.prefab", GameData::GetSourceName(wclass, false), weapon), wclass,
        _layermask, complete);
    // A costume weapon shows its own effect, but with the enchantment of the equipped item.
    ChangeWeaponFX(itemIndex, _EquipItem[0].nEnchant);
    if (_animationMgr) _animationMgr->SetArmed(true);
}

// ---- Weapon effect

void BaseCharBuildInfo::ChangeWeaponFX(int32_t itemIndex, int32_t enchant)
{
    // Stays empty if there is neither a purchased effect nor an enchantment step. The empty path
    // is passed on, as when the weapon is removed.
    std::string path;
    const _TABLE_ITEM* const item = findItem(itemIndex);
    const uint32_t effect = item ? item->dwitemfxid : 0;
    if (_EffectGood[0] > 0 && _character->IsVisibleCostumeFx()) {
        // Does not fall back to the enchantment: the current effect stays as it is.
        if (effect == 0 || szWeaponEffectGoodFX.empty()) return;
        // The beginning "fx/a_" and effect 12 give "fx/a_12.prefab".
        path = StringMng::Format("{0}{1}.prefab", szWeaponEffectGoodFX, effect);
    } else if (const int32_t step = TableHelper::GetWeaponFXStep(enchant); step >= 0) {
        const auto* const row = TableManager::instance()->mTableWeaponFX.Find(effect);
        if (!row) return;
        path = StringMng::Format("fx/7_item/{0}.prefab", row->weaponfx[step]);
    }
    _character->ChangeWeaponEffect(path, wclass, _layermask);
}

void BaseCharBuildInfo::SetEffectGood(const std::array<_EFFECT_DATA, 4>& EffectData)
{
    std::ranges::transform(EffectData, _EffectGood.begin(), &_EFFECT_DATA::nEffectID);
}

void BaseCharBuildInfo::ChangeWeaponEffectGood(bool equip, const std::string& path)
{
    // Stored even without a figure, for the moment when Dress() puts on a weapon.
    szWeaponEffectGoodFX = equip ? path : "";
    if (!_character || isBuilding_) return; // the hands may not be loaded yet
    if (_EquipItem[0].nItemID > 0) return ChangeWeaponFX(_EquipItem[0].nItemID, _EquipItem[0].nEnchant);
    _character->ChangeWeaponEffect("", wclass, _layermask);
}
