// Auto layout of windows, for everything that a layout file leaves open. Parts keep the order of the fields in the class:
//
// - A window with a title bar fills the screen. Any other window is a popup, as high as necessary.
// - Tabs (an array of toggles) are at the top, more than seven at the left. With as many tabs as panels, one panel is visible
//   at a time; otherwise panels are side by side.
// - Lists take the remaining room. Single fields beside a list are its details, in a panel at the right.
// - Buttons are at the bottom right, the first one outermost; in a small popup, centred.
// - Rows contain pictures, two lines of text, other texts, buttons. Without a picture, texts are in columns.
//
// Hints in "arrange" of a layout file:
//
// - Windows: {"tabs": "left"} or "top"; {"width": 360} of the contents; {"details": 420}; {"leastTab": 64}; {"form": …}, the
//   pages of a settings window: lists of columns of lines, which are "toggleQuality", or ["Volume", "slider", "label"].
// - Popups: {"size": [700, 500]}; {"beside": false} blocks touches on other windows.
// - Panels: {"width": 360}; {"popup": true}: in front of the others, which {"beside": true} leaves touchable; {"turns": true}:
//   the program shows one at a time; {"place": "work"}: panels that alternate in one place; {"canvas": [400, 500]}: a fixed
//   size, in which parts have positions.
// - Rows: {"height": 76}, or "canvas". Other parts: {"head": 80}, a header of this height; {"foot": 120}, a width, bottom left.
//
// Parts with a "position" keep it, and no other part is placed over them.

#include "engine/ui/Arrangement.h"
#include "engine/ui/Caption.h"
#include "engine/ui/Container.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/ToggledObjects.h"

namespace
{
/// Returns the name under which the layout declares `part`. The name of the object itself can differ.
const std::string& fieldOf(const Ref<GameObject>& part) { return part->recipe->name; }

/// Groups fields into blocks, in their order. The buttons, toggles or pictures of an array form one block.
std::vector<Block> blocksOf(const std::vector<Ref<GameObject>>& parts)
{
    std::vector<Block> blocks;
    for (const auto& part : parts) {
        const std::string& name = fieldOf(part);
        const std::string stem = name.substr(0, name.find_last_not_of("0123456789") + 1);
        const bool hasLine = !part->get<Button>() && !Block{"", {part}}.isPicture();
        if (name == stem + "0" && !hasLine)
            blocks.emplace_back().name = stem;
        else if (hasLine || blocks.empty() || name != blocks.back().name + std::to_string(blocks.back().parts.size()))
            blocks.emplace_back().name = name;
        blocks.back().parts.push_back(part);
    }
    // "toggleAll" in front of an array of tabs belongs to them.
    for (size_t i = 1; i < blocks.size(); ++i) {
        auto &tabs = blocks[i].parts, &all = blocks[i - 1].parts;
        if (tabs.size() < 2 || !blocks[i].is<Toggle>() || blocks[i - 1].name != "toggleAll") continue;
        tabs.insert(tabs.begin(), all[0]);
        blocks.erase(blocks.begin() + static_cast<std::ptrdiff_t>(i) - 1);
        break;
    }
    return blocks;
}

// ---- Missing parts

/// Makes the toggles exclusive (radio buttons), and switches on the first one at the start, except where the layout file sets
/// "group" or "startsOn".
void groupToggles(const std::vector<Ref<GameObject>>& parts)
{
    static int last = 1 << 24; // avoids the group numbers of layout files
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

/// Creates controls for handlers that have none. Returns the new tabs.
std::vector<Ref<GameObject>> addControls(LayoutBuilder& builder)
{
    std::vector<Ref<GameObject>> tabs;
    for (const auto& [handler, isTab] : builder.handlersWithoutControl()) {
        if (isBound(builder.says(), handler.function)) continue;
        const Ref<Button> control =
            isTab ? Ref<Button>(builder.part<Toggle>(handler.function)) : builder.part<Button>(handler.function);
        if (!control) continue; // omitted by the layout file
        control->event("")->add(handler);
        if (isTab) tabs.push_back(control->object());
    }
    return tabs;
}

/// Moves lists into scroll views. Uses empty scroll views that exist already, and creates the others.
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
        views.front()->object()->isWrapper = true;
        views.erase(views.begin());
    }
}
} // namespace

// ---- Grouping

void Arrangement::furnish(LayoutBuilder& builder)
{
    const bool isRow = object()->recipe->isTemplate;
    const Json& own = saidOf(object());
    if (own["arrange"].has("canvas")) fromJson(own["arrange"]["canvas"], canvas_);
    drawsFrame_ =
        !own.has("children") || (isInside(object()) && !own.has("position")); // otherwise the layout file draws it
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
        } else if (says["arrange"].has("head")) {
            head.push_back(part);
        } else if (says["arrange"].has("foot")) {
            foot.push_back(part);
        } else if (part->recipe->isTemplate) {
            templates.push_back(part);
        } else if (isPlaced) {
            placed.push_back(part);
        } else if (part->recipe->style == "close") {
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

    std::vector<Ref<GameObject>> toggles;
    for (const auto& part : object()->children())
        if (part->recipe && part->get<Toggle>()) toggles.push_back(part);
    for (const Block& block : blocksOf(toggles))
        if (block.parts.size() > 1) groupToggles(block.parts);
    if (!newTabs.empty()) {
        groupToggles(newTabs);
        tabs.push_back({"", newTabs});
        std::erase_if(loose, [&](const auto& part) { return std::ranges::find(newTabs, part) != newTabs.end(); });
    }
    const std::string inForm = own["arrange"]["form"].text();
    for (Block& block : blocksOf(loose)) {
        for (const auto& part : block.parts) {
            const auto control = part->get<Control>();
            const Caption caption(object(), block.parts.size() == 1 ? block.name : fieldOf(part));
            if (const auto input = control.as<Input>(); input && input->placeholder().empty())
                input->setPlaceholder(caption.text());
            else if (control.as<Button>() && control->label && control->label->text().empty())
                caption.show(control->label);
        }
        if (inForm.find('"' + block.name + '"') != inForm.npos) continue;
        if (block.is<Toggle>() && block.parts.size() > 1)
            tabs.push_back(std::move(block));
        else if (block.is<Button>() && (!block.is<Toggle>() || isRow))
            buttons.insert(buttons.end(), block.parts.begin(), block.parts.end());
        else
            fields.push_back(std::move(block));
    }
    for (const auto& part : newTabs)
        if (const auto label = part->get<Control>()->label; label->text().empty())
            Caption(object(), fieldOf(part)).show(label);
    furnishForm();
    if (isRow) return;

    // With as many tabs as panels, each tab shows its panel.
    if (isInTurns() && !tabs.empty())
        for (size_t i = 0; i < panels.size(); ++i)
            tabs[0].parts[i]->getOrAdd<ToggledObjects>()->activate = {panels[i]->object()};

    // The first button gets the main style, unless it closes the window.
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

// ---- Called for each object of a layout

namespace
{
/// Whether the object's parts are exempt from the automatic layout, as those of widgets and controls are.
bool placesItsParts(const Ref<GameObject>& object)
{
    const auto main = object->get<Component>();
    return main.as<Widget>() || main.as<Control>() || main.as<Container>() || object->get<ProgressBar>() ||
           object->get<UIScrollView>();
}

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
        arrangement->place(above->area()); // loaded later into an existing window
    } else if (isWindow) {
        arrangement->placeWindow();
    }
}
const bool arranges = (Layouts::setArranger(arrange), true);
} // namespace
