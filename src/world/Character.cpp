/*
 * Assembles a character's figure from templates that arrive asynchronously. CreateCharacter()
 * provides the class node; the parts are bound to its skeleton, and weapons and their effects are
 * attached to its hand bones, so the node should have arrived before these are requested. Parts,
 * weapons and effects share load(), which keeps one pending request per slot and drops the result
 * of a request that is no longer current. What arrives late takes over the present state, such as
 * the visibility. A change of the class node takes everything off again.
 */
#include "world/Character.h"

#include "assets/ResourceManager.h"
#include "core/StringMng.h"
#include "core/TagManager.h"
#include "core/UserSetting.h"
#include "engine/Layout.h"
#include "engine/Model.h"
#include "engine/Skeleton.h"
#include "engine/Timed.h"
#include "engine/ui/ParticleSystem.h"
#include "player/GameData.h"
#include "world/PartsInfo.h"

namespace
{
void remove(Ref<GameObject>& object)
{
    if (object) object->destroy();
    object = nullptr;
}
} // namespace

// ---- Class node

void Character::CreateCharacter(eCLASS weaponclass, Callback<void(const Ref<GameObject>&)> loadComplete, bool bLowLevel)
{
    // For the letter K, the path is "Character/PC_K/PC_K_NODE.prefab".
    const std::string letter = GameData::GetSourceName(weaponclass, false),
                      path = bLowLevel ? "Character/PC_K/PC_LOW_NODE.prefab"
                                       : StringMng::Format("Character/PC_{0}/PC_{0}_NODE.prefab", letter);
    // Compares with the node requested last, which may still be loading. A repeated request for
    // the same node therefore keeps the parts.
    if (std::exchange(node_, path) != path) takeOffAll();
    _bLowLevel = bLowLevel;
    auto show = [=, self = Ref(this)](const Held<ObjectTemplate>& loaded) {
        if (!self) return loadComplete(nullptr);
        Ref<GameObject>& node = self->_PlayerNodeList[path];
        // Two requests for the same path may be under way at once. The second to arrive finds the
        // node of the first and does not make another.
        if (!node && loaded) node = loaded->make(self->object());
        // Another node may have been requested during the load. This one then stays in the list,
        // switched off, for later use.
        const bool isWanted = self->node_ == path;
        if (node) node->setActive(isWanted);
        if (!isWanted) return;
        // The old node stays visible until this point, so there is no gap while the new one loads.
        // After a failed load, `node` is null, and no node remains current.
        if (self->_CurrentPlayerNode && self->_CurrentPlayerNode != node) self->_CurrentPlayerNode->setActive(false);
        self->_CurrentPlayerNode = node;
        loadComplete(node);
    };
    // The node exists already, so no template is needed. For a new path, the lookup adds a null
    // entry, which counts as not loaded.
    if (_PlayerNodeList[path]) return show(nullptr);
    ResourceManager::instance()->LoadAsync<ObjectTemplate>(path, show);
}

Ref<Skeleton> Character::bones() const
{
    return _CurrentPlayerNode ? _CurrentPlayerNode->getBelow<Skeleton>(true) : nullptr;
}

// ---- Parts

/// Loads a template and passes it to `place`, or null on failure. Then runs `complete`. Skips `place` if the request in `slot`
/// was replaced or cancelled meanwhile, or the character was destroyed. If `slot` is already loading `source`, only adds
/// `complete` to that request.
void Character::load(Loading& slot, const std::string& source, Action complete, Placing place)
{
    if (slot && slot->source == source) return slot->complete.push_back(std::move(complete));
    // The request is recognised by this object, not by its path. If A, B and A again are
    // requested, the first A no longer matches on arrival, although the path is the same.
    const Loading mine = slot = std::make_shared<Load>(Load{source, {std::move(complete)}});
    auto arrived = [=, self = Ref(this), slot = &slot](const Held<ObjectTemplate>& loaded) {
        // The pointer `slot` leads into the character, so it may be followed only after `self` has
        // been checked.
        if (self && *slot == mine) {
            // Freed before the callbacks run. If one of them requests the same template again, it
            // gets a new request instead of extending the list that the loop below walks through.
            slot->reset();
            Guard(source.c_str(), [&] { place(loaded); });
        }
        for (const Action& done : mine->complete) done();
    };
    ResourceManager::instance()->LoadAsync<ObjectTemplate>(source, arrived);
}

void Character::ChangeParts(eEquipParts parts, const std::string& source, int layer, Action complete)
{
    if (source.empty()) return complete();
    // at() throws for values without a slot: WEAPON is 6, one past the last index, and None
    // becomes a huge number.
    Loading& loading = _loadingItem.at(static_cast<size_t>(parts));
    if (_equipItem[+parts]._key == source) {
        // The wanted part is already worn, so a pending load of a different one must not replace
        // it later.
        loading.reset();
        return complete();
    }
    load(loading, source, std::move(complete),
         [=, this](const Held<ObjectTemplate>& part) { putOn(parts, source, part, layer); });
}

void Character::putOn(eEquipParts parts, const std::string& source, const Held<ObjectTemplate>& part, int layer)
{
    // The old part and its key stay in place after a failure, since nothing has been removed yet.
    if (!part) return _funcLoadFail(parts);
    Equip_Data& worn = _equipItem[+parts];
    remove(worn._item);
    worn._key = source;
    worn._item = part->make(object());
    worn._item->setPosition({});
    if (const auto info = worn._item->get<PartsInfo>()) info->Bind(bones());
    dress(worn._item, layer);
    // SetVisible() may have been called during the load, when this part did not exist yet.
    show(worn, _visible);
    if (parts == eEquipParts::ARMOR) SetCostumeFx();
}

void Character::dress(const Ref<GameObject>& part, int layer) const
{
    part->layer = layer;
    const auto model = part->get<Model>();
    // Shadows are only switched off here; otherwise the setting of the template stays.
    if (model && !_castshadow) model->castsShadow = false;
    for (const auto& child : part->children()) dress(child, layer);
}

void Character::takeOffAll()
{
    for (Equip_Data& worn : _equipItem) {
        remove(worn._item);
        // Clears the keys too. Otherwise ChangeParts() would take the same path for already worn
        // and load nothing.
        worn = {};
    }
    for (Loading& loading : _loadingItem) loading.reset();
    ChangeWeapon("", {}, 0);
    ChangeWeaponEffect("", {}, 0);
}

void Character::ChangeMaterial(eEquipParts parts, const std::string& szMaterialName)
{
    // Affects the part that is in the slot when the material arrives, and does nothing if the slot
    // is empty then. To colour a new part, request the material after the part has been put on.
    auto arrived = [=, this](const Held<Material>& material) {
        const auto& item = _equipItem.at(static_cast<size_t>(parts))._item;
        if (const auto model = material && item ? item->getBelow<Model>(true) : nullptr) model->look = material->look;
    };
    ResourceManager::instance()->LoadAsync<Material>("Character/" + szMaterialName + ".prefab", {this, arrived});
}

void Character::HideParts(eEquipParts parts, bool visible)
{
    if (const auto& item = _equipItem.at(static_cast<size_t>(parts))._item) item->setActive(visible);
}

// ---- Weapons

/// Returns the bones that hold the weapons of a class: in the left hand for bows, in both hands for daggers, otherwise in the
/// right hand.
std::vector<Ref<GameObject>> Character::hands(eCLASS weaponclass) const
{
    const Ref<Skeleton> skeleton = bones();
    if (!skeleton) return {};
    // The simple node serves all classes, so its bones carry the class in their names: with the
    // letter K, "K_dummy_weapon" instead of "dummy_weapon".
    const std::string name = (_bLowLevel ? GameData::GetSourceName(weaponclass, false) + "_" : "") + "dummy_weapon";
    std::vector<Ref<GameObject>> nodes;
    if (weaponclass != eCLASS::CLASS_4) nodes.push_back(skeleton->bone(name));
    if (weaponclass == eCLASS::CLASS_4 || weaponclass == eCLASS::CLASS_6) nodes.push_back(skeleton->bone(name + "02"));
    // Bones that the skeleton lacks are dropped. At most two remain, matching `_item` and
    // `_item2`.
    std::erase(nodes, nullptr);
    return nodes;
}

void Character::ChangeWeapon(const std::string& source, eCLASS weaponclass, int layer, Action complete)
{
    // Unlike a part, the old weapon goes at once, and the key names the new one while it is still
    // loading. `_item` tells whether it has arrived.
    if (EquipWeapon._key != source) {
        remove(EquipWeapon._item);
        remove(EquipWeapon._item2);
        EquipWeapon._key = source;
        loadingWeapon_.reset();
    }
    if (source.empty() || EquipWeapon._item) return complete();
    load(loadingWeapon_, source, std::move(complete), [=, this](const Held<ObjectTemplate>& weapon) {
        if (!weapon) return EquipWeapon._key.clear();
        // The first hand fills `_item`, the second one `_item2`. Without a skeleton there are no
        // hands, and nothing is made.
        for (Ref<GameObject>* item = &EquipWeapon._item; const auto& hand : hands(weaponclass)) {
            *item = weapon->make(hand);
            dress(*item, layer);
            // Switches the bone itself, not the models as for other parts, so the weapon effect on
            // the same bone is hidden as well.
            hand->setActive(_visible);
            item = &EquipWeapon._item2;
        }
        FitWeaponEffect();
    });
}

void Character::ChangeWeaponEffect(const std::string& source, eCLASS weaponclass, int layer)
{
    if (EquipWeapon._keyfx == source) return;
    remove(EquipWeapon._fx);
    remove(EquipWeapon._fx2);
    EquipWeapon._keyfx = source;
    // Kept in fields, because ApplyWeaponEffect() is called by a timer without arguments.
    fx_weaponclass = weaponclass;
    fx_layermask = layer;
    loadingEffect_.reset();
    // Restarts the delay, so several quick changes lead to one load, that of the last effect.
    CancelCall({this, &Character::ApplyWeaponEffect});
    if (!source.empty()) CallAfter(1, {this, &Character::ApplyWeaponEffect});
}

void Character::ApplyWeaponEffect()
{
    load(loadingEffect_, EquipWeapon._keyfx, {}, [this](const Held<ObjectTemplate>& effect) {
        if (!effect) return;
        for (Ref<GameObject>* item = &EquipWeapon._fx; const auto& hand : hands(fx_weaponclass)) {
            *item = effect->make(hand);
            dress(*item, fx_layermask);
            item = &EquipWeapon._fx2;
        }
        FitWeaponEffect();
    });
}

void Character::FitWeaponEffect() const
{
    // Weapon and effect load independently, in either order. A pair is skipped until both are
    // there.
    for (const auto& [weapon, effect] :
         {std::pair(EquipWeapon._item, EquipWeapon._fx), {EquipWeapon._item2, EquipWeapon._fx2}})
    {
        const auto shape = weapon ? weapon->get<Model>() : nullptr, glow = effect ? effect->get<Model>() : nullptr;
        if (shape && glow) glow->setMesh(shape->mesh);
    }
}

// ---- Visibility

void Character::show(const Equip_Data& worn, bool visible)
{
    if (!worn._item) return;
    // Works on the models, while HideParts() switches the object. A part hidden by one is not
    // shown by the other.
    for (const auto& model : worn._item->getAllBelow<Model>(true)) model->shows = visible;
}

void Character::SetVisible(bool visible)
{
    _visible = visible;
    for (const Equip_Data& worn : _equipItem) show(worn, visible);
    for (const auto& weapon : {EquipWeapon._item, EquipWeapon._item2})
        if (weapon) weapon->parent()->setActive(visible);
}

void Character::SetCostumeFx()
{
    const bool isInWorld = _charType == eCharacterType::Mine || _charType == eCharacterType::Other;
    const auto& armour = _equipItem[+eEquipParts::ARMOR]._item;
    if (!_coustumArmor || !isInWorld || !armour) return;
    // Switches the children of the tagged effects; the tagged objects themselves stay active, so
    // they can be found again.
    for (const auto& effect : armour->getAllBelow<ParticleSystem>(true))
        if (effect->object()->tag == TagManager::ArmorFX)
            for (const auto& child : effect->object()->children()) child->setActive(IsVisibleCostumeFx());
}

bool Character::IsVisibleCostumeFx() const
{
    const int32_t setting = GameData::userSetting.costumeFX;
    if (_charType == eCharacterType::UI) return true;
    // 0 hides the effects, 2 hides those of other players, and other values show them. With 2,
    // `Mine` gives true and `Other` false.
    return setting != 0 && !(setting == 2 && _charType == eCharacterType::Other);
}

// Searches depth first: a child's whole subtree comes before the next child.
Ref<GameObject> Character::FindChildByName(std::string_view name, const Ref<GameObject>& in)
{
    if (!in || in->name == name) return in;
    for (const auto& child : in->children())
        if (const auto found = FindChildByName(name, child)) return found;
    return nullptr;
}
