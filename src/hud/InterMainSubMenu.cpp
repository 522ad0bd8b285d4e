/*
 * Builds the submenu from one constant table, in which each row describes a button: its place,
 * picture, text, target window and optional lock, tutorial and log event. A click and the static
 * Take follow the same path: LeaveFor receives the kind of place the window needs, and a callback
 * that opens it through take(). Locks are refreshed at each opening, labels at creation and after
 * a change of language. A new button normally needs only a new table row, plus an entry in
 * newsBehind if its badge signals the news of other windows.
 */
#include "hud/InterMainSubMenu.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/items/InterItemUpgrade.h"
#include "features/quests/CTutorial.h"
#include "features/quests/InterTutorial.h"
#include "features/quests/Journey.h"
#include "features/quests/TutorialManager.h"
#include "player/GameData.h"
#include "ui/BadgeManager.h"
#include "ui/KeyButton.h"
#include "ui/NGUIManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterMainSubMenu_new.prefab", InterMainSubMenu)
COMPONENT(SubMenuIcon)

struct Way
{
    // Index into uiRows, so it must stay below 5.
    size_t row;
    const char* name; // name of the sprite and of the text
    // Null if the click is not logged.
    const char* event = nullptr;
    NGType window;
    // Passed to GameData::CheckContentLimit, which decides whether the lock is shown.
    int32_t contentLimit = 0;
    int32_t tutorial = 0;
    int32_t key = 0; // key of the control in the tutorial table
};

// Values are assigned by position, so a later field needs the earlier ones written out: the skill
// entry has limit 1, tutorial 0 and key 100210. Take searches by window and uses the first match,
// so a window should appear only once.
constexpr Way ways[] = {
    {0, "ui_icon_character", nullptr, NGType::CharacterInfoMine},
    {0, "ui_icon_character_gradeUp", "promotion_submenu", NGType::Receiving, 0, 2200},
    {0, "ui_icon_character_summon", "pets_submenu", NGType::PetBook, 0, 2300},
    {0, "ui_icon_character_skill", "skill_submenu", NGType::SkillList, 1, 0, 100210},
    {0, "ui_icon_character_star", "constellationlist_submenu", NGType::ConstellationList, 16},
    {1, "ui_icon_item_inven", "inven_submenu", NGType::Inventory},
    {1, "ui_icon_item_forge", "smithy_submenu", NGType::ItemUpgrade},
    {1, "ui_icon_item_making", "making_submenu", NGType::ItemMaking},
    {1, "ui_icon_item_clothes", "shopList_submenu", NGType::ShopList},
    {1, "ui_icon_shop", nullptr, NGType::Shop},
    {1, "ui_icon_trade", nullptr, NGType::Treasure},
    {2, "ui_icon_quest_quest", "quest_submenu", NGType::Quest},
    {2, "ui_icon_quest_book", "collection_submenu", NGType::Book},
    {2, "ui_icon_quest_achievement", nullptr, NGType::Achievement, 14, 0, 100206},
    {2, "ui_icon_quest_title", nullptr, NGType::Title},
    {2, "ui_icon_quest_activity", nullptr, NGType::Activity},
    {2, "ui_icon_quest_petExplore", "adventure_submenu", NGType::PetExplore},
    {3, "ui_icon_Dungeon_normal", nullptr, NGType::DungeonList},
    {3, "ui_icon_Dungeon_party", "partydungeon_submenu", NGType::PartyDungeonList},
    {3, "ui_icon_battle", "arena_submenu", NGType::ArenaList},
    {3, "ui_icon_guild", "guild_submenu", NGType::Guild, 8},
    {3, "ui_icon_friend", "friend_submenu", NGType::FriendList},
    {3, "ui_icon_honor", nullptr, NGType::Rank},
    {4, "mail", nullptr, NGType::Mail},
    {4, "ui_icon_event_event", "event_submenu", NGType::Event},
    {4, "ui_icon_event_attend", nullptr, NGType::Attend},
    {4, "ui_icon_exchange", nullptr, NGType::Exchange, 17},
    {4, "ui_icon_setting", nullptr, NGType::Setting},
};

/// Returns the value of BadgeItem::listPath for the submenu button that opens `window`: the names of the windows whose news the
/// button's badge signals.
std::vector<std::string> newsBehind(NGType window)
{
    // By default a button signals the news of its own window. The windows below are replaced by
    // others, so their own names are not in the list.
    std::vector<NGType> windows{window};
    if (window == NGType::ConstellationList) windows = {NGType::Constellation};
    if (window == NGType::Book) windows = {NGType::MonsterBook, NGType::ItemBook};
    if (window == NGType::FriendList) windows = {NGType::Friend, NGType::Teacher};
    if (window == NGType::ShopList) windows = {NGType::ShopEffect};
    std::vector<std::string> names;
    for (const NGType each : windows) {
        // These two are listed even if BadgeManager does not know them yet. Any other unknown
        // window is left out, so the result can be empty.
        const bool reportsWhenLoaded = each == NGType::Activity || each == NGType::Attend;
        if (reportsWhenLoaded || BadgeManager::IsExists(each)) names.push_back(enumName(each));
    }
    return names;
}

Begins placeOf(NGType window)
{
    const bool isForFights =
        window == NGType::DungeonList || window == NGType::PartyDungeonList || window == NGType::ArenaList;
    return isForFights ? Begins::InTheField : Begins::Here;
}

void take(const Way& way)
{
    if (way.event) Analytics::LogEvent(way.event);
    const auto windows = NGUIManager::instance();
    // This window's OnOpen takes arguments, so it is opened directly and skips the tutorial step
    // below.
    if (way.window == NGType::ItemUpgrade)
        return windows->GetUI<InterItemUpgrade>(way.window, true)->OnOpen(nullptr, 0);
    windows->GetUIAsync<NGUIBehaviour>(way.window, [&way](const auto& window) {
        window->OnOpen();
        // Runs inside the callback because it needs the object of the loaded window, after OnOpen.
        if (way.tutorial != 0) TutorialManager::CheckTutorialButtonClick(way.tutorial, 1, window->object());
    });
}
} // namespace

void InterMainSubMenu::created()
{
    for (const Way& way : ways) {
        const auto icon = baseIcon.copy(uiRows[way.row]->object());
        // The object's name is also the key of the label: UpdateLanguage looks up the text with
        // it, so renaming the object would change the text.
        icon->object()->name = way.name;
        icon->spriteIcon->setSpriteName(way.name);
        icon->contentLimit = way.contentLimit;
        icon->badge->listPath = newsBehind(way.window);
        // Capturing by reference works because `way` refers to an element of the constant table,
        // which outlives the buttons, and not to a loop copy.
        icon->onClick.add({this, [&way] { LeaveFor(placeOf(way.window), [&way] { take(way); }); }});
        if (way.key != 0) icon->object()->add<CTutorial>()->keyValue = way.key;
        // Adds one mark per matching key row, so a window with two keys gets two marks, both at
        // the same offset.
        for (const Keys::Row& row : Keys::all()) {
            if (row.page != way.window) continue;
            const auto mark = icon->object()->add<KeyButton>();
            mark->keys = {row.use};
            mark->letter = {-34, 30};
        }
    }
    // Only after all copies exist, so that each grid arranges its complete set of buttons.
    for (const auto& row : uiRows) row->reposition();
    UpdateLanguage();
}

void InterMainSubMenu::UpdateLanguage()
{
    for (const auto& icon : object()->getAllBelow<SubMenuIcon>(true))
        icon->label->setText(Localization::text(icon->object()->name));
}

void InterMainSubMenu::enabled() { Tweener::replay(anim->object()); }

void InterMainSubMenu::Take(NGType page)
{
    const Way* const way = std::ranges::find(ways, page, &Way::window);
    // A window without a button is ignored.
    if (way == std::end(ways)) return;
    const auto lesson = NGUIManager::instance()->GetUI<InterTutorial>(NGType::Tutorial, false);
    // Asks the tutorial to move on to this button's control; if it refuses, the window stays
    // closed. Buttons without a tutorial control pass 0.
    if (lesson && InterTutorial::IsExplaining() && !lesson->SkipTo(way->key)) return;
    LeaveFor(placeOf(page), [way] { take(*way); });
}

void InterMainSubMenu::OnOpen()
{
    // Checked at each opening, because the player can unlock content between two openings.
    for (const auto& icon : object()->getAllBelow<SubMenuIcon>(true))
        icon->goLock->setActive(!GameData::CheckContentLimit(icon->contentLimit));
    NGUIBehaviour::OnOpen();
}

void InterMainSubMenu::OnClose(bool bBack)
{
    // After finish() the menu stays open, so a further call is needed to close it.
    if (bOpened && anim->isEnabled() && anim->factor() < 1)
        anim->finish();
    else
        NGUIBehaviour::OnClose(bBack);
}
