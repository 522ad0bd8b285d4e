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

/// The figure of a player's character, on the character's own object. It has the skeleton of its class, the class node,
/// and beside that the parts that it bends: hair, face, armour. Weapons are in its hands. What goes where is for
/// BaseCharBuildInfo to say.
///
/// Of several wishes for one slot the last one counts, in whatever order they arrive. Until then the slot keeps what it
/// has. Every `complete` is called once, also when nothing could be loaded.
class Character : public Component
{
public:
    enum class eEquipParts : int32_t { None = -1, HAIR, FACE, ARMOR, GAUNTLET, BOOTS, HELMET, WEAPON, PartsNum = 6 };
    enum class eCharacterType : int32_t { None, Mine, Other, UI };

    struct Equip_Data
    {
        std::string _key; // the path of its template; none: nothing is worn
        Ref<GameObject> _item;

        // A weapon can have an effect, and a twin in the other hand.
        std::string _keyfx;
        Ref<GameObject> _fx, _item2, _fx2;
    };
    Equip_Data EquipWeapon;
    std::array<Equip_Data, +eEquipParts::PartsNum> _equipItem; // by slot: _equipItem[+eEquipParts::FACE]._item

    eCharacterType _charType = eCharacterType::None;
    bool _castshadow = true;    // of what it puts on from now on
    bool _coustumArmor = false; // its armour is a costume
    Callback<void(eEquipParts)> _funcLoadFail;

    /// Gives it the class node, or that of another class: then it takes off everything. Who asks gets none when there is no
    /// such node; of those who ask quickly for different ones, only the last is told.
    void CreateCharacter(eCLASS weaponclass, Callback<void(const Ref<GameObject>&)> loadComplete, bool bLowLevel);

    // ---- What it wears: templates by their path, and the layer that they are on
    void ChangeParts(eEquipParts parts, const std::string& source, int layer, Action complete = {});
    void ChangeWeapon(const std::string& source, eCLASS weaponclass, int layer, Action complete = {}); // "": none
    /// A second later, and only if it is still wanted then.
    void ChangeWeaponEffect(const std::string& source, eCLASS weaponclass, int layer);
    /// "PC_K/Parts_M/Blue" changes how a part looks, not its form.
    void ChangeMaterial(eEquipParts parts, const std::string& szMaterialName);
    void HideParts(eEquipParts parts, bool visible);

    void SetVisible(bool visible);
    /// Shows the effects of costumes or hides them, as the player has set it.
    void SetCostumeFx();
    bool IsVisibleCostumeFx() const;

    /// The object itself, or the first one below it with this name; also one that is switched off.
    static Ref<GameObject> FindChildByName(std::string_view name, const Ref<GameObject>& in);

private:
    /// Something for a slot that is on its way.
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
    Ref<Skeleton> bones() const;
    std::vector<Ref<GameObject>> hands(eCLASS weaponclass) const;
    void dress(const Ref<GameObject>& part, int layer) const;
    static void show(const Equip_Data& worn, bool visible);

    std::array<Loading, +eEquipParts::PartsNum> _loadingItem;
    Loading loadingWeapon_, loadingEffect_;
    bool _visible = true;
    bool _bLowLevel = false;

    std::map<std::string, Ref<GameObject>> _PlayerNodeList; // those that it has shown, by their path
    Ref<GameObject> _CurrentPlayerNode;
    std::string node_; // the one that is wanted

    eCLASS fx_weaponclass{}; // for the effect that is to come
    int fx_layermask = 0;
};
