/*
 * Lays touch areas over the underlined links each time the label has filled its geometry, so that
 * they follow the text. A click does not depend on which area was hit: the label is asked for the
 * link at the position of the finger.
 */
#include "ui/ChatHyperlink.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchArea.h"

namespace
{
COMPONENT(ChatHyperlink)

constexpr size_t mostBoxes = 3;
constexpr float expandSize = 10; // margin around a link, for easier hits

/// Returns the boxes of underlined text. Merges adjacent boxes on a line, because a link has several if its style changes.
std::vector<Rect> runs(const Label& label)
{
    std::vector<Rect> runs;
    for (const Rect& box : label.underlines()) {
        if (box.width() <= 0) continue;
        // Boxes join if they share a lower edge and lie at most 1 apart: 0 to 40 and 41 to 60
        // become 0 to 60.
        if (!runs.empty() && runs.back().y0 == box.y0 && box.x0 <= runs.back().x1 + 1)
            runs.back().x1 = box.x1;
        else
            runs.push_back(box);
    }
    return runs;
}
} // namespace

void ChatHyperlink::created()
{
    label = object()->get<Label>();
    if (!label) return;
    label->onPostFill.add({this, &ChatHyperlink::OnPostFillFilter});
    // Touch areas that the object already has are used as they are, and their number then limits
    // the links.
    boxColliders = object()->getAll<TouchArea>();
    if (boxColliders.empty())
        for (size_t i = 0; i < mostBoxes; ++i) boxColliders.push_back(object()->add<TouchArea>());
}

void ChatHyperlink::OnPostFillFilter(Widget&, size_t, Geometry&)
{
    const bool hasLinks = label->processedText().find("[url=") != std::string::npos;
    const std::vector<Rect> links = hasLinks ? runs(*label) : std::vector<Rect>();
    for (size_t i = 0; i < boxColliders.size(); ++i) {
        constexpr float more = expandSize / 2;
        // Areas beyond the number of links get an empty box, which clears what an earlier text
        // left there.
        const Rect box = i < links.size() ? links[i] : Rect();
        boxColliders[i]->setRect(box.empty() ? Rect()
                                             : Rect{box.x0 - more, box.y0 - more, box.x1 + more, box.y1 + more});
    }
}

void ChatHyperlink::clicked()
{
    const auto finger = Touch::current();
    if (!onLink || !label || !finger) return;
    if (const std::string link = label->linkAt(finger->world()); !link.empty()) onLink(link);
}
