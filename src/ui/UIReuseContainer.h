#pragma once

#include "engine/Slots.h"
#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"

/// A list of any length in a scroll view. It has only as many rows as show at once, and fills them anew as it scrolls:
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
/// The rows are filled at the end of the frame. A layout file gives it the fields of a scroll view, such as "viewSize",
/// and of its "uiTable", whose padding is the gap between rows.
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

    /// Shows data row `index` on a row object.
    Row onResetData;
    /// For the owner: which data row is selected, or -1.
    int32_t selectIndex = -1;

    // ---- Whenever the data have changed: Clear, and then one of the others. They scroll to the start or to the end.
    void Clear();
    /// Rows of one height, one below the other; columns only make the contents wider.
    void Resize(int32_t maxCountX, int32_t maxCountY, bool bLast);
    /// Rows of different heights: how high all are together, and where each begins, from 0 downwards. The list goes on
    /// using these tops.
    void Resize(float height, Held<Tops> list, bool bLast);
    /// One more of those, at the end.
    void ResizeAddHeight(float addHeight, bool bLast);

    /// Fills the rows in view again.
    void Repaint();

    // ---- The row objects, for what all of them need once. Which data row one shows changes.
    /// Makes them anew, for the present size of the view and of the row template. They are made again, and told of again,
    /// when the view changes its size.
    void CalculateSize(const Callback<void(const Ref<GameObject>& row)>& actionInstantiate = {});
    void GetData(const Row& action) const;
    Ref<GameObject> GetData(int32_t index) const;

    Ref<UIScrollView> uiScrollView;
    Ref<Table> uiTable;   // above the rows
    Ref<Widget> uiWidget; // as large as all data rows together
    /// The row template: what the layout names, "baseSource": "baseFriendItem", or what the window has set when it was
    /// created, or the one beside the list.
    Ref<GameObject> baseSource;
    Size viewSize, itemSize;  // of the view, and of a row with its padding
    Size showCount, maxCount; // how many rows fit into the view, and how many there are
    Held<Tops> listY;         // none when all are of one height

    void buildParts(LayoutBuilder& builder) override;
    LAYOUT_FIELDS()

protected:
    void created() override;
    void afterUpdated() override;

private:
    void MakeRows();
    void SetContentSize(int32_t width, int32_t height, bool bLast);
    void ResetData(int32_t startIndex);

    std::string templateName; // in the layout
    std::vector<Ref<GameObject>> listGameObject;
    Callback<void(const Ref<GameObject>&)> onInstantiate;
    float oldScrollBarValue = -1;
    int32_t oldStartIndex = -1;
};
