/*
 * Merges the default key bindings with the player's changes from the settings, and turns the
 * result into captions and a list for the player. The merged table is built on first use and
 * shared by the functions here. Change() and Restore() edit it in place and then call keep(),
 * which stores only the differences from the defaults, rebuilds the table and refreshes the
 * letters on the buttons. Rows stand in the order of KeyFor, so the value of an action is also its
 * index. A separate setting records whether the player uses keys at all.
 */
#include "ui/Keys.h"

#include "core/StringMng.h"
#include "engine/Json.h"
#include "engine/Localization.h"
#include "engine/render/Window.h"
#include "engine/Settings.h"
#include "engine/ui/TouchHandler.h"
#include "ui/KeyButton.h"

#include <array>
#include <map>
#include <tuple>

namespace
{
// SDL numbers the letters alphabetically from A = 4, so 'W' gives 22 + 4 = 26.
constexpr int letter(char c) { return c - 'A' + 4; }
// Only for 1 to 9, which give 30 to 38. SDL puts the zero after the nine, and digit(0) would be
// 29, the scancode of Z.
constexpr int digit(int n) { return n + 29; }
constexpr int enter = 40, tab = 43, space = 44, right = 79, left = 80, down = 81, up = 82, keypadEnter = 88;

using enum KeyFor;
// Columns: action, first key, second key, window. The order must match KeyFor.
constexpr Keys::Row usual[] = {
    {Forward, letter('W'), up},
    {Left, letter('A'), left},
    {Backward, letter('S'), down},
    {Right, letter('D'), right},
    {Strike, space},
    {GoOn, space, letter('F')}, // shares the keys of Strike and Offer: only one of them is available at a time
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
    {Back, Key::escapePlace},
};
// Lookups such as `rows()[+Strike]` rely on this order. A row that is missing or in the wrong
// place stops the build.
constexpr bool isInOrder()
{
    for (size_t i = 0; i < std::size(usual); ++i)
        if (static_cast<size_t>(+usual[i].use) != i) return false;
    return std::size(usual) == enumEntries<KeyFor>().size();
}
static_assert(isInOrder());

// These bindings are neither loaded nor saved: GoOn is derived from Strike and Offer, and Change()
// refuses the keys of Enter and Back.
bool isFixed(KeyFor use) { return use == GoOn || use == Enter || use == Back; }

// ---- Changes by the player

constexpr char usedSetting[] = "Keys";
const Settings::OfPlayer keysAreKept(Keys::settingsKey), useOfKeysIsKept(usedSetting);

/// Key bindings that the player has changed, as the settings store them: two scancodes for each action.
using OwnKeys = std::map<std::string, std::array<int32_t, 2>>;

// Starts from the defaults and replaces both keys of each action that has a saved entry. Saved
// names that match no action are ignored, because the loop goes over the rows.
std::vector<Keys::Row> withOwn()
{
    std::vector<Keys::Row> rows(std::begin(usual), std::end(usual));
    const std::string saved = Settings::text(Keys::settingsKey);
    if (!saved.empty())
        Guard("the player's keys", [&] {
            const auto own = fromJson<OwnKeys>(Json::parse(saved));
            for (Keys::Row& row : rows)
                if (const auto found = own.find(std::string(enumName(row.use)));
                    found != own.end() && !isFixed(row.use))
                    std::tie(row.place, row.other) = std::tie(found->second[0], found->second[1]);
        });
    // Has to follow the player's changes: if Strike has moved to X, GoOn reacts to X and to the
    // first key of Offer.
    rows[+GoOn].place = rows[+Strike].place;
    rows[+GoOn].other = rows[+Offer].place;
    return rows;
}

std::vector<Keys::Row>& rows()
{
    static std::vector<Keys::Row> rows = withOwn();
    return rows;
}

// An action that is back on its default keys drops out of the saved map, and an empty map removes
// the setting altogether.
void keep()
{
    OwnKeys own;
    for (const Keys::Row& row : rows())
        if (!isFixed(row.use) && (row.place != usual[+row.use].place || row.other != usual[+row.use].other))
            own[std::string(enumName(row.use))] = {row.place, row.other};
    own.empty() ? Settings::remove(Keys::settingsKey) : Settings::setText(Keys::settingsKey, toJson(own).text());
    Settings::save();
    // Reloading also derives the keys of GoOn again, which Change() may have altered.
    rows() = withOwn();
    KeyButton::ShowLetters();
}

// ---- Texts

/// Returns the label of a key, translated if possible.
std::string captionOf(int place)
{
    if (place == 0) return "";
    // A key labelled "X" is looked up as "Keys.X"; without such a text, the plain label is used.
    const std::string caption = Window::captionOfKey(place), term = "Keys." + caption;
    return Localization::has(term) ? Localization::text(term) : caption;
}

std::string textOf(KeyFor use)
{
    // Relies on the four directions being first in KeyFor: Left becomes "Keys.WalkLeft", while Bag
    // becomes "Keys.Bag". The five skills share one text with a number: Skill3 gives 8 - 6 + 1 =
    // 3.
    if (use < Skill1 || use > Skill5) return Localization::text((use > Right ? "Keys." : "Keys.Walk") + enumName(use));
    return StringMng::Format(Localization::text("Keys.Skill"), +use - +Skill1 + 1);
}
} // namespace

std::span<const Keys::Row> Keys::all() { return rows(); }
std::string Keys::Caption(KeyFor use) { return captionOf(rows()[+use].place); }

std::vector<Keys::Line> Keys::Lines()
{
    std::vector<Line> lines;
    for (const Row& row : rows()) {
        std::string keys = captionOf(row.place);
        // For Enter, the second key, on the keypad, is not listed.
        if (row.use != Enter && row.other != 0) keys += (keys.empty() ? "" : ", ") + captionOf(row.other);
        // Actions that have lost their keys stay in the list, so that the player can bind them
        // again.
        lines.push_back({keys.empty() ? Localization::text("Keys.None") : keys, textOf(row.use),
                         isFixed(row.use) ? std::nullopt : std::optional(row.use)});
    }
    for (const std::string mouse : {"Keys.RightButton", "Keys.Wheel"})
        lines.push_back({Localization::text(mouse), Localization::text(mouse + "Does"), {}});
    return lines;
}

bool Keys::Change(KeyFor use, int place)
{
    if (place == enter || place == keypadEnter || place == Key::escapePlace) return false;
    // Takes the key away from every action, including `use` itself. An action that loses its first
    // key moves its second one up: if Bag gets W, Forward keeps the up arrow as its only key.
    // Clearing `other` first prevents the same key from moving up.
    for (Row& row : rows()) {
        if (row.other == place) row.other = 0;
        if (row.place == place) row.place = std::exchange(row.other, 0);
    }
    Row& row = rows()[+use];
    row.place = place;
    if (use > Right) row.other = 0; // keeps the arrows for walking
    keep();
    return true;
}

void Keys::Restore()
{
    rows().assign(std::begin(usual), std::end(usual));
    // Finds no differences now, and therefore deletes the saved changes.
    keep();
}

bool Keys::AreUsed() { return Settings::integer(usedSetting) != 0; }

void Keys::NoteUse()
{
    // Only the first use writes the settings and makes the letters appear.
    if (AreUsed()) return;
    Settings::setInteger(usedSetting, 1);
    Settings::save();
    KeyButton::ShowLetters();
}
