/*
 * Shows the effects window and decides which of its tabs get a badge. UpdateData() refills the
 * list and the badges, then leaves the effects on the model and the ability totals to a callback
 * of ShowCharacter(). The badge counts are shared by the whole file: countNews() brings them up to
 * date before they are used, HasSeen() sets one to 0, and leaving the character clears them.
 */
#include "features/shop/InterShopEffect.h"
#include "ui/BadgeManager.h"

#include "core/CoroutineAgent.h"
#include "engine/LayoutBuilder.h"
#include "player/CharacterScope.h"
#include "player/Effects.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"

#include <set>

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterShopEffect.prefab", InterShopEffect)

constexpr uint32_t isNew = 4;

/// Number of effects that the badge of each tab announces, by table type: new effects for sale, or the player's expired
/// effects. 0 once the player has opened the tab. Empty until countNews() has run.
std::optional<std::map<UIShopEffect::TableType, std::array<int32_t, 4>>> news;
std::set<int32_t> expired; // serials of the expired effects at the last run of countNews()

// Counts new goods once per character, but looks for expired effects on every run. Only serials
// unknown to the last run are added, so a tab that was seen stays clear until another effect
// expires: {5} followed by {5, 8} adds 1.
void countNews()
{
    const auto add = [](UIShopEffect::TableType type, const _TABLE_EFFECTGOODS* goods) {
        auto& tabs = (*news)[type];
        // The cast turns a negative tab into a huge number, so one comparison rejects both ends of
        // the range.
        if (goods && static_cast<size_t>(goods->Tap()) < tabs.size()) ++tabs[static_cast<size_t>(goods->Tap())];
    };
    if (!news) {
        news.emplace();
        for (const auto* goods : tables().Query("dwServiceStep <= {0} and dwVisible == 1 and dwGoodsTypeBuy == {1}",
                                                tables().mTableEffectGoods, GameData::Inst()->dwServiceStep, isNew))
            add(UIShopEffect::Shop, goods);
    }
    const std::set<int32_t> known = std::exchange(expired, {});
    for (const _EFFECT_DATA* effect : GetEffect_Expire(user())) {
        expired.insert(effect->nSerial);
        if (!known.contains(effect->nSerial))
            add(UIShopEffect::Owned, tables().mTableEffectGoods.Find(effect->nEffectID));
    }
}

ON_CHARACTER_LEFT
{
    news.reset();
    expired.clear();
}
} // namespace

void InterShopEffect::created()
{
    NGUIBehaviour::created();
    uiShopEquip->battleSetTab->onSetPreset = {this, [this](int32_t) { UpdatEquipEffect(); }};
}

void InterShopEffect::started() { uiTitlebar->SetTitle(TableHelper::GetString(853)); }

void InterShopEffect::OnOpen()
{
    NGUIBehaviour::OnOpen();
    UpdateData();
}

void InterShopEffect::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    CheckNewContent(false);
    EnableNGUIDestroy(60);
}

void InterShopEffect::UpdateData()
{
    // UpdateMyCreaturePC() can call this while the window is closed.
    if (!IsOpened()) return;
    uiShopEffect->UpdateData();
    CheckNewContent(false);
    UIShopEquip::ShowCharacter({this, [this] {
                                    UpdatEquipEffect();
                                    UpdateAbilityInfo();
                                }});
}

void InterShopEffect::UpdatEquipEffect()
{
    uiShopEffect->UpdateData();
    uiShopEffect->ShowEffects();
}

void InterShopEffect::UpdateAbilityInfo()
{
    _ABILITY_INFO all;
    for (int32_t tab = 0; tab < +eEFFECTSLOT::TOTAL_EFFECTSLOT; ++tab)
        for (const EffectGoods& goods : uiShopEffect->HaveGoods(tab)) {
            // A running effect counts with its first ability row, any other owned effect with its
            // second.
            const uint32_t abilities = goods.isRunning() ? goods.tbl->dwAbility_01 : goods.tbl->dwAbility_02;
            if (const auto* const row = tables().mTableEffectGoodsAbility.Find(abilities)) all.Add(row->info);
        }
    uiShopEquip->ShowAbilities(all);
}

// ---- Badges

void InterShopEffect::CheckBadgeTab(const Callback<void(int32_t, uint32_t)>& callback)
{
    if (!GameData::Inst()->_UserData || !GameData::CheckContentLimit(ContentLimit)) return;
    countNews();
    for (const auto& [type, tabs] : *news) {
        // Tab 2 of the owned effects reports key 10 and then 13.
        const int32_t key = type * 10;
        if (std::ranges::all_of(tabs, [](int32_t count) { return count == 0; })) continue;
        callback(key, 0);
        for (int32_t tab = 0; tab < std::ssize(tabs); ++tab)
            if (tabs[static_cast<size_t>(tab)] > 0) callback(key + 1 + tab, 1);
    }
}

BADGE(NGType::ShopEffect, InterShopEffect, Repeat)
void InterShopEffect::CheckBadgePath(Callback<void(bool)> actionResult)
{
    bool hasNews = false;
    CheckBadgeTab([&](int32_t, uint32_t) { hasNews = true; });
    actionResult(hasNews);
}

void InterShopEffect::HasSeen(UIShopEffect::TableType type, int32_t tab)
{
    // Makes sure that `news` exists, and counts fresh expiries now so that they are cleared too.
    // at() throws if `tab` is not 0 to 3.
    countNews();
    (*news)[type].at(static_cast<size_t>(tab)) = 0;
}

void InterShopEffect::CheckNewContent(bool)
{
    ClearBadgeTabCurData();
    bool hasNews = false;
    CheckBadgeTab({this, [&](int32_t key, uint32_t data) {
                       hasNews = true;
                       // Subtab badges are added only for the table on display: 13 / 10 is 1.
                       // `hasNews` also covers the other table.
                       if (data == 0 || key / 10 == uiShopEffect->nTableType) AddBadgeTabCurData(key, data, nullptr);
                   }});
    ShowBadgePath(hasNews);
}
