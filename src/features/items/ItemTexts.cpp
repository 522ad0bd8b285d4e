/*
 * Builds display texts from table rows, item data and the state of the player. Class, NeedLevel
 * and NeedGrade compare a requirement with the player's own value and colour the text red if it is
 * not met. Description and SkillBook follow the ability index of an item to its skill. The
 * functions keep no state of their own, so a panel has to ask again after the player or the item
 * changes.
 */
#include "features/items/ItemTexts.h"

#include "core/StringMng.h"
#include "engine/Localization.h"
#include "features/growth/SkillManager.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/User.h"
#include "player/Dates.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
constexpr uint32_t isKnown = 60, needsGrade = 241, expired = 250, timeLeft = 480, ofLevel = 717;

// The colour tag is not closed, so text that a caller appends to the result becomes red too.
std::string redUnless(bool isEnough, const std::string& text) { return isEnough ? text : "[ff0000]" + text; }
} // namespace

bool ItemTexts::IsEquipment(eITEMTYPE type)
{
    using enum eITEMTYPE;
    return type == ITEMTYPE_EQUIP || type == ITEMTYPE_COSTUME || type == ITEMTYPE_ATTRIBUTE_STONE ||
           type == ITEMTYPE_COSTUME_STONE;
}

std::string ItemTexts::Class(eCLASS wanted)
{
    const std::string name = GameData::GetClassName(wanted);
    const auto& user = GameData::Inst()->_UserData;
    // Class 0 is open to everyone and never red. Before the user data exists, any other class is
    // shown in red.
    return name.empty() ? name : redUnless(+wanted == 0 || (user && user->eClass == wanted), name);
}

std::string ItemTexts::NeedLevel(int32_t level)
{
    const auto& user = GameData::Inst()->_UserData;
    // Missing user data counts as not reached. With level 30 required, 29 gives red text and 30
    // gives plain text.
    return redUnless(user && user->nPoint[+ePOINT::LEVEL] >= level,
                     StringMng::Format(TableHelper::GetString(ofLevel), level));
}

std::string ItemTexts::NeedGrade(int32_t grade)
{
    const auto own = PlayerAbilityTool::playerAbilityInfo.creaturePC();
    // Without a creature the player's grade counts as 0, so only a requirement above 0 turns red.
    return redUnless((own ? +own->eGrade : 0) >= grade, StringMng::Format(TableHelper::GetString(needsGrade), grade));
}

std::string ItemTexts::Improved(const _ITEM_DATA& item)
{
    const auto nameOf = [](int32_t id) {
        const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(id);
        return row ? row->ItemName() : "";
    };
    std::string added;
    // Each part brings its own separator, so the parts can be appended to the item name directly.
    const auto add = [&](const std::string& text) { added += " · " + text; };
    const auto addLevel = [&](const char* term, int32_t level) {
        if (level > 0) add(StringMng::Format("{0} {1}", Localization::text(term), level));
    };
    // Level 1 is the starting level and is not listed, whereas the values below count from 0.
    // Level 5 with enchant 3 gives the name, " · ", the level text, and " · +3".
    if (item.nLevel > 1) add(StringMng::Format(TableHelper::GetString(ofLevel), item.nLevel));
    if (item.nEnchant > 0) add("+" + std::to_string(item.nEnchant));
    addLevel("InterItemUpgrade.Tab7", item.nTranscend);
    addLevel("Property", item.nPropertyLevel);
    // Compares with a value-initialized object, so the part appears as soon as the field differs
    // from its default.
    if (item.nRandomAbility != decltype(item.nRandomAbility)()) add(Localization::text("Options"));
    for (const _STONE_DATA& stone : item.StoneData)
        if (stone.nItemID != 0) add(nameOf(stone.nItemID));
    if (added.empty()) add(Localization::text("ItemTexts.Improved")); // for example experience below the next level
    return nameOf(item.nItemID) + added;
}

std::string ItemTexts::Description(const _TABLE_ITEM& row)
{
    std::string text = row.ItemComment();
    const bool isBook = row.dwItemType == eITEMTYPE::ITEMTYPE_SKILLBOOK;
    if (!isBook && row.dwItemType != eITEMTYPE::ITEMTYPE_SKILLBOOK_MATERIAL) return text;
    // The index is the key of the skill here, and SkillBook uses the same field as the key of the
    // book row.
    const auto skill = static_cast<int32_t>(row.dwItem_Ability_index);
    if (const _TABLE_SKILL* taught = TableManager::instance()->mTableSkill.Find(skill))
        text += "\n\n" + taught->Description();
    // Only the book itself gets this note. Its material stops at the description of the skill.
    if (isBook && SkillManager::instance()->CheckRequireSkill(skill))
        text += "\n\n\n" + TableHelper::GetString(isKnown);
    return text;
}

const _TABLE_SKILL_BOOK* ItemTexts::SkillBook(const _TABLE_ITEM& row)
{
    if (row.dwItemType != eITEMTYPE::ITEMTYPE_SKILLBOOK) return nullptr;
    const auto* book = TableManager::instance()->mTableSkillBook.Find(static_cast<int32_t>(row.dwItem_Ability_index));
    // Done before the row is handed out, as callers read category fields such as dwCategory_Class
    // from it.
    if (book) book->UpdateCategoryData();
    return book;
}

std::string ItemTexts::TimeLeft(const _DATETIME& expiry)
{
    // A date of 0 means that the item does not expire. The empty result makes ItemInfoUse hide its
    // time label.
    if (expiry.nDate == 0) return "";
    if (!IsRemainTime(expiry)) return TableHelper::GetString(expired);
    return StringMng::Format("({0} : {1})", TableHelper::GetString(timeLeft),
                             UICommon::GetStringTimeSpanSimple(RemainTime(expiry)));
}
