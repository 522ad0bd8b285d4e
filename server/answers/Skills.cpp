// Skills: what they cost to learn, and the slots that players put them into.

#include "net/protocol/packets/Skills.h"
#include "server/Answer.h"
#include "tables/rows/SkillRows.h"

using namespace server;

/// Whether the player knows a skill, at this level or a higher one; 0: none is asked for.
static bool knows(Player& player, int32_t skill)
{
    // Levels of a skill have ascending ids, so a higher known id includes the lower levels:
    // whoever knows 1003 meets a demand for 1001 of the same skill.
    const auto reaches = [&](const int32_t* known) { return known && *known >= skill; };
    // The required skill may be active or passive, so both kinds are searched.
    return skill == 0 || reaches(player.findSkill(skill, false)) || reaches(player.findSkill(skill, true));
}

/// Takes what it costs, and the book, which stays in `book` as it is afterwards.
static void learn(Player& player, int32_t skill, int32_t serial, bool isPassive, _ITEM_DATA& book)
{
    const _TABLE_SKILL_BOOK* level = player.service.tables.mTableSkillBook.Find(skill);
    if (!level) throw Refusal{ErrorCode::ERROR_TABLE};
    // Has to stay ahead of the checks below, which read the dwCategory_ fields.
    level->UpdateCategoryData();
    const _USER_DATA& user = player.record;
    // Class, faction and kind must fit. A row without a faction is open to both, and type 2 is
    // accepted for passive skills and refused for active ones.
    const bool isForThem =
        level->dwCategory_Class == user.eClass &&
        (level->dwCategory_Faction == eFACTION::FACTION_NONE || level->dwCategory_Faction == user.eFaction) &&
        (level->dwCategory_SkillType == 2) == isPassive;
    const int32_t* known = player.findSkill(skill, isPassive);
    // Levels are learned one by one. With 1004 known, only 1005 can follow; an unknown skill has
    // to start at level 1.
    const bool isNext = known ? skill == *known + 1 : level->dwSkillLevel == 1;
    if (!isForThem || !isNext || player.point(ePOINT::LEVEL) < level->dwReqLevel ||
        player.point(ePOINT::GRADE) < +level->dwReqGrade || !knows(player, level->dwReqSkill))
        throw Refusal{ErrorCode::ERROR_CONDITION};

    // The serial from the request matters only if this level needs a book. Otherwise it is ignored
    // and `item` stays null.
    _ITEM_DATA* const item = level->dwReqItem ? &player.item(serial) : nullptr;
    if (item && item->nItemID != level->dwReqItem) throw Refusal{ErrorCode::ERROR_NEED_ITEM};
    // All conditions are tested before learn() and the payments, so a refusal leaves the player
    // unchanged.
    if (player.point(ePOINT::SKILLPOINT) < level->dwPoint) throw Refusal{ErrorCode::ERROR_NEED_SKILLPOINT};
    if (player.point(ePOINT::GOLD) < level->dwGold) throw Refusal{ErrorCode::ERROR_NEED_GOLD};
    player.learn(*level);
    player.pay(ePOINT::SKILLPOINT, level->dwPoint);
    player.pay(ePOINT::GOLD, level->dwGold);
    if (!item) return;
    // Copied and counted down before take(), so that the reply does not depend on what take()
    // leaves of the item. The last book is reported with a count of 0.
    book = *item;
    --book.nCount;
    player.take(*item);
}

ANSWER(_PACKET_REQUEST_SKILL_LEARN, _PACKET_RESPONSE_SKILL_LEARN)
{
    // The reply's own item serves as `book`. It keeps its default content if the level needs none.
    learn(player, request.nSkillBookID, request.nItemSerial, false, reply.ItemData);
    reply.nSkillBookID = request.nSkillBookID;
    reply.SkillData.nSkillID = request.nSkillBookID;
    reply.nSkillPoint = player.point(ePOINT::SKILLPOINT);
    reply.nGold = player.point(ePOINT::GOLD);
}

ANSWER(_PACKET_REQUEST_PASSIVE_LEARN, _PACKET_RESPONSE_PASSIVE_LEARN)
{
    // This reply has no field for the item, only for its serial, so the changed book is dropped.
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
    // The preset is tested first: once it is within range there is at least one deck, and decks[0]
    // can be read for the number of slots.
    if (preset < 0 || preset >= int32_t(decks.size()) || slot < 0 || slot >= int32_t(decks[0].nEquipSkill.size()))
        throw Refusal{ErrorCode::ERROR_CONDITION};
    return decks[static_cast<size_t>(preset)].nEquipSkill[static_cast<size_t>(slot)];
}

ANSWER(_PACKET_REQUEST_SKILL_EQUIP, _PACKET_RESPONSE_SKILL_EQUIP)
{
    // Called for its range check alone; what the slot holds now does not matter, as it is
    // overwritten.
    inSlot(player, request.nPreset, request.nSkillSlot);
    const int32_t* known = request.nSkillID ? player.findSkill(request.nSkillID, false) : nullptr;
    // findSkill() can return another level of the skill, so the id has to match exactly. An id of
    // 0 is refused too; emptying a slot is left to the answer below.
    if (!known || *known != request.nSkillID) throw Refusal{ErrorCode::ERROR_OWN};
    player.setSkillSlot(request.nPreset, request.nSkillSlot, request.nSkillID);
    reply.nSkillID = request.nSkillID;
    reply.nSkillSlot = request.nSkillSlot;
    reply.nPreset = request.nPreset;
}

ANSWER(_PACKET_REQUEST_SKILL_UNEQUIP, _PACKET_RESPONSE_SKILL_UNEQUIP)
{
    // The client must name the skill that is really in the slot, or its view is out of date.
    if (inSlot(player, request.nPreset, request.nSkillSlot) != request.nSkillID) throw Refusal{ErrorCode::ERROR_OWN};
    player.setSkillSlot(request.nPreset, request.nSkillSlot, 0);
    reply.nSkillID = request.nSkillID;
    reply.nSkillSlot = request.nSkillSlot;
    reply.nPreset = request.nPreset;
}
