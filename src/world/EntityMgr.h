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

/// All that stands in the zone. It owns everybody from the moment when it asks for his model until DeleteEntity().
class EntityMgr : public MonoSingleton<EntityMgr>
{
public:
    Ref<EntityMyself> _MyChar;
    Action loadMyCharComplete; // once, when the own character has been loaded, or stands in a new zone

    // ---- Who is here
    /// With their models, in the order in which they came. To call them all, use ForEach: they come and go.
    std::vector<Held<Entity>> EntityList;
    /// Who goes meanwhile is left out, and one that fails does not hold up the others.
    template <class F> void ForEach(F what) const
    {
        for (const Held<Entity>& entity : std::vector(EntityList))
            if (Ref<Entity>(entity.get())) Guard("an entity", [&] { what(*entity); });
    }
    Ref<Entity> FindID(int32_t id) const;
    /// Also one whose model is still on its way.
    Ref<Entity> FindComing(int32_t id) const;
    /// The nearest one of its kind.
    Ref<Entity> FindTblID(int32_t id) const;
    Ref<Entity> GetEntityFromNPC_ID(int32_t id) const;
    bool CheckNotNullNPC(int32_t id) const; // also for 0
    Ref<EntityPlayer> FindPlayer(uint32_t playerID) const;

    // ---- They come and go
    /// Somebody was seen: asks who it is, the nearest first.
    void SendReqCreatureInfo(int32_t sequenceID, const _MOVE& move, Vantor::Enum::eCREATURETYPE type);
    void InsertPlayer(const Held<_CREATURE_PC>& data, bool arenaPlayer);
    void InsertNPC(const Held<_CREATURE_NPC>& data);
    /// One that only this client knows.
    void InsertNPC(int32_t sequenceID, int32_t creatureID);
    /// Its model has come. Without one it goes again.
    void Loaded(Entity& entity);
    void revPckCreatureRemove(int32_t id);
    /// Also one whose model is still on its way. From now on there is no Ref to it.
    void DeleteEntity(int32_t id);
    /// Everybody but the own character, and perhaps the fighters of the single arena, whom the server does not know.
    void RemoveAll(bool keepsFighters = false);
    void DeleteMyChar();
    /// The same character under the id that the server gave it at a new login.
    void ChangeID(int32_t oldID, int32_t newID);
    /// Parks the model below this object, with others of its class.
    void TransformChildAdd(const Entity& entity);

    // ---- What they do: Fights.cpp, and Auras.cpp
    void UpdateCreatureMove(int32_t sequenceID, const _MOVE& move, const std::array<int32_t, 50>& point);
    void CreatureCasting(const Held<_PACKET_BROADCAST_CREATURE_CASTING>& data);
    /// Who runs on from there could be on an enemy's red ground when its blow lands. `isInside`: also who is on it already.
    bool IsNearTelegraph(const Vec3& place, float speed, bool isInside) const;
    void pckResponseHit(const Held<_PACKET_BROADCAST_HIT>& packet);
    void pckResponseAddAura(const Held<_PACKET_BROADCAST_ADD_AURA>& packet);
    void pckResponseDelAura(const Held<_PACKET_BROADCAST_DEL_AURA>& packet);
    /// Shows the auras of its record, and no others.
    void UpdateAuraData(int32_t id);

    // ---- They die: Fights.cpp
    void revPckCreatureDie(const Held<_PACKET_BROADCAST_CREATURE_DIE>& data);
    void revPckCreatureDie(const Held<_PACKET_BROADCAST_CREATURE_DIE_FACTION>& data);
    std::set<int32_t> CreatureDeadList; // as the server says, even if they are not there yet
    /// It is one of these: then it falls, if it has not yet.
    bool CheckDeadList(int32_t id);
    bool DeadCheck(const Ref<Entity>& entity);
    /// The own character wants to live again: 0 at the beginning of the zone, 1 on the spot.
    void ReqPlayerRespawn(int32_t type);
    /// Asks the player whose character is dead how it shall go on.
    static void AskToRevive();
    /// It lives again, as the server says.
    void Revive(const Ref<Entity>& entity);

    // ---- Who is near: TargetSearch.cpp
    /// Whom a skill hits: this target first, 0 for none.
    std::array<int32_t, 10> SkillTargetArr(int32_t skillID, int32_t targetid);
    Ref<Entity> FindEnemy(float dis);
    /// `group`: `tblID` is one of groups of creatures; 0: anybody.
    Ref<Entity> FindNearEnemyEntity(int32_t tblID, bool group);
    /// The nearest one in sight that is not in this list, and is added to it. When all are, it begins anew.
    Ref<Entity> FindNextEnemy(std::vector<int32_t>& had);
    /// In need of help: the own character, if nobody else.
    Ref<Entity> FindNearAllyEntity();
    bool IsMyFaction(const EntityPlayer& player) const;
    bool IsEnemy(const Ref<Entity>& entity);
    /// Whom the player touches. A monster that has fallen is not in the way, nor is a player who lies before somebody else.
    Ref<Entity> GetPickingEntity(const Ray& ray, float length);
    /// It greets the player when he has come near.
    void SoundNPCTalk(const Ref<Entity>& entity);
    /// Where somebody of this kind stands: the nearest one here, or else as GetHomePosition. Zone 0: nowhere.
    _POS GetQuestPosition(int32_t npcID);
    /// By the tables; vFace.y is its yaw.
    _POS GetHomePosition(int32_t npcID);
    /// Walks to one of this kind; who is being attacked fights instead.
    void FindQuestTarget(bool immediate, int32_t TblID, Callback<void(EntityMyself::eAutoMove)> func,
                         EntityPlayer::eActType ActType);

    // ---- Who is shown, and how: Visibility.cpp, and RenderEffects.cpp
    float _playerVisibleDist = 256; // square metres: as far as this, other players are shown
    void CheckVisible(const Ref<Entity>& entity);
    /// By the player's filter.
    void CheckVisiblePlayerAll();
    void UpdateCostumeFX();
    /// The ring of the own character's target.
    void SetSelectFx(const Ref<Entity>& entity);
    /// It lights up for a moment.
    void SetDamageEffect(const Ref<GameObject>& model);
    /// It glows as long as it has the effect of this aura.
    void SetInvicibleEffect(const Ref<Entity>& entity, int32_t aura);
    /// Of the renderer; ChangeShadow() tells all that is there already, too.
    void SetCastShadow(int32_t quality);
    void ChangeShadow(int32_t level);
    /// All names and texts above heads.
    void ShowEntityText(bool show);
    void UpdateLanguage();
    void HideExclamation();

    // ---- Models in windows
    Ref<EntityUIChar> uiCharacter; // the own character
    /// Shows it below `tr`, and makes it first, if there is an own character.
    void uiCharacterAttach(const Ref<GameObject>& tr);
    /// Makes it before a window wants it.
    void LoadUICharacter(Action LoadDone);
    /// It looks like the own character again.
    void UIPlayerUpdate();
    /// Makes it look like the record. The action runs when it does.
    void UpdateUICharacter(const Held<_CREATURE_PC>& info, Action actionComplete = {});
    std::map<int32_t, Held<EntityUINpc>> _UINpcList;
    Ref<EntityUINpc> _UINpcWanted;  // the one that was chosen last
    Ref<GameObject> _UINpcEntityGo; // the one that shows

    // ---- Parties, guilds and friends: PlayerLists.cpp, and Fights.cpp for where members are
    struct MemberMove
    {
        int32_t nZoneID = 0;
        Vec3 vPos;
    };
    std::map<uint32_t, MemberMove> _partyMemberPos, _guildMemberPos; // by the player's id
    void PartyMemberPosUpdate(int32_t online, uint32_t playerID, const _MOVE& move);
    void GuildMemberPosUpdate(int32_t online, uint32_t playerID, const _MOVE& move);
    void UpdatePartyList();
    void Recv_PARTY_START(int32_t zoneID);
    void UpdateButcherPoint(int32_t playerID, int32_t point);
    int32_t ButcherPoint = 10; // who has so many is a butcher
    bool IsInMunpaEnemyList(uint32_t playerid) const;
    void UpdateMunpaEnemyList();
    bool IsInFriendList(uint32_t playerid) const;
    void UpdateFriendList(Callback<void(const std::vector<uint32_t>&)> retData = {});
    /// Play time, and these lists, from now on.
    void StartCoroutines();
    /// What belongs to the character that the player leaves.
    void Forget();

    // ---- Whether the own character fights by itself, for each dungeon: PlayerLists.cpp
    /// As the player last did in this one.
    void GetDungeonAutoKey();
    void SetDungeonAutoKey(bool value);

protected:
    void Initializations() override;
    void updated() override;
    void afterUpdated() override;
    Priority priority() const override { return Priority::Entities; }

private:
    // They come and go
    struct CreatureInfo
    {
        _MOVE _move;
        Vantor::Enum::eCREATURETYPE _type{};
        double since = 0; // by Time::game()
    };
    struct _REV_CREATURE_PC
    {
        Held<_CREATURE_PC> data;
        bool arenaPlayer = false;
    };
    std::map<int32_t, CreatureInfo> dicReqCreatureInfo; // seen, but not asked for
    std::deque<_REV_CREATURE_PC> _revPC;                // to be built
    std::deque<Held<_CREATURE_NPC>> _revNPC;
    std::vector<Held<Entity>> LoadingList;           // their models are on their way
    std::vector<Ref<EntityPlayer>> _PlayerLoadCheck; // they are being dressed, unseen
    std::vector<Held<Entity>> gone_;                 // in this frame; one of them may be running
    float _CheckCreatureInfoTime = 0;                // since somebody was asked for
    bool asksForNearest_ = false;                    // then, not for who had waited longest
    void CheckCreatureInfolist();
    void revAddCreature();
    template <class Kind, class Record, class Make> void build(const Held<Record>& data, Make make);
    void End(std::vector<Held<Entity>>& list, const std::function<bool(const Entity&)>& goes);
    void ShowDressed();

    // Their auras
    void AddAuraData(int32_t id, const _AURA_DATA& AuraData);
    std::vector<std::array<_AURA_DATA, 100>*> AuraRecords(int32_t id);
    void ShowAura(int32_t id, const _AURA_DATA& aura, void (InterBuff::*change)(const _AURA_DATA&));

    // They die
    std::vector<Ref<Entity>> _DeadList; // falling
    void Died(int32_t id, int32_t killer, const UserText& killerName);
    void Dead(const Ref<Entity>& entity);
    Task Dying(Ref<Entity> entity);
    bool IsDying(const Ref<Entity>& entity) const;

    void EntityListSort(); // the nearest first
    Ref<Entity> preSelectFxEntity;

    // Parties, guilds and friends
    void UpdateMemberPos(std::map<uint32_t, MemberMove>& members, int32_t online, uint32_t playerID,
                         const _MOVE& move) const;
    std::vector<Held<_CREATURE_PC>> _partyList;
    std::vector<uint32_t> listMunpaEnemy, listFriend;
    TaskHandle listRefresh_, playTime_;
    int32_t _nDay = 0; // of the month, by the server's clock
    void DayCCheck();

    // Whether the own character fights by itself
    struct autokey
    {
        uint32_t _PlayerID = 0;
        int32_t _ID = 0; // of a group of dungeons
        bool _Value = false;

        FIELDS(_PlayerID, _ID, _Value)
    };
    std::vector<autokey> _dungeonAutoKeyList; // of all characters that have played on this device
    void LoadDungeonAutoKey();
    void SaveDungeonAutoKey() const;
    autokey* FindDungeonAutoKey(int32_t group);

    // Models in windows
    bool hasUICharacter() const { return uiCharacter && uiCharacter->entityGO; } // or it has gone with its window
    void makeUICharacter(const Ref<GameObject>& tr, Action done);
    Task WaitForUICharacter(Action actionComplete);
    std::unique_ptr<EntityUIChar> ownUICharacter_;
};

/// The character that the player moves: none before it is there.
Ref<EntityMyself> ownCharacter();
