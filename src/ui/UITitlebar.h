#pragma once

#include "engine/DateTime.h"
#include "engine/Math.h"
#include "ui/TitlebarCounter.h"
#include "ui/UIInternalBase.h"

struct _USER_DATA;

/// What lies above a window that fills the screen: its title, the way back and out, and what the player has of the
/// currencies that matter there. It looks for changes itself, while it shows, and then calls its window's
/// UpdateRubyGold. A window only has to hold one:
///
///     Ref<UITitlebar> uiTitlebar;
///
/// It shows gold, rubies and diamonds, unless the window's layout file names others:
///
///     "uiTitlebar": {"counters": ["Gold", "ArenaPoint", "Item"]}
///
/// All that there are, and how they look, stands in content/UI/Parts/UITitlebar.json. Whatever is said here of a counter
/// that the window does not have changes nothing.
class UITitlebar : public UIInternalBase
{
public:
    void SetTitle(const std::string& title);
    /// Draws what has changed at once; with `bAni`, it catches the eye.
    void UpdateData(bool bAni = false);

    void ShowMileage(bool show) { Show("Mileage", show); }
    void ShowSocial(bool show) { Show("Social", show); }
    void ShowArenaPoint(bool show) { Show("ArenaPoint", show); }
    void ShowRoulettePoint2(bool show) { Show("RoulettePoint2", show); }
    void ShowLuckCoin(bool show) { Show("LuckyCoin", show); }
    /// Counts any item of the bag, with a picture of it; 0: none.
    void ShowItem(bool show, int32_t itemID, const std::string& spriteName);
    /// What is left until something ends; before it starts, how long it will last. By the server's clock.
    void ShowRemainTimer(bool show, DateTime startTime, DateTime expireTime);
    void ShowRemainTimer(bool show, int32_t seconds);

    /// Points to the counter of an item, such as 2 for gold.
    void Attention(int32_t nItemID);
    /// Gold, rubies, diamonds or friendship points fly from there to their counter.
    void AddAcquire(int32_t itemID, int32_t amount, Vec3 worldStart);
    /// Tells what an item is, and how many there are.
    static void Tooltip(int32_t nItemID, int32_t point);

    /// By its name in the layout; none if the window does not show it.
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

    LAYOUT_FIELDS(labelTitle, buttonClose, buttonBack) // of two for one key, the later one takes it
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
    /// One beside the other, with the title in the room that they leave.
    void Arrange();

    std::vector<Shown> counters; // from left to right
    int32_t itemID = 0;          // of the counter "Item"
    bool hasChanged = false;     // and its window does not know yet
    Ref<Component> byLayout;     // none: which buttons call these is up to the layout
};
LAYOUT_COMPILED_ONCE(UITitlebar)
