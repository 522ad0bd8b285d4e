/*
 * Keeps the skill groups that the player's class and faction can learn, and carries out learning
 * and quick slot changes through the server. Init builds the groups from the skill table and the
 * player's record. Replies change the record first and refresh the windows afterwards. One
 * learning request runs at a time, and so does one slot assignment; further assignments wait in
 * skillEquipInfo, while removals are sent at once. sent_ holds slot changes without a reply, and
 * SlotToBe lays both lists over the record to predict the slots.
 */
#include "features/growth/SkillManager.h"

#include "combat/DirectEffects.h"
#include "core/CoroutineAgent.h"
#include "core/StringMng.h"
#include "device/Analytics.h"
#include "features/growth/InterSkillList.h"
#include "features/items/InterIconMessage.h"
#include "hud/InterBuff.h"
#include "hud/InterMainQuickSlot.h"
#include "net/protocol/packets/Skills.h"
#include "net/SocketMng.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/Items.h"
#include "player/RecordTables.h"
#include "player/ServerClock.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

#include <algorithm>

namespace
{
constexpr int32_t passiveSkill = 2, rareSkill = 3; // skill types

int32_t point(ePOINT point) { return user().nPoint[+point]; }
// A negative preset stands for the active one.
size_t indexOf(int32_t preset) { return static_cast<size_t>(preset < 0 ? user().nDeckPreset : preset); }

/// Returns the row of a skill level. Null for an unknown id.
const _TABLE_SKILL_BOOK* levelOf(int32_t skill)
{
    const _TABLE_SKILL_BOOK* level = TableManager::instance()->mTableSkillBook.Find(skill);
    // Runs before callers read the dwCategory_ fields, as in ReadSkillList.
    if (level) level->UpdateCategoryData();
    return level;
}

/// Returns the next level of a group. Null at the highest level.
const _TABLE_SKILL_BOOK* nextLevel(const SkillManager::SkillGroup& group)
{
    const _TABLE_SKILL_BOOK* next = levelOf(group.skillID() + 1);
    // The following id may belong to another group, so the row must also be exactly one level
    // higher: at level 3, only a row of level 4 is accepted.
    return next && next->dwSkillLevel == group.nLevel + 1 ? next : nullptr;
}

bool hasGrade(eGRADE grade)
{
    const auto own = EntityMgr::instance()->_MyChar;
    // Without a character in the world, the grade counts as the zero value of eGRADE.
    return (own && own->info ? own->info->eGrade : eGRADE{}) >= grade;
}

Held<_ITEM_DATA> findBook(const _TABLE_SKILL_BOOK& level) { return GetItemData_ItemID(user(), level.dwReqItem, 1); }

/// Replaces the skill's previous level in `known`, or adds a skill that was not learned before. False if there is no place for
/// it.
template <class Known, size_t N>
bool renew(std::array<Known, N>& known, int32_t Known::*id, const SkillManager::SkillGroup& group, const Known& level)
{
    // A skill that was not learned before takes the first place with id 0, and a known one
    // replaces its current level. The group must therefore still have its old level when this
    // runs.
    const auto place = std::ranges::find(known, group.nLevel == 0 ? 0 : group.skillID(), id);
    if (place == known.end()) return false;
    *place = level;
    return true;
}

Ref<InterSkillList> skillList() { return window<InterSkillList>(NGType::SkillList); }
void showSkills()
{
    if (const auto skills = skillList()) skills->UpdateSkillData();
}
void showQuickSlots()
{
    if (const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot)) slots->UpdateShortcut();
}
void showSlotsAndSkills()
{
    showQuickSlots();
    showSkills();
}

/// Sets the player's remaining skill points and gold.
void pay(int32_t skillPoint, int32_t gold)
{
    user().nPoint[+ePOINT::SKILLPOINT] = skillPoint;
    user().nPoint[+ePOINT::GOLD] = gold;
}

void announceRare(int32_t skill)
{
    const _TABLE_SKILL* row = TableManager::instance()->mTableSkill.Find(skill);
    const auto notice = row ? window<InterIconMessage>(NGType::IconMessage) : nullptr;
    if (notice) notice->SetSkillMessage(StringMng::Format(TableHelper::GetString(61), row->SkillName()), {skill}, 0);
}

/// Changes a quick slot in the player's record. Turns its automatic use on for another skill and off for an empty slot, but
/// keeps the setting for another level of the same skill.
void changeSlot(int32_t preset, int32_t slot, int32_t skill)
{
    _DECK_DATA& deck = user().DeckData.at(static_cast<size_t>(preset));
    const int32_t before = std::exchange(deck.nEquipSkill.at(static_cast<size_t>(slot)), skill);
    // The levels of a skill share everything but the last two digits of the id. Replacing 1201 by
    // 1202 compares 12 with 12 and keeps the setting; replacing it by 1301 turns automatic use on,
    // and 0 turns it off.
    const bool isNextLevel = skill != 0 && skill / 100 == before / 100; // keeps the setting for automatic use
    if (!isNextLevel) deck.nAutoSkill.at(static_cast<size_t>(slot)) = skill != 0;
    if (const auto skills = skillList()) skills->uiSkillPreset->changeAutoToggle = true;
}
} // namespace

// ---- Available skills

void SkillManager::Init()
{
    skillActiveGroups.clear();
    skillPassiveGroups.clear();
    skillEquipInfo.clear();
    // Queued assignments and those without a reply are forgotten. A sendNextEquip that is already
    // scheduled then finds an empty queue and stops.
    sent_.clear();
    requestLevelUp = requestEquipSkill = false;
    ReadSkillList();
    UpdatePassiveLevelUp(false);
}

void SkillManager::InitAndShow()
{
    Init();
    if (const auto slots = shownWindow<InterMainQuickSlot>(NGType::MainQuickSlot)) slots->UpdateShortcut();
    if (const auto skills = shownWindow<InterSkillList>(NGType::SkillList)) skills->UpdateSkillData();
}

void SkillManager::ReadSkillList()
{
    for (const _TABLE_SKILL_BOOK* level : TableManager::instance()->mTableSkillBook.Values()) {
        level->UpdateCategoryData();
        const bool isForAll = level->dwCategory_Faction == eFACTION::FACTION_NONE;
        // The class must match exactly, while a skill without a faction is open to both the
        // player's faction and others. Every level of a group gets here, but try_emplace adds the
        // group only once.
        if (level->dwCategory_Class == user().eClass && (isForAll || level->dwCategory_Faction == user().eFaction))
            AddSkillGroupList(level->dwSkillGroup, 0, level->dwCategory_SkillType);
    }
    // Runs after all groups exist, because it only sets the level of a group that it finds.
    // Records without a table row or without a group for this character are skipped, and groups
    // that were not learned stay at level 0.
    const auto learned = [](std::map<int32_t, SkillGroup>& groups, int32_t skill) {
        const _TABLE_SKILL_BOOK* level = levelOf(skill);
        if (const auto group = level ? groups.find(level->dwSkillGroup) : groups.end(); group != groups.end())
            group->second.nLevel = level->dwSkillLevel;
    };
    for (const _SKILL_DATA& skill : user().SkillData) learned(skillActiveGroups, skill.nSkillID);
    for (const _PASSIVE_DATA& skill : user().PassiveData) learned(skillPassiveGroups, skill.nPassiveID);
}

void SkillManager::AddSkillGroupList(int32_t id, int32_t, int32_t type)
{
    (type == passiveSkill ? skillPassiveGroups : skillActiveGroups).try_emplace(id, SkillGroup{.nID = id});
}

bool SkillManager::UpdatePassiveLevelUp(bool updateUI)
{
    // Keeps the old total for the comparison and adds up the bonus again from the costumes in the
    // active preset. Serial 0 and items that are not found add nothing. An unchanged total returns
    // false without touching a window.
    const int32_t before = std::exchange(passiveLevelUp, 0);
    for (const int32_t serial : user().DeckData.at(indexOf(-1)).nEquipCostume)
        if (const auto costume = serial ? GetItemData(user(), serial) : nullptr)
            passiveLevelUp += TableHelper::GetStoneInfo_PassiveUp(AsItCounts(*costume, ServerClock::now()));
    if (passiveLevelUp == before) return false;
    if (updateUI) {
        UISkillPassiveList::updatePassive = true;
        if (const auto buffs = window<InterBuff>(NGType::Buff)) buffs->SetData();
    }
    return true;
}

bool SkillManager::IsEnableInit() const
{
    const auto isLearned = [](const auto& entry) { return entry.second.nLevel > 0; };
    return std::ranges::any_of(skillActiveGroups, isLearned) || std::ranges::any_of(skillPassiveGroups, isLearned);
}

// Returns null for skills of another class or faction, as these have no group. The pointer is
// valid until Init clears the maps.
SkillManager::SkillGroup* SkillManager::findGroup(const _TABLE_SKILL_BOOK& level)
{
    auto& groups = level.dwCategory_SkillType == passiveSkill ? skillPassiveGroups : skillActiveGroups;
    const auto found = groups.find(level.dwSkillGroup);
    return found == groups.end() ? nullptr : &found->second;
}

// ---- Learning

bool SkillManager::CheckRequireSkill(int32_t skillid)
{
    const _TABLE_SKILL_BOOK* level = levelOf(skillid);
    const SkillGroup* group = level ? findGroup(*level) : nullptr;
    // The id names one level of a skill, and a higher learned level also meets the requirement: if
    // level 3 is required, level 5 passes and level 2 fails.
    return group && group->nLevel >= level->dwSkillLevel;
}

int32_t SkillManager::SkillGroup::EnableLevelUp() const
{
    const _TABLE_SKILL_BOOK* next = nextLevel(*this);
    // All requirements of the next level must hold together. A required item or skill of 0 means
    // that there is no such requirement.
    const bool canLearn = next && point(ePOINT::LEVEL) >= next->dwReqLevel && hasGrade(next->dwReqGrade) &&
                          point(ePOINT::SKILLPOINT) >= next->dwPoint && point(ePOINT::GOLD) >= next->dwGold &&
                          (next->dwReqItem == 0 || findBook(*next)) &&
                          (next->dwReqSkill == 0 || instance()->CheckRequireSkill(next->dwReqSkill));
    // Returns the skill type rather than a flag, so callers must compare with -1 and not test for
    // zero.
    return canLearn ? next->dwCategory_SkillType : -1;
}

void SkillManager::RequestLevelUp(const SkillGroup& skillGroup, Action CallBack)
{
    // Does nothing while another learning request is waiting or when there is no next level.
    // CallBack does not run then.
    const _TABLE_SKILL_BOOK* next = requestLevelUp ? nullptr : nextLevel(skillGroup);
    if (!next) return;
    const int32_t type = next->dwCategory_SkillType;
    Analytics::LogEvent(type == rareSkill      ? "skill_rare_levelup"
                        : type == passiveSkill ? "skill_passive_levelup"
                                               : "skill_active_levelup");
    const auto book = next->dwReqItem ? findBook(*next) : nullptr;
    if (next->dwReqItem && !book) return;
    const int32_t serial = book ? book->nSerial : 0;

    // Set only after the last early return. Set earlier, it would stay on without a reply to clear
    // it, and would block learning until the next Init.
    requestLevelUp = true;
    const auto packets = SocketMng::Inst()->PacketManager;
    // Passive skills have their own packet. The type of the reply selects the matching onLearn.
    if (type == passiveSkill)
        packets->Send_ReqPassiveLearn(
            {this, [=, this](const Held<_PACKET_RESPONSE_PASSIVE_LEARN>& reply) { return onLearn(*reply, CallBack); }},
            next->dwID, serial);
    else
        packets->Send_ReqSkillLearn(
            {this, [=, this](const Held<_PACKET_RESPONSE_SKILL_LEARN>& reply) { return onLearn(*reply, CallBack); }},
            next->dwID, serial);
}

int32_t SkillManager::onLearn(const _PACKET_RESPONSE_PASSIVE_LEARN& reply, const Action& CallBack)
{
    // Cleared before the return code is checked, so the player can try again after a refusal.
    // Points, gold, record and CallBack are touched only on success.
    requestLevelUp = false;
    if (reply.nReturnCode <= 0) return reply.nReturnCode;
    pay(reply.nSkillPoint, reply.nGold);
    if (const auto skills = shownWindow<InterSkillList>(NGType::SkillList))
        skills->uiSkillPassiveList->uiEquip->UpdateData();
    // A reply that fits no group or no place in the record leaves the skills as they are, but the
    // points and gold are already updated.
    if (RenewPassiveData(reply.PassiveData)) showSkills();
    if (const auto buffs = window<InterBuff>(NGType::Buff)) buffs->SetData();
    CallBack();
    if (const auto skills = skillList()) skills->UpdateRubyGold();
    return reply.nReturnCode;
}

int32_t SkillManager::onLearn(const _PACKET_RESPONSE_SKILL_LEARN& reply, const Action& CallBack)
{
    requestLevelUp = false;
    if (reply.nReturnCode <= 0) return reply.nReturnCode;
    pay(reply.nSkillPoint, reply.nGold);
    // Serial 0 means that the reply carries no item, as with the serial sent for a skill that
    // needs no book.
    if (reply.ItemData.nSerial != 0) UpdateItemData(user(), reply.ItemData);
    if (RenewSkillData(reply.SkillData)) {
        const _TABLE_SKILL_BOOK* level = levelOf(reply.nSkillBookID);
        // Only learning a rare skill for the first time is announced, not raising it.
        if (level && level->dwCategory_SkillType == rareSkill && level->dwSkillLevel == 1) announceRare(level->dwID);
        showSkills();
        showQuickSlots();
    }
    CallBack();
    if (const auto skills = skillList()) skills->UpdateRubyGold();
    return reply.nReturnCode;
}

bool SkillManager::RenewSkillData(const _SKILL_DATA& skillData)
{
    const _TABLE_SKILL_BOOK* level = levelOf(skillData.nSkillID);
    SkillGroup* group = level && level->dwCategory_SkillType != passiveSkill ? findGroup(*level) : nullptr;
    if (!group || !renew(user().SkillData, &_SKILL_DATA::nSkillID, *group, skillData)) return false;
    // Both values are taken before the group gets its new level. SlotToBe includes changes that
    // are still under way, so the free slot is not one that a waiting assignment is about to fill.
    const int32_t before = group->skillID(), free = SlotToBe(0, user().nDeckPreset);
    // A new skill is put into the first free slot of the active preset. With no free slot, it is
    // learned without being assigned.
    if (group->nLevel == 0 && free != -1) SetQuickSlot(free, skillData.nSkillID, -1);
    // Every preset that holds the previous level gets the new level in the same slot.
    for (int32_t preset = 0; preset < int32_t(user().DeckData.size()); ++preset)
        if (const int32_t slot = GetQuickSlot(before, preset); slot != -1)
            SetQuickSlot(slot, skillData.nSkillID, preset);
    // Set last, because renew and the search for the previous level need the group at its old
    // level.
    group->nLevel = level->dwSkillLevel;
    return true;
}

bool SkillManager::RenewPassiveData(const _PASSIVE_DATA& passiveData)
{
    const _TABLE_SKILL_BOOK* level = levelOf(passiveData.nPassiveID);
    SkillGroup* group = level && level->dwCategory_SkillType == passiveSkill ? findGroup(*level) : nullptr;
    if (!group || !renew(user().PassiveData, &_PASSIVE_DATA::nPassiveID, *group, passiveData)) return false;
    group->nLevel = level->dwSkillLevel;
    return true;
}

bool SkillManager::UseSkillBook(const Held<_ITEM_DATA>& itemData, Action CallBack)
{
    const _TABLE_ITEM* item = nullptr;
    const _TABLE_SKILL_BOOK* level =
        itemData && TryGetTable(*itemData, item) ? levelOf(item->dwItem_Ability_index) : nullptr;
    if (!level) return false;
    // Only the first failed check is reported, in the order class, level, grade.
    const uint32_t refusal = level->dwCategory_Class != user().eClass   ? 62
                             : point(ePOINT::LEVEL) < level->dwReqLevel ? 430
                             : !hasGrade(level->dwReqGrade)             ? 75
                                                                        : 0;
    if (refusal != 0) {
        MessageBox::Set(TableHelper::GetString(refusal));
        return false;
    }
    // The temporary group is at level 0, so nextLevel accepts only the first level of a skill. The
    // result true means that the checks above passed, not that the skill has been learned.
    RequestLevelUp({.nID = level->dwID}, std::move(CallBack));
    return true;
}

// ---- Quick slots

int32_t SkillManager::GetQuickSlot(int32_t skillid, int32_t preset) const
{
    // Looks only at slots that the server has confirmed. SlotToBe also counts changes under way.
    const auto& slots = user().DeckData.at(indexOf(preset)).nEquipSkill;
    const auto found = std::ranges::find(slots, skillid);
    return found == slots.end() ? -1 : static_cast<int32_t>(found - slots.begin());
}

void SkillManager::SetQuickSlot(int32_t index, int32_t skillid, int32_t preset)
{
    // Replaced by the real index, because queued changes are compared by preset below.
    if (preset == -1) preset = user().nDeckPreset;
    // With skillid 0 the slot is to be emptied, so the skill concerned is the one that the slot
    // holds now.
    const int32_t moved =
        skillid != 0 ? skillid : user().DeckData.at(indexOf(preset)).nEquipSkill.at(static_cast<size_t>(index));
    // A queued assignment of the same skill is replaced by this call. It must go before SlotToBe
    // runs, which would otherwise report a slot that the skill will never reach.
    std::erase_if(skillEquipInfo,
                  [&](const SkillEquipInfo& info) { return info.preset == preset && info.skillid == moved; });
    // The skill leaves its old slot first, so it does not occupy two. Moving 1201 from slot 2 to
    // slot 5 sends a removal for slot 2 and then an assignment to slot 5, while skillid 0 for slot
    // 2 sends only the removal.
    if (const int32_t before = moved != 0 ? SlotToBe(moved, preset) : -1; before != -1)
        SkillUnEquip(preset, before, moved);
    if (skillid != 0) SkillEquip(preset, index, skillid);
}

int32_t SkillManager::SlotToBe(int32_t skillid, int32_t preset) const
{
    // Works on a copy, so the record stays unchanged. Sent changes are applied before queued ones,
    // so the latest wins: if slot 1 has a removal under way and 1301 queued, it ends with 1301. A
    // skillid of 0 finds the first slot that will be empty.
    auto slots = user().DeckData.at(indexOf(preset)).nEquipSkill;
    for (const auto* changes : {&sent_, &skillEquipInfo})
        for (const SkillEquipInfo& change : *changes)
            if (change.preset == preset) slots.at(static_cast<size_t>(change.slot)) = change.skillid;
    const auto found = std::ranges::find(slots, skillid);
    return found == slots.end() ? -1 : static_cast<int32_t>(found - slots.begin());
}

void SkillManager::HasReply(bool isEquip)
{
    // Drops the oldest sent change of the same kind, where a skill id of 0 marks a removal. This
    // relies on replies of one kind arriving in the order of their requests. After Init the list
    // may be empty, and then nothing happens.
    const auto first = std::ranges::find(sent_, isEquip, [](const auto& change) { return change.skillid != 0; });
    if (first != sent_.end()) sent_.erase(first);
}

void SkillManager::SkillEquip(const SkillEquipInfo& info)
{
    // A queued assignment waits for the next frame, and must be sent first.
    if (requestEquipSkill || !skillEquipInfo.empty())
        skillEquipInfo.push_back(info);
    else
        sendEquip(info);
}

void SkillManager::sendEquip(const SkillEquipInfo& info)
{
    requestEquipSkill = true;
    sent_.push_back(info);
    packets().Send_ReqSkillEquip({this, &SkillManager::onEquip}, info.skillid, info.slot, info.preset);
}

int32_t SkillManager::onEquip(const Held<_PACKET_RESPONSE_SKILL_EQUIP>& reply)
{
    requestEquipSkill = false;
    // The change leaves sent_ whether it succeeded or not. After a refusal the record is
    // unchanged, so SlotToBe reports the old slot content again.
    HasReply(true);
    if (reply->nReturnCode > 0) changeSlot(reply->nPreset, reply->nSkillSlot, reply->nSkillID);
    // The windows are refreshed once the queue is empty. Until then, each reply, even a refusal,
    // schedules the next assignment.
    if (skillEquipInfo.empty())
        showSlotsAndSkills();
    else
        CoroutineAgent::OnNextFrameRoutine({this, &SkillManager::sendNextEquip});
    return reply->nReturnCode;
}

void SkillManager::sendNextEquip()
{
    if (requestEquipSkill || skillEquipInfo.empty()) return; // reset in the meantime
    // Copied, because pop_front destroys the element.
    const SkillEquipInfo next = skillEquipInfo.front();
    skillEquipInfo.pop_front();
    sendEquip(next);
}

void SkillManager::SkillUnEquip(int32_t preset, int32_t index, int32_t skillID)
{
    // The skill id 0 marks the entry as a removal for HasReply and as an empty slot for SlotToBe.
    // Removals do not wait for requestEquipSkill.
    sent_.push_back({preset, index, 0});
    packets().Send_ReqSkillUnEquip({this, &SkillManager::onUnEquip}, skillID, index, preset);
}

int32_t SkillManager::onUnEquip(const Held<_PACKET_RESPONSE_SKILL_UNEQUIP>& reply)
{
    HasReply(false);
    if (reply->nReturnCode > 0) changeSlot(reply->nPreset, reply->nSkillSlot, 0);
    showSlotsAndSkills();
    return reply->nReturnCode;
}

// ---- Data for windows

SkillManager::SkillBaseInfo::SkillBaseInfo(int32_t skillID) : id(skillID)
{
    const _TABLE_SKILL_BOOK* book = nullptr;
    const _TABLE_SKILL* active = nullptr;
    const _TABLE_PASSIVE* passive = nullptr;
    TableHelper::GetSkillTable(skillID, book, active, passive);
    // For an unknown skill only the id is set, and the other fields keep their defaults.
    if (!book) return;
    // Tests only whether a row with the following id exists.
    maxLevel = !levelOf(skillID + 1);
    if (active) {
        name = active->SkillName();
        useMP = active->dwUseMp;
        coolTime = GameData::Inst()->GetCoolTimeValue(active->dwCoolTime);
        icon = static_cast<uint32_t>(active->dwIcon_index);
        // Healing skills keep the default range type.
        if (!IsHealSkill(active)) rangeType = active->dwRangeType;
    } else if (passive) {
        name = passive->PassiveName();
        icon = passive->dwIcon_index;
        type = eSKILLBOOKTYPE::SKILLBOOKTYPE_PASSIVE;
    }
}
