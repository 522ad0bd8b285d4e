#pragma once

#include "engine/Callback.h"
#include "engine/GameObject.h"
#include "engine/Slots.h"
#include "net/protocol/Enums.h"

#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

class ObjectTemplate;
class Skeleton;

/// Figure of a character: a skeleton (the class node), skinned parts such as hair, face and armour, and weapons in its hands.
/// Templates load asynchronously. If another template is requested for the same slot meanwhile, the earlier one is dropped.
/// Each `complete` callback runs once, also after a failure.
class Character : public Component
{
public:
    enum class eEquipParts : int32_t { None = -1, HAIR, FACE, ARMOR, GAUNTLET, BOOTS, HELMET, WEAPON, PartsNum = 6 };
    enum class eCharacterType : int32_t { None, Mine, Other, UI };

    struct Equip_Data
    {
        std::string _key; // path of its template; empty: none
        Ref<GameObject> _item;

        // For weapons: the effect, and a second weapon in the other hand.
        std::string _keyfx;
        Ref<GameObject> _fx, _item2, _fx2;
    };
    Equip_Data EquipWeapon;
    std::array<Equip_Data, +eEquipParts::PartsNum> _equipItem; // by slot: _equipItem[+eEquipParts::FACE]._item

    eCharacterType _charType = eCharacterType::None;
    bool _castshadow = true;    // for parts put on from now on
    bool _coustumArmor = false; // the armour is a costume
    Callback<void(eEquipParts)> _funcLoadFail;

    /// Loads the class node (skeleton), or with `bLowLevel` a simple one for all classes. If the node changes, takes off all
    /// parts first. `loadComplete` gets null on failure, and is not called if a different node is wanted by then.
    void CreateCharacter(eCLASS weaponclass, Callback<void(const Ref<GameObject>&)> loadComplete, bool bLowLevel);

    // ---- Parts, by the path of their template. `layer`: layer of the new objects
    void ChangeParts(eEquipParts parts, const std::string& source, int layer, Action complete = {});
    void ChangeWeapon(const std::string& source, eCLASS weaponclass, int layer,
                      Action complete = {}); // empty `source`: none
    /// Changes the effect of the weapon: removes the old effect at once, and loads the new one after a second. Empty `source`:
    /// none.
    void ChangeWeaponEffect(const std::string& source, eCLASS weaponclass, int layer);
    /// Replaces the material of a part. `szMaterialName`: path below "Character/" without extension, such as
    /// "PC_K/Parts_M/Blue".
    void ChangeMaterial(eEquipParts parts, const std::string& szMaterialName);
    void HideParts(eEquipParts parts, bool visible);

    void SetVisible(bool visible);
    /// Shows or hides the effects of a worn costume, as chosen in the game settings. Does nothing for characters in windows or
    /// in the character selection.
    void SetCostumeFx();
    bool IsVisibleCostumeFx() const;

    /// Returns `in` or its first descendant with this name, active or not. Null if there is none.
    static Ref<GameObject> FindChildByName(std::string_view name, const Ref<GameObject>& in);

private:
    /// Pending load of a part, a weapon or a weapon effect.
    struct Load
    {
        std::string source;
        std::vector<Action> complete;
    };
    using Loading = std::shared_ptr<Load>;
    using Placing = std::function<void(const Held<ObjectTemplate>&)>;
    void load(Loading& slot, const std::string& source, Action complete, Placing place);

    void putOn(eEquipParts parts, const std::string& source, const Held<ObjectTemplate>& part, int layer);
    void takeOffAll();
    void ApplyWeaponEffect();
    /// Gives the weapon effects the shape of the weapons. Called after either has loaded.
    void FitWeaponEffect() const;
    Ref<Skeleton> bones() const;
    std::vector<Ref<GameObject>> hands(eCLASS weaponclass) const;
    void dress(const Ref<GameObject>& part, int layer) const;
    static void show(const Equip_Data& worn, bool visible);

    std::array<Loading, +eEquipParts::PartsNum> _loadingItem;
    Loading loadingWeapon_, loadingEffect_;
    bool _visible = true;
    bool _bLowLevel = false;

    std::map<std::string, Ref<GameObject>> _PlayerNodeList; // class nodes created so far, by path
    Ref<GameObject> _CurrentPlayerNode;
    std::string node_; // path of the requested class node

    eCLASS fx_weaponclass{}; // for the pending weapon effect
    int fx_layermask = 0;
};
