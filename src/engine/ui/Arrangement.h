#pragma once

#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/PopupList.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Texture.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIScrollView.h"

#include <span>

// ---- Classification of a window's parts

/// Returns the layout file's data for `part`, without the theme's.
const Json& saidOf(const Ref<GameObject>& part);
/// Returns an "arrange" hint of the layout file for `part`.
inline const Json& hintOf(const Ref<GameObject>& part, std::string_view name) { return saidOf(part)["arrange"][name]; }
/// Whether the name of `part` contains one of `words`. Uses the name in its layout recipe, if there is one.
bool hasWord(const Ref<GameObject>& part, std::initializer_list<std::string_view> words);
/// Returns the scroll view in the frame `part`. Null if `part` is not the frame of a scroll view.
Ref<UIScrollView> viewIn(const Ref<GameObject>& part);
/// Whether `object` was created as a part of its parent. False for a separate window.
bool isInside(const Ref<GameObject>& object);

/// Unit of the automatic layout: usually one field, or the elements of an array.
struct Block
{
    std::string name;
    std::vector<Ref<GameObject>> parts;
    Ref<Label> caption;
    Ref<Sprite> line; // separator below the block

    const Ref<GameObject>& first() const { return parts[0]; }
    template <class T> bool is() const { return static_cast<bool>(first()->get<T>()); }
    bool isText() const { return is<Label>(); }
    /// Whether the block is a label whose name suggests whole sentences, such as "labelDesc".
    bool isStory() const { return isText() && hasWord(first(), {"Message", "Info", "Desc", "Comment", "Help"}); }
    /// Whether the block consists of buttons, toggles, text fields or popup lists.
    bool isControl() const { return is<Button>() || is<Input>() || is<PopupList>(); }
    /// Whether the block consists of pictures or icon-like controls, such as item slots.
    bool isPicture() const
    {
        const auto widget = first()->get<Widget>();
        return widget && !isText() && !isControl() && !is<ProgressBar>() &&
               (!is<Control>() || widget->width() <= 2 * widget->height());
    }
};

/// Auto layout of the parts of an object, such as a window or a list row.
class Arrangement : public Component
{
public:
    /// Groups the object's parts by their role, and creates parts that the layout file does not declare, such as captions.
    void furnish(LayoutBuilder& builder);
    bool isEmpty() const
    {
        return canvas_.x == 0 && !hasBar_ && tabs.empty() && buttons.empty() && head.empty() && foot.empty() &&
               fields.empty() && signs.empty() && panels.empty() && lists.empty() && notes.empty() && form.empty();
    }

    /// Lays out the parts in `area`, which is in the coordinates of the enclosing window, popup or row.
    void place(const Rect& area);
    void placeWindow();
    void placePopup();
    void placeRow(float width);
    /// The area of the last layout.
    const Rect& area() const { return area_; }

protected:
    void updated() override
    {
        if (screen_ && *screen_ != std::pair(Screen::width(), Screen::height())) placeWindow();
    }

private:
    // ---- Each function removes the room that it uses from `area`.
    void placeTop(Rect& area, bool measures = false);
    void placeTabs(Rect& area, bool measures = false);
    void placeButtons(Rect& area, bool measures = false);
    void placePanes(const Rect& area);
    struct Pane
    {
        std::vector<Ref<Arrangement>> panels; // one, or several that alternate
        Ref<GameObject> list;                 // list of a pane without panels; if null as well, the single fields
        float x = 0, width = 0, share = 0;
    };
    float measurePanes(std::span<Pane> panes, float width, float margin, bool atLeast);
    void placeList(const Ref<GameObject>& list, const Rect& area);
    void placeFields(const Rect& area);
    /// Lays out blocks from the top of `area` down, or only measures them. Returns their total height.
    float flow(std::span<Block> blocks, Rect area, bool measures);
    float placeField(Block& block, const Rect& area, bool measures);
    float placeHead(std::span<Block> head, const Rect& area, bool measures);
    /// Applies the colour and the font size of a theme style to a label. Keeps values that the layout file sets, and does
    /// nothing if the layout file sets a style.
    static void restyle(const Ref<GameObject>& part, const char* style);
    void placeTexts(std::vector<Block*> texts, Rect area, bool besidePicture);
    /// Returns the preferred height for `width`. With `atLeast`, returns the minimum height, at which lists and fields may have
    /// to scroll.
    float heightFor(float width, bool atLeast = false);

    // ---- Forms
    struct FormLine
    {
        std::vector<Ref<GameObject>> parts;
        Ref<Label> caption;
    };
    struct FormPage
    {
        Ref<GameObject> object;
        std::vector<std::vector<FormLine>> columns;
    };
    std::vector<Ref<GameObject>> fieldsNamed(const std::string& name) const; // the field, or the elements of an array
    void furnishForm();
    void placeForm(const Rect& area);
    void placeLine(const FormLine& line, Rect area);

    bool hasList() const
    {
        return !lists.empty() || std::ranges::any_of(panels, [](const auto& panel) { return panel->hasList(); });
    }
    bool isInTurns() const
    {
        return hintOf(object(), "turns").toBool() ||
               (tabs.size() == 1 && panels.size() > 1 && tabs[0].parts.size() == panels.size());
    }
    bool isSmallPopup() const { return isPopup_ && lists.empty() && panels.empty(); }
    /// Returns the number of leading fields that form a head: a picture with one or two texts beside it.
    size_t headSize() const;

    /// Places a part in `cell`. With `stretches`, also gives it the cell's width and height, except where the layout file sets
    /// them.
    void fit(const Ref<GameObject>& part, const Rect& cell, Pivot pivot = Pivot::Center, bool stretches = true) const;
    template <class T> static Ref<T> add(const char* name, const char* style, int depth, const Ref<GameObject>& to);
    void showFrame(Ref<Sprite>& frame, const char* style, const Rect& area);
    /// Returns a rectangle in `area` that is free of parts with fixed positions. Ignores initially hidden parts, and parts that
    /// cover more than half of the remaining area.
    Rect free(Rect area) const;
    /// Scroll view for parts that do not fit. The parts move into the object `holder`, which is offset so that their positions
    /// remain valid.
    struct Scrolled
    {
        Ref<UIScrollView> view;
        Ref<GameObject> holder;
    };
    void scroll(Scrolled& scrolled, const Rect& area, const std::vector<Ref<GameObject>>& parts);
    static void show(const Ref<UIScrollView>& view, const Rect& area);

    std::vector<Block> tabs, fields;
    std::vector<Ref<GameObject>> buttons, lists, templates, notes, signs, placed, head, foot;
    std::vector<Ref<Arrangement>> panels, popups;
    std::vector<FormPage> form;
    Vec2 canvas_; // size of a panel with fixed positions, relative to its centre; 0: auto layout
    bool hasBar_ = false, isPopup_ = false, drawsFrame_ = true;
    int depth_ = -30; // of the background

    Rect area_;
    Scrolled scrolledPanes_, scrolledFields_;
    Ref<Sprite> frame_, detailsFrame_, underline_, shade_;
    Ref<Label> title_;
    Ref<Texture> evening_;
    std::optional<std::pair<int, int>> screen_; // screen size of the last layout; none for parts of a window
};

template <class T> Ref<T> Arrangement::add(const char* name, const char* style, int depth, const Ref<GameObject>& to)
{
    const auto made = GameObject::create(name, to)->template add<T>();
    if (*style != 0) Theme::dress(*made, style);
    made->setDepth(depth);
    return made;
}
