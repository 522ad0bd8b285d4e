/*
 * Builds a player's figure from a creature record and adapts it when the record changes. The world
 * path and the window path both copy the look with TakeLook, create _Object with a Character and
 * call LoadNode. OnCharacterLoadCompleted then sets up the animation on the loaded node and
 * dresses it.
 */
#include "world/PlayerBuildChar.h"

#include "core/LayerManager.h"
#include "engine/Physics.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "world/AnimationMgr.h"
#include "world/ArenaMatch.h"
#include "world/effects/AniEventTrigger.h"

void PlayerBuildChar::PlayerBuild(Action callback, bool bIsUI, Action uiNodeLoadDone, bool bLowLevel)
{
    if (bIsUI)
        return UICharacterBuild([=] {
            callback();
            uiNodeLoadDone();
        });
    // Stored for world figures only, as the window path has returned above.
    _bLowLevel = bLowLevel;
    CharacterBuild(std::move(callback));
}

void PlayerBuildChar::CharacterBuild(Action callback)
{
    TakeLook();
    const auto user = GameData::Inst()->_UserData;
    // This fighter can carry the player's own id, so the id alone does not make a figure the
    // player's. Without this test it would get the layer and collider of the own character.
    const bool isFighter = _info->nSequenceID == ArenaMatch::MYID && // represents the player in the arena
                           _info->nSequenceID != GameData::Inst()->SequenceID;
    const bool isMine = user && user->dwPlayerID == _info->dwPlayerID && !isFighter;
    isFaceEx = false;
    _layermask = isMine ? LayerManager::EntityMine : LayerManager::Entity;
    _Object = GameObject::create(_info->szName.str());
    _character = _Object->add<Character>();
    _character->_charType = isMine ? Character::eCharacterType::Mine : Character::eCharacterType::Other;
    if (isMine)
        _Object->add<CapsuleCollider>();
    else
        _Object->add<BoxCollider>();
    LoadNode(callback);
}

void PlayerBuildChar::UICharacterBuild(Action callback)
{
    TakeLook();
    isFaceEx = true;
    _layermask = LayerManager::NGUI;
    _Object = GameObject::createInactive("UIPlayer"); // until a window shows it
    _Object->layer = _layermask;
    _character = _Object->add<Character>();
    _character->_charType = Character::eCharacterType::UI;
    LoadNode(callback);
}

void PlayerBuildChar::TakeLook()
{
    wclass = _info->eClass;
    gender = _info->eGender;
    faction = _info->eFaction;
    grade = _info->eGrade;
    _EquipItem = _info->EquipItem;
    _EquipCostume = _info->EquipCostume;
    SetHideCostume(_info->nHideCostume);
}

void PlayerBuildChar::OnCharacterLoadCompleted(const Ref<GameObject>& node)
{
    _Object_child = node;
    if (_character->_charType == Character::eCharacterType::UI) node->getOrAdd<AniEventTrigger>();
    _animationMgr->Init2(node, wclass);
    LoadbaseEquip();
    if (!_bLowLevel) return Dress();
    // A low-level figure wears base parts and a uniform instead of its equipment.
    for (const auto part : {eEquipParts::HAIR, eEquipParts::FACE, eEquipParts::ARMOR}) WearBase(part);
    constexpr int32_t uniforms = 900'010;
    // The uniform is chosen by class and faction: class value 3 gives 900'013, or 900'023 for
    // FACTION_CHAOS.
    Wear(uniforms + +wclass + (faction == eFACTION::FACTION_CHAOS ? 10 : 0), eEquipParts::WEAPON);
}

void PlayerBuildChar::GenderChange(const Held<_CREATURE_PC>& pcinfo)
{
    _info = pcinfo;
    gender = pcinfo->eGender;
    FaceLoad(grade);
    UserEquipment(pcinfo->EquipItem, pcinfo->EquipCostume, pcinfo->nHideCostume);
}

void PlayerBuildChar::UpdateBaseInfo(const Held<_CREATURE_PC>& info)
{
    SetEffectGood(info->EffectData);
    // The loaded node belongs to one class, so another class needs the whole look and a new node,
    // which OnCharacterLoadCompleted dresses. With the same class the node stays, and only face
    // and equipment are renewed.
    if (info->eClass != wclass) {
        _info = info;
        TakeLook();
        return LoadNode();
    }
    gender = info->eGender;
    faction = info->eFaction;
    FaceLoad(info->eGrade);
    UserEquipment(info->EquipItem, info->EquipCostume, info->nHideCostume);
}
