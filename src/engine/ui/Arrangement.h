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

// ---- What a part of a window is

/// What layout files say of it, without the theme.
const Json& saidOf(const Ref<GameObject>& part);
/// What they say of its arrangement.
inline const Json& hintOf(const Ref<GameObject>& part, std::string_view name) { return saidOf(part)["arrange"][name]; }
/// Whether one of these is in the name of its field.
bool hasWord(const Ref<GameObject>& part, std::initializer_list<std::string_view> words);
/// Of a scroll view, its frame is the part.
Ref<UIScrollView> viewIn(const Ref<GameObject>& part);
/// It is a field of what is above it, and not a window by itself.
bool isInside(const Ref<GameObject>& object);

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

/// Knows what stands together in an object, and places it in as much room as there is: when the window is made, and
/// whenever the screen changes its size.
class Arrangement : public Component
{
public:
    /// Finds out what there is, and makes what is missing.
    void furnish(LayoutBuilder& builder);
    bool isEmpty() const
    {
        return canvas_.x == 0 && !hasBar_ && tabs.empty() && buttons.empty() && head.empty() && foot.empty() &&
               fields.empty() && signs.empty() && panels.empty() && lists.empty() && notes.empty() && form.empty();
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
    void placeTop(Rect& area, bool measures = false);
    void placeTabs(Rect& area, bool measures = false);
    void placeButtons(Rect& area, bool measures = false);
    void placePanes(const Rect& area);
    struct Pane
    {
        std::vector<Ref<Arrangement>> panels; // one, or those that take turns
        Ref<GameObject> list;                 // or this; with neither, the single fields
        float x = 0, width = 0, share = 0;
    };
    float measurePanes(std::span<Pane> panes, float width, float margin, bool atLeast);
    void placeList(const Ref<GameObject>& list, const Rect& area);
    void placeFields(const Rect& area);
    /// All below one another, or only measured. Gives their height.
    float flow(std::span<Block> blocks, Rect area, bool measures);
    float placeField(Block& block, const Rect& area, bool measures);
    float placeHead(std::span<Block> head, const Rect& area, bool measures);
    /// A text gets the look of a style, unless the layout says how it looks.
    static void restyle(const Ref<GameObject>& part, const char* style);
    void placeTexts(std::vector<Block*> texts, Rect area, bool besidePicture);
    /// How high it wants to be; or at least, when what can be scrolled is.
    float heightFor(float width, bool atLeast = false);

    // ---- A form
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
    std::vector<Ref<GameObject>> fieldsNamed(const std::string& name) const; // or those of an array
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
    /// So many fields in front show as a picture with one or two texts beside it.
    size_t headSize() const;

    /// Puts a part into a cell, as large as the cell unless the layout says how large it is.
    void fit(const Ref<GameObject>& part, const Rect& cell, Pivot pivot = Pivot::Center, bool stretches = true) const;
    template <class T> static Ref<T> add(const char* name, const char* style, int depth, const Ref<GameObject>& to);
    void showFrame(Ref<Sprite>& frame, const char* style, const Rect& area);
    /// What is left beside what the layout file has placed there.
    Rect free(Rect area) const;
    /// Shows parts through a window of this size. They are placed as before, only further down than it reaches.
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
    Vec2 canvas_; // of a panel whose parts keep their places around its middle
    bool hasBar_ = false, isPopup_ = false, drawsFrame_ = true;
    int depth_ = -30; // of what is behind it all

    Rect area_;
    Scrolled scrolledPanes_, scrolledFields_;
    Ref<Sprite> frame_, detailsFrame_, underline_, shade_;
    Ref<Label> title_;
    Ref<Texture> evening_;
    std::optional<std::pair<int, int>> screen_; // for which a window was placed
};

template <class T> Ref<T> Arrangement::add(const char* name, const char* style, int depth, const Ref<GameObject>& to)
{
    const auto made = GameObject::create(name, to)->template add<T>();
    if (*style != 0) Theme::dress(*made, style);
    made->setDepth(depth);
    return made;
}
