// Where a layout file says nothing, the parts of a window stand in simple columns: a caption made of the field's name,
// and beside it what the field is. So every window can be looked at and used from the day its class exists.

#include "engine/LayoutBuilder.h"
#include "engine/ui/Button.h"
#include "engine/ui/Container.h"
#include "engine/ui/Filling.h"
#include "engine/ui/Input.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/UIScrollView.h"

#include <set>

namespace
{
constexpr float captionWidth = 116, partWidth = 264, gap = 8, columnGap = 24;
constexpr float columnWidth = captionWidth + gap + partWidth;
constexpr float mostColumns = 3;
constexpr float idealHeight = 560, fullHeight = 640;

// ---- Names

/// "btnAutoPotionHP0" reads "Auto potion HP 1".
std::string readable(const std::string& name)
{
    auto is = [&](size_t i, int (*kind)(int)) {
        return i < name.size() && kind(static_cast<unsigned char>(name[i])) != 0;
    };
    std::vector<std::string> words;
    bool begins = true;
    for (size_t i = 0; i < name.size(); ++i) {
        begins |= is(i, isupper) && (!is(i - 1, isupper) || is(i + 1, islower));
        begins |= is(i, isdigit) && !is(i - 1, isdigit);
        if (name[i] == '_') {
            begins = true;
            continue;
        }
        if (std::exchange(begins, false)) words.emplace_back();
        words.back() += name[i];
    }
    static const std::set<std::string> kinds{"m",   "ui",     "UI",     "Inter",  "go",    "obj", "label", "sprite",
                                             "btn", "button", "toggle", "slider", "input", "tex", "base",  "On"};
    while (words.size() > 1 && kinds.contains(words[0]) && !std::isdigit(words[1][0])) words.erase(words.begin());

    std::string text;
    for (const std::string& word : words) {
        const bool isNumber = std::isdigit(word[0]), isShort = word.size() > 1 && std::isupper(word[1]);
        const std::string shown = isNumber ? std::to_string(std::atoi(word.c_str()) + 1) : word;
        const int first = text.empty() ? std::toupper(shown[0]) : isShort ? shown[0] : std::tolower(shown[0]);
        text += (text.empty() ? "" : " ") + std::string(1, static_cast<char>(first)) + shown.substr(1);
    }
    return text;
}

Ref<Label> addText(const Ref<GameObject>& to, const std::string& text, Vec2 place, float width)
{
    const auto label = GameObject::create("caption", to)->add<Label>();
    label->setPivot(Pivot::Left);
    label->setFontSize(17);
    label->setColor(Color::rgb(0x9FB0C4));
    label->setOverflow(Label::Overflow::Shrink);
    label->setSize(static_cast<int>(width), 24);
    label->setText(text);
    label->object()->setPosition(Vec3(place));
    return label;
}

// ---- Parts

const Json& saidOf(const Ref<GameObject>& object)
{
    static const Json nothing;
    return object->recipe && object->recipe->says ? *object->recipe->says : nothing;
}

template <class... Kinds> bool isAny(const Ref<Component>& component) { return (component.as<Kinds>() || ...); }

/// Those of the toolkit place what is in them, and so do the game's controls; bars and scroll views also where a class
/// of the game has brought them along.
bool placesItsParts(const Ref<GameObject>& object)
{
    return isAny<Widget, Control, Container>(object->get<Component>()) || object->get<ProgressBar>() ||
           object->get<UIScrollView>();
}

/// What a field shows by itself; none for a panel of further fields.
Ref<Widget> widgetOf(const Ref<GameObject>& part) { return placesItsParts(part) ? part->get<Widget>() : nullptr; }

/// The layout file of the object above says where it is.
bool isPlaced(const Ref<GameObject>& part, const Json& says)
{
    return saidOf(part).has("position") || says["children"].has(part->recipe ? part->recipe->name : part->name);
}

/// A field that shows, and that nobody has given a place.
bool isLoose(const Ref<GameObject>& part, const Json& says)
{
    const auto widget = part->get<Widget>();
    return part->recipe && !part->recipe->isTemplate && !isPlaced(part, says) && !(widget && widget->isAnchored());
}

/// Of a scroll view, its frame is the part.
Ref<UIScrollView> viewIn(const Ref<GameObject>& part)
{
    return part->childCount() > 0 ? part->child(0)->get<UIScrollView>() : nullptr;
}

Rect boundsOf(const Ref<GameObject>& part)
{
    const Vec2 place(part->position());
    Rect bounds{place.x, place.y, place.x, place.y};
    if (const auto view = viewIn(part)) { // whatever is in it
        constexpr float bar = 16;
        const Vec2 size = view->panel()->viewSize();
        bounds = {place.x, place.y - size.y, place.x + size.x + bar, place.y};
    } else if (const auto widgets = widgetBounds(part->parent(), part)) {
        bounds = *widgets;
    }
    return bounds;
}

/// Gives a part a size and a text, where the layout file is silent.
void dress(const Ref<GameObject>& part, const std::string& name, float width)
{
    const Json& says = saidOf(part);
    auto setSize = [&](const Ref<Widget>& widget, float width, int height) {
        if (widget && !says.has("width")) widget->setWidth(static_cast<int>(width));
        if (widget && !says.has("height")) widget->setHeight(height);
    };
    const auto widget = widgetOf(part);
    if (const auto input = part->get<Input>()) {
        if (input->placeholder().empty()) input->setPlaceholder(name);
        setSize(widget, width, 36);
    } else if (const auto control = part->get<Control>()) {
        if (!control->label) return;
        if (control->label->text().empty()) control->label->setText(name);
        setSize(widget, width, 36);
    } else if (part->get<ProgressBar>()) {
        setSize(widget, width, widget->height());
    } else if (const auto label = part->get<Label>()) {
        if (!says.has("overflow")) label->setOverflow(Label::Overflow::Shrink);
        if (!says.has("pivot")) label->setPivot(Pivot::Left);
        setSize(widget, width, 26);
    } else if (widget) {
        setSize(widget, 40, 40);
    } else if (!part->get<Component>() && part->childCount() == 0) {
        addText(part, name, {}, width)->setAlpha(0.5f); // only to see whether it is shown
    }
}

/// What stands together: one field, or the elements of an array.
struct Block
{
    std::string name;
    std::vector<Ref<GameObject>> parts;
    std::string caption; // at its left
    float width = 0, height = 0;
    std::vector<Vec2> places; // of the parts' top left corners, from that of the block

    /// One after the other, in lines of this length.
    void flow(float left, float length)
    {
        for (size_t first = 0, end = 0; first < parts.size(); first = end) {
            float right = left, lineHeight = 0;
            for (; end < parts.size(); ++end) {
                const Rect bounds = boundsOf(parts[end]);
                if (end > first && right + bounds.width() > left + length) break;
                places.push_back({right, bounds.height()});
                right += bounds.width() + gap;
                lineHeight = std::max(lineHeight, bounds.height());
            }
            height += height > 0 ? gap : 0;
            for (size_t i = first; i < end; ++i) // in the middle of their line
                places[i].y = std::floor((places[i].y - lineHeight) / 2) - height;
            height += lineHeight;
            width = std::max(width, right - gap);
        }
    }

    void placeAt(Vec2 topLeft)
    {
        for (size_t i = 0; i < parts.size(); ++i) {
            const Rect bounds = boundsOf(parts[i]);
            const Vec2 move = topLeft + places[i] - Vec2{bounds.x0, bounds.y1};
            parts[i]->setPosition(parts[i]->position() + Vec3(move));
        }
        if (caption.empty()) return;
        // With the first part, it is hidden together with it.
        const Rect rect = widgetOf(parts[0])->localRect();
        addText(parts[0], caption, {rect.x0 - gap - captionWidth, rect.centre().y}, captionWidth);
    }
};

std::vector<Block> blocksOf(const Ref<GameObject>& object, const Json& says)
{
    std::vector<Block> blocks;
    for (const auto& part : object->children()) {
        if (!isLoose(part, says)) continue;
        const std::string& name = part->recipe->name;
        const std::string stem = name.substr(0, name.find_last_not_of("0123456789") + 1);
        const bool isPanel = part->get<Component>() && !widgetOf(part);
        if (name == stem + "0" && !isPanel)
            blocks.emplace_back().name = stem;
        else if (blocks.empty() || name != blocks.back().name + std::to_string(blocks.back().parts.size()))
            blocks.emplace_back().name = name;
        blocks.back().parts.push_back(part);
    }
    for (Block& block : blocks) {
        const size_t count = block.parts.size();
        const float inLine = static_cast<float>(std::min<size_t>(count, 4));
        const float width = std::floor((partWidth - gap * (inLine - 1)) / inLine);
        for (size_t i = 0; i < count; ++i)
            dress(block.parts[i], count > 1 ? std::to_string(i + 1) : readable(block.name), width);

        const auto control = block.parts[0]->get<Control>();
        const bool hasWidget = static_cast<bool>(widgetOf(block.parts[0]));
        const bool saysItsName = control.as<Button>() && control->label && count == 1;
        if (hasWidget && !saysItsName) block.caption = readable(block.name);
        const bool isNarrow = hasWidget || (!block.parts[0]->get<Component>() && !viewIn(block.parts[0]));
        block.flow(isNarrow ? captionWidth + gap : 0, isNarrow ? partWidth : columnWidth);
    }
    return blocks;
}

/// A copy of a template stands in a list, with many others: its parts follow one another without captions.
std::vector<Block> blocksOfRow(const Ref<GameObject>& object, const Json& says)
{
    constexpr float length = 344;
    Block row;
    float room = length + gap, texts = 0;
    for (const auto& part : object->children()) {
        if (!isLoose(part, says)) continue;
        row.parts.push_back(part);
        const bool isText = isAny<Label, Control>(part->get<Component>());
        texts += isText ? 1 : 0;
        room -= isText ? 0 : 40 + gap;
    }
    if (row.parts.empty()) return {};
    const float width = std::max(std::floor(room / std::max(texts, 1.0f)) - gap, 76.0f);
    for (const auto& part : row.parts) dress(part, readable(part->recipe->name), width);
    row.flow(0, length);
    return {row};
}

/// A button for each handler that nothing calls.
void addButtons(const Ref<GameObject>& object, const Json& says, const std::vector<EventList::Entry>& handlers)
{
    std::function<bool(const Json&, const std::string&)> binds = [&](const Json& json, const std::string& handler) {
        for (const auto& [event, bound] : json["on"].members())
            if (bound.toText() == handler || bound[0].toText() == handler) return true;
        return std::ranges::any_of(json.members(), [&](const auto& part) { return binds(part.second, handler); }) ||
               std::ranges::any_of(json.items(), [&](const auto& part) { return binds(part, handler); });
    };
    for (const auto& handler : handlers) {
        if (binds(says, handler.function)) continue;
        const auto button = Layouts::make("UI/Button.prefab", object)->get<Button>();
        button->object()->name = handler.function;
        button->label->setText(readable(handler.function));
        button->onClick.add(handler);
    }
}

/// Lists go into a scroll view: the one that the class has for them, or a new one. One that a class of the game has
/// brought along has its own contents.
void putListsIntoScrollViews(const Ref<GameObject>& object, const Json& says)
{
    std::vector<Ref<UIScrollView>> views;
    for (const auto& part : object->children())
        if (const auto view = viewIn(part);
            view && view->object()->childCount() == 0 && view == view->object()->get<Component>())
            views.push_back(view);
    for (const auto& part : object->children()) {
        if (!part->get<Container>() || !isLoose(part, says)) continue;
        if (views.empty()) views.push_back(Layouts::make("UI/ScrollView.prefab", object)->get<UIScrollView>());
        part->setParent(views.front()->object(), false);
        views.erase(views.begin());
    }
}

// ---- The whole

/// From y = 0 downwards, in as few columns as are needed: first down the left one. What is wider than a column stands
/// below what comes before it. Gives the size of the whole.
Vec2 placeInColumns(std::vector<Block>& blocks)
{
    constexpr float pitch = columnWidth + columnGap;
    float total = 0, widest = columnWidth;
    for (const Block& block : blocks) {
        total += block.height + gap;
        widest = std::max(widest, block.width);
    }
    const float needed = std::clamp(std::ceil(total / idealHeight), 1.0f, mostColumns);
    const float width = std::max(needed * pitch - columnGap, widest), left = std::round(-width / 2);
    const size_t columns = static_cast<size_t>((width + columnGap) / pitch);

    float bottom = 0;
    for (size_t first = 0, end = 0; first < blocks.size(); first = end) {
        float height = 0;
        while (end < blocks.size() && blocks[end].width <= columnWidth) height += blocks[end++].height + gap;
        if (end == first) {
            blocks[end].placeAt({left, bottom});
            bottom -= blocks[end++].height + gap;
            continue;
        }
        const float ideal = height / static_cast<float>(columns);
        float lowest = bottom, y = bottom;
        size_t column = 0;
        for (size_t i = first; i < end; ++i) {
            const float middle = bottom - y + blocks[i].height / 2;
            if (middle > ideal && y < bottom && column + 1 < columns) {
                ++column;
                y = bottom;
            }
            blocks[i].placeAt({left + static_cast<float>(column) * pitch, y});
            y -= blocks[i].height + gap;
            lowest = std::min(lowest, y);
        }
        bottom = lowest;
    }
    return {width, -bottom - gap};
}

Ref<GameObject> addBackground(const Ref<GameObject>& object, const Rect& rect, Color color)
{
    const auto sprite = GameObject::create("background", object)->add<Filling>();
    sprite->setDepth(-10);
    sprite->setColor(color);
    sprite->setSize(static_cast<int>(rect.width()), static_cast<int>(rect.height()));
    sprite->object()->setPosition(Vec3(rect.centre()));
    return sprite->object();
}

/// What is too high for the screen can be scrolled.
void putIntoScrollView(const Ref<GameObject>& object, const std::vector<Block>& blocks, const Rect& rect)
{
    const auto view = Layouts::make("UI/ScrollView.prefab", object)->get<UIScrollView>();
    const Vec2 size{rect.width(), rect.height()};
    view->panel()->setView({size.x / 2, -size.y / 2}, size);
    view->object()->parent()->setPosition({rect.x0, rect.y1});
    for (const Block& block : blocks)
        for (const auto& part : block.parts) {
            part->setParent(view->object(), false);
            part->setPosition(part->position() + Vec3(size.x / 2, 0));
        }
}

void arrange(const Ref<GameObject>& object, const Json& says, const std::vector<EventList::Entry>& handlers)
{
    if (!object->recipe || placesItsParts(object)) return;
    addButtons(object, says, handlers);
    putListsIntoScrollViews(object, says);

    const bool isRow = object->recipe->isTemplate;
    const auto parent = object->parent();
    const bool isInside = parent && parent->recipe && object->recipe->place.starts_with(parent->recipe->place + ".");
    const bool isWindow = !isRow && !isInside;
    auto blocks = isRow ? blocksOfRow(object, says) : blocksOf(object, says);
    if (isWindow && !object->get<Panel>() && widgetBounds(object, object, true)) object->add<Panel>();
    if (blocks.empty()) return;

    // In the middle, or below what has its place already.
    std::optional<float> lowest;
    for (const auto& child : object->children()) {
        const auto bounds = isPlaced(child, says) ? widgetBounds(object, child) : std::nullopt;
        if (bounds) lowest = std::min(lowest.value_or(bounds->y0), bounds->y0);
    }
    Vec2 size = placeInColumns(blocks);
    const bool scrolls = isWindow && size.y > fullHeight;
    if (scrolls) size.y = fullHeight;
    const float top = lowest ? *lowest - gap : std::round(size.y / 2);
    const Rect rect{-size.x / 2, top - size.y, size.x / 2, top};
    if (scrolls)
        putIntoScrollView(object, blocks, rect);
    else
        for (const Block& block : blocks)
            for (const auto& part : block.parts) part->setPosition(part->position() + Vec3(0, top));

    // Who wants to hear of touches can be touched.
    if (dynamic_cast<TouchHandler*>(object->get<Component>().get())) TouchArea::on(object)->setRect(rect);
    if (isRow) {
        addBackground(object, rect, Color::rgb(0x1E2733));
        return;
    }
    if (says.has("children")) return; // the layout file draws what is around them
    constexpr float titleHeight = 34, margin = 20;
    const auto title = addText(object, readable(object->name), {rect.x0, rect.y1 + titleHeight / 2 + 2}, size.x);
    title->setColor(Color::rgb(0xD9A648));
    if (!isWindow) return;
    title->setFontSize(21);
    const Rect frame{rect.x0 - margin, rect.y0 - margin, rect.x1 + margin, rect.y1 + titleHeight + margin / 2};
    TouchArea::on(addBackground(object, frame, Color::rgb(0x141A22).withAlpha(0.94f))); // nothing behind is touched
}
const bool arranges = (Layouts::setArranger(arrange), true);
} // namespace
