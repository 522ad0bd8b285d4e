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
    /// Spawned players, NPCs and monsters whose model has been loaded, in any order. To run code for each of them, use
    /// ForEach(): the code may change this list.
    std::vector<Held<Entity>> EntityList;
    /// Calls `what` for each entity in EntityList. Skips entities that are removed during the loop. An exception ends only the
    /// call for its entity.
    template <class F> void ForEach(F what) const
    {
        for (const Held<Entity>& entity : std::vector(EntityList))
            if (Ref<Entity>(entity.get())) Guard("an entity", [&] { what(*entity); });
    }
    Ref<Entity> FindID(int32_t id) const;
    /// As FindID, but also finds an entity whose model is loading.
    Ref<Entity> FindComing(int32_t id) const;
    /// Returns the entity of a creature type that is nearest to the player's character. Null if there is none. `id`: id in the
    /// creature table.
    Ref<Entity> FindTblID(int32_t id) const;
    Ref<Entity> GetEntityFromNPC_ID(int32_t id) const;
    bool CheckNotNullNPC(int32_t id) const; // also true for 0
    Ref<EntityPlayer> FindPlayer(uint32_t playerID) const;

    // ---- Spawning and despawning
    /// Queues a request for the record of a new or changed creature.
    void SendReqCreatureInfo(int32_t sequenceID, const _MOVE& move, Vantor::Enum::eCREATURETYPE type);
    void InsertPlayer(const Held<_CREATURE_PC>& data, bool arenaPlayer);
    void InsertNPC(const Held<_CREATURE_NPC>& data);
    /// Adds an NPC with data from the tables, without a record from the server.
    void InsertNPC(int32_t sequenceID, int32_t creatureID);
    /// Handles the end of loading an entity's model: adds the entity to EntityList, or removes it if loading has failed.
    void Loaded(Entity& entity);
    void revPckCreatureRemove(int32_t id);
    /// Despawns an entity, also if its model is loading. All Refs to it become null.
    void DeleteEntity(int32_t id);
    /// Despawns all players, NPCs and monsters of the zone except the player's character. `keepsFighters`: also keeps the
    /// fighters of the single arena.
    void RemoveAll(bool keepsFighters = false);
    void DeleteMyChar();
    /// Changes the id of an entity, such as that of the player's character after a reconnection.
    void ChangeID(int32_t oldID, int32_t newID);
    /// Attaches the model of an entity to this object's hierarchy, in a group for the entity's C++ class.
    void TransformChildAdd(const Entity& entity);

    // ---- Combat: Fights.cpp, Auras.cpp
    void UpdateCreatureMove(int32_t sequenceID, const _MOVE& move, const std::array<int32_t, 50>& point);
    void CreatureCasting(const Held<_PACKET_BROADCAST_CREATURE_CASTING>& data);
    /// Whether `place` is close to the area of an enemy's telegraphed attack: a character moving at `speed` could enter the
    /// area before the attack. `isInside`: whether places inside the area count, too.
    bool IsNearTelegraph(const Vec3& place, float speed, bool isInside) const;
    void pckResponseHit(const Held<_PACKET_BROADCAST_HIT>& packet);
    void pckResponseAddAura(const Held<_PACKET_BROADCAST_ADD_AURA>& packet);
    void pckResponseDelAura(const Held<_PACKET_BROADCAST_DEL_AURA>& packet);
    /// Updates the visible aura effects of the entity `id` to match the auras in its record.
    void UpdateAuraData(int32_t id);

    // ---- Death and respawn: Fights.cpp
    void revPckCreatureDie(const Held<_PACKET_BROADCAST_CREATURE_DIE>& data);
    void revPckCreatureDie(const Held<_PACKET_BROADCAST_CREATURE_DIE_FACTION>& data);
    std::set<int32_t> CreatureDeadList; // reported dead by the server, perhaps before they are built
    /// Whether `id` is in CreatureDeadList. If so, also handles the death of the entity if it is loaded and not dying yet.
    bool CheckDeadList(int32_t id);
    bool DeadCheck(const Ref<Entity>& entity);
    /// Requests the respawn of the player's character. `type` 0: at the spawn point of the zone; 1: on the spot.
    void ReqPlayerRespawn(int32_t type);
    /// Opens the respawn dialog, except in the arenas. In the team arena, starts the countdown to the respawn instead.
    static void AskToRevive();
    /// Revives an entity, as reported by the server.
    void Revive(const Ref<Entity>& entity);

    // ---- Target search: TargetSearch.cpp
    /// Returns the ids of the entities that a skill of the player's character or pet hits. The first one is `targetid`; unused
    /// entries are 0.
    std::array<int32_t, 10> SkillTargetArr(int32_t skillID, int32_t targetid);
    Ref<Entity> FindEnemy(float dis);
    /// Returns an enemy for the player's character to fight: one that matches `tblID`, or a recent attacker of any kind. Null
    /// if none is suitable, for example because all are too far away. `tblID`: id of a creature, or of a group of creatures if
    /// `group` is true; 0: any.
    Ref<Entity> FindNearEnemyEntity(int32_t tblID, bool group);
    /// Returns the nearest enemy within 20 metres whose id is not in `had`, and adds the id to `had`. If there is none, clears
    /// `had`, and searches again.
    Ref<Entity> FindNextEnemy(std::vector<int32_t>& had);
    /// Returns the target for a skill that helps allies: a living party member, or else the player's character. In some zones,
    /// ignores distant party members.
    Ref<Entity> FindNearAllyEntity();
    bool IsMyFaction(const EntityPlayer& player) const;
    bool IsEnemy(const Ref<Entity>& entity);
    /// Returns the entity that a tap hits along `ray`: the first living one, or else a dead player. Null if there is none.
    Ref<Entity> GetPickingEntity(const Ray& ray, float length);
    /// Waits until the player's character is near an NPC, and then plays the NPC's greeting.
    void SoundNPCTalk(const Ref<Entity>& entity);
    /// Returns where to find the creature `npcID`: the position of the nearest one in this zone, or else GetHomePosition().
    /// `nZone` is 0 if no position is known.
    _POS GetQuestPosition(int32_t npcID);
    /// Returns the position of a creature from the tables, preferably in this zone and near the player's character. `nZone` is
    /// 0 if there is none. `vFace.y` is the yaw in degrees.
    _POS GetHomePosition(int32_t npcID);
    /// Moves the player's character near a creature for a quest. After an attack on the character, may start a fight instead.
    /// `func` gets the result of the movement. `immediate`: also calls `func` before the movement.
    void FindQuestTarget(bool immediate, int32_t TblID, Callback<void(EntityMyself::eAutoMove)> func,
                         EntityPlayer::eActType ActType);

    // ---- Appearance: Visibility.cpp, RenderEffects.cpp
    float _playerVisibleDist = 256; // squared distance in metres up to which other players are visible
    void CheckVisible(const Ref<Entity>& entity);
    /// Shows or hides other players, after a change of the setting that filters them.
    void CheckVisiblePlayerAll();
    void UpdateCostumeFX();
    /// Shows the selection ring below `entity`, the target of the player's character, and hides the previous ring. Null: only
    /// hides it.
    void SetSelectFx(const Ref<Entity>& entity);
    /// Makes a model flash after a hit.
    void SetDamageEffect(const Ref<GameObject>& model);
    /// Makes an entity glow while it has the effect of this aura.
    void SetInvicibleEffect(const Ref<Entity>& entity, int32_t aura);
    /// Turns real-time shadows on, or off for 0. ChangeShadow() also updates the entities.
    void SetCastShadow(int32_t quality);
    void ChangeShadow(int32_t level);
    /// Shows or hides the names and speech bubbles above heads.
    void ShowEntityText(bool show);
    void UpdateLanguage();
    void HideExclamation();

    // ---- Models in windows
    Ref<EntityUIChar> uiCharacter; // the player's character
    /// Shows the player's character in a window, as a child of `tr`. Loads a separate model for this if necessary.
    void uiCharacterAttach(const Ref<GameObject>& tr);
    /// Loads the model that shows the player's character in windows. `LoadDone` runs afterwards, or at once if the model exists
    /// or is loading.
    void LoadUICharacter(Action LoadDone);
    /// Resets the model that shows the player's character in windows to the character's current face and equipment.
    void UIPlayerUpdate();
    /// Changes the model that shows the player's character in windows to match the record `info`. `actionComplete` runs when
    /// its parts are loaded, or at once if there is no model.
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
    /// Starts the periodic tasks, which count the play time, and refresh the lists of friends and of the guild's enemies.
    void StartCoroutines();
    /// Stops the tasks of StartCoroutines(). Clears the lists of friends and guild enemies, and the positions of party and
    /// guild members.
    void Forget();

    // ---- Automatic play, a setting for each dungeon: PlayerLists.cpp
    /// Sets the toggle for automatic play to the saved value for this dungeon or its group. The default is on, except for
    /// gathering. Does nothing in zones without this setting.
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
