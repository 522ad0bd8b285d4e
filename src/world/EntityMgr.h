#pragma once

#include "core/MonoSingleton.h"
#include "engine/Slots.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Creatures.h"
#include "world/EntityMyself.h"
#include "world/EntityUIChar.h"

#include <array>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

class EntityNpc;
class EntityUINpc;
class InterBuff;
struct _PACKET_BROADCAST_ADD_AURA;
struct _PACKET_BROADCAST_CREATURE_CASTING;
struct _PACKET_BROADCAST_CREATURE_DIE;
struct _PACKET_BROADCAST_CREATURE_DIE_FACTION;
struct _PACKET_BROADCAST_DEL_AURA;
struct _PACKET_BROADCAST_HIT;

/// Entity registry: spawns, finds and despawns players, NPCs and monsters.
class EntityMgr : public MonoSingleton<EntityMgr>
{
public:
    Ref<EntityMyself> _MyChar;
    Action loadMyCharComplete; // runs once, when the player's character is loaded or placed in a new zone

    // ---- Lookup
    /// Entities with a loaded model, in any order. To call all of them, use ForEach: the list changes meanwhile.
    std::vector<Held<Entity>> EntityList;
    /// Calls `what` for each entity that still exists. An exception does not stop the others.
    template <class F> void ForEach(F what) const
    {
        for (const Held<Entity>& entity : std::vector(EntityList))
            if (Ref<Entity>(entity.get())) Guard("an entity", [&] { what(*entity); });
    }
    Ref<Entity> FindID(int32_t id) const;
    /// As FindID, but also finds an entity whose model is loading.
    Ref<Entity> FindComing(int32_t id) const;
    /// Returns the nearest entity with this row of the creature table.
    Ref<Entity> FindTblID(int32_t id) const;
    Ref<Entity> GetEntityFromNPC_ID(int32_t id) const;
    bool CheckNotNullNPC(int32_t id) const; // also true for 0
    Ref<EntityPlayer> FindPlayer(uint32_t playerID) const;

    // ---- Spawning and despawning
    /// Queues a request for the record of a new or changed creature.
    void SendReqCreatureInfo(int32_t sequenceID, const _MOVE& move, Vantor::Enum::eCREATURETYPE type);
    void InsertPlayer(const Held<_CREATURE_PC>& data, bool arenaPlayer);
    void InsertNPC(const Held<_CREATURE_NPC>& data);
    /// Adds an NPC that exists only in this client.
    void InsertNPC(int32_t sequenceID, int32_t creatureID);
    /// Adds an entity to EntityList. Called when its model is loaded. If loading has failed, removes the entity instead.
    void Loaded(Entity& entity);
    void revPckCreatureRemove(int32_t id);
    /// Despawns an entity, also if its model is loading. All Refs to it become null.
    void DeleteEntity(int32_t id);
    /// Despawns all entities except the player's character, and with `keepsFighters` the fighters of the single arena.
    void RemoveAll(bool keepsFighters = false);
    void DeleteMyChar();
    /// Changes the id of the player's character after a new login.
    void ChangeID(int32_t oldID, int32_t newID);
    /// Moves the model of an entity below this object, grouped by class.
    void TransformChildAdd(const Entity& entity);

    // ---- Combat: Fights.cpp, Auras.cpp
    void UpdateCreatureMove(int32_t sequenceID, const _MOVE& move, const std::array<int32_t, 50>& point);
    void CreatureCasting(const Held<_PACKET_BROADCAST_CREATURE_CASTING>& data);
    /// Whether a character outside a telegraph (area warning) at `place` could run into it at `speed` before the attack. With
    /// `isInside`, also true for places inside.
    bool IsNearTelegraph(const Vec3& place, float speed, bool isInside) const;
    void pckResponseHit(const Held<_PACKET_BROADCAST_HIT>& packet);
    void pckResponseAddAura(const Held<_PACKET_BROADCAST_ADD_AURA>& packet);
    void pckResponseDelAura(const Held<_PACKET_BROADCAST_DEL_AURA>& packet);
    /// Adds and removes aura effects to match the record.
    void UpdateAuraData(int32_t id);

    // ---- Death and respawn: Fights.cpp
    void revPckCreatureDie(const Held<_PACKET_BROADCAST_CREATURE_DIE>& data);
    void revPckCreatureDie(const Held<_PACKET_BROADCAST_CREATURE_DIE_FACTION>& data);
    std::set<int32_t> CreatureDeadList; // reported dead by the server, perhaps before they are built
    /// Whether a creature is reported dead. Starts its death if necessary.
    bool CheckDeadList(int32_t id);
    bool DeadCheck(const Ref<Entity>& entity);
    /// Requests the respawn of the player's character. `type` 0: at the start of the zone; 1: on the spot.
    void ReqPlayerRespawn(int32_t type);
    /// Asks the player how to respawn. In the team arena, starts the countdown to the respawn instead.
    static void AskToRevive();
    /// Revives an entity, as reported by the server.
    void Revive(const Ref<Entity>& entity);

    // ---- Target search: TargetSearch.cpp
    /// Returns the ids that a skill of the player's character hits, `targetid` first.
    std::array<int32_t, 10> SkillTargetArr(int32_t skillID, int32_t targetid);
    Ref<Entity> FindEnemy(float dis);
    /// Returns a recent attacker, or else the nearest enemy. `tblID`: only this creature, or with `group` this group; 0: any.
    Ref<Entity> FindNearEnemyEntity(int32_t tblID, bool group);
    /// Returns the nearest enemy in sight that is not in the list `had`, and adds it to the list. Clears the list first if it
    /// contains all enemies.
    Ref<Entity> FindNextEnemy(std::vector<int32_t>& had);
    /// Returns a party member, or else the player's character.
    Ref<Entity> FindNearAllyEntity();
    bool IsMyFaction(const EntityPlayer& player) const;
    bool IsEnemy(const Ref<Entity>& entity);
    /// Returns the entity that the player touches. Ignores dead monsters, and dead players in front of another entity.
    Ref<Entity> GetPickingEntity(const Ray& ray, float length);
    /// Plays the greeting of an NPC once the player is near.
    void SoundNPCTalk(const Ref<Entity>& entity);
    /// Returns the position of the nearest NPC of this kind in the zone, or else GetHomePosition(). `nZone` is 0 if there is
    /// none.
    _POS GetQuestPosition(int32_t npcID);
    /// Returns the nearest position of an NPC in the tables. vFace.y is the yaw.
    _POS GetHomePosition(int32_t npcID);
    /// Moves to a creature of this kind, for a quest. If the character is being attacked, fights instead. `func` gets the
    /// result; with `immediate`, it is also called at the start.
    void FindQuestTarget(bool immediate, int32_t TblID, Callback<void(EntityMyself::eAutoMove)> func,
                         EntityPlayer::eActType ActType);

    // ---- Appearance: Visibility.cpp, RenderEffects.cpp
    float _playerVisibleDist = 256; // squared distance in metres up to which other players are visible
    void CheckVisible(const Ref<Entity>& entity);
    /// Applies the player filter to all other players.
    void CheckVisiblePlayerAll();
    void UpdateCostumeFX();
    /// Shows the ring below the target of the player's character; null removes it.
    void SetSelectFx(const Ref<Entity>& entity);
    /// Makes a model flash after a hit.
    void SetDamageEffect(const Ref<GameObject>& model);
    /// Makes an entity glow while it has the effect of this aura.
    void SetInvicibleEffect(const Ref<Entity>& entity, int32_t aura);
    /// Turns shadows on, or off for 0. ChangeShadow() also updates the entities.
    void SetCastShadow(int32_t quality);
    void ChangeShadow(int32_t level);
    /// Shows or hides all texts above heads.
    void ShowEntityText(bool show);
    void UpdateLanguage();
    void HideExclamation();

    // ---- Models in windows
    Ref<EntityUIChar> uiCharacter; // the player's character
    /// Shows the window model of the player's character below `tr`. Creates the model if necessary, and does nothing before the
    /// character is loaded.
    void uiCharacterAttach(const Ref<GameObject>& tr);
    /// Creates the window model of the player's character in advance. `LoadDone` runs when it is loaded.
    void LoadUICharacter(Action LoadDone);
    /// Resets the window model to the face and equipment of the player's character.
    void UIPlayerUpdate();
    /// Changes the window model to match a record. `actionComplete` runs when all parts are loaded.
    void UpdateUICharacter(const Held<_CREATURE_PC>& info, Action actionComplete = {});
    std::map<int32_t, Held<EntityUINpc>> _UINpcList;
    Ref<EntityUINpc> _UINpcWanted;  // the one selected last
    Ref<GameObject> _UINpcEntityGo; // the visible one

    // ---- Parties, guilds and friends: PlayerLists.cpp; positions of members: Fights.cpp
    struct MemberMove
    {
        int32_t nZoneID = 0;
        Vec3 vPos;
    };
    std::map<uint32_t, MemberMove> _partyMemberPos, _guildMemberPos; // by player id
    void PartyMemberPosUpdate(int32_t online, uint32_t playerID, const _MOVE& move);
    void GuildMemberPosUpdate(int32_t online, uint32_t playerID, const _MOVE& move);
    void UpdatePartyList();
    void Recv_PARTY_START(int32_t zoneID);
    void UpdateButcherPoint(int32_t playerID, int32_t point);
    int32_t ButcherPoint = 10; // points from which a player counts as a butcher (player killer)
    bool IsInMunpaEnemyList(uint32_t playerid) const;
    void UpdateMunpaEnemyList();
    bool IsInFriendList(uint32_t playerid) const;
    void UpdateFriendList(Callback<void(const std::vector<uint32_t>&)> retData = {});
    /// Starts the regular tasks: counting the play time, and refreshing the lists of friends and enemy guilds.
    void StartCoroutines();
    /// Stops the regular tasks, and clears their lists.
    void Forget();

    // ---- Automatic play, a setting for each dungeon: PlayerLists.cpp
    /// Restores the toggle for automatic play, as it was last set in this dungeon. By default, it is on, except for gathering.
    void GetDungeonAutoKey();
    void SetDungeonAutoKey(bool value);

protected:
    void Initializations() override;
    void updated() override;
    void afterUpdated() override;
    Priority priority() const override { return Priority::Entities; }

private:
    // Spawning and despawning
    struct CreatureInfo
    {
        _MOVE _move;
        Vantor::Enum::eCREATURETYPE _type{};
        double since = 0; // game time
    };
    struct _REV_CREATURE_PC
    {
        Held<_CREATURE_PC> data;
        bool arenaPlayer = false;
    };
    std::map<int32_t, CreatureInfo> dicReqCreatureInfo; // queued requests for records
    std::deque<_REV_CREATURE_PC> _revPC;                // records to build
    std::deque<Held<_CREATURE_NPC>> _revNPC;
    std::vector<Held<Entity>> LoadingList;           // their models are loading
    std::vector<Ref<EntityPlayer>> _PlayerLoadCheck; // hidden while their equipment is loading
    std::vector<Held<Entity>> gone_;                 // despawned in this frame; kept, as one of them may be running
    float _CheckCreatureInfoTime = 0;                // seconds since the last request
    bool asksForNearest_ = false;                    // the last request was for the nearest creature
    void CheckCreatureInfolist();
    void revAddCreature();
    template <class Kind, class Record, class Make> void build(const Held<Record>& data, Make make);
    void End(std::vector<Held<Entity>>& list, const std::function<bool(const Entity&)>& goes);
    void ShowDressed();

    // Auras
    void AddAuraData(int32_t id, const _AURA_DATA& AuraData);
    std::vector<std::array<_AURA_DATA, 100>*> AuraRecords(int32_t id);
    void ShowAura(int32_t id, const _AURA_DATA& aura, void (InterBuff::*change)(const _AURA_DATA&));

    // Death
    std::vector<Ref<Entity>> _DeadList; // dying
    void Died(int32_t id, int32_t killer, const UserText& killerName);
    void Dead(const Ref<Entity>& entity);
    Task Dying(Ref<Entity> entity);
    bool IsDying(const Ref<Entity>& entity) const;

    void EntityListSort(); // nearest first
    Ref<Entity> preSelectFxEntity;

    // Parties, guilds and friends
    void UpdateMemberPos(std::map<uint32_t, MemberMove>& members, int32_t online, uint32_t playerID,
                         const _MOVE& move) const;
    std::vector<Held<_CREATURE_PC>> _partyList;
    std::vector<uint32_t> listMunpaEnemy, listFriend;
    TaskHandle listRefresh_, playTime_;
    int32_t _nDay = 0; // day of the month, server time
    void DayCCheck();

    // Automatic play
    struct autokey
    {
        uint32_t _PlayerID = 0;
        int32_t _ID = 0; // group of dungeons
        bool _Value = false;

        FIELDS(_PlayerID, _ID, _Value)
    };
    std::vector<autokey> _dungeonAutoKeyList; // of all characters on this device
    void LoadDungeonAutoKey();
    void SaveDungeonAutoKey() const;
    autokey* FindDungeonAutoKey(int32_t group);

    // Models in windows
    bool hasUICharacter() const { return uiCharacter && uiCharacter->entityGO; } // otherwise destroyed with its window
    void makeUICharacter(const Ref<GameObject>& tr, Action done);
    Task WaitForUICharacter(Action actionComplete);
    std::unique_ptr<EntityUIChar> ownUICharacter_;
};

/// Returns the player's character, or null before it is loaded.
Ref<EntityMyself> ownCharacter();
