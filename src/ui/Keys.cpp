#include "ui/Keys.h"

#include "engine/Localization.h"
#include "engine/render/Window.h"
#include "engine/Settings.h"
#include "ui/KeyButton.h"

namespace
{
constexpr int letter(char c) { return c - 'A' + 4; }
constexpr int digit(int n) { return n + 29; }
constexpr int enter = 40, escape = 41, tab = 43, space = 44, right = 79, left = 80, down = 81, up = 82,
              keypadEnter = 88;

using enum KeyFor;
constexpr Keys::Row rows[] = {
    {Forward, letter('W'), up},
    {Left, letter('A'), left},
    {Backward, letter('S'), down},
    {Right, letter('D'), right},
    {Strike, space},
    {GoOn, space, letter('F')},
    {Skill1, digit(1)},
    {Skill2, digit(2)},
    {Skill3, digit(3)},
    {Skill4, digit(4)},
    {Skill5, digit(5)},
    {HpPotion, letter('Q')},
    {MpPotion, letter('E')},
    {Mount, letter('R')},
    {Offer, letter('F')},
    {NextEnemy, tab},
    {Auto, letter('T')},
    {Companion, letter('G')},
    {Quest, letter('V')},
    {Bag, letter('I'), letter('B'), NGType::Inventory},
    {Skills, letter('K'), 0, NGType::SkillList},
    {Map, letter('M'), 0, NGType::Map},
    {Character, letter('C'), 0, NGType::CharacterInfoMine},
    {Quests, letter('J'), 0, NGType::Quest},
    {Enter, enter, keypadEnter},
    {Back, escape}, // the windows hear of it themselves
};
constexpr bool isInOrder()
{
    for (size_t i = 0; i < std::size(rows); ++i)
        if (static_cast<size_t>(+rows[i].use) != i) return false;
    return std::size(rows) == enumEntries<KeyFor>().size();
}
static_assert(isInOrder());

/// The large ones have names.
std::string captionOf(int place)
{
    const std::string caption = Window::captionOfKey(place), term = "Keys." + caption;
    return Localization::has(term) ? Localization::text(term) : caption;
}

constexpr char usedSetting[] = "Keys";
} // namespace

std::span<const Keys::Row> Keys::all() { return rows; }
std::string Keys::Caption(KeyFor use) { return captionOf(rows[+use].place); }

/// What has no text of its own stands with the one before.
std::vector<Keys::Line> Keys::Lines()
{
    std::vector<Line> lines;
    for (const Row& row : rows) {
        const std::string term = "Keys." + enumName(row.use);
        if (!lines.empty() && !Localization::has(term)) {
            lines.back().keys += ' ' + captionOf(row.place);
            continue;
        }
        const bool hasOther = row.other != 0 && row.use > Right && row.other != keypadEnter;
        lines.push_back(
            {captionOf(row.place) + (hasOther ? ", " + captionOf(row.other) : ""), Localization::text(term)});
    }
    for (const std::string mouse : {"Keys.RightButton", "Keys.Wheel"})
        lines.push_back({Localization::text(mouse), Localization::text(mouse + "Does")});
    return lines;
}

bool Keys::AreUsed() { return Settings::integer(usedSetting) != 0; }

void Keys::NoteUse()
{
    if (AreUsed()) return;
    Settings::setInteger(usedSetting, 1);
    Settings::save();
    KeyButton::ShowLetters();
}
