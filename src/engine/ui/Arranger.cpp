// Where a layout file says nothing, this gives the parts of a window their places. The order of the fields in the class
// is the order on the screen:
//
// - A window with a title bar fills the screen in front of the evening. Any other is a popup, as high as it needs.
// - Tabs (an array of toggles) stand on top, more than seven at the left. With as many tabs as panels, the panels take
//   turns in one place; otherwise they stand side by side.
// - A list takes all the room that is left. Single fields beside it are its details, in a panel at the right.
// - Buttons stand at the bottom right, the first one at the very right; in a small popup in the middle.
// - In a row: pictures, two lines of text, other texts, buttons. Without a picture, texts stand in columns.
//
// A layout file changes that by hints in "arrange": {"tabs": "left"}, {"width": 360} of a panel beside others,
// {"details": 420}, {"height": 76} of a row, {"size": [700, 500]} of a popup, {"popup": true} of a panel that lies over
// the others. What has a "position" is left alone, and nothing is put on it.

#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"
#include "engine/ui/Button.h"
#include "engine/ui/Caption.h"
#include "engine/ui/Filling.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Input.h"
#include "engine/ui/Panel.h"
#include "engine/ui/PopupList.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Table.h"
#include "engine/ui/Texture.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/ToggledObjects.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIScrollView.h"

#include <numeric>

namespace
{
// ---- What a part is

/// By a layout file, not only by the theme.
const Json& saidOf(const Ref<GameObject>& object)
{
    static const Json nothing;
    return object->recipe && object->recipe->given ? *object->recipe->given : nothing;
}
const Json& hintOf(const Ref<GameObject>& object, std::string_view name) { return saidOf(object)["arrange"][name]; }

/// The name of its field or handler; objects can have others.
const std::string& fieldOf(const Ref<GameObject>& part) { return part->recipe ? part->recipe->name : part->name; }

bool hasWord(const Ref<GameObject>& part, std::initializer_list<std::string_view> words)
{
    const std::string& name = fieldOf(part);
    return std::ranges::any_of(words, [&](std::string_view word) { return name.find(word) != name.npos; });
}

/// Of a scroll view, its frame is the part.
Ref<UIScrollView> viewIn(const Ref<GameObject>& part)
{
    return part->isWrapper && part->childCount() > 0 ? part->child(0)->get<UIScrollView>() : nullptr;
}

/// Those of the toolkit place what is in them, and so do the game's controls; bars and scroll views also where a class
/// of the game has brought them along.
bool placesItsParts(const Ref<GameObject>& object)
{
    const auto main = object->get<Component>();
    return main.as<Widget>() || main.as<Control>() || main.as<Container>() || object->get<ProgressBar>() ||
           object->get<UIScrollView>();
}

bool isInside(const Ref<GameObject>& object)
{
    const auto parent = object->parent();
    return parent && parent->recipe && object->recipe->place.starts_with(parent->recipe->place + ".");
}

/// What stands together: one field, or the elements of an array.
struct Block
{
    std::string name;
    std::vector<Ref<GameObject>> parts;
    Ref<Label> caption;
    Ref<Sprite> line; // below it

    const Ref<GameObject>& first() const { return parts[0]; }
    template <class T> bool is() const { return static_cast<bool>(first()->get<T>()); }
    bool isText() const { return is<Label>(); }
    /// It says something in whole sentences.
    bool isStory() const { return isText() && hasWord(first(), {"Message", "Info", "Desc", "Comment", "Help"}); }
    /// Has a caption of its own.
    bool isControl() const { return is<Button>() || is<Input>() || is<PopupList>(); }
    /// A sprite, or a slot for an item.
    bool isPicture() const
    {
        const auto widget = first()->get<Widget>();
        return widget && !isText() && !isControl() && !is<ProgressBar>() &&
               (!is<Control>() || widget->width() <= 2 * widget->height());
    }
};

/// Fields in their order, those of an array together.
std::vector<Block> blocksOf(const std::vector<Ref<GameObject>>& parts)
{
    std::vector<Block> blocks;
    for (const auto& part : parts) {
        const std::string& name = fieldOf(part);
        const std::string stem = name.substr(0, name.find_last_not_of("0123456789") + 1);
        const bool isText = static_cast<bool>(part->get<Label>()); // each of them has a line
        if (name == stem + "0" && !isText)
            blocks.emplace_back().name = stem;
        else if (isText || blocks.empty() || name != blocks.back().name + std::to_string(blocks.back().parts.size()))
            blocks.emplace_back().name = name;
        blocks.back().parts.push_back(part);
    }
    return blocks;
}

// ---- What the class does not have

/// One of them is on, at the start the first, unless the layout says otherwise.
void groupToggles(const std::vector<Ref<GameObject>>& parts)
{
    static int last = 1 << 24; // far from the groups of layout files
    const int group = ++last;
    const bool hasStart = std::ranges::any_of(parts, [](const auto& part) { return saidOf(part).has("startsOn"); });
    for (const auto& part : parts) {
        const auto toggle = part->get<Toggle>();
        if (!saidOf(part).has("group")) toggle->group = group;
        if (part == parts[0] && !hasStart && toggle->group == group) toggle->startOn();
    }
}

bool isBound(const Json& says, const std::string& handler)
{
    for (const auto& [event, bound] : says["on"].members())
        if (bound.toText() == handler || bound[0].toText() == handler) return true;
    return std::ranges::any_of(says.members(), [&](const auto& part) { return isBound(part.second, handler); }) ||
           std::ranges::any_of(says.items(), [&](const auto& part) { return isBound(part, handler); });
}

/// A control for each handler that nothing calls. Gives the tabs.
std::vector<Ref<GameObject>> addControls(LayoutBuilder& builder)
{
    std::vector<Ref<GameObject>> tabs;
    for (const auto& [handler, isTab] : builder.handlersWithoutControl()) {
        if (isBound(builder.says(), handler.function)) continue;
        const Ref<Button> control =
            isTab ? Ref<Button>(builder.part<Toggle>(handler.function)) : builder.part<Button>(handler.function);
        if (!control) continue; // the layout leaves it out
        control->event("")->add(handler);
        if (isTab) tabs.push_back(control->object());
    }
    return tabs;
}

/// Lists go into a scroll view: the one that the class has for them, or a new one. One that a class of the game has
/// brought along has its own contents.
void putListsIntoScrollViews(LayoutBuilder& builder)
{
    std::vector<Ref<UIScrollView>> views;
    for (const auto& part : builder.object()->children())
        if (const auto view = viewIn(part);
            view && view->object()->childCount() == 0 && view == view->object()->get<Component>())
            views.push_back(view);
    for (const auto& part : builder.object()->children()) {
        if (!part->get<Container>() || saidOf(part).has("position")) continue;
        if (views.empty()) views.push_back(builder.part<UIScrollView>("scrollOf" + fieldOf(part)));
        if (!views.front()) continue;
        part->setParent(views.front()->object(), false);
        views.erase(views.begin());
    }
}

// ---- One object with its parts

/// Knows what stands together in an object, and places it in as much room as there is: when the window is made, and
/// whenever the screen changes its size.
class Arrangement : public Component
{
public:
    /// Finds out what there is, and makes what is missing.
    void furnish(LayoutBuilder& builder);
    bool isEmpty() const
    {
        return tabs.empty() && buttons.empty() && fields.empty() && panels.empty() && lists.empty() && notes.empty();
    }

    /// All rectangles are in the object's own space, which is that of the window in all its panels.
    void place(const Rect& area);
    void placeWindow();
    void placePopup();
    void placeRow(float width);
    /// What the room was that it had last.
    const Rect& area() const { return area_; }

protected:
    void updated() override
    {
        if (screen_ && *screen_ != std::pair(Screen::width(), Screen::height())) placeWindow();
    }

private:
    // ---- Each takes its room from the area.
    void placeTabs(Rect& area, bool measures = false);
    void placeButtons(Rect& area, bool measures = false);
    void placePanes(const Rect& area);
    void placeList(const Ref<GameObject>& list, const Rect& area);
    void placeFields(const Rect& area);
    /// All below one another, or only measured. Gives their height.
    float flow(std::span<Block> blocks, Rect area, bool measures);
    float placeField(Block& block, const Rect& area, bool measures);
    float placeHead(std::span<Block> head, const Rect& area, bool measures);
    void placeTexts(std::vector<Block*> texts, Rect area, bool besidePicture);
    float heightFor(float width);

    bool hasList() const
    {
        return !lists.empty() || std::ranges::any_of(panels, [](const auto& panel) { return panel->hasList(); });
    }
    bool isSmallPopup() const { return isPopup_ && lists.empty() && panels.empty(); }
    /// So many fields in front show as a picture with one or two texts beside it.
    size_t headSize() const;

    /// Puts a part into a cell, as large as the cell unless the layout says how large it is.
    void fit(const Ref<GameObject>& part, const Rect& cell, Pivot pivot = Pivot::Center, bool stretches = true) const;
    template <class T> Ref<T> add(const char* name, const char* style, int depth, const Ref<GameObject>& to) const;
    void showFrame(Ref<Sprite>& frame, const char* style, const Rect& area);
    /// What is left beside what the layout file has placed there.
    Rect free(Rect area) const;

    std::vector<Block> tabs, fields;
    std::vector<Ref<GameObject>> buttons, lists, templates, notes, signs, placed;
    std::vector<Ref<Arrangement>> panels, popups;
    bool hasBar_ = false, isPopup_ = false, drawsFrame_ = true;
    int depth_ = -30; // of what is behind it all

    Rect area_;
    Vec2 origin_; // of what the fields are in
    Ref<UIScrollView> fieldView_;
    Ref<Sprite> frame_, detailsFrame_, underline_;
    Ref<Label> title_;
    Ref<Texture> evening_;
    std::optional<std::pair<int, int>> screen_; // for which a window was placed
};

// ---- What there is

void restyle(const Ref<GameObject>& part, const char* style)
{
    const auto label = part->get<Label>();
    const Json &says = saidOf(part), &look = Theme::usual({}, style);
    if (says.has("style")) return;
    if (!says.has("color")) label->setColor(fromJson<Color>(look["color"]));
    if (!says.has("fontSize")) label->setFontSize(fromJson<int>(look["fontSize"]));
}

void Arrangement::furnish(LayoutBuilder& builder)
{
    const bool isRow = object()->recipe->isTemplate;
    drawsFrame_ = !saidOf(object()).has("children") || isInside(object());
    const auto newTabs = addControls(builder);
    putListsIntoScrollViews(builder);

    std::vector<Ref<GameObject>> loose;
    for (const auto& part : object()->children()) {
        if (!part->recipe) continue;
        const Json& says = saidOf(part);
        const auto widget = part->get<Widget>();
        auto inner = part->get<Arrangement>();
        if (inner && inner->isEmpty()) inner = nullptr;
        const bool isPlaced = says.has("position") || (widget && widget->isAnchored()) ||
                              (builder.says()["children"].has(fieldOf(part)) && !inner);
        if (says["arrange"].has("bar")) {
            hasBar_ = true;
        } else if (part->recipe->isTemplate) {
            templates.push_back(part);
        } else if (isPlaced) {
            placed.push_back(part);
        } else if (part->recipe->style == "sign") {
            signs.push_back(part);
        } else if (viewIn(part)) {
            lists.push_back(part);
        } else if (inner) {
            (says["arrange"].has("popup") || hasWord(part, {"Popup"}) ? popups : panels).push_back(inner);
        } else if (part->get<Label>() && hasWord(part, {"labelNo", "Empty"}) && !hasWord(part, {"labelNot"})) {
            notes.push_back(part);
        } else if (widget || (!part->recipe->factory && part->childCount() == 0)) {
            loose.push_back(part);
        }
    }
    for (const auto& note : notes) restyle(note, "note");

    if (!newTabs.empty()) {
        tabs.push_back({"", newTabs});
        std::erase_if(loose, [&](const auto& part) { return std::ranges::find(newTabs, part) != newTabs.end(); });
    }
    for (Block& block : blocksOf(loose)) {
        for (const auto& part : block.parts) {
            const auto control = part->get<Control>();
            const Caption caption(object(), block.parts.size() == 1 ? block.name : fieldOf(part));
            if (const auto input = control.as<Input>(); input && input->placeholder().empty())
                input->setPlaceholder(caption.text());
            else if (control.as<Button>() && control->label && control->label->text().empty())
                caption.show(control->label);
        }
        if (block.is<Toggle>() && block.parts.size() > 1)
            tabs.push_back(std::move(block));
        else if (block.is<Button>() && (!block.is<Toggle>() || isRow))
            buttons.insert(buttons.end(), block.parts.begin(), block.parts.end());
        else
            fields.push_back(std::move(block));
    }
    for (const Block& block : tabs) {
        groupToggles(block.parts);
        for (const auto& part : block.parts)
            if (const auto control = part->get<Control>(); control->label && control->label->text().empty())
                Caption(object(), fieldOf(part)).show(control->label);
    }
    if (isRow) return;

    // With as many tabs as panels, each shows its own.
    if (tabs.size() == 1 && panels.size() > 1 && tabs[0].parts.size() == panels.size())
        for (size_t i = 0; i < panels.size(); ++i)
            tabs[0].parts[i]->getOrAdd<ToggledObjects>()->activate = {panels[i]->object()};

    // The first button is the one that most players come for, unless it only leads away.
    const bool hasMain =
        std::ranges::any_of(buttons, [](const auto& part) { return saidOf(part)["style"].toText() == "main"; });
    if (!buttons.empty() && !hasMain && !saidOf(buttons[0]).has("style") &&
        !hasWord(buttons[0], {"Close", "Cancel", "Back"}))
        buttons[0]->get<Control>()->setSpriteName(Control::State::Normal, "main");

    const size_t head = headSize();
    for (size_t i = 0; i < fields.size(); ++i) {
        Block& block = fields[i];
        if (i < head) {
            if (block.isText()) restyle(block.first(), i == 1 ? "heading" : "text");
            continue;
        }
        const Caption caption(object(), block.name);
        const bool isPlain = !block.first()->get<Widget>();
        if (block.isControl() && !block.is<PopupList>()) continue;
        if (block.isStory() || (isPlain && caption.term.empty())) continue;
        block.caption = add<Label>("caption", "note", 0, block.first());
        block.caption->setOverflow(Label::Overflow::Shrink);
        block.caption->setPivot(Pivot::Left);
        caption.show(block.caption);
        if (block.isText() || block.is<ProgressBar>()) block.line = add<Sprite>("line", "line", -1, block.first());
    }
}

size_t Arrangement::headSize() const
{
    if (fields.size() < 2 || !fields[0].isPicture() || fields[0].parts.size() > 1 || !fields[1].isText()) return 0;
    return fields.size() > 2 && fields[2].isText() ? 3 : 2;
}

template <class T>
Ref<T> Arrangement::add(const char* name, const char* style, int depth, const Ref<GameObject>& to) const
{
    const auto made = GameObject::create(name, to)->template add<T>();
    if (*style != 0) Theme::dress(*made, style);
    made->setDepth(depth);
    return made;
}

// ---- Places

void Arrangement::fit(const Ref<GameObject>& part, const Rect& cell, Pivot pivot, bool stretches) const
{
    const auto widget = part->get<Widget>();
    if (!widget) return part->setPosition(Vec3(cell.centre() - origin_));
    const Json& says = saidOf(part);
    if (const auto label = widget.as<Label>()) {
        if (!says.has("pivot")) label->setPivot(pivot);
        if (!says.has("overflow")) label->setOverflow(Label::Overflow::Shrink);
    }
    if (stretches)
        widget->setSize(says.has("width") ? widget->width() : static_cast<int>(cell.width()),
                        says.has("height") ? widget->height() : static_cast<int>(cell.height()));
    const Vec2 at = Widget::pivotOffset(pivot), own = widget->pivotOffset();
    const auto width = static_cast<float>(widget->width()), height = static_cast<float>(widget->height());
    part->setPosition({std::round(lerp(cell.x0, cell.x1 - width, at.x) + own.x * width - origin_.x),
                       std::round(lerp(cell.y0, cell.y1 - height, at.y) + own.y * height - origin_.y)});
}

void Arrangement::showFrame(Ref<Sprite>& frame, const char* style, const Rect& area)
{
    if (!frame) frame = add<Sprite>("background", style, depth_, object());
    frame->setSize(static_cast<int>(area.width()), static_cast<int>(area.height()));
    frame->object()->setPosition(Vec3(area.centre()));
}

Rect Arrangement::free(Rect area) const
{
    for (const auto& part : placed) {
        const auto taken = widgetBounds(object(), part, true);
        const Rect common = taken ? taken->common(area) : Rect();
        const bool isBehind = common.width() * common.height() > 0.5f * area.width() * area.height();
        if (common.empty() || isBehind) continue;
        const float gap = Theme::sizes().betweenButtons;
        const Rect sides[] = {{area.x0, area.y0, taken->x0 - gap, area.y1},
                              {taken->x1 + gap, area.y0, area.x1, area.y1},
                              {area.x0, area.y0, area.x1, taken->y0 - gap},
                              {area.x0, taken->y1 + gap, area.x1, area.y1}};
        area = *std::ranges::max_element(
            sides, {}, [](const Rect& side) { return side.empty() ? 0 : side.width() * side.height(); });
    }
    return area;
}

void Arrangement::placeTabs(Rect& area, bool measures)
{
    const auto& size = Theme::sizes();
    for (const Block& block : tabs) {
        const auto count = static_cast<float>(block.parts.size()), pitch = size.tab + size.betweenRows;
        const Rect room = free(area);
        const bool atLeft = hintOf(object(), "tabs").toText() == "left" || block.parts.size() > 7;
        const float most = atLeft ? std::floor((room.height() + size.betweenRows) / pitch)
                                  : std::floor((room.width() + size.betweenRows) / (size.leastTab + size.betweenRows));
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
    if (buttons.empty()) return;
    const auto& size = Theme::sizes();
    const bool centred = isSmallPopup();
    const float gap = size.betweenButtons * (centred ? 2 : 1);
    const Rect room = free({area.x0, area.y0, area.x1, area.y0 + size.button});
    const float most = std::max(std::floor((room.width() + gap) / (size.leastTab + gap)), 1.0f);
    const float lines = std::ceil(static_cast<float>(buttons.size()) / most);
    const auto inLine = static_cast<size_t>(std::ceil(static_cast<float>(buttons.size()) / lines));
    const float width = std::min(size.buttonWidth, (room.width() + gap) / static_cast<float>(inLine) - gap);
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

void Arrangement::place(const Rect& whole)
{
    area_ = whole;
    Rect area = whole;
    placeTabs(area);
    placeButtons(area);
    area = free(area);
    placePanes(area);
    for (const auto& popup : popups) popup->placePopup();
}

/// Panels and lists side by side, and the single fields at their right.
void Arrangement::placePanes(const Rect& area)
{
    struct Pane
    {
        std::vector<Ref<Arrangement>> panels; // in turns
        Ref<GameObject> list;                 // or this; with neither, the fields
        float width = 0;                      // 0: a share of what is left
        float share = 1;
    };
    const auto& size = Theme::sizes();
    std::vector<Pane> panes;
    const bool inTurns = tabs.size() == 1 && panels.size() > 1 && tabs[0].parts.size() == panels.size();
    if (inTurns) panes.push_back({panels, {}});
    for (const auto& panel : panels)
        if (!inTurns)
            panes.push_back(
                {{panel},
                 {},
                 fromJson<float>(hintOf(panel->object(), "width").isNull() ? Json(0)
                                                                           : hintOf(panel->object(), "width")),
                 panel->hasList() ? 1.6f : 1.0f});
    for (const auto& list : lists) panes.push_back({{}, list, 0, 1.6f});
    if (panes.empty()) return placeFields(area);
    if (!fields.empty()) {
        const auto hint = static_cast<float>(hintOf(object(), "details").toDouble(size.details));
        panes.push_back({{}, {}, std::min(hint, area.width() * 0.45f)});
    }

    const size_t lines = (panes.size() + 2) / 3, inLine = (panes.size() + lines - 1) / lines;
    const float height = (area.height() + size.room) / static_cast<float>(lines) - size.room;
    for (size_t first = 0, line = 0; first < panes.size(); first += inLine, ++line) {
        const size_t end = std::min(first + inLine, panes.size());
        float left = area.width() + size.room, shares = 0;
        for (size_t i = first; i < end; ++i) {
            left -= panes[i].width + size.room;
            if (panes[i].width == 0) shares += panes[i].share;
        }
        const float y1 = area.y1 - static_cast<float>(line) * (height + size.room);
        float x = area.x0;
        for (size_t i = first; i < end; ++i) {
            const Pane& pane = panes[i];
            const float width = std::floor(pane.width > 0 ? pane.width : left * pane.share / shares);
            const Rect room{x, y1 - std::floor(height), x + width, y1};
            const float margin = panes.size() > 1 ? size.margin : 0;
            const Rect inner{room.x0 + margin, room.y0 + margin, room.x1 - margin, room.y1 - margin};
            x += width + size.room;
            for (const auto& panel : pane.panels) {
                panel->depth_ = depth_ + 2;
                if (panes.size() > 1) panel->showFrame(panel->frame_, "panel", room);
                panel->place(inner);
            }
            if (pane.list) placeList(pane.list, room);
            if (!pane.panels.empty() || pane.list) continue;
            showFrame(detailsFrame_, "panel", room);
            placeFields(inner);
        }
    }
}

void Arrangement::placeList(const Ref<GameObject>& list, const Rect& area)
{
    const auto& size = Theme::sizes();
    const auto view = viewIn(list);
    const Vec2 room =
        saidOf(view->object()).has("viewSize") ? view->panel()->viewSize() : Vec2{area.width(), area.height()};
    list->setPosition({area.x0, area.y1});
    view->panel()->setView({room.x / 2, -room.y / 2}, room);
    TouchArea::on(view->object())->setRect({0, -room.y, room.x, 0});

    // Each list has its template; where there are more lists, the first one decides how wide the last template is.
    const size_t index = static_cast<size_t>(std::ranges::find(lists, list) - lists.begin());
    const auto row = templates.empty() ? nullptr : templates[std::min(index, templates.size() - 1)];
    if (const auto inner = row && index < templates.size() ? row->get<Arrangement>() : nullptr) inner->placeRow(room.x);
    for (const auto& note : notes)
        if (list == lists.front()) fit(note, {area.x0, area.centre().y - 40, area.x1, area.centre().y + 40});

    const auto container = view->object()->getBelow<Container>(true);
    if (!container) return;
    const Json& says = saidOf(container->object());
    if (const auto table = container.as<Table>(); table && !says.has("padding") && table->padding == Vec2())
        table->padding = {size.betweenRows, size.betweenRows};
    if (const auto grid = container.as<Grid>(); grid && row && !says.has("cellWidth")) {
        const Rect cell = widgetBounds(row, row, true).value_or(Rect{0, 0, 72, 72});
        const float gap = size.betweenRows + 4;
        const float inLine = std::max(std::floor((room.x + gap) / (cell.width() + gap)), 1.0f);
        grid->perLine = static_cast<int>(inLine);
        grid->cellWidth = inLine > 1 ? (room.x - cell.width()) / (inLine - 1) : room.x;
        grid->cellHeight = cell.height() + (inLine > 1 ? gap : size.betweenRows);
        // The first slot begins where the list does.
        container->object()->setPosition(
            {(cell.width() - grid->cellWidth) / 2, (grid->cellHeight - cell.height()) / 2});
    }
    for (const auto& made : container->object()->children())
        if (const auto inner = made->get<Arrangement>()) inner->placeRow(room.x);
    container->repositionLater();
}

// ---- Single fields

void Arrangement::placeFields(const Rect& area)
{
    if (fields.empty()) return;
    const auto& size = Theme::sizes();
    const float most = std::max(std::floor((area.width() + size.room) / (size.details + size.room)), 1.0f);
    auto widthOf = [&](float columns) { return std::floor((area.width() + size.room) / columns - size.room); };
    float columns = 1;
    while (columns < most && flow(fields, {0, 0, widthOf(columns), 0}, true) > columns * area.height()) ++columns;
    const float width = std::min(widthOf(columns), size.popup);
    const float total = flow(fields, {0, 0, width, 0}, true);

    // What is too high for its room can be scrolled.
    if (total > columns * area.height() && !fieldView_) {
        const auto view = Layouts::make("UI/ScrollView.prefab", object());
        fieldView_ = view->get<UIScrollView>();
        for (const Block& block : fields)
            for (const auto& part : block.parts) part->setParent(view, false);
    }
    if (fieldView_) {
        columns = 1;
        origin_ = {area.x0, area.y1};
        fieldView_->object()->parent()->setPosition(Vec3(origin_));
        fieldView_->panel()->setView({area.width() / 2, -area.height() / 2}, {area.width(), area.height()});
        TouchArea::on(fieldView_->object())->setRect({0, -area.height(), area.width(), 0});
    }

    std::span<Block> rest(fields);
    for (float column = 0; column < columns && !rest.empty(); ++column) {
        size_t count = rest.size();
        const float limit = column + 1 < columns ? std::max(total / columns, 1.0f) : 1e9f;
        while (count > 1 && flow(rest.first(count), {0, 0, width, 0}, true) > limit * 1.1f) --count;
        const float x = area.x0 + column * (width + size.room);
        flow(rest.first(count), {x, area.y0, x + width, area.y1}, false);
        rest = rest.subspan(count);
    }
    origin_ = {};
}

float Arrangement::flow(std::span<Block> blocks, Rect area, bool measures)
{
    const float top = area.y1;
    const size_t head = blocks.data() == fields.data() ? std::min(headSize(), blocks.size()) : 0;
    if (head > 0) area.y1 -= placeHead(blocks.first(head), area, measures);
    for (Block& block : blocks.subspan(head)) {
        area.y1 -= placeField(block, area, measures);
        const Block* const next = &block == &blocks.back() ? nullptr : &block + 1;
        if (!measures && block.line) block.line->object()->setActive(next && !next->isControl());
    }
    return top - area.y1;
}

float Arrangement::placeHead(std::span<Block> head, const Rect& area, bool measures)
{
    const auto picture = head[0].first();
    const float side = head[0].is<Control>() ? static_cast<float>(picture->get<Widget>()->width()) : 72;
    if (!measures) {
        fit(picture, {area.x0, area.y1 - side, area.x0 + side, area.y1}, Pivot::TopLeft);
        std::vector<Block*> texts;
        for (Block& block : head.subspan(1)) texts.push_back(&block);
        placeTexts(texts, {area.x0 + side + Theme::sizes().margin, area.y1 - side, area.x1, area.y1}, true);
    }
    return side + Theme::sizes().room;
}

float Arrangement::placeField(Block& block, const Rect& area, bool measures)
{
    const auto& size = Theme::sizes();
    const auto widget = block.first()->get<Widget>();
    const float middle = std::round(lerp(area.x0, area.x1, 0.45f));
    auto line = [&](float height) { return Rect{area.x0, area.y1 - height, area.x1, area.y1}; };
    auto half = [&](float height) { return Rect{middle, area.y1 - height, area.x1, area.y1}; };
    auto placeCaption = [&](float width, float height) {
        if (!block.caption) return;
        block.caption->setSize(static_cast<int>(width), 26);
        const Vec2 place{area.x0, area.y1 - height / 2};
        block.caption->object()->setPosition(Vec3(place - origin_) - block.first()->position());
        if (!block.line) return;
        block.line->setSize(static_cast<int>(area.width()), 1);
        block.line->object()->setPosition(Vec3(Vec2{area.centre().x, area.y1 - height} - origin_) -
                                          block.first()->position());
    };

    if (!widget) {
        if (!block.caption) return 0;
        if (!measures) fit(block.first(), line(size.line));
        if (!measures) placeCaption(area.width(), size.line);
        return size.line;
    }
    if (block.isStory()) {
        const float height = 3 * 26;
        if (!measures) fit(block.first(), line(height), Pivot::TopLeft);
        return height + size.betweenRows;
    }
    if (block.isPicture() && (block.parts.size() > 1 || block.is<Control>())) {
        // Below their caption, in as many lines as they need.
        const float side = block.is<Control>() ? static_cast<float>(widget->width()) : block.parts.size() > 4 ? 28 : 48;
        const float pitch = side + 6, inLine = std::max(std::floor((area.width() + 6) / pitch), 1.0f);
        const float lines = std::ceil(static_cast<float>(block.parts.size()) / inLine);
        for (size_t i = 0; !measures && i < block.parts.size(); ++i) {
            const float x = area.x0 + std::fmod(static_cast<float>(i), inLine) * pitch;
            const float y = area.y1 - 36 - std::floor(static_cast<float>(i) / inLine) * pitch;
            fit(block.parts[i], {x, y - side, x + side, y}, Pivot::TopLeft);
        }
        if (!measures) placeCaption(area.width(), 36);
        return 36 + lines * pitch + size.betweenRows;
    }

    const float own = block.isText() ? static_cast<float>(saidOf(block.first())["height"].toDouble()) : 0;
    float height = std::max(size.line, own + size.betweenRows);
    Rect cell = half(height);
    if (block.is<PopupList>()) {
        height = size.tab;
        cell = half(height);
    } else if (block.isControl()) {
        height = size.tab + size.betweenRows;
        cell = {area.x0, area.y1 - height, area.x1, area.y1 - size.betweenRows};
    } else if (block.is<Control>()) { // it has a shape of its own
        height = static_cast<float>(widget->height()) + 4;
        cell = line(height);
    } else if (block.is<ProgressBar>()) {
        const float bar = static_cast<float>(widget->height());
        cell = {middle, area.y1 - (height + bar) / 2, area.x1, area.y1 - (height - bar) / 2};
    } else if (!block.isText()) {
        cell = {area.x1 - 36, area.y1 - height + 4, area.x1, area.y1 - 4};
    }
    if (!measures) {
        const bool ownShape = block.is<Control>() && !block.isControl();
        fit(block.first(), cell, ownShape ? Pivot::Left : Pivot::Right, !ownShape);
        placeCaption(cell.x0 > area.x0 ? cell.x0 - area.x0 - size.betweenRows : area.width(), height);
    }
    return height + (block.isControl() ? size.betweenRows : 0);
}

// ---- Rows

/// Beside a picture two lines, and others at the right; without one, columns.
void Arrangement::placeTexts(std::vector<Block*> texts, Rect area, bool besidePicture)
{
    if (texts.empty()) return;
    if (besidePicture) {
        for (size_t i = texts.size(); i > 2; --i) {
            const float width = std::min(120.0f, area.width() / 4);
            restyle(texts[i - 1]->first(), "note");
            fit(texts[i - 1]->first(), {area.x1 - width, area.y0, area.x1, area.y1}, Pivot::Right);
            area.x1 -= width + Theme::sizes().betweenButtons;
        }
        const float middle = std::round(area.centre().y);
        restyle(texts[0]->first(), "heading");
        const bool isAlone = texts.size() == 1;
        fit(texts[0]->first(), {area.x0, isAlone ? middle - 16 : middle + 1, area.x1, middle + (isAlone ? 16 : 32)},
            Pivot::Left);
        if (!isAlone) fit(texts[1]->first(), {area.x0, middle - 32, area.x1, middle - 1}, Pivot::Left);
        return;
    }
    auto isName = [](const Block* text) { return hasWord(text->first(), {"Name", "Title", "name", "title"}); };
    auto share = [&](const Block* text) { return isName(text) ? 3.0f : text->isStory() ? 4.0f : 1.0f; };
    float shares = 0;
    for (const Block* text : texts) shares += share(text);
    float x = area.x0;
    for (const Block* text : texts) {
        const float width = area.width() * share(text) / shares;
        const bool isLast = text == texts.back() && texts.size() > 1 && share(text) == 1;
        restyle(text->first(), isName(text) ? "heading" : isLast ? "note" : "text");
        fit(text->first(), {x, area.y0, x + width - Theme::sizes().betweenButtons, area.y1},
            isLast ? Pivot::Right : Pivot::Left);
        x += width;
    }
}

void Arrangement::placeRow(float width)
{
    const auto& size = Theme::sizes();
    width = static_cast<float>(hintOf(object(), "width").toDouble(width));
    if (area_.width() == width) return;
    std::vector<Block*> pictures, marks, texts, others;
    float height = size.row;
    for (Block& block : fields) {
        const bool isMark =
            block.is<Sprite>() && !block.is<Control>() && hasWord(block.first(), {"Badge", "New", "Select"});
        (block.isText() ? texts : isMark ? marks : block.isPicture() ? pictures : others).push_back(&block);
        if (block.isPicture() && !isMark && block.is<Control>())
            height =
                std::max(height, static_cast<float>(block.first()->get<Widget>()->height()) + 2 * size.betweenRows);
        else if (block.isPicture() && !isMark)
            height = std::max(height, 76.0f);
    }
    const bool isComplex = !panels.empty() || !lists.empty() || !tabs.empty();
    if (isComplex) height = heightFor(width - 2 * size.margin) + 2 * size.margin;
    height = static_cast<float>(hintOf(object(), "height").toDouble(height));

    depth_ = -10;
    const Rect whole{-std::floor(width / 2), -std::floor(height / 2), std::ceil(width / 2), std::ceil(height / 2)};
    area_ = whole;
    showFrame(frame_, "row", whole);
    // Who wants to hear of touches can be touched.
    if (dynamic_cast<TouchHandler*>(object()->get<Component>().get())) TouchArea::on(object())->setRect(whole);
    const float edge = size.betweenRows;
    Rect area{whole.x0 + edge, whole.y0 + edge, whole.x1 - edge, whole.y1 - edge};
    if (isComplex) {
        place({area.x0 + edge, area.y0 + edge, area.x1 - edge, area.y1 - edge});
        area_ = whole;
        return;
    }

    for (const Block* block : pictures)
        for (const auto& part : block->parts) {
            const float own = static_cast<float>(part->get<Widget>()->width());
            const float side = block->is<Control>() ? own : std::min(area.height(), 60.0f);
            fit(part, {area.x0, area.y0, area.x0 + side, area.y1}, Pivot::Left, false);
            if (!block->is<Control>())
                fit(part, {area.x0, area.centre().y - side / 2, area.x0 + side, area.centre().y + side / 2});
            area.x0 += side + edge;
        }
    if (pictures.empty()) area.x0 += edge;
    area.x0 += pictures.empty() ? 0 : edge - 2;

    const float buttonWidth = buttons.size() > 2 ? size.leastTab : 140;
    for (auto button = buttons.rbegin(); button != buttons.rend(); ++button) {
        const float middle = std::round(area.centre().y);
        fit(*button, {area.x1 - buttonWidth, middle - size.tab / 2, area.x1, middle + size.tab / 2}, Pivot::Right);
        area.x1 -= buttonWidth + size.betweenButtons;
    }
    if (buttons.empty()) area.x1 -= edge;
    for (auto block = others.rbegin(); block != others.rend(); ++block)
        for (const auto& part : (*block)->parts) {
            const auto widget = part->get<Widget>();
            if (!widget) continue;
            const float own =
                (*block)->isControl() ? 160 : std::min(static_cast<float>(widget->width()), area.width() / 2);
            const float high = (*block)->isControl() ? size.tab : static_cast<float>(widget->height());
            const float middle = std::round(area.centre().y);
            fit(part, {area.x1 - own, middle - high / 2, area.x1, middle + high / 2}, Pivot::Right);
            area.x1 -= own + size.betweenButtons;
        }
    placeTexts(texts, area, !pictures.empty());

    for (const Block* block : marks)
        for (const auto& part : block->parts) {
            const Vec2 corner{pictures.empty()
                                  ? whole.x0 + 12
                                  : whole.x0 + edge + static_cast<float>(pictures[0]->first()->get<Widget>()->width()) -
                                        5,
                              whole.y1 - edge - 5};
            const bool isSelection = hasWord(part, {"Select"});
            if (const auto sprite = part->get<Sprite>(); !sprite->atlas())
                Theme::dress(*sprite, isSelection ? "selection" : "badge");
            fit(part, isSelection ? whole : Rect{corner.x - 9, corner.y - 9, corner.x + 9, corner.y + 9});
        }
}

// ---- Windows

float Arrangement::heightFor(float width)
{
    const auto& size = Theme::sizes();
    Rect area{0, 0, width, 10000};
    placeTabs(area, true);
    placeButtons(area, true);
    float height = 10000 - area.height();
    if (!lists.empty()) return height + 4 * (size.row + size.betweenRows);
    for (const auto& panel : panels) height += panel->heightFor(width - 2 * size.margin) + 2 * size.margin;
    return height + (fields.empty() ? 0 : flow(fields, {0, 0, width, 0}, true));
}

/// In the middle, with its title.
void Arrangement::placePopup()
{
    const auto& size = Theme::sizes();
    isPopup_ = true;
    const auto root = UIRoot::find();
    const Vec2 screen = root ? Vec2{static_cast<float>(root->activeWidth()), static_cast<float>(root->activeHeight())}
                             : Vec2{1280, 720};
    const bool isLarge = hasList() || !panels.empty();
    const Json& hint = hintOf(object(), "size");
    Vec2 whole{isLarge ? size.listPopup : size.popup, size.listPopupHeight};
    if (!isLarge) {
        const float frame = size.title + size.popupRoom;
        whole.y = heightFor(whole.x - 2 * size.popupRoom) + frame;
        if (whole.y > size.listPopupHeight) whole = {size.listPopup, (whole.y - frame) * 0.55f + frame}; // two columns
    }
    if (!hint.isNull()) fromJson(hint, whole);
    whole.y = std::min(std::round(whole.y / 2) * 2, screen.y - 2 * size.margin);

    const Rect frame{-whole.x / 2, -whole.y / 2, whole.x / 2, whole.y / 2};
    if (!drawsFrame_) return place(frame);
    showFrame(frame_, "popup", frame);
    TouchArea::on(frame_->object()); // nothing behind it is touched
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
    if (!hasBar_) return placePopup();

    for (const auto& sign : signs) sign->setActive(false); // the title bar has them
    const auto& size = Theme::sizes();
    const auto root = UIRoot::find();
    const Rect safe = Screen::safeArea();
    const Vec2 low = root->fromPixels({safe.x0, safe.y0}), high = root->fromPixels({safe.x1, safe.y1});
    const Vec2 screen{static_cast<float>(root->activeWidth()), static_cast<float>(root->activeHeight())};
    if (!evening_) {
        evening_ = add<Texture>("evening", "", depth_ - 2, object());
        evening_->setPicture(Assets::load<Picture>("UI/Parts/Evening.png"));
        TouchArea::on(evening_->object())->setRect({-5000, -5000, 5000, 5000}); // nothing behind it is touched
        evening_->resizesTouchArea = false;
    }
    const float scale = std::max({screen.x / 1600, screen.y / 960, 0.01f});
    evening_->setSize(static_cast<int>(std::ceil(1600 * scale)), static_cast<int>(std::ceil(960 * scale)));
    const Rect frame{low.x + size.room - 6, low.y + size.betweenButtons, high.x - size.room + 6,
                     high.y - size.titlebar - size.betweenButtons};
    if (drawsFrame_) showFrame(frame_, "window", frame);
    place({frame.x0 + size.room, frame.y0 + size.room, frame.x1 - size.room, frame.y1 - size.room});
}

// ---- For each object that a layout makes

void arrange(LayoutBuilder& builder)
{
    const auto object = builder.object();
    if (placesItsParts(object) || (object->childCount() == 0 && builder.handlersWithoutControl().empty())) return;
    const auto arrangement = object->add<Arrangement>();
    arrangement->furnish(builder);
    const bool isRow = object->recipe->isTemplate, isWindow = !isRow && !isInside(object);
    if (isWindow && !object->get<Panel>() && widgetBounds(object, object, true)) object->add<Panel>();
    if (arrangement->isEmpty()) {
        arrangement->destroy();
        return;
    }
    auto above = object->parent() ? object->parent()->getAbove<Arrangement>() : nullptr;
    if (above && above->isEmpty()) above = nullptr;
    if (isRow) {
        const auto view = object->parent() ? object->parent()->getAbove<UIScrollView>() : nullptr;
        arrangement->placeRow(view ? view->panel()->viewSize().x : Theme::sizes().listPopup);
    } else if (saidOf(object).has("position")) {
        arrangement->placePopup();
    } else if (isWindow && above) {
        arrangement->place(above->area()); // a part of a window that comes later
    } else if (isWindow) {
        arrangement->placeWindow();
    }
}
const bool arranges = (Layouts::setArranger(arrange), true);
} // namespace
