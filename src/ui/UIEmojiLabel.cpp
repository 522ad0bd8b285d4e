/*
 * Draws emoji as sprites on top of a label. While the text is processed, each emoji is replaced by
 * a wide space and its offset is recorded; Places() finds the laid-out characters at these
 * offsets, and layOut() puts sprites from the shared pool there.
 */
#include "ui/UIEmojiLabel.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Sprite.h"
#include "ui/UIEmojiWrapper.h"

namespace
{
PART("UI/Parts/UIEmojiLabel.json", UIEmojiLabel)

/// Em quad, a space as wide as the font size. Reserves the room for an emoji sprite.
constexpr std::string_view emSpace = "\u2001";
} // namespace

void UIEmojiLabel::created()
{
    UIEmojiWrapper::instance()->Init(emAtlas_);
    setModifier({this, &UIEmojiLabel::TextMidfiy});
}

std::string UIEmojiLabel::TextMidfiy(const std::string& inputString)
{
    emoji_.clear();
    const auto pool = UIEmojiWrapper::instance();
    std::string result;
    for (std::string_view rest = inputString; !rest.empty();) {
        std::string_view next = pool->FirstEmoji(rest);
        if (next.empty()) {
            next = rest.substr(0, 1); // a single byte: the rest of a longer character follows
            result += next;
        } else {
            // The offset counts bytes of `result`, since it is later compared with those of the
            // laid-out characters. A 4-byte emoji at 5 becomes the 3 bytes of the space and one
            // filler, so the next text starts at 9.
            emoji_.push_back({result.size(), pool->GetEmoji(next)});
            result += emSpace;
            // Padded with invisible characters to the length of the emoji, so that caret positions after it stay valid.
            result.resize(std::max(result.size(), emoji_.back().at + next.size()), '\1');
        }
        rest.remove_prefix(next.size());
    }
    return result;
}

std::vector<UIEmojiLabel::Place> UIEmojiLabel::Places() const
{
    std::vector<Place> places;
    processedText(); // updates emoji_
    if (emoji_.empty()) return places;
    const Rect visible = drawingRect();
    auto emoji = emoji_.begin();
    // One pass is enough, as this relies on both lists being in ascending order of offset.
    for (const Character& character : characters()) {
        while (emoji != emoji_.end() && emoji->at < character.at) ++emoji; // not visible
        if (emoji == emoji_.end()) break;
        if (emoji->at != character.at) continue;
        const Rect inside = character.box.common(visible);
        // Allows less than one unit of clipping in each direction; an emoji that is cut off
        // further gets no sprite.
        if (inside.width() > character.box.width() - 1 && inside.height() > character.box.height() - 1)
            places.push_back({emoji->spriteName, character.box.centre(), finalFontSize()});
    }
    return places;
}

void UIEmojiLabel::layOut()
{
    Label::layOut();
    // Sprites are exchanged only if a name, position or size has changed, not on every layout.
    if (auto places = Places(); places != places_) {
        places_ = std::move(places);
        const auto pool = UIEmojiWrapper::instance();
        pool->PushEmoji(mEmojiList);
        mEmojiDepth = depth();
        for (const Place& place : places_) {
            const auto object = pool->PopEmoji();
            object->name = place.spriteName;
            object->setParent(this->object(), false);
            object->setPosition(Vec3(place.centre));
            const auto sprite = object->get<Sprite>();
            sprite->setSpriteName(place.spriteName);
            sprite->setSize(place.size, place.size);
            sprite->setDepth(mEmojiDepth);
            mEmojiList.push_back(object);
        }
    }
    // Reached with a different depth only if the sprites were kept; new ones already have the
    // current depth.
    if (mEmojiDepth == depth()) return;
    mEmojiDepth = depth();
    for (const auto& object : mEmojiList) object->get<Sprite>()->setDepth(mEmojiDepth);
}
