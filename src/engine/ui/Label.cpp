#include "engine/ui/Label.h"

#include "engine/Unbuilt.h"

namespace
{
COMPONENT(Label)
const std::string noText;
const std::vector<Label::Character> noCharacters;
} // namespace

struct TextBlock
{
};

Label::Label() = default;
Label::~Label() = default;

void Label::setText(std::string_view text)
{
    if (text == text_) return;
    text_ = text;
    stale_ = true;
    markChanged();
}

void Label::setModifier(Modifier modifier)
{
    modifier_ = std::move(modifier);
    stale_ = true;
    markChanged();
}

void Label::setGradient(Color top, Color bottom)
{
    repaint(gradientTop_, top);
    repaint(gradientBottom_, bottom);
    repaint(hasGradient_, true);
}

const std::string& Label::processedText() const { return text_; }
int Label::finalFontSize() const { return fontSize_; }
Vec2 Label::printedSize() const { UNBUILT(); }
void Label::makePixelPerfect() { UNBUILT(); }
const std::vector<Label::Character>& Label::characters() const { return noCharacters; }
std::string Label::linkAt(Vec2) const { UNBUILT(); }
std::vector<Rect> Label::underlines() const { UNBUILT(); }
void Label::settle() { UNBUILT(); }
void Label::layOut() {}
void Label::fill(Geometry&) { UNBUILT(); }
