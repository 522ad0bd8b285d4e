/*
 * Shows the title, the buttons and a row of currency counters for a window. The layout names the
 * counters it wants; buildParts() matches the names with the table `kinds`, which tells how to
 * read each amount from the user data. On updates, UpdateData() passes the counters to Draw(),
 * which redraws those whose amount differs and sets hasChanged, and updated() then reports this to
 * the window. Show() switches single counters on or off and calls Arrange() to close the gaps.
 * Most buttons open another window or the shop.
 */
#include "ui/UITitlebar.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/ui/Filling.h"
#include "engine/ui/TouchArea.h"
#include "features/shop/InterShop.h"
#include "hud/InterItemAcquire.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "ui/InterToolTip.h"
#include "ui/NGUIManager.h"
#include "ui/RemainTimer.h"
#include "ui/UICommon.h"

#include <ranges>

LAYOUT_COMPILED_HERE(UITitlebar)

namespace
{
PART("UI/Parts/UITitlebar.json", UITitlebar)

template <ePOINT point> int32_t points(const _USER_DATA& user, int32_t) { return user.nPoint[+point]; }

int32_t inBag(const _USER_DATA& user, int32_t itemID)
{
    // No item is chosen. -1 keeps this apart from an item of which the user has none.
    if (itemID == 0) return -1;
    // The count is limited to the largest int32_t instead of wrapping round to a negative amount.
    return static_cast<int32_t>(std::min<int64_t>(GetItemData_ItemCount(user, itemID), INT32_MAX));
}

/// Calls `open` if the window `ngType` is not open. If it is open and `window` is another window, closes `window` instead.
void openOrGoBack(const Ref<NGUIBehaviour>& window, NGType ngType, const Action& open)
{
    if (!NGUIManager::instance()->IsLoadedOpened(ngType))
        open();
    else if (window && window->ngType != ngType)
        window->OnClose(true);
}
} // namespace

// Describes one counter: its name, its item and the way to read its amount.
struct UITitlebar::Kind
{
    std::string_view name; // name in layouts
    int32_t itemID;        // item that describes the currency; 0: none
    // If null, Draw() leaves the counter alone, as for "RemainTimer", whose label is run by a
    // RemainTimer component.
    int32_t (*value)(const _USER_DATA& user, int32_t itemID) = nullptr;
    // If false, Attention() passes over the counter.
    bool hasAttention = true;
};

// The position in this table has no effect on the display: the order comes from the layout's
// "counters" list, and entries are looked up by name.
const std::array<UITitlebar::Kind, 17> UITitlebar::kinds{{
    {"Ruby", 3, points<ePOINT::RUBY>},
    {"RubyBind", 4, points<ePOINT::CASH>},
    {"Gold", 2, points<ePOINT::GOLD>},
    {"Skill", 6, points<ePOINT::SKILLPOINT>},
    {"Social", 5, points<ePOINT::SOCIALPOINT>},
    {"Star", 8, inBag},
    {"Star2", 14, inBag},
    {"Mileage", 0, points<ePOINT::MILEAGE>},
    {"MunpaPoint", 34, points<ePOINT::MUNPAPOINT>},
    {"MunpaGold", 35, points<ePOINT::MUNPAGOLD>},
    {"GuildMunpaPoint", 32, [](const _USER_DATA& user, int32_t) { return user.MunpaData.nPoint; }},
    {"GuildMunpaGold", 33, [](const _USER_DATA& user, int32_t) { return user.MunpaData.nGold; }},
    {"ArenaPoint", 38, points<ePOINT::ARENAPOINT>},
    {"RoulettePoint2", 24, points<ePOINT::ROULETTEPOINT2>},
    {"LuckyCoin", 82, points<ePOINT::LUCKYCOIN>, false},
    {"Item", 0, inBag}, // item chosen by the window
    {"RemainTimer", 0}, // seconds
}};

// The counter "Item" has no fixed item; it uses the one last given to ShowItem().
int32_t UITitlebar::ItemOf(const Kind& kind) const { return kind.name == "Item" ? itemID : kind.itemID; }

// ---- Layout

void UITitlebar::buildParts(LayoutBuilder& builder)
{
    UIInternalBase::buildParts(builder);
    object()->add<Filling>()->buildFields(builder);
    TouchArea::on(object()); // blocks touches behind it

    for (const Kind& kind : kinds) builder.said(std::string(kind.name)); // the layout describes them all
    const Json* const names = builder.said("counters");
    // A layout without "counters" gives an empty list, and so a title bar without any.
    for (const Json& name : names ? names->items() : Json::Items()) {
        const auto kind = std::ranges::find(kinds, name.toText(), &Kind::name);
        if (kind == kinds.end()) {
            builder.warn("counters", "there is no counter \"" + name.toText() + "\"");
            continue;
        }
        const auto counter = builder.part<TitlebarCounter>(name.toText(), [](TitlebarCounter&) {});
        if (!counter) continue;
        // The width must be final before created() calls Arrange(), which places the counters by
        // their widths.
        if (!counter->buttonAdd)
            counter->body()->setWidth(counter->body()->width() - 26); // without the space for the button
        counters.push_back({*kind, counter});
        // Item and amount are read at the time of the click, so the tooltip follows later changes.
        // `kind` points into the static table and stays valid.
        counter->onClick.add(this, [this, kind, counter] { Tooltip(ItemOf(*kind), counter->value); });
    }
}

void UITitlebar::created() { Arrange(); }

/// Draws the current amounts, without highlighting changes from the time when the title bar was hidden.
void UITitlebar::enabled()
{
    UIInternalBase::enabled();
    UpdateData();
}

/// Draws changed amounts, and reports changes to the window. Waits while an object registered with NGUIManager::AddFocusObject
/// is visible, so that the amounts do not reveal a result too early.
void UITitlebar::updated()
{
    if (NGUIManager::instance()->IsActiveForceObject()) return;
    UpdateData(true);
    // However many counters have changed, the window gets one call per update. The flag is cleared
    // even if there is no window.
    if (std::exchange(hasChanged, false) && baseNGUI) baseNGUI->UpdateRubyGold();
}

const UITitlebar::Shown* UITitlebar::Find(std::string_view name) const
{
    // Finds only counters that the layout asked for; for other names the result is null.
    const auto found = std::ranges::find(counters, name, [](const Shown& shown) { return shown.kind.name; });
    return found == counters.end() ? nullptr : &*found;
}

Opt<TitlebarCounter> UITitlebar::GetCounter(std::string_view name) const
{
    const Shown* const found = Find(name);
    return found ? found->counter : nullptr;
}

void UITitlebar::Arrange()
{
    constexpr int gap = 8;
    // `right` is the distance from the right edge, and the counters are placed from last to first.
    // With a close button 60 wide it starts at 76; a counter 120 wide raises it to 204, and the
    // title then ends at -212.
    int right = buttonClose ? buttonClose->body()->width() + 2 * gap : gap;
    for (const auto& [kind, counter] : std::views::reverse(counters)) {
        // Counters that are switched off take no space.
        if (!counter->object()->isOn()) continue;
        Widget::Anchors anchors;
        anchors.right = {{}, "area", 1, -right};
        counter->body()->setAnchors(anchors);
        right += counter->body()->width() + gap;
    }
    // Only the right edge of the title changes; its other anchors are kept.
    Widget::Anchors anchors = labelTitle->anchors();
    anchors.right = {{}, "area", 1, -right - gap};
    labelTitle->setAnchors(anchors);
}

// ---- Display

void UITitlebar::SetTitle(const std::string& title) { labelTitle->setText(title); }

void UITitlebar::UpdateData(bool bAni)
{
    const auto& user = GameData::Inst()->_UserData;
    // Without user data the counters keep what they show.
    if (!user) return;
    for (const Shown& shown : counters) Draw(shown, *user, bAni);
    // Rotates an icon as a sign for developers that an error report would contain packets.
    if (GameData::packetCount() != 0) GetCounter("Gold")->spriteIcon->object()->setRotation(GameData::ErrorRotation);
}

void UITitlebar::Draw(const Shown& shown, const _USER_DATA& user, bool bAni)
{
    const auto& [kind, counter] = shown;
    if (!kind.value) return;
    const int32_t value = kind.value(user, ItemOf(kind));
    // An unchanged amount ends here, so that it neither replays the highlight nor sets hasChanged.
    if (value == counter->value) return;
    counter->Draw(value);
    hasChanged = true;
    if (bAni && object()->isActive()) counter->Replay();
}

void UITitlebar::Show(std::string_view name, bool show)
{
    const Shown* const found = Find(name);
    if (!found) return;
    found->counter->object()->setActive(show);
    Arrange();
    const auto& user = GameData::Inst()->_UserData;
    // The amount is drawn at once and without a highlight, since ShowItem() may just have changed
    // the item behind it.
    if (show && user) Draw(*found, *user, false);
}

void UITitlebar::ShowItem(bool show, int32_t newItemID, const std::string& spriteName)
{
    // Must be set before Show(), which draws the amount of this item.
    itemID = newItemID;
    GetCounter("Item")->spriteIcon->setSpriteName(spriteName);
    Show("Item", show);
}

void UITitlebar::ShowRemainTimer(bool show, DateTime startTime, DateTime expireTime)
{
    const DateTime now = GameData::Inst()->GetServerDateTimeNow();
    const auto seconds = [](TimeSpan span) { return static_cast<int32_t>(span.totalSeconds()); };
    if (!show)
        ShowRemainTimer(false, 0);
    else if (startTime < now && expireTime > now)
        ShowRemainTimer(true, seconds(expireTime - now));
    else if (startTime > now && expireTime >= startTime)
        ShowRemainTimer(true, seconds(expireTime - startTime));
    else if (startTime < now && expireTime < now)
        ShowRemainTimer(true, 0);
}

void UITitlebar::ShowRemainTimer(bool show, int32_t seconds)
{
    Show("RemainTimer", show);
    const auto counter = GetCounter("RemainTimer");
    // The component is added to the label on first use and taken again later. Hiding the counter
    // does not set the timer.
    if (show && counter && counter->label)
        counter->label->object()->getOrAdd<RemainTimer>()->SetTimer(static_cast<float>(seconds));
}

void UITitlebar::Attention(int32_t nItemID)
{
    // 0 is excluded because it stands for "no item" in several kinds, which would otherwise match.
    // Only the first match is replayed.
    for (const auto& [kind, counter] : counters)
        if (nItemID != 0 && kind.hasAttention && ItemOf(kind) == nItemID) return counter->Replay();
}

void UITitlebar::AddAcquire(int32_t acquired, int32_t amount, Vec3 worldStart)
{
    for (const auto& [kind, counter] : counters)
        if (acquired >= 2 && acquired <= 5 && kind.itemID == acquired)
            InterItemAcquire::AddIconAcquire(worldStart, counter->spriteIcon, amount);
}

void UITitlebar::Tooltip(int32_t nItemID, int32_t point)
{
    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(nItemID);
    // Without a table row for the item there is no tooltip.
    if (!row) return;
    std::vector<std::string> lines;
    // The comment is an extra line, left out if the item has no valid one.
    if (const std::string comment = row->ItemComment(); StringMng::IsValid(comment)) lines.push_back(comment);
    InterToolTip::ShowText(StringMng::Format("{0} : {1}", row->ItemName(), UICommon::GetDigitNumber(point)), -50, false,
                           lines);
}

// ---- Buttons

void UITitlebar::OnBack()
{
    if (baseNGUI) baseNGUI->OnClose(true);
}

void UITitlebar::OnClose()
{
    if (baseNGUI) baseNGUI->OnClose(false);
}

void UITitlebar::OnAddRuby()
{
    Log::information("OnAddRuby");
    InterShop::OnOpenRuby();
}

void UITitlebar::OnAddRubyBind()
{
    Log::information("OnAddRubyBind");
    InterShop::OnOpenDiamond();
}

void UITitlebar::OnAddGold()
{
    Log::information("OnAddGold");
    InterShop::OnOpenGold();
}

void UITitlebar::OnAddSkill() { Log::information("OnAddSkill"); }
void UITitlebar::OnAddMileage() { Log::information("OnAddMileage"); }

void UITitlebar::OnAddSocial()
{
    Log::information("OnAddSocial");
    NGUIManager::instance()->GetUI(NGType::Friend, true)->OnOpen();
}

void UITitlebar::OnAddStar()
{
    Log::information("OnAddStar");
    // If the endless dungeon is already open below another window, that window closes instead,
    // which leads back to it.
    openOrGoBack(baseNGUI, NGType::DungeonEndless,
                 [] { NGUIManager::instance()->GetUI(NGType::DungeonEndless, true)->OnOpen(); });
}

void UITitlebar::OnOpenConstellation()
{
    Log::information("OnOpenConstellation");
    openOrGoBack(baseNGUI, NGType::Constellation, [] {
        // The window is opened in the callback, once it is available. The callback captures
        // nothing, so it does not depend on the title bar still existing.
        NGUIManager::instance()->GetUIAsync<NGUIBehaviour>(NGType::Constellation,
                                                           [](const Ref<NGUIBehaviour>& window) { window->OnOpen(); });
    });
}
