#pragma once

#include "engine/DateTime.h"
#include "engine/Math.h"
#include "ui/TitlebarCounter.h"
#include "ui/UIInternalBase.h"

struct _USER_DATA;

/// Title bar of a full-screen window: title, back and close buttons, currency counters. While visible, it polls the amounts,
/// and calls the window's UpdateRubyGold after changes. A window only needs this field, listed in its LAYOUT_FIELDS:
///
///     Ref<UITitlebar> uiTitlebar;
///
/// Default counters are gold, rubies and diamonds. A layout can select others:
///
///     "uiTitlebar": {"counters": ["Gold", "ArenaPoint", "Item"]}
///
/// content/UI/Parts/UITitlebar.json defines all counters. Calls for a counter that the window does not have do nothing.
class UITitlebar : public UIInternalBase
{
public:
    void SetTitle(const std::string& title);
    /// Draws changed amounts. `bAni`: with the highlight animation.
    void UpdateData(bool bAni = false);

    void ShowMileage(bool show) { Show("Mileage", show); }
    void ShowSocial(bool show) { Show("Social", show); }
    void ShowArenaPoint(bool show) { Show("ArenaPoint", show); }
    void ShowRoulettePoint2(bool show) { Show("RoulettePoint2", show); }
    void ShowLuckCoin(bool show) { Show("LuckyCoin", show); }
    /// Shows or hides the counter for the inventory item `itemID`, with the icon `spriteName`. With `itemID` 0, the counter has
    /// no number.
    void ShowItem(bool show, int32_t itemID, const std::string& spriteName);
    /// Shows or hides a countdown. It begins with the time left until `expireTime` or, if `startTime` is in the future, with
    /// the time from `startTime` to `expireTime`. Both parameters are in server time.
    void ShowRemainTimer(bool show, DateTime startTime, DateTime expireTime);
    void ShowRemainTimer(bool show, int32_t seconds);

    /// Plays the highlight animation of the counter for the item `nItemID`, such as 2 for gold. Ignores the counter
    /// "LuckyCoin".
    void Attention(int32_t nItemID);
    /// Animates gold, rubies, diamonds or friendship points from `worldStart` to their counter.
    void AddAcquire(int32_t itemID, int32_t amount, Vec3 worldStart);
    /// Shows the description and the amount of an item.
    static void Tooltip(int32_t nItemID, int32_t point);

    /// Returns a counter by its name in the layout; null if the window does not have it.
    Opt<TitlebarCounter> GetCounter(std::string_view name) const;

    // ---- For buttons
    void OnBack();
    void OnClose() override;
    void OnAddRuby();
    void OnAddRubyBind();
    void OnAddGold();
    void OnAddSkill();
    void OnAddSocial();
    void OnAddStar();
    void OnAddMileage();
    void OnOpenConstellation();

    Opt<Label> labelTitle;
    Opt<Button> buttonBack, buttonClose;

    LAYOUT_FIELDS(labelTitle, buttonClose, buttonBack) // buttonBack last: it gets keys that both have
    LAYOUT_HANDLERS(On(buttonBack, OnBack), On(buttonClose, OnClose),
                    On(byLayout, OnAddRuby, OnAddRubyBind, OnAddGold, OnAddSkill, OnAddSocial, OnAddStar, OnAddMileage,
                       OnOpenConstellation))
    void buildParts(LayoutBuilder& builder) override;

protected:
    void created() override;
    void enabled() override;
    void updated() override;

private:
    struct Kind;
    static const std::array<Kind, 17> kinds;
    struct Shown
    {
        const Kind& kind;
        Ref<TitlebarCounter> counter;
    };

    const Shown* Find(std::string_view name) const;
    void Show(std::string_view name, bool show);
    void Draw(const Shown& shown, const _USER_DATA& user, bool bAni);
    int32_t ItemOf(const Kind& kind) const;
    /// Places the counters side by side, and the title in the remaining space.
    void Arrange();

    std::vector<Shown> counters; // from left to right
    int32_t itemID = 0;          // item of the counter "Item"
    bool hasChanged = false;     // the window has not been notified yet
    Ref<Component> byLayout;     // always null: the layout binds these handlers
};
LAYOUT_COMPILED_ONCE(UITitlebar)
