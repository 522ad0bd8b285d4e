/*
 * Translates numbers from the game's records, such as classes, factions, equipment types and
 * abilities, into texts, sprite names, icons and colours for display. Most methods index a small
 * constant table or add an offset to a text id, so the order of the table entries must match the
 * enumeration values. Values without a text usually give an empty string. The methods are static
 * and change no state.
 */
#include "core/StringMng.h"
#include "player/GameData.h"
#include "player/Items.h"
#include "tables/TableHelper.h"

#include <charconv>

namespace
{
/// Returns the text of an enumeration value; empty outside `first` to `last`. `text`: id of the text for `first`.
template <class E> std::string textOf(E value, E first, E last, int32_t text)
{
    // Needs consecutive text ids in the order of the enumeration. With 100 as the id for the first
    // value, the value two above it gets text 102.
    return value < first || value > last ? "" : TableHelper::GetString(text + +value - +first);
}

constexpr bool within(int32_t value, int32_t first, int32_t last) { return value >= first && value <= last; }
} // namespace

Color GameData::GradeColor(int32_t grade)
{
    uint32_t rgb = 0;
    // Cuts the six hexadecimal digits out of the colour tag: grade 2 has "[A2DB47]", which gives
    // A2DB47 and thus the number 0xA2DB47. An entry in gradeColor must keep this form.
    const std::string_view digits = gradeColor[grade].substr(1, 6);
    std::from_chars(digits.begin(), digits.end(), rgb, 16);
    return Color::rgb(rgb);
}

int32_t GameData::GetClassIcon(eGENDER eGender, eCLASS eClass)
{
    // Indexed by class; entry 0 belongs to no class and has no icon.
    static constexpr Lookup<int32_t, 7> male{{0, 51, 54, 53, 50, 52, 48}}, female{{0, 56, 59, 58, 55, 57, 49}};
    if (eGender == eGENDER::GENDER_MALE) return male[+eClass];
    return eGender == eGENDER::GENDER_FEMALE ? female[+eClass] : 0;
}

std::string GameData::GetClassName(eCLASS eClass) { return textOf(eClass, eCLASS::CLASS_1, eCLASS::CLASS_7, 100); }

std::string GameData::GetFactionName(eFACTION faction)
{
    // Handled separately, because its text 536 lies outside the run that starts at 158 for
    // FACTION_ORDER.
    if (faction == eFACTION::FACTION_NONE) return TableHelper::GetString(536);
    return textOf(faction, eFACTION::FACTION_ORDER, eFACTION::FACTION_CHAOS, 158);
}

std::string GameData::GetFactionSpriteName(eFACTION eFaction)
{
    static constexpr Lookup<const char*, 3> sprites{{"", "UI_Party_frame_01", "UI_Party_frame_02"}, ""};
    return sprites[+eFaction];
}

std::string GameData::GetItemSlotName(eEQUIPTYPE dwEquipSlot)
{
    // Text ids by equipment type. 0 marks a type without a name, for which the result is empty.
    // The ids are not consecutive, since 289 is left out, so they cannot be calculated from the
    // type.
    static constexpr Lookup<int32_t, 14> texts{{0, 280, 281, 282, 283, 284, 285, 286, 287, 0, 0, 288, 290, 291}};
    const int32_t text = texts[+dwEquipSlot];
    return text ? TableHelper::GetString(text) : "";
}

std::string GameData::GetSourceName(eCLASS wclass, bool bCostume)
{
    static constexpr Lookup<const char*, 7> letters{{"K", "K", "S", "B", "A", "E", "D"}, "K"};
    return bCostume ? "K" : letters[+wclass];
}

std::vector<_ITEM_DATA> GameData::GetPointItem(const std::array<int32_t, +ePOINT::TOTAL_POINT>& nPoint)
{
    using enum ePOINT;
    // Pairs each kind of points with the item that represents it. The order here is the order of
    // the result, and kinds that are not listed are omitted even if they have points.
    static constexpr std::pair<ePOINT, int32_t> currencies[] = {
        {EXP, 1}, {GOLD, 2}, {RUBY, 3}, {CASH, 4}, {SOCIALPOINT, 5}, {SKILLPOINT, 6}, {SEASONPASS, 20}};
    std::vector<_ITEM_DATA> items;
    for (auto [point, itemID] : currencies)
        if (nPoint[+point] != 0) Set(items.emplace_back(), itemID, nPoint[+point]);
    return items;
}

// ---- Abilities

bool GameData::hideAbility(int32_t index)
{
    // Hidden does not mean nameless: GetAbilityName() still has texts for 13, 14 and 21, for
    // example.
    return index == -1 || index == 13 || index == 14 || index == 21 || index == +eABILITY::BATTLE_POWER ||
           within(index, 68, 76) || within(index, 83, 91) || index == 96 || within(index, 102, 109);
}

std::string GameData::GetAbilityName(int32_t index)
{
    if (index == +eABILITY::BATTLE_POWER) return TableHelper::GetString(119);
    // The offset drops by one after the gap at 42, so the text ids continue without a hole: 41
    // gives 10042, and 43 gives 10043.
    if (within(index, 0, 41)) return TableHelper::GetString(10001 + index);
    if (within(index, 43, 60)) return TableHelper::GetString(10000 + index);
    if (index == +eABILITY::HEAL_HP_PERCENT) return TableHelper::GetString(10100);
    // Between 62 and 101, the ranges leave out 68 to 76, 83 to 91 and 96, which hideAbility()
    // hides. Index 62 gives text 10115.
    if (within(index, 62, 67) || within(index, 77, 82) || within(index, 92, 95) || within(index, 97, 101))
        return TableHelper::GetString(10053 + index);
    return "";
}

std::string GameData::GetAbilityValue(int32_t abilityType, float fValue)
{
    // The battle power is cut to a whole number: 1234.7 is shown as 1,234.
    if (abilityType == +eABILITY::BATTLE_POWER) return StringMng::Format("{0:#,0.##}", std::trunc(fValue));
    // Most abilities are stored in 1/10,000, and displayed in percent.
    const bool plain = !within(abilityType, 0, 109) || within(abilityType, 0, 4) || abilityType == 7 ||
                       abilityType == 16 || within(abilityType, 21, 22) || within(abilityType, 31, 32) ||
                       within(abilityType, 43, 51);
    // 1/10,000 times 100 percent makes the factor 0.01: a stored 1250 is shown as 12.5%. Indexes
    // outside 0 to 109 count as plain numbers. A new ability with a plain value must be added to
    // the ranges above, or it is shown as a percentage.
    return plain ? StringMng::Format("{0:#,0.##}", fValue) : StringMng::Format("{0:#,0.##}%", fValue * 0.01f);
}
