#pragma once

#include "engine/Slots.h"
#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"

/// Virtualised list (recycled rows) in a scroll view. Refills a few row objects while the player scrolls:
///
///     Template<FriendItem> baseFriendItem;          // in the window: the list finds its row template beside it
///     Ref<UIReuseContainer> uiReuseContainer;
///
///     uiReuseContainer->onResetData = {this, &UIFriend::OnResetData};     // when the window is created
///     uiReuseContainer->Clear();                                          // whenever the data have changed
///     uiReuseContainer->Resize(1, friends.size(), false);
///
///     void UIFriend::OnResetData(int32_t index, const Ref<GameObject>& row) { row->get<FriendItem>()->SetData(…); }
///
/// Resize() does not fill the rows itself: the list does so in its next afterUpdated(). The layout accepts the fields of a
/// scroll view, such as "viewSize", and of its "uiTable", whose padding is the gap between rows.
class UIReuseContainer : public Component
{
public:
    struct Size
    {
        int32_t x = 0, y = 0;
        Size() = default;
        Size(int32_t x, int32_t y) : x(x), y(y) {}
        explicit Size(Vec2 size);
        friend bool operator==(const Size&, const Size&) = default;
    };
    using Row = Callback<void(int32_t index, const Ref<GameObject>& row)>;
    using Tops = std::vector<float>;

    /// Called to fill a row with the entry `index`.
    Row onResetData;
    /// Selected data index, or -1. Set by the owner of the list; Clear() resets it.
    int32_t selectIndex = -1;

    // ---- After each change of the data: Clear, then one of the others, which scroll to the start or end (`bLast`)
    void Clear();
    /// Sets the number of rows in a list with rows of equal height. `maxCountX` only widens the content.
    void Resize(int32_t maxCountX, int32_t maxCountY, bool bLast);
    /// Sets rows of different heights. `height`: total height of the rows; `list`: distance of each row's top from the top of
    /// the list. Keeps `list`, and extends it in ResizeAddHeight().
    void Resize(float height, Held<Tops> list, bool bLast);
    /// Appends a row of the height `addHeight` to a list with rows of different heights.
    void ResizeAddHeight(float addHeight, bool bLast);

    /// Fills the visible rows again.
    void Repaint();

    // ---- Row objects, to prepare each of them once. The data index of a row changes
    /// Creates the row objects that the view needs, and calls `actionInstantiate` for each. The list does this again when the
    /// size of its view changes.
    void CalculateSize(const Callback<void(const Ref<GameObject>& row)>& actionInstantiate = {});
    void GetData(const Row& action) const;
    Ref<GameObject> GetData(int32_t index) const;

    Ref<UIScrollView> uiScrollView;
    Ref<Table> uiTable;   // parent of the rows
    Ref<Widget> uiWidget; // has the size of all data rows together
    /// Row template. If it is null, the list searches for one with RowTemplate::beside(). The layout can give the name of the
    /// template: "baseSource": "baseFriendItem".
    Ref<GameObject> baseSource;
    Size viewSize, itemSize;  // size of the view, and of a row with its padding
    Size showCount, maxCount; // rows that fit into the view, and rows in total
    Held<Tops> listY;         // null if all rows have equal heights

    void buildParts(LayoutBuilder& builder) override;
    LAYOUT_FIELDS()

protected:
    void created() override;
    void afterUpdated() override;

private:
    void MakeRows();
    void SetContentSize(int32_t width, int32_t height, bool bLast);
    void ResetData(int32_t startIndex);

    std::string templateName; // set by the layout
    std::vector<Ref<GameObject>> listGameObject;
    Callback<void(const Ref<GameObject>&)> onInstantiate;
    float oldScrollBarValue = -1;
    int32_t oldStartIndex = -1;
};
