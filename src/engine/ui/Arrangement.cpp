/*
 * Computes positions and sizes for windows, popups, lists and the panes inside them. placeWindow()
 * works out a frame, or leaves that to placePopup(), and both hand the inner area to place(),
 * which cuts off head, tabs and buttons and gives the rest to the form and the panes. Nested
 * panels run through place() again with their own arrangement. heightFor() uses the same methods
 * with `measures` set, so measuring and placing must cut the same amounts. Coordinates grow
 * upwards: y1 is the top edge, and content is placed from there down.
 */
#include "engine/ui/Arrangement.h"

#include "engine/ui/Caption.h"
#include "engine/ui/Filling.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Table.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/UIRoot.h"

#include <numeric>

// ---- Classification of a window's parts

const Json& saidOf(const Ref<GameObject>& part)
{
    // Returned for parts without a recipe, so that callers can look up values without a check for
    // null.
    static const Json nothing;
    return part->recipe && part->recipe->given ? *part->recipe->given : nothing;
}

// Searches the recipe's name if there is one, else the object's. Case counts, and parts of words
// match: "New" is found in "NewItem" and "Newest", but not in "renew".
bool hasWord(const Ref<GameObject>& part, std::initializer_list<std::string_view> words)
{
    const std::string& name = part->recipe ? part->recipe->name : part->name;
    return std::ranges::any_of(words, [&](std::string_view word) { return name.find(word) != name.npos; });
}

Ref<UIScrollView> viewIn(const Ref<GameObject>& part)
{
    return part->isWrapper && part->childCount() > 0 ? part->child(0)->get<UIScrollView>() : nullptr;
}

// Compares places as dotted paths: "a.b" is inside "a", while the added dot keeps "ab" from
// matching. If the parent has a recipe, the object needs one too.
bool isInside(const Ref<GameObject>& object)
{
    const auto parent = object->parent();
    return parent && parent->recipe && object->recipe->place.starts_with(parent->recipe->place + ".");
}

// ---- Layout

void Arrangement::fit(const Ref<GameObject>& part, const Rect& cell, Pivot pivot, bool stretches) const
{
    const auto widget = part->get<Widget>();
    if (!widget) return part->setPosition(Vec3(cell.centre()));
    // What the layout states, such as a pivot or a width, takes precedence over the values passed
    // in.
    const Json& says = saidOf(part);
    if (const auto label = widget.as<Label>()) {
        if (!says.has("pivot")) label->setPivot(pivot);
        if (!says.has("overflow")) label->setOverflow(Label::Overflow::Shrink);
    }
    if (stretches)
        widget->setSize(says.has("width") ? widget->width() : static_cast<int>(cell.width()),
                        says.has("height") ? widget->height() : static_cast<int>(cell.height()));
    // Splits the free space of the cell by the wanted pivot, then adds the widget's own pivot, so
    // size and pivot must be set by now. A widget of 100 in a cell from 0 to 300, with a wanted
    // offset of 1 and an own offset of 0.5, lands at 200 + 50 = 250.
    const Vec2 at = Widget::pivotOffset(pivot), own = widget->pivotOffset();
    const auto width = static_cast<float>(widget->width()), height = static_cast<float>(widget->height());
    part->setPosition({std::round(lerp(cell.x0, cell.x1 - width, at.x) + own.x * width),
                       std::round(lerp(cell.y0, cell.y1 - height, at.y) + own.y * height)});
}

// Creates the frame on the first call; later calls just resize and move it, so style and depth_
// count that one time.
void Arrangement::showFrame(Ref<Sprite>& frame, const char* style, const Rect& area)
{
    if (!frame) frame = add<Sprite>("background", style, depth_, object());
    frame->setSize(static_cast<int>(area.width()), static_cast<int>(area.height()));
    frame->object()->setPosition(Vec3(area.centre()));
}

// Shrinks `area` past the parts in `placed`, one after another: each time, the largest of the four
// sides around the part is kept.
Rect Arrangement::free(Rect area) const
{
    for (const auto& part : placed) {
        if (!saidOf(part)["active"].toBool(true)) continue; // hidden at first, shown over the others later
        const auto taken = widgetBounds(object(), part, true);
        const Rect common = taken ? taken->common(area) : Rect();
        // Parts over more than half of the area count as background: one of 80 x 80 in 100 x 100
        // cuts nothing.
        const bool isBehind = common.width() * common.height() > 0.5f * area.width() * area.height();
        if (common.empty() || isBehind) continue;
        const float gap = Theme::sizes().betweenButtons;
        const Rect sides[] = {{area.x0, area.y0, taken->x0 - gap, area.y1},
                              {taken->x1 + gap, area.y0, area.x1, area.y1},
                              {area.x0, area.y0, area.x1, taken->y0 - gap},
                              {area.x0, taken->y1 + gap, area.x1, area.y1}};
        // In 400 x 300, a part of 100 x 100 in the top left corner leaves 290 x 300 at its right
        // or 400 x 190 below it with a gap of 10. The right side wins with 87000 to 76000.
        area = *std::ranges::max_element(
            sides, {}, [](const Rect& side) { return side.empty() ? 0 : side.width() * side.height(); });
    }
    return area;
}

// Takes the parts of the head off the top of `area`. As in the two methods below, `area` shrinks
// also while measuring, which heightFor() relies on.
void Arrangement::placeTop(Rect& area, bool measures)
{
    for (const auto& part : head) {
        const auto height = static_cast<float>(hintOf(part, "head").toDouble());
        if (!measures) fit(part, {area.x0, area.y1 - height, area.x1, area.y1}, Pivot::Left);
        area.y1 -= height + Theme::sizes().betweenRows;
    }
}

void Arrangement::placeTabs(Rect& area, bool measures)
{
    const auto& size = Theme::sizes();
    const auto leastTab = static_cast<float>(hintOf(object(), "leastTab").toDouble(size.leastTab));
    for (const Block& block : tabs) {
        const auto count = static_cast<float>(block.parts.size()), pitch = size.tab + size.betweenRows;
        const Rect room = free(area);
        const std::string side = hintOf(object(), "tabs").toText();
        // More than seven tabs go to the left side unless the hint says "top".
        const bool atLeft = side == "left" || (side != "top" && block.parts.size() > 7);
        const float most = atLeft ? std::floor((room.height() + size.betweenRows) / pitch)
                                  : std::floor((room.width() + size.betweenRows) / (leastTab + size.betweenRows));
        // Spreads the tabs evenly over the lines: nine tabs with room for seven make two lines of
        // five and four.
        const float lines = std::ceil(count / std::max(most, 1.0f)), inLine = std::ceil(count / lines);
        const float width =
            atLeft ? size.tabWidth : std::min(size.tabWidth, (room.width() - (inLine - 1) * size.betweenRows) / inLine);
        for (size_t i = 0; !measures && i < block.parts.size(); ++i) {
            const float place = std::fmod(static_cast<float>(i), inLine),
                        line = std::floor(static_cast<float>(i) / inLine);
            const float x = room.x0 + (atLeft ? line : place) * (width + size.betweenRows);
            const float y = room.y1 - (atLeft ? place : line) * pitch;
            fit(block.parts[i], {x, y - size.tab, x + std::floor(width), y});
        }
        if (atLeft)
            area.x0 = room.x0 + lines * (width + size.betweenRows) - size.betweenRows + size.room;
        else
            area.y1 = room.y1 - lines * pitch - size.betweenRows / 2;
    }
}

void Arrangement::placeButtons(Rect& area, bool measures)
{
    if (buttons.empty() && foot.empty()) return;
    const auto& size = Theme::sizes();
    const bool centred = isSmallPopup();
    const float gap = size.betweenButtons * (centred ? 2 : 1);
    // The strip is one button high at the bottom edge; further lines of buttons grow upwards from
    // it.
    Rect room = free({area.x0, area.y0, area.x1, area.y0 + size.button});
    for (const auto& part : foot) {
        const auto width = static_cast<float>(hintOf(part, "foot").toDouble());
        if (!measures) fit(part, {room.x0, room.y0, room.x0 + width, room.y1}, Pivot::Left, !part->get<Control>());
        room.x0 += width + size.betweenButtons;
    }
    const float most = std::max(std::floor((room.width() + gap) / (size.leastTab + gap)), 1.0f);
    // One line is reserved even if there are just foot parts; inLine is then 0 and the loop below
    // does not run.
    const float lines = std::max(std::ceil(static_cast<float>(buttons.size()) / most), 1.0f);
    const auto inLine = static_cast<size_t>(std::ceil(static_cast<float>(buttons.size()) / lines));
    const float width = std::min(size.buttonWidth, (room.width() + gap) / static_cast<float>(inLine) - gap);
    // The first button of a line is the rightmost, except in small popups, where centred lines run
    // from left to right.
    for (size_t first = 0, line = 0; !measures && first < buttons.size(); first += inLine, ++line) {
        const size_t end = std::min(first + inLine, buttons.size());
        const float whole = static_cast<float>(end - first) * (width + gap) - gap;
        const float y = room.y0 + static_cast<float>(line) * (size.button + size.betweenRows);
        for (size_t i = first; i < end; ++i) {
            const float before = static_cast<float>(i - first) * (width + gap);
            const float x = centred ? room.centre().x - whole / 2 + before : room.x1 - before - width;
            fit(buttons[i], {x, y, x + std::floor(width), y + size.button}, centred ? Pivot::Center : Pivot::Right);
        }
    }
    area.y0 = room.y0 + lines * (size.button + size.betweenRows) + size.betweenRows / 2 + (centred ? size.room / 2 : 0);
}

// Divides `whole` among the window's parts. The order matters: head, tabs and buttons each cut
// their space off `area`, and the form and the panes get what is left.
void Arrangement::place(const Rect& whole)
{
    area_ = whole;
    // An arrangement with a fixed canvas keeps its inner positions and is moved as one.
    if (canvas_.x != 0) {
        object()->setPosition(Vec3(whole.centre()));
        if (frame_) frame_->object()->setPosition({});
        return;
    }
    Rect area = whole;
    placeTop(area);
    placeTabs(area);
    placeButtons(area);
    area = free(area);
    placeForm(area);
    placePanes(area);
    for (const auto& popup : popups) popup->placePopup();
}

// Moves parts into a scroll view that covers `area`. The view is created once and parts already in
// it are skipped, so this can run again on a later layout.
void Arrangement::scroll(Scrolled& scrolled, const Rect& area, const std::vector<Ref<GameObject>>& parts)
{
    if (!scrolled.view) {
        scrolled.view = Layouts::make("UI/ScrollView.prefab", object())->get<UIScrollView>();
        scrolled.holder = GameObject::create("held", scrolled.view->object());
        scrolled.holder->isWrapper = scrolled.view->object()->isWrapper = true;
    }
    // If the panes scroll too, the view of the fields has to move along with them, so it goes into
    // their holder; the comparison keeps the panes' own view out of itself.
    const auto& outer = scrolledPanes_.holder;
    if (outer && outer != scrolled.holder) scrolled.view->object()->parent()->setParent(outer, false);
    for (const auto& part : parts)
        if (part->parent() != scrolled.holder) part->setParent(scrolled.holder, false);
    show(scrolled.view, area);
    // Cancels the shift of the view, so that parts are still placed in the window's coordinates:
    // with the view at (-300, 200), the holder is at (300, -200), and a part at (-300, 200) meets
    // the view's corner.
    scrolled.holder->setPosition({-area.x0, -area.y1});
}

void Arrangement::show(const Ref<UIScrollView>& view, const Rect& area)
{
    // The origin is the top left corner, from which the content reaches right and down. For 400 x
    // 300 the centre is (200, -150).
    view->object()->parent()->setPosition({area.x0, area.y1});
    view->panel()->setView({area.width() / 2, -area.height() / 2}, {area.width(), area.height()});
    TouchArea::on(view->object())->setRect({0, -area.height(), area.width(), 0});
}

/// Places panels, then lists, then the single fields in panes side by side, with at most three panes in a line.
void Arrangement::placePanes(const Rect& area)
{
    const auto& size = Theme::sizes();
    std::vector<Pane> panes;
    std::string last;
    for (const auto& panel : panels) {
        const std::string place = isInTurns() ? "turns" : hintOf(panel->object(), "place").toText();
        // Neighbouring panels with the same place share one pane, as do panels shown in turns.
        // Just the previous panel is compared, so equal places must follow one another.
        if (!place.empty() && place == last)
            panes.back().panels.push_back(panel);
        else
            panes.push_back({{panel}});
        last = place;
    }
    for (const auto& list : lists) panes.push_back({{}, list});
    if (panes.empty()) return placeFields(area);
    // A pane with neither panels nor a list stands for the fields.
    if (!fields.empty()) panes.emplace_back();

    const float fitting = std::floor((area.width() + size.room) / (size.leastPane + size.room));
    const auto most = static_cast<size_t>(within(fitting, 1, 3));
    // Rounds up twice: four panes with at most three in a line make two lines of two.
    const size_t lines = (panes.size() + most - 1) / most, inLine = (panes.size() + lines - 1) / lines;
    const float margin = panes.size() > 1 ? size.margin : 0;
    auto measureLine = [&](size_t line, bool atLeast) {
        const size_t first = line * inLine;
        return measurePanes(std::span(panes).subspan(first, std::min(inLine, panes.size() - first)), area.width(),
                            margin, atLeast);
    };
    std::vector<float> heights;
    // Starts with the least heights. Measuring also sets x and width of the panes, which the
    // placement below needs.
    for (size_t line = 0; line < lines; ++line) heights.push_back(measureLine(line, true));
    const float gaps = size.room * static_cast<float>(lines - 1);
    const float left = area.height() - gaps - std::accumulate(heights.begin(), heights.end(), 0.0f);
    const float share = (area.height() - gaps) / static_cast<float>(lines);
    if (left < 0 || scrolledPanes_.view) { // scroll if the height is not sufficient
        for (size_t line = 0; line < lines; ++line) heights[line] = measureLine(line, false);
        std::vector<Ref<GameObject>> parts = lists;
        for (const auto& panel : panels) parts.push_back(panel->object());
        for (const Block& block : fields) parts.insert(parts.end(), block.parts.begin(), block.parts.end());
        scroll(scrolledPanes_, area, parts);
    } else if (std::ranges::all_of(heights, [&](float height) { return height <= share; })) {
        for (float& height : heights) height = std::floor(share);
    } else {
        // If 600 are available for lines that need 200 and 350, the even share of 300 is too small
        // for the second, so the 50 left over are split, which gives 225 and 375.
        for (float& height : heights) height += std::floor(left / static_cast<float>(lines));
    }

    float y = area.y1;
    for (size_t i = 0; i < panes.size(); ++i) {
        const float height = heights[i / inLine], x = area.x0 + panes[i].x;
        const Rect room{x, y - height, x + panes[i].width, y};
        const Rect inner{room.x0 + margin, room.y0 + margin, room.x1 - margin, room.y1 - margin};
        if (i % inLine == inLine - 1) y -= height + size.room;
        for (const auto& panel : panes[i].panels) {
            // Set before showFrame() and place(), which use the depth for what they create.
            panel->depth_ = depth_ + 2;
            if (panes.size() > 1) panel->showFrame(panel->frame_, "panel", room);
            panel->place(inner);
        }
        if (panes[i].list) {
            placeList(panes[i].list, room);
        } else if (panes[i].panels.empty()) {
            showFrame(detailsFrame_, "panel", room);
            if (scrolledPanes_.holder) detailsFrame_->object()->setParent(scrolledPanes_.holder, false);
            placeFields(inner);
        }
    }
}

/// Distributes the width of a line among its panes. Returns the required height.
float Arrangement::measurePanes(std::span<Pane> panes, float width, float margin, bool atLeast)
{
    const auto& size = Theme::sizes();
    // Each pane subtracts a gap below, one more than there are between panes, so one is added
    // first.
    float left = width + size.room, shares = 0;
    for (Pane& pane : panes) {
        const bool isDetails = pane.panels.empty() && !pane.list;
        if (isDetails)
            pane.width =
                std::min(static_cast<float>(hintOf(object(), "details").toDouble(size.details)), width * 0.45f);
        else if (panes.size() > 1 && !pane.panels.empty() && pane.panels[0]->canvas_.x != 0)
            pane.width = pane.panels[0]->canvas_.x + 2 * margin;
        else if (pane.panels.size() == 1)
            pane.width = static_cast<float>(hintOf(pane.panels[0]->object(), "width").toDouble());
        const bool hasList = pane.list || (!isDetails && pane.panels[0]->hasList());
        // Panes with a fixed width take no share; one with a list weighs 1.6 against 1. A list and
        // a plain panel in a width of 1060 with a gap of 20 divide 1040 into about 640 and 400.
        pane.share = pane.width > 0 ? 0 : hasList ? 1.6f : 1;
        shares += pane.share;
        left -= pane.width + size.room;
    }
    float x = 0, height = 0;
    for (Pane& pane : panes) {
        pane.x = x;
        if (pane.share > 0) pane.width = std::floor(left * pane.share / shares);
        x += pane.width + size.room;
        float needed = (atLeast ? 2 : 4) * (size.row + size.betweenRows);
        // The least height counts the fields as two rows, since placeFields() can scroll them.
        if (pane.panels.empty() && !pane.list && !atLeast)
            needed = flow(fields, {0, 0, pane.width - 2 * margin, 0}, true) + 2 * margin;
        // Panels of one pane are placed in the same room, so the highest one counts.
        for (const auto& panel : pane.panels)
            needed = std::max(needed, panel->heightFor(pane.width - 2 * margin, atLeast) + 2 * margin);
        height = std::max(height, needed);
    }
    return height;
}

void Arrangement::placeList(const Ref<GameObject>& list, const Rect& area)
{
    const auto& size = Theme::sizes();
    const auto view = viewIn(list);
    const Vec2 room =
        saidOf(view->object()).has("viewSize") ? view->panel()->viewSize() : Vec2{area.width(), area.height()};
    show(view, {area.x0, area.y1 - room.y, area.x0 + room.x, area.y1});

    // Lists and templates match by index; surplus lists share the last template, whose width follows the first of them.
    const size_t index = static_cast<size_t>(std::ranges::find(lists, list) - lists.begin());
    const auto row = templates.empty() ? nullptr : templates[std::min(index, templates.size() - 1)];
    // The row is placed before its size is read for the grid below.
    if (const auto inner = row && index < templates.size() ? row->get<Arrangement>() : nullptr) inner->placeRow(room.x);
    for (const auto& note : notes)
        if (list == lists.front()) fit(note, {area.x0, area.centre().y - 40, area.x1, area.centre().y + 40});

    const auto container = view->object()->getBelow<Container>(true);
    if (!container || !container->isEnabled()) return; // game code places its rows
    const Json& says = saidOf(container->object());
    if (const auto table = container.as<Table>(); table && !says.has("padding") && table->padding == Vec2())
        table->padding = {size.betweenRows, size.betweenRows};
    if (const auto grid = container.as<Grid>(); grid && row && !says.has("cellWidth")) {
        const auto slot = row->get<Widget>();
        const Rect cell = slot ? slot->localRect() : widgetBounds(row, row, true).value_or(Rect{0, 0, 72, 72});
        const float gap = size.betweenRows + 4;
        // Slots of 72 with a gap of 12 in a width of 500: 512 / 84 gives six in a line, and a
        // pitch of (500 - 72) / 5 = 85.6 makes the last one end at the right edge.
        const float inLine = std::max(std::floor((room.x + gap) / (cell.width() + gap)), 1.0f);
        grid->perLine = static_cast<int>(inLine);
        grid->cellWidth = inLine > 1 ? (room.x - cell.width()) / (inLine - 1) : room.x;
        grid->cellHeight = cell.height() + (inLine > 1 ? gap : size.betweenRows);
        // Align the first slot with the list's corner.
        container->object()->setPosition(
            {(cell.width() - grid->cellWidth) / 2, (grid->cellHeight - cell.height()) / 2});
    }
    // Rows that exist already follow the new width; placeRow() returns early for those that have
    // it.
    for (const auto& made : container->object()->children())
        if (const auto inner = made->get<Arrangement>()) inner->placeRow(room.x);
    container->repositionLater();
}

// ---- Windows

float Arrangement::heightFor(float width, bool atLeast)
{
    if (canvas_.x != 0) return canvas_.y;
    const auto& size = Theme::sizes();
    // Lets the three methods cut from a very high area and takes what is missing as their height:
    // if 9890 are left of 10000, they need 110.
    Rect area{0, 0, width, 10000};
    placeTop(area, true);
    placeTabs(area, true);
    placeButtons(area, true);
    const float row = size.row + size.betweenRows, above = 10000 - area.height();
    if (!lists.empty()) return above + (atLeast ? 2 : 4) * row;
    float height = 0;
    for (const auto& panel : panels) {
        const float inner = panel->heightFor(width - 2 * size.margin, atLeast) + 2 * size.margin;
        // Of panels shown in turns the highest counts; otherwise the heights add up.
        height = isInTurns() ? std::max(height, inner) : height + inner;
    }
    if (!fields.empty()) {
        const float all = flow(fields, {0, 0, width, 0}, true);
        height += atLeast ? std::min(all, 2 * row) : all;
    }
    return above + height;
}

/// Lays out a popup around the position of its object.
void Arrangement::placePopup()
{
    const auto& size = Theme::sizes();
    // Runs once, as the raise by 50 would add up. A popup inside another window gets a panel of
    // its own for this.
    if (!std::exchange(isPopup_, true) && isInside(object()) && !object()->get<Panel>()) {
        const auto above = object()->parent()->getAbove<Panel>();
        object()->add<Panel>()->setDepth(above ? above->depth() : 0); // in front of the other panels
        for (const auto& panel : object()->getAllBelow<Panel>(true)) panel->setDepth(panel->depth() + 50);
    }
    const auto root = UIRoot::find();
    const Vec2 screen = root ? Vec2{static_cast<float>(root->activeWidth()), static_cast<float>(root->activeHeight())}
                             : Vec2{1280, 720};
    const bool isLarge = hasList() || !panels.empty();
    const Json& hint = hintOf(object(), "size");
    Vec2 whole{isLarge ? size.listPopup : size.popup, size.listPopupHeight};
    if (!isLarge) {
        const float frame = size.title + size.popupRoom;
        whole.y = heightFor(whole.x - 2 * size.popupRoom) + frame;
        // With a frame of 100, a height of 900 becomes 800 * 0.55 + 100 = 540.
        if (whole.y > size.listPopupHeight) whole = {size.listPopup, (whole.y - frame) * 0.55f + frame}; // two columns
    }
    if (!hint.isNull()) fromJson(hint, whole);
    // An even height, such as 542 for 541, gives whole numbers for the edges, unless the screen
    // sets a lower limit.
    whole.y = std::min(std::round(whole.y / 2) * 2, screen.y - 2 * size.margin);

    const Rect frame{-whole.x / 2, -whole.y / 2, whole.x / 2, whole.y / 2};
    if (!drawsFrame_) return place(frame);
    if (!shade_ && !hintOf(object(), "beside").toBool(!isInside(object()))) {
        shade_ = add<Filling>("shade", "", depth_ - 1, object());
        shade_->setColor(Theme::color("shade"));
        shade_->setSize(4000, 2400);
        TouchArea::on(shade_->object()); // blocks touches on what is behind
    }
    showFrame(frame_, "popup", frame);
    TouchArea::on(frame_->object());
    if (!title_) {
        title_ = add<Label>("title", "title", 0, object());
        title_->setOverflow(Label::Overflow::Shrink);
        title_->setAlignment(Label::Alignment::Center);
        underline_ = add<Sprite>("underline", "underline", -1, object());
        Caption(object(), object()->recipe->name).show(title_);
    }
    title_->setSize(static_cast<int>(whole.x - 4 * size.sign), 36);
    title_->object()->setPosition({0, frame.y1 - 36});
    underline_->setSize(static_cast<int>(whole.x - 160), 2);
    underline_->object()->setPosition({0, frame.y1 - 59});
    for (const auto& sign : signs)
        fit(sign, {frame.x1 - 18 - size.sign, frame.y1 - 18 - size.sign, frame.x1 - 18, frame.y1 - 18});
    place({frame.x0 + size.popupRoom, frame.y0 + size.popupRoom, frame.x1 - size.popupRoom, frame.y1 - size.title});
}

void Arrangement::placeWindow()
{
    screen_ = {Screen::width(), Screen::height()};
    // Without a title bar the window is laid out as a popup. From here on a UIRoot must exist.
    if (!hasBar_) return placePopup();

    for (const auto& sign : signs) sign->setActive(false); // shown in the title bar instead
    const auto& size = Theme::sizes();
    const auto root = UIRoot::find();
    const Rect safe = Screen::safeArea();
    const Vec2 low = root->fromPixels({safe.x0, safe.y0}), high = root->fromPixels({safe.x1, safe.y1});
    const Vec2 screen{static_cast<float>(root->activeWidth()), static_cast<float>(root->activeHeight())};
    if (!evening_) {
        evening_ = add<Texture>("evening", "", depth_ - 2, object());
        evening_->setPicture(Assets::load<Picture>("UI/Parts/Evening.png"));
        TouchArea::on(evening_->object())->setRect({-5000, -5000, 5000, 5000}); // blocks touches on what is behind
        evening_->resizesTouchArea = false;
    }
    // The larger ratio makes the picture of 1600 x 960 cover the screen: 1920 x 1200 gives 1.2 and
    // 1.25, hence 2000 x 1200.
    const float scale = std::max({screen.x / 1600, screen.y / 960, 0.01f});
    evening_->setSize(static_cast<int>(std::ceil(1600 * scale)), static_cast<int>(std::ceil(960 * scale)));
    const Rect frame{low.x + size.room - 6, low.y + size.betweenButtons, high.x - size.room + 6,
                     high.y - size.titlebar - size.betweenButtons};
    if (drawsFrame_) showFrame(frame_, "window", frame);
    const float most = frame.width() - 2 * size.room, middle = frame.centre().x;
    // A narrower width from the hint is centred in the frame; a wider one is cut to the frame.
    const float half = std::min(most, static_cast<float>(hintOf(object(), "width").toDouble(most))) / 2;
    place({middle - half, frame.y0 + size.room, middle + half, frame.y1 - size.room});
}
