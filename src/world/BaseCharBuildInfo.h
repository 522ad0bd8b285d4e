#pragma once

#include "engine/text/UserText.h"
#include "net/protocol/records/Items.h"
#include "world/Character.h"

class AnimationMgr;

/// Appearance of a character: turns its class, equipment and costumes into the parts of a Character.
class BaseCharBuildInfo : public Object
{
public:
    using eEquipParts = Character::eEquipParts;
    using Equipment = std::array<_ITEM_DATA, +eEQUIPSLOT::TOTAL_EQUIPSLOT>;
    using Costumes = std::array<_ITEM_DATA, +eCOSTUMESLOT::TOTAL_COSTUMESLOT>;
    using Hidden = std::array<int32_t, +eCOSTUMESLOT::TOTAL_COSTUMESLOT>;

    UserText nickname;
    eCLASS wclass{};
    eGENDER gender{};
    eFACTION faction{};
    eGRADE grade{};

    Equipment _EquipItem;
    Costumes _EquipCostume;
    Hidden _HideCostume{};                // 1: the costume is hidden
    std::array<int32_t, 4> _EffectGood{}; // purchased effects: weapon, body, ground, running
    bool isFaceEx = false;                // detailed face, for close views
    bool _bLowLevel = false;              // low level of detail: wears the uniform of its faction
    int _layermask = 0;                   // layer of its parts

    // ---- Figure
    Ref<GameObject> _Object; // root object of the character
    Ref<Character> _character;
    Held<AnimationMgr> _animationMgr;
    bool _equipWeapon = false; // holds a weapon

    /// Creates the figure. Calls `callback` when the skeleton has loaded or failed to load. The parts may still be loading
    /// then.
    virtual void CharacterBuild(Action callback);
    /// Whether the figure has finished loading after CharacterBuild() or UserEquipment(). Parts that have failed count as
    /// loaded.
    bool loadUserEquipComplete() const { return !isBuilding_ && _LoadEquipCount == 0; }

    // ---- Equipment. Only stored while there is no figure
    void UserEquipment(const Equipment& equip, const Costumes& costume, const Hidden& nHideCostume);
    /// Puts on the item `itemIndex`; 0: the base part for the slot `parts`, or no weapon. Calls `complete` for each part of the
    /// item when the part has loaded or failed to load. ItemPartsCount() returns the number of these parts. Does nothing before
    /// the figure is created, and while its skeleton is loading.
    void ChangeWearCalc(int32_t itemIndex, eEquipParts parts, const Action& complete = {});
    int32_t ItemPartsCount(int32_t itemIndex) const;
    /// Sets which costumes are hidden. Takes effect with the next Dress().
    void SetHideCostume(const Hidden& hidecostume);
    /// Loads the face for a grade.
    void FaceLoad(eGRADE newGrade);
    void UpdateGrade(eGRADE newGrade);

    // ---- Weapon effect: by enchantment, or purchased
    void SetEffectGood(const std::array<_EFFECT_DATA, 4>& EffectData);
    /// Updates the weapon's effect; to be called after SetEffectGood(). `equip`: whether the weapon has a purchased effect;
    /// `path`: beginning of the effect's file names.
    void ChangeWeaponEffectGood(bool equip, const std::string& path);
    void ChangeWeaponFX(int32_t itemIndex, int32_t enchant);

protected:
    /// Loads the node with the character's skeleton, and dresses it with OnCharacterLoadCompleted(). Then, or if loading fails,
    /// calls `callback`. If `callback` is empty, a callback that is still pending from an earlier call runs instead.
    void LoadNode(const Action& callback = {});
    virtual void OnCharacterLoadCompleted(const Ref<GameObject>& node);
    /// Places the figure `node` at the origin, with the animations for `scene`: "Select" or "Create".
    void Present(const Ref<GameObject>& node, const std::string& scene);
    /// Finds the base parts, such as the face.
    void LoadbaseEquip();
    /// Puts on all visible parts. Parts of an earlier appearance that are still loading no longer count for
    /// loadUserEquipComplete().
    void Dress();
    void WearBase(eEquipParts parts);
    void Wear(int32_t itemIndex, eEquipParts parts);

private:
    /// Adds `parts` to the number of pending loads. Returns a function to call once for each load that has ended.
    Action Expect(int32_t parts);

    Action _nodeLoadComplete;
    std::array<std::string, +eEquipParts::PartsNum> _baseEquip; // paths; empty: none
    bool isBuilding_ = false;                                   // the class node is loading
    int32_t _LoadEquipCount = 0;
    uint32_t look_ = 0;
    std::string szWeaponEffectGoodFX;
};
