/*
 * Shows a long list with a few row objects that move to new entries during scrolling. MakeRows()
 * measures the template and creates enough rows for the view; the Resize functions set the content
 * size and invalidate the remembered scroll state. The next afterUpdated() notices this, turns the
 * scroll position into a first entry, and has ResetData() place and fill the rows from there.
 */
#include "ui/UIReuseContainer.h"

#include "engine/ContentLimits.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/ui/Touch.h"
#include "ui/RowTemplate.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIReuseContainer)
}

UIReuseContainer::Size::Size(Vec2 size)
    : x(static_cast<int32_t>(std::lround(size.x))), y(static_cast<int32_t>(std::lround(size.y)))
{
}

void UIReuseContainer::buildParts(LayoutBuilder& builder)
{
    uiScrollView = object()->add<UIScrollView>();
    uiScrollView->buildParts(builder);
    uiScrollView->buildFields(builder);
    uiWidget = builder.part<Widget>("uiWidget", [](Widget& contents) {
        // With the pivot at the top left, the content grows to the right and downwards when it is
        // resized.
        contents.setSize(0, 0);
        contents.setPivot(Pivot::TopLeft);
    });
    uiTable = builder.part<Table>("uiTable", [](Table& rows) { rows.padding = {0, 4}; });
    uiTable->setEnabled(false); // the list places the rows itself
    if (const Json* name = builder.said("baseSource")) templateName = name->toText();
}

void UIReuseContainer::created()
{
    if (listGameObject.empty()) CalculateSize(); // unless the owner has called it
}

// ---- Row objects

void UIReuseContainer::CalculateSize(const Callback<void(const Ref<GameObject>&)>& actionInstantiate)
{
    // The list may be shared with the owner that passed it to Resize(), in which case the owner's
    // list is emptied too.
    if (listY) listY->clear();
    listY = nullptr;
    onInstantiate = actionInstantiate;
    MakeRows();
}

void UIReuseContainer::MakeRows()
{
    for (const auto& row : std::exchange(listGameObject, {}))
        if (row) UICommon::HideDestroy(row);
    if (!baseSource) baseSource = RowTemplate::beside(object(), templateName);
    const Rect row = baseSource ? RowTemplate::bounds(baseSource) : Rect();
    itemSize = Size(Vec2{row.width(), row.height()});
    itemSize.x += static_cast<int32_t>(uiTable->padding.x);
    // At least 1, because the height of a row is a divisor below and in afterUpdated().
    itemSize.y = std::max(itemSize.y + static_cast<int32_t>(uiTable->padding.y), 1);
    viewSize = Size(uiScrollView->panel()->viewSize());
    // Without a usable template there are no row objects. afterUpdated() and ResetData() then
    // return early.
    if (row.height() <= 0) return Log::error("The list " + UICommon::GetPath(object()) + " has no row template.");

    uiTable->object()->setPosition({-row.x0, -row.y1}); // aligns the top of the first row with the content
    // Rounds up: a view of 500 and rows of 120 give 5. A view that starts inside a row can touch
    // one more, and a further object is spare, so 7 are made.
    showCount.y = std::min((viewSize.y + itemSize.y - 1) / itemSize.y, ContentLimits::mostCells);
    for (int32_t i = 0; i < showCount.y + 2; ++i) {
        listGameObject.push_back(Layouts::copy(baseSource, uiTable->object()));
        listGameObject.back()->setPosition({});
        onInstantiate(listGameObject.back());
    }
}

void UIReuseContainer::GetData(const Row& action) const
{
    for (size_t i = 0; i < listGameObject.size(); ++i) action(static_cast<int32_t>(i), listGameObject[i]);
}

Ref<GameObject> UIReuseContainer::GetData(int32_t index) const
{
    // A negative index becomes a huge unsigned number, and so also returns null.
    return static_cast<size_t>(index) < listGameObject.size() ? listGameObject[static_cast<size_t>(index)] : nullptr;
}

// ---- Changes of the data

void UIReuseContainer::Clear()
{
    // No scroll position or entry equals -1, so the next afterUpdated() fills the rows again.
    oldScrollBarValue = -1;
    selectIndex = oldStartIndex = -1;
    Touch::forget(uiTable->object());
    for (const auto& row : listGameObject) row->setActive(false);
    uiScrollView->resetPosition();
}

void UIReuseContainer::Resize(int32_t maxCountX, int32_t maxCountY, bool bLast)
{
    if (listGameObject.empty()) CalculateSize();
    maxCount = {maxCountX, maxCountY};
    SetContentSize(maxCountX * itemSize.x, maxCountY * itemSize.y, bLast);
}

void UIReuseContainer::Resize(float height, Held<Tops> list, bool bLast)
{
    // Must come before the assignment of listY, since CalculateSize() drops the current list.
    if (listGameObject.empty()) CalculateSize();
    listY = std::move(list);
    maxCount = {1, static_cast<int32_t>(listY->size())};
    SetContentSize(itemSize.x, static_cast<int32_t>(height), bLast);
}

void UIReuseContainer::ResizeAddHeight(float addHeight, bool bLast)
{
    if (!listY) listY = std::make_shared<Tops>();
    // The new row starts where the content has ended so far: with a height of 300 and a new row of
    // 80, its top is 300 and the content grows to 380.
    listY->push_back(listY->empty() ? 0 : static_cast<float>(uiWidget->height()));
    maxCount = {1, static_cast<int32_t>(listY->size())};
    SetContentSize(itemSize.x, uiWidget->height() + static_cast<int32_t>(addHeight), bLast);
}

void UIReuseContainer::SetContentSize(int32_t width, int32_t height, bool bLast)
{
    uiWidget->setSize(width, height);
    oldScrollBarValue = -1; // also refills a list that stays at its end
    oldStartIndex = -1;
    bLast ? uiScrollView->LastPosition() : uiScrollView->resetPosition();
}

// ---- Visible rows

void UIReuseContainer::afterUpdated()
{
    if (Size(uiScrollView->panel()->viewSize()) != viewSize) { // after a change of the screen size
        // Also stores the new view size, so this branch runs once per change. The new copies stay
        // hidden until ResetData() gives them an entry.
        MakeRows();
        for (const auto& row : listGameObject) row->setActive(false);
        uiWidget->setWidth(maxCount.x * itemSize.x);
        oldScrollBarValue = -1;
        oldStartIndex = -1;
    }
    const float value = uiScrollView->verticalScrollBar->value();
    if (value == oldScrollBarValue || listGameObject.empty()) return;
    oldScrollBarValue = value;

    // The scrollable distance is the content minus the view: with 1200 and 500, a value of 0.5
    // gives an offset of 350, which lies in row 2 if rows are 120 high.
    const float offset = value * static_cast<float>(uiWidget->height() - viewSize.y);
    // The row before the first top that reaches the offset contains it: for tops 0, 100, 250 and
    // offset 120, the search finds index 2, and the result is 1. Offset 0 gives -1, which the
    // clamp raises to 0.
    const auto start = listY ? std::ranges::lower_bound(*listY, offset) - listY->begin() - 1
                             : static_cast<ptrdiff_t>(offset / static_cast<float>(itemSize.y));
    const auto startIndex = std::clamp(static_cast<int32_t>(start), 0, maxCount.y);
    // Scrolling within the same first row refills nothing, as the rows move with the content.
    if (startIndex != oldStartIndex) ResetData(oldStartIndex = startIndex);
}

void UIReuseContainer::Repaint() { ResetData(oldStartIndex); }

void UIReuseContainer::ResetData(int32_t startIndex)
{
    if (listGameObject.empty()) return;
    // `end` is exclusive. At most showCount.y + 1 entries are filled, one fewer than there are row
    // objects, so no two of them share an object.
    const int32_t first = std::max(startIndex, 0), end = std::min(first + showCount.y + 1, maxCount.y);
    for (int32_t index = first; index < end; ++index) {
        // An entry keeps its object while it stays in range: with 7 objects, entry 9 uses object
        // 2, whichever entry comes first.
        const auto row = listGameObject[static_cast<size_t>(index) % listGameObject.size()];
        row->setActive(true);
        const float top = listY ? (*listY)[static_cast<size_t>(index)] : static_cast<float>(index * itemSize.y);
        // Tops are measured downwards and positions upwards, hence the minus sign.
        row->setPosition({row->position().x, -top, row->position().z});
        Guard("a row", [&] { onResetData(index, row); });
    }
}
