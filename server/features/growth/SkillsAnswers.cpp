// Skills: learning, books, and slots. Also grades, which unlock some skills.

#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Skills.h"
#include "net/protocol/packets/Upgrades.h"
#include "player/UserItems.h"
#include "server/features/quests/Quests.h"
#include "server/net/Answer.h"
#include "server/player/Abilities.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"

using namespace server;

/// Teaches the player a skill level, and takes the price. `book`: receives the remaining stack if the level requires a book.
static void learn(Player& player, int32_t skill, int32_t serial, bool isPassive, _ITEM_DATA& book)
{
    const _TABLE_SKILL_BOOK* level = player.service.tables.mTableSkillBook.Find(skill);
    if (!level) throw Refusal{ErrorCode::ERROR_TABLE};
    // Keep this call ahead of the checks below, which read the dwCategory_ fields.
    level->UpdateCategoryData();
    const _USER_DATA& user = player.record;
    // The class must match exactly, while a level without a faction is open to both sides of that
    // check. Skill type 2 marks passives: comparing it with isPassive keeps each of the two
    // requests to its own kind of skill.
    const bool isForThem =
        level->dwCategory_Class == user.eClass &&
        (level->dwCategory_Faction == eFACTION::FACTION_NONE || level->dwCategory_Faction == user.eFaction) &&
        (level->dwCategory_SkillType == 2) == isPassive;
    const int32_t* known = player.findSkill(skill, isPassive);
    // Stored before learn() changes the player's skills, because the quest count at the end needs
    // the earlier state.
    const bool isNew = !known;
    const int32_t first = level->dwReqSkill; // 0: none
    // The required skill may be an active or a passive one, so both lists are searched.
    const bool knowsFirst = first == 0 || player.knows(first, false) || player.knows(first, true);
    // The levels of a skill have consecutive ids. With 1203 known, only 1204 passes; with no level
    // known, only a row with dwSkillLevel 1 does. No level can be skipped or bought twice.
    const bool isNext = known ? skill == *known + 1 : level->dwSkillLevel == 1;
    if (!isForThem || !isNext || player.point(ePOINT::LEVEL) < level->dwReqLevel ||
        player.point(ePOINT::GRADE) < +level->dwReqGrade || !knowsFirst)
        throw Refusal{ErrorCode::ERROR_CONDITION};

    // The serial is used only if the level requires a book; otherwise the request's value is
    // ignored.
    _ITEM_DATA* const item = level->dwReqItem ? &player.item(serial) : nullptr;
    if (item && item->nItemID != level->dwReqItem) throw Refusal{ErrorCode::ERROR_NEED_ITEM};
    // Points and gold are both checked before learn(), so a player who can pay only one of them
    // loses nothing.
    if (player.point(ePOINT::SKILLPOINT) < level->dwPoint) throw Refusal{ErrorCode::ERROR_NEED_SKILLPOINT};
    if (player.point(ePOINT::GOLD) < level->dwGold) throw Refusal{ErrorCode::ERROR_NEED_GOLD};
    player.learn(*level);
    player.pay(ePOINT::SKILLPOINT, level->dwPoint);
    player.pay(ePOINT::GOLD, level->dwGold);
    if (item) {
        // Copied before take(), with the count lowered by hand, so the caller gets the remaining
        // stack even when the last book is used up.
        book = *item;
        --book.nCount;
        player.take(*item);
    }
    // Higher levels of a known skill do not count for the quest.
    if (isNew) Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_LEARN_SKILL, 0);
}

ANSWER(_PACKET_REQUEST_SKILL_LEARN, _PACKET_RESPONSE_SKILL_LEARN)
{
    learn(player, request.nSkillBookID, request.nItemSerial, false, reply.ItemData);
    reply.nSkillBookID = request.nSkillBookID;
    reply.SkillData.nSkillID = request.nSkillBookID;
    reply.nSkillPoint = player.point(ePOINT::SKILLPOINT);
    reply.nGold = player.point(ePOINT::GOLD);
}

ANSWER(_PACKET_REQUEST_PASSIVE_LEARN, _PACKET_RESPONSE_PASSIVE_LEARN)
{
    // learn() needs a place for the remaining stack, but this reply carries only the serial.
    _ITEM_DATA book;
    learn(player, request.nSkillBookID, request.nItemSerial, true, book);
    reply.nItemSerial = request.nItemSerial;
    reply.PassiveData.nPassiveID = request.nSkillBookID;
    reply.nSkillPoint = player.point(ePOINT::SKILLPOINT);
    reply.nGold = player.point(ePOINT::GOLD);
}

// ---- Slots

static int32_t inSlot(const Player& player, int32_t preset, int32_t slot)
{
    const auto& decks = player.record.DeckData;
    // Checks both indexes, so some callers use this function for the check alone. The preset is
    // tested first: once it is in range, there is at least one deck, and decks[0] can be read for
    // the number of slots.
    if (preset < 0 || preset >= int32_t(decks.size()) || slot < 0 || slot >= int32_t(decks[0].nEquipSkill.size()))
        throw Refusal{ErrorCode::ERROR_CONDITION};
    return decks[static_cast<size_t>(preset)].nEquipSkill[static_cast<size_t>(slot)];
}

ANSWER(_PACKET_REQUEST_SKILL_EQUIP, _PACKET_RESPONSE_SKILL_EQUIP)
{
    inSlot(player, request.nPreset, request.nSkillSlot);
    const int32_t* known = request.nSkillID ? player.findSkill(request.nSkillID, false) : nullptr;
    // findSkill() returns the level that the player has now, which can differ from the requested
    // one. Only the exact id may go into a slot, so an outdated level is refused.
    if (!known || *known != request.nSkillID) throw Refusal{ErrorCode::ERROR_OWN};
    player.setSkillSlot(request.nPreset, request.nSkillSlot, request.nSkillID);
    reply.nSkillID = request.nSkillID;
    reply.nSkillSlot = request.nSkillSlot;
    reply.nPreset = request.nPreset;
}

ANSWER(_PACKET_REQUEST_SKILL_UNEQUIP, _PACKET_RESPONSE_SKILL_UNEQUIP)
{
    // The request must name the skill that is in the slot, so a request based on an outdated view
    // does not remove another skill.
    if (inSlot(player, request.nPreset, request.nSkillSlot) != request.nSkillID) throw Refusal{ErrorCode::ERROR_OWN};
    player.setSkillSlot(request.nPreset, request.nSkillSlot, 0);
    reply.nSkillID = request.nSkillID;
    reply.nSkillSlot = request.nSkillSlot;
    reply.nPreset = request.nPreset;
}

ANSWER(_PACKET_REQUEST_AUTO_SKILL, _PACKET_RESPONSE_AUTO_SKILL)
{
    // Checks the preset, with slot 0 as a stand-by index. The loop calls inSlot() only for flags
    // that are set, so without this line a request with no flags would reach DeckData below
    // unchecked.
    inSlot(player, request.nPreset, 0);
    // Reduces each flag to 0 or 1, and sets it only where the slot holds a skill. With flags 5, 0,
    // 1 and an empty third slot, the result is 1, 0, 0.
    for (int32_t slot = 0; slot < std::ssize(request.nAutoSkill); ++slot)
        reply.nAutoSkill[slot] = request.nAutoSkill[slot] != 0 && inSlot(player, request.nPreset, slot) != 0;
    player.record.DeckData[request.nPreset].nAutoSkill = reply.nAutoSkill;
    reply.nPreset = request.nPreset;
}

// ---- Reset

/// Returns the total price of a skill's levels up to `known`, in skill points.
static int32_t pointsFor(TableManager& tables, int32_t known)
{
    int32_t points = 0;
    // Walks down through the consecutive level ids until one has no row. With rows 1201 to 1203
    // priced 1, 2 and 3, a known 1203 gives 3 + 2 + 1 = 6. This needs a gap in the ids between two
    // skills; otherwise the sum would run on into the next one.
    for (int32_t level = known; const _TABLE_SKILL_BOOK* const row = tables.mTableSkillBook.Find(level); --level)
        points += row->dwPoint;
    return points;
}

ANSWER(_PACKET_REQUEST_SKILL_INITIALIZATION, _PACKET_RESPONSE_SKILL_INITIALIZATION)
{
    constexpr int32_t resetOfSkills = 10005; // shop id
    TableManager& tables = player.service.tables;
    if (request.nTableID != resetOfSkills) throw Refusal{ErrorCode::ERROR_TABLE};
    _USER_DATA& user = player.record;
    int32_t points = 0;
    for (const _SKILL_DATA& skill : user.SkillData) points += pointsFor(tables, skill.nSkillID);
    for (const _PASSIVE_DATA& skill : user.PassiveData) points += pointsFor(tables, skill.nPassiveID);
    // Refused before the payment, so nobody pays for a reset that returns no points.
    if (points == 0) throw Refusal{ErrorCode::ERROR_CONDITION};

    player.payFor(resetOfSkills);
    player.point(ePOINT::SKILLPOINT) += points;
    user.SkillData = {};
    user.PassiveData = {};
    // Clears the slots of all presets too, since they would otherwise still name skills that the
    // player no longer knows.
    for (_DECK_DATA& deck : user.DeckData) deck.nEquipSkill = deck.nAutoSkill = {};
    player.broadcastAbilityUpdate();
    reply.nSkillPoint = player.point(ePOINT::SKILLPOINT);
    reply.SkillData = user.SkillData;
}

// ---- Books

/// Returns the item id of the book that teaches this skill.
static int32_t bookOf(TableManager& tables, int32_t skill)
{
    // If several books teach the skill, the first one found is used.
    const auto books = tables.Query("dwItemType == {0} and dwItem_Ability_index == {1}", tables.mTableItem,
                                    +eITEMTYPE::ITEMTYPE_SKILLBOOK, skill);
    if (books.empty()) throw Refusal{ErrorCode::ERROR_TABLE};
    return static_cast<int32_t>(books[0]->dwID);
}

ANSWER(_PACKET_REQUEST_COMBINE, _PACKET_RESPONSE_COMBINE)
{
    constexpr std::array currencies{ePOINT::GOLD, ePOINT::RUBY, ePOINT::SOCIALPOINT}; // numbered from 1 on
    const _TABLE_COMBINE* const recipe = player.service.tables.mTableCombine.Find(request.nCombineIndex);
    if (!recipe) throw Refusal{ErrorCode::ERROR_TABLE};
    // dwResult is a skill, not an item, so the book has to be looked up. This happens before
    // anything is paid, and a recipe without a book is refused here.
    const int32_t book = bookOf(player.service.tables, recipe->dwResult), count = recipe->dwValue[0];
    _ITEM_DATA& material = player.item(request.nMaterialSerial[0]);
    // One unlocked stack must hold the whole amount: with 10 needed, two stacks of 6 are refused.
    if (material.nItemID != recipe->dwReqItem[0] || material.nCount < count || material.nLock)
        throw Refusal{ErrorCode::ERROR_NEED_ITEM};
    if (EmptyInvenSlot(player.record) == -1) throw Refusal{ErrorCode::ERROR_MAX_INVENTORY};

    const int32_t currency = recipe->dwPriceType[0];
    // Type 1 is gold, 2 ruby, 3 social points, and 0 or less means no price. A higher type makes
    // at() throw before the material is taken.
    if (currency > 0) player.pay(currencies.at(static_cast<size_t>(currency - 1)), recipe->dwPricevalue[0]);
    reply.MaterialItemData[0] = material;
    reply.MaterialItemData[0].nCount -= count;
    player.take(material, count);
    reply.ResultItemData = player.give(book);
    player.tellCurrencies();
}

// ---- Grades

ANSWER(_PACKET_REQUEST_GRADE_UP, _PACKET_RESPONSE_GRADE_UP)
{
    _USER_DATA& user = player.record;
    const _TABLE_GradeUp* const next = gradeUp(player.service.tables, user.eClass, player.point(ePOINT::GRADE) + 1);
    if (!next || player.point(ePOINT::LEVEL) < next->dwgradelevel) throw Refusal{ErrorCode::ERROR_CONDITION};
    // With two entries of 3 and 2 for the same item, 5 are needed; checking each entry alone would
    // accept a player who has 3. Negative counts add nothing.
    std::map<int32_t, int64_t> needed; // by item, which a row may name twice
    for (const auto& [id, count] : next->_srcItem) needed[id] += std::max(count, 0);
    for (const auto& [id, count] : needed)
        if (count > 0 && CountUsable(user, id) < count) throw Refusal{ErrorCode::ERROR_NEED_ITEM};
    player.pay(ePOINT::GOLD, next->dwgrade_gold1);

    std::vector<_ITEM_DATA> left; // remaining stacks
    // The check above ensures that enough usable items are there, so each search finds a stack.
    // With 7 missing and stacks of 5 and 4, the loop takes 5 and then 2, and records remaining
    // counts of 0 and 2.
    for (const auto& [id, count] : next->_srcItem)
        for (int32_t missing = count; missing > 0;) {
            const Held<_ITEM_DATA> stack = FindUsable(user, id, 1);
            const int32_t taken = std::min(missing, stack->nCount);
            left.push_back(*stack);
            left.back().nCount -= taken;
            player.take(*stack, taken);
            missing -= taken;
        }
    // Cuts or pads the list to the exact size of the reply, so the copy below cannot write past
    // its end.
    left.resize(reply.NeedItemData.size()); // limited by the reply; tellBag() sends all
    std::ranges::copy(left, reply.NeedItemData.begin());
    player.tellBag();
    // Raised before the ability update, so that the update already sees the new grade.
    ++player.point(ePOINT::GRADE);
    player.broadcastAbilityUpdate(true);
    Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_GRADEUP, 0);
}
