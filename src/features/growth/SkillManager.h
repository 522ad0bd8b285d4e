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

/// Skills of the player's character: available and learned ones, and the quick slots of the three presets. Sends
/// changes to the server.
///
/// The levels of a skill form a group with consecutive ids: 1010101, 1010102, …
class SkillManager : public MonoSingleton<SkillManager>
{
public:
    struct SkillGroup
    {
        int32_t nID = 0;
        int32_t nLevel = 0; // 0: not learned

        int32_t skillID() const { return nID / 100 * 100 + nLevel; }
        /// Returns the type of the skill (1 active, 2 passive, 3 rare) if its next level can be learned now, else -1.
        int32_t EnableLevelUp() const;
    };

    /// Skill data for display.
    struct SkillBaseInfo
    {
        int32_t id = 0;
        std::string name;
        int32_t useMP = 0;
        int32_t coolTime = 0; // cooldown in seconds, reduced by the player's abilities
        uint32_t icon = 0;
        int32_t rangeType = -1; // -1: passive or unknown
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

    std::map<int32_t, SkillGroup> skillActiveGroups, skillPassiveGroups; // by group id; active includes rare skills
    int32_t passiveLevelUp = 0; // bonus levels of all passive skills, from stones in equipped costumes

    /// Loads the skills from the player's record.
    void Init();
    /// Reloads the skills from the player's record, and refreshes the quick slots and the skills window.
    void InitAndShow();
    void ReadSkillList();
    void AddSkillGroupList(int32_t id, int32_t level, int32_t type);
    /// Updates `passiveLevelUp` from the stones in the equipped costumes. Returns whether its value has changed.
    bool UpdatePassiveLevelUp(bool updateUI);
    /// Whether there are learned skills to reset.
    bool IsEnableInit() const;

    // ---- Learning
    /// Whether the character has learned this skill level or a higher one.
    bool CheckRequireSkill(int32_t skillid);
    /// Requests the next level of a skill. `CallBack` runs after success.
    void RequestLevelUp(const SkillGroup& skillGroup, Action CallBack = {});
    /// Requests to learn the skill of a book, and runs `CallBack` after success. Returns false if the character's class, level
    /// or grade does not fit.
    bool UseSkillBook(const Held<_ITEM_DATA>& itemData, Action CallBack = {});
    /// Stores a new skill level, and updates the quick slots. False if the level could not be stored.
    bool RenewSkillData(const _SKILL_DATA& skillData);
    bool RenewPassiveData(const _PASSIVE_DATA& passiveData);

    // ---- Quick slots. Preset -1: the active one
    /// Returns the slot of a skill. -1: none.
    int32_t GetQuickSlot(int32_t skillid, int32_t preset) const;
    /// Assigns a skill to slot `index`. A `skillid` of 0 removes the slot's current skill; pending assignments of other skills
    /// still take place.
    void SetQuickSlot(int32_t index, int32_t skillid, int32_t preset);
    void SkillEquip(int32_t preset, int32_t index, int32_t skillid) { SkillEquip({preset, index, skillid}); }
    /// Requests the assignment of a skill to a quick slot. Waits for the reply to an earlier assignment first.
    void SkillEquip(const SkillEquipInfo& info);
    void SkillUnEquip(int32_t preset, int32_t index, int32_t skillID);

    bool requestLevelUp = false, requestEquipSkill = false; // a request is pending
    std::deque<SkillEquipInfo> skillEquipInfo;              // queue of assignments

private:
    /// Returns the group of a skill level. Null for a skill of another class or faction.
    SkillGroup* findGroup(const _TABLE_SKILL_BOOK& level);
    int32_t onLearn(const _PACKET_RESPONSE_SKILL_LEARN& reply, const Action& CallBack);
    int32_t onLearn(const _PACKET_RESPONSE_PASSIVE_LEARN& reply, const Action& CallBack);
    /// Returns the slot that a skill will have after all pending requests, or -1. `skillid` 0: returns the first free slot.
    int32_t SlotToBe(int32_t skillid, int32_t preset) const;
    void HasReply(bool isEquip);
    void sendEquip(const SkillEquipInfo& info);
    void sendNextEquip();
    int32_t onEquip(const Held<_PACKET_RESPONSE_SKILL_EQUIP>& reply);
    int32_t onUnEquip(const Held<_PACKET_RESPONSE_SKILL_UNEQUIP>& reply);

    std::deque<SkillEquipInfo> sent_; // requests without a reply; skillid 0 empties a slot
};
