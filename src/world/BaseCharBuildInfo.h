#pragma once

#include "engine/text/UserText.h"
#include "net/protocol/records/Items.h"
#include "world/Character.h"

class AnimationMgr;

/// What a character looks like, and how that is put together: its class, its equipment and its costumes become parts of a
/// Character. Deriving classes say where it stands: in the world, in a window, where characters are chosen.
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
    Hidden _HideCostume{};                // 1: the costume does not show
    std::array<int32_t, 4> _EffectGood{}; // effects that were bought: of the weapon, the body, the ground, the run
    bool isFaceEx = false;                // it has a face for close views
    bool _bLowLevel = false;              // it has few details, and wears the uniform of its faction
    int _layermask = 0;                   // the layer that its parts are on

    // ---- The figure
    Ref<GameObject> _Object; // the character's own object
    Ref<Character> _character;
    Held<AnimationMgr> _animationMgr;
    bool _equipWeapon = false; // it holds a weapon

    /// Makes the figure. The callback runs once: when the class node is there and gets dressed, or when it cannot be had.
    /// Then there is an object without a figure.
    virtual void CharacterBuild(Action callback);
    /// All that the present look needs is there.
    bool loadUserEquipComplete() const { return !isBuilding_ && _LoadEquipCount == 0; }

    // ---- What it wears. As long as there is no figure, this is only noted
    void UserEquipment(const Equipment& equip, const Costumes& costume, const Hidden& nHideCostume);
    /// Puts on one item. For 0 that is what is worn below all items, and in the hand nothing. `complete` is called for each
    /// part that comes: ItemPartsCount says how many.
    void ChangeWearCalc(int32_t itemIndex, eEquipParts parts, const Action& complete = {});
    int32_t ItemPartsCount(int32_t itemIndex) const;
    /// As the server sends it.
    void SetHideCostume(const Hidden& hidecostume);
    /// The face changes with the grade.
    void FaceLoad(eGRADE newGrade);
    void UpdateGrade(eGRADE newGrade);

    // ---- The effect of its weapon: that of the enchant, or one that was bought
    void SetEffectGood(const std::array<_EFFECT_DATA, 4>& EffectData);
    /// The names of the effect's files begin with `path`.
    void ChangeWeaponEffectGood(bool equip, const std::string& path);
    void ChangeWeaponFX(int32_t itemIndex, int32_t enchant);

protected:
    /// Asks for the node of the class. OnCharacterLoadCompleted dresses it, then the callback runs. Without one, that of an
    /// earlier call remains.
    void LoadNode(const Action& callback = {});
    virtual void OnCharacterLoadCompleted(const Ref<GameObject>& node);
    /// To be looked at, at the origin, where characters are chosen: the scene is "Select" or "Create".
    void Present(const Ref<GameObject>& node, const std::string& scene);
    /// Finds what is worn below all items, by class, gender, faction and grade.
    void LoadbaseEquip();
    /// Puts on all that shows. What earlier looks still wait for does not count any more.
    void Dress();
    void WearBase(eEquipParts parts);
    void Wear(int32_t itemIndex, eEquipParts parts);

private:
    /// So many parts more are on their way: each calls the answer.
    Action Expect(int32_t parts);

    Action _nodeLoadComplete;
    std::array<std::string, +eEquipParts::PartsNum> _baseEquip; // paths; "": none
    bool isBuilding_ = false;                                   // the class node is on its way
    int32_t _LoadEquipCount = 0;
    uint32_t look_ = 0;
    std::string szWeaponEffectGoodFX;
};
