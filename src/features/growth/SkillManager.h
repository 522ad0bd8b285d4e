#pragma once

#include "core/MonoSingleton.h"
#include "engine/Callback.h"
#include "engine/Slots.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"

#include <deque>
#include <map>
#include <string>

struct _PACKET_RESPONSE_PASSIVE_LEARN;
struct _PACKET_RESPONSE_SKILL_EQUIP;
struct _PACKET_RESPONSE_SKILL_LEARN;
struct _PACKET_RESPONSE_SKILL_UNEQUIP;
struct _TABLE_SKILL_BOOK;
struct _USER_DATA;

/// The skills of the own character: what its class can learn, what it has learned, and what lies in the quick slots of
/// the three presets. It asks the server for changes, and shows them in the windows.
///
/// The levels of a skill form a group, and their ids follow each other: 1010101, 1010102, …
class SkillManager : public MonoSingleton<SkillManager>
{
public:
    struct SkillGroup
    {
        int32_t nID = 0;
        int32_t nLevel = 0; // 0: not learned

        int32_t skillID() const { return nID / 100 * 100 + nLevel; }
        /// Whether the next level can be learned now: its skill type (1 active, 2 passive, 3 rare), or -1.
        int32_t EnableLevelUp() const;
    };

    /// What windows show of a skill.
    struct SkillBaseInfo
    {
        int32_t id = 0;
        std::string name;
        int32_t useMP = 0;
        int32_t coolTime = 0; // seconds, as the player's abilities shorten it
        uint32_t icon = 0;
        int32_t rangeType = -1; // -1: passive, or unknown
        eSKILLBOOKTYPE type{};
        bool maxLevel = false;

        explicit SkillBaseInfo(int32_t skillID);
    };

    struct SkillEquipInfo
    {
        int32_t preset = 0;
        int32_t slot = 0;
        int32_t skillid = 0;
    };

    std::map<int32_t, SkillGroup> skillActiveGroups, skillPassiveGroups; // by their ids; rare ones are active, too
    int32_t passiveLevelUp = 0; // so many levels more for every passive skill, from the stones in worn costumes

    /// Takes all from the user's record, which is new.
    void Init();
    /// The same in the middle of the game.
    void InitAndShow();
    void ReadSkillList();
    void AddSkillGroupList(int32_t id, int32_t level, int32_t type);
    /// True when it has changed.
    bool UpdatePassiveLevelUp(bool updateUI);
    /// Whether anything is learned that could be reset.
    bool IsEnableInit() const;

    // ---- Learning
    /// Whether this level is reached.
    bool CheckRequireSkill(int32_t skillid);
    /// Asks for the next level; `CallBack` runs once it is learned. One at a time.
    void RequestLevelUp(const SkillGroup& skillGroup, Action CallBack = {});
    /// Learns what a book teaches; `CallBack` runs once it is learned. If the player cannot, a message says why.
    bool UseSkillBook(const Held<_ITEM_DATA>& itemData, Action CallBack = {});
    /// A new level comes into the record, and for an active skill into the quick slots, a new one into a free one. False
    /// when the record has no place.
    bool RenewSkillData(const _SKILL_DATA& skillData);
    bool RenewPassiveData(const _PASSIVE_DATA& passiveData);

    // ---- Quick slots. Preset -1: the present one
    /// -1 when it is in none.
    int32_t GetQuickSlot(int32_t skillid, int32_t preset) const;
    /// 0 empties the slot.
    void SetQuickSlot(int32_t index, int32_t skillid, int32_t preset);
    void SkillEquip(int32_t preset, int32_t index, int32_t skillid) { SkillEquip({preset, index, skillid}); }
    /// One after the other.
    void SkillEquip(const SkillEquipInfo& info);
    void SkillUnEquip(int32_t preset, int32_t index, int32_t skillID);

    bool requestLevelUp = false, requestEquipSkill = false; // the reply is on its way
    std::deque<SkillEquipInfo> skillEquipInfo;              // what waits for it

private:
    /// Null when the character cannot learn it.
    SkillGroup* findGroup(const _TABLE_SKILL_BOOK& level);
    int32_t onLearn(const _PACKET_RESPONSE_SKILL_LEARN& reply, const Action& CallBack);
    int32_t onLearn(const _PACKET_RESPONSE_PASSIVE_LEARN& reply, const Action& CallBack);
    /// In which it lies once all replies are here, or -1. 0: the first free one.
    int32_t SlotToBe(int32_t skillid, int32_t preset) const;
    void HasReply(bool isEquip);
    void sendEquip(const SkillEquipInfo& info);
    void sendNextEquip();
    int32_t onEquip(const Held<_PACKET_RESPONSE_SKILL_EQUIP>& reply);
    int32_t onUnEquip(const Held<_PACKET_RESPONSE_SKILL_UNEQUIP>& reply);

    std::deque<SkillEquipInfo> sent_; // without a reply yet; 0 empties the slot
};
