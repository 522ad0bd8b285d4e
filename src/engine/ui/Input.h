#pragma once

#include "engine/text/TextPieces.h"
#include "engine/ui/Control.h"

class Touch;

/// Text field. Has input focus while it is selected. Text is selected with Shift and the cursor keys, or with the mouse.
///
/// Tab and Shift+Tab move the input focus through the fields of a form.
class Input : public Control
{
public:
    EventList onSubmit; // main event: the return key, or the end of typing on a phone
    EventList onChange; // every change of the text

    const std::string& text() const { return text_; }
    /// Sets the text, as far as the field accepts it. Calls onChange if the text has changed.
    void setText(std::string_view text) { set(text, true); }
    void setWithoutNotice(std::string_view text) { set(text, false); }

    /// Maximum length in 16-bit units; 0: unlimited.
    int characterLimit = 0;
    MEMBER_ENUM(Kind, int32_t, Any, Integer, Number, Password, Lines)
    Kind kind = Kind::Any;
    /// Shown while the field is empty.
    const std::string& placeholder() const { return placeholder_; }
    void setPlaceholder(std::string_view text);

    /// Returns the field that receives keyboard input: the selected one, or else one with `waitsForLetters`. Ignores fields
    /// that a window covers. Null if there is none.
    static Ref<Input> typedIn();
    /// Whether the field can receive keyboard input without being selected.
    bool waitsForLetters = false;
    /// Whether the field may get the input focus when its form opens. Only the first field of a form gets it, and not after
    /// touch input, because the on-screen keyboard would open.
    bool beginsForm = false;
    /// Callback that returns whether an input opens a text field: the key with the scancode `key` or, if `key` is 0, a click at
    /// `pixel`. Set by the game.
    static inline bool (*opensOne)(int key, Vec2 pixel) = nullptr;
    bool isSelected() const;
    void setSelected(bool selected);
    /// Moves the input focus to the next field of the form, or to the previous one, in a circle. False if there is no other
    /// field.
    static bool enterNext(bool back);
    /// Returns the seconds since the text or the caret was last set. None for an empty field.
    std::optional<double> restsFor() const;
    void submit();
    /// Called when the player has submitted a field with the Enter key.
    static Listeners<> onEnter;
    /// Returns the caret's rectangle in world coordinates, to place the candidate window of input methods.
    Rect caretBox() const;

    /// The field whose event is being delivered; null otherwise.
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

    // All positions are character indices.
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
    size_t caret_ = 0;         // in text_
    size_t from_ = 0;          // other end of the selection; equal to caret_ without one
    std::u32string composed_;  // composition of an input method, shown at the caret, not yet part of the text
    size_t composedCaret_ = 0; // in composed_
    int taps_ = 0;             // 1 selects characters, 2 words, 3 everything
    std::pair<size_t, size_t> firstPiece_{0, 0}; // first piece of a selection with the mouse, which is extended from it
    Ref<Touch> selects_;                         // the mouse while its button is down; null otherwise
    size_t first_ = 0;                           // first visible character, counted with the composition
    std::optional<Color> textColor_;
    Ref<Widget> caretSprite_;
    std::vector<Ref<Widget>> marks_; // background of the selection or underline of the composition, one for each line
    double caretSince_ = 0;          // start of the blinking, reset by each movement
    double isNewUntil_ = 0;          // end of the time in which the form counts as just opened
};
LAYOUT_COMPILED_ONCE(Input)
