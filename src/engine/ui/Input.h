#pragma once

#include "engine/text/TextPieces.h"
#include "engine/ui/Control.h"

class Touch;

/// A text field. Whoever is pressed or selected gets what the player types. Parts of its text are selected with Shift and
/// the keys that move the caret, or with the mouse: what is typed next takes their place.
///
/// Tab and Shift+Tab go through the fields of a form.
class Input : public Control
{
public:
    EventList onSubmit; // its main event: the return key, or the end of typing on a phone
    EventList onChange; // the text has changed, by whomever

    const std::string& text() const { return text_; }
    /// Tells it, unless it has this text already.
    void setText(std::string_view text) { set(text, true); }
    void setWithoutNotice(std::string_view text) { set(text, false); }

    /// Of the text, in 16-bit units; 0 for any length.
    int characterLimit = 0;
    MEMBER_ENUM(Kind, int32_t, Any, Integer, Number, Password, Lines)
    Kind kind = Kind::Any;
    /// Shows while there is no text.
    const std::string& placeholder() const { return placeholder_; }
    void setPlaceholder(std::string_view text);

    /// The one in which the player types, or none: letters, Enter and Tab are for it, and no key plays. That is the selected
    /// one, or else the one that waits for letters, unless something has come over it.
    static Ref<Input> typedIn();
    /// As long as no other field is selected, what he types is for this one.
    bool waitsForLetters = false;
    /// The player opens its form in order to write: it has the caret then, if it is the first one. Who uses his fingers would
    /// get a keyboard on the screen that he has not asked for.
    bool beginsForm = false;
    /// Whether a key at this place, or else a click there, is about to open a field: what he types right after it is for that.
    static inline bool (*opensOne)(int key, Vec2 pixel) = nullptr;
    bool isSelected() const;
    void setSelected(bool selected);
    /// Goes on to the next field of the form, or back to the one before. False where there is none.
    static bool enterNext(bool back);
    /// For how many seconds nobody has been at its letters, also those that an input method composes. None without letters.
    std::optional<double> restsFor() const;
    void submit();
    /// The player has done so with the key, and whoever waits for it has heard of it.
    static Listeners<> onEnter;
    /// In the world: an input method shows its choice right below.
    Rect caretBox() const;

    /// The one whose event is being delivered.
    static const Ref<Input>& current() { return Current<Input>::get(); }

    EventList* event(const std::string& name) override;
    std::string_view themeName() const override { return "Input"; }
    void pressed(bool down) override;
    void dragged(Vec2 units) override;
    bool keepsDrags() const override;
    void selected(bool selected) override;
    void keyPressed(int key) override;
    void textEntered(const std::string& text) override;
    void textComposed(const std::string& text, size_t caret) override;
    void composingEnds() override;

    LAYOUT_FIELDS((text_, "text"), characterLimit, kind, (placeholder_, "placeholder"), waitsForLetters, beginsForm)
    void buildParts(LayoutBuilder& builder) override;

protected:
    void created() override;
    void enabled() override;
    void updated() override;
    void disabled() override;

private:
    Ref<GameObject> topmost() const;
    bool isInReach() const;
    bool isCovered() const;
    static std::vector<Ref<Input>> form();
    void enter();
    void beginForm();
    bool goOn();

    // All places are numbers of letters.
    void set(std::string_view text, bool notify);
    void change(std::string text, bool notify);
    void put(std::u32string_view letters);
    void replace(size_t from, size_t to, std::u32string_view letters);
    void select(size_t from, size_t to);
    void scrollWithMouse();
    void selectUpTo(std::pair<size_t, size_t> piece);
    void moveTo(size_t place);
    std::pair<size_t, size_t> selection() const { return std::minmax(from_, caret_); }
    std::pair<size_t, size_t> pieceAt(Vec2 world) const;
    std::vector<TextPiece> words() const;
    std::vector<TextPiece> steps() const;
    size_t startOfLetter(size_t place) const;
    size_t before(size_t place) const;
    size_t after(size_t place) const;
    std::u32string accepted(std::u32string_view letters, size_t at, std::u32string_view present) const;
    std::vector<std::pair<size_t, Rect>> shownLetters() const;
    std::map<size_t, Vec2> caretPlaces() const;
    size_t placeAbove(int lines) const;
    size_t startOfLine() const;
    size_t endOfLine() const;
    size_t shownCaret() const { return caret_ + std::min(composedCaret_, composed_.size()); }
    void showText();
    void showCaret();
    Ref<Widget> addSprite(const char* name, int depth);

    static constexpr int margin = 8;

    std::string text_, placeholder_;
    size_t caret_ = 0;         // in the text
    size_t from_ = 0;          // the other end of what is selected, or the caret's place, too
    std::u32string composed_;  // by an input method: it shows at the caret's place, and is no part of the text yet
    size_t composedCaret_ = 0; // in it
    int taps_ = 0;             // one selects letters, two select words, and three all
    std::pair<size_t, size_t> firstPiece_{0, 0}; // that the mouse has selected; the others are added to it
    Ref<Touch> selects_;                         // the mouse, as long as its button is down
    size_t first_ = 0;                           // from where on the text shows, with what is composed in it
    std::optional<Color> textColor_;
    Ref<Widget> caretSprite_;
    std::vector<Ref<Widget>> marks_; // on what is selected, or under what is composed: one for each line
    double caretSince_ = 0;          // it blinks from when it was moved last
    double isNewUntil_ = 0;          // the player has just opened its form
};
LAYOUT_COMPILED_ONCE(Input)
