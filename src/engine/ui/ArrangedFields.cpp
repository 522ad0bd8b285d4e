// Auto layout of the single fields of a panel, and of the parts of rows.

#include "engine/ui/Arrangement.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/TouchHandler.h"

// Gives a label the colour and font size of a theme style, except for what its layout states
// itself: a stated style blocks both, a stated colour or size just that one. The part must have a
// Label.
void Arrangement::restyle(const Ref<GameObject>& part, const char* style)
{
    const auto label = part->get<Label>();
    const Json &says = saidOf(part), &look = Theme::usual({}, style);
    if (says.has("style")) return;
    if (!says.has("color")) label->setColor(fromJson<Color>(look["color"]));
    if (!says.has("fontSize")) label->setFontSize(fromJson<int>(look["fontSize"]));
}

// ---- Single fields

void Arrangement::placeFields(const Rect& area)
{
    if (fields.empty()) return;
    const auto& size = Theme::sizes();
    // n columns have n - 1 gaps, so one gap is added to the width before dividing. With columns of
    // 320 and gaps of 20, a width of 1000 gives 1020 / 340 = 3 columns.
    const float most = std::max(std::floor((area.width() + size.room) / (size.details + size.room)), 1.0f);
    auto widthOf = [&](float columns) { return std::floor((area.width() + size.room) / columns - size.room); };
    // Adds columns until the fields, measured at the width they would then have, fit into the
    // joint height of the columns.
    float columns = 1;
    while (columns < most && flow(fields, {0, 0, widthOf(columns), 0}, true) > columns * area.height()) ++columns;
    const float width = std::min(widthOf(columns), size.popup);
    const float total = flow(fields, {0, 0, width, 0}, true);

    // Once made, the scroll view stays in use even if the height would be sufficient again, since
    // the parts now belong to its holder.
    if (total > columns * area.height() || scrolledFields_.view) { // scroll if the height is not sufficient
        columns = 1;
        std::vector<Ref<GameObject>> parts;
        for (const Block& block : fields) parts.insert(parts.end(), block.parts.begin(), block.parts.end());
        scroll(scrolledFields_, area, parts);
    }

    std::span<Block> rest(fields);
    for (float column = 0; column < columns && !rest.empty(); ++column) {
        size_t count = rest.size();
        // A column takes fields up to its even part of the total height plus a tenth, and at least
        // one field so that the loop advances. With a total of 600 in two columns, the first takes
        // up to 330; the last takes whatever is left.
        const float limit = column + 1 < columns ? std::max(total / columns, 1.0f) : 1e9f;
        while (count > 1 && flow(rest.first(count), {0, 0, width, 0}, true) > limit * 1.1f) --count;
        const float x = area.x0 + column * (width + size.room);
        flow(rest.first(count), {x, area.y0, x + width, area.y1}, false);
        rest = rest.subspan(count);
    }
}

// Stacks fields downwards from the top of `area`, ignoring its lower edge, and returns their total
// height. With `measures` nothing is moved, but the same steps run, so measured and placed heights
// agree.
float Arrangement::flow(std::span<Block> blocks, Rect area, bool measures)
{
    const float top = area.y1;
    // The head belongs to the start of `fields`, so a span that begins later, as in a second
    // column, has none.
    const size_t head = blocks.data() == fields.data() ? std::min(headSize(), blocks.size()) : 0;
    if (head > 0) area.y1 -= placeHead(blocks.first(head), area, measures);
    for (Block& block : blocks.subspan(head)) {
        area.y1 -= placeField(block, area, measures);
        const Block* const next = &block == &blocks.back() ? nullptr : &block + 1;
        // A line separates a field from the next one in the same column; it is hidden for the last
        // field and before a control.
        if (!measures && block.line) block.line->object()->setActive(next && !next->isControl());
    }
    return top - area.y1;
}

// The first block is the picture and sets the height of the head: a control uses its own width as
// the side of the square, others get 72. The remaining blocks become texts to its right.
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

// Places one field below the top of `area` and returns the height it takes up, including gaps. The
// kind of its first part decides the shape; the first matching case wins, so the order of the
// cases matters.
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
        // Caption and line are positioned relative to the block's first part, so that part must be
        // fitted before this runs.
        block.caption->object()->setPosition(Vec3(place) - block.first()->position());
        if (!block.line) return;
        block.line->setSize(static_cast<int>(area.width()), 1);
        block.line->object()->setPosition(Vec3(Vec2{area.centre().x, area.y1 - height}) - block.first()->position());
    };

    if (!widget) {
        // An object without a widget is shown by its caption alone; without a caption it takes no
        // space.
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
        // Below the caption, in as many lines as needed.
        const float side = block.is<Control>() ? static_cast<float>(widget->width()) : block.parts.size() > 4 ? 28 : 48;
        // Ten pictures with a side of 28 have a pitch of 34. In a width of 300, (300 + 6) / 34 = 9
        // fit in a line, so the tenth starts a second one, 34 lower.
        const float pitch = side + 6, inLine = std::max(std::floor((area.width() + 6) / pitch), 1.0f);
        const float lines = std::ceil(static_cast<float>(block.parts.size()) / inLine);
        for (size_t i = 0; !measures && i < block.parts.size(); ++i) {
            const float x = area.x0 + std::fmod(static_cast<float>(i), inLine) * pitch;
            const float y = area.y1 - 36 - std::floor(static_cast<float>(i) / inLine) * pitch;
            fit(block.parts[i], {x, y - side, x + side, y}, Pivot::TopLeft);
        }
        if (!measures) placeCaption(area.width(), 36);
        // The 36 for the caption are reserved even if the block has none.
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
        // The gap above the control is part of `height`; the one below is added to the result at
        // the end.
        cell = {area.x0, area.y1 - height, area.x1, area.y1 - size.betweenRows};
    } else if (block.is<Control>()) { // controls with a fixed shape
        height = static_cast<float>(widget->height()) + 4;
        cell = line(height);
    } else if (block.is<ProgressBar>()) {
        const float bar = static_cast<float>(widget->height());
        // The bar keeps its own height and is centred in the line: with a height of 40 and a bar
        // of 10, the cell reaches from 25 to 15 below the top.
        cell = {middle, area.y1 - (height + bar) / 2, area.x1, area.y1 - (height - bar) / 2};
    } else if (!block.isText()) {
        cell = {area.x1 - 36, area.y1 - height + 4, area.x1, area.y1 - 4};
    }
    if (!measures) {
        const bool ownShape = block.is<Control>() && !block.isControl();
        fit(block.first(), cell, ownShape ? Pivot::Left : Pivot::Right, !ownShape);
        // The caption ends before the cell, or takes the whole width if the cell starts at the
        // left edge.
        placeCaption(cell.x0 > area.x0 ? cell.x0 - area.x0 - size.betweenRows : area.width(), height);
    }
    return height + (block.isControl() ? size.betweenRows : 0);
}

// ---- Rows

/// Places texts in `area`. Beside a picture, the first two are below one another, and any others at the right edge. Without a
/// picture, each text has a column.
void Arrangement::placeTexts(std::vector<Block*> texts, Rect area, bool besidePicture)
{
    if (texts.empty()) return;
    if (besidePicture) {
        // Goes backwards so that the last text ends up at the right edge. Each width is at most a
        // quarter of what is left: 100 of 400, then 72.5 of 290 with a gap of 10.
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
        if (isAlone) return;
        texts[1]->first()->get<Label>()->setSpacingY(2); // leaves room for two lines of text
        fit(texts[1]->first(), {area.x0, middle - 35, area.x1, middle - 1}, Pivot::Left);
        return;
    }
    auto isName = [](const Block* text) { return hasWord(text->first(), {"Name", "Title", "name", "title"}); };
    // With a name, a story and another text in a width of 800, the eight shares give 300, 400 and
    // 100.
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

// Lays out a row around its object's position: pictures from the left, buttons and other parts
// from the right, then texts in what is left between them, and finally marks.
void Arrangement::placeRow(float width)
{
    if (canvas_.x != 0) return; // parts have fixed positions
    const auto& size = Theme::sizes();
    width = static_cast<float>(hintOf(object(), "width").toDouble(width));
    // area_ holds the result of the last run, so a repeated call with the same width ends here.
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

    // Needed before showFrame(), which uses it when it creates the frame.
    depth_ = -10;
    // Rounding one half down and the other up gives whole edges without changing a whole width:
    // 301 reaches from -150 to 151.
    const Rect whole{-std::floor(width / 2), -std::floor(height / 2), std::ceil(width / 2), std::ceil(height / 2)};
    area_ = whole;
    showFrame(frame_, "row", whole);
    // Rows that handle touches need a touch area.
    if (dynamic_cast<TouchHandler*>(object()->get<Component>().get())) TouchArea::on(object())->setRect(whole);
    const float edge = size.betweenRows;
    Rect area{whole.x0 + edge, whole.y0 + edge, whole.x1 - edge, whole.y1 - edge};
    if (isComplex) {
        place({area.x0 + edge, area.y0 + edge, area.x1 - edge, area.y1 - edge});
        // place() has set area_ to the inner area, but the check for an unchanged width needs the
        // whole one.
        area_ = whole;
        return;
    }

    for (const Block* block : pictures)
        for (const auto& part : block->parts) {
            const float own = static_cast<float>(part->get<Widget>()->width());
            const bool hasSize = block->is<Control>() || saidOf(part).has("width");
            // Pictures without a stated width become squares of at most 60; controls keep their
            // own size.
            const float side = hasSize ? own : std::min(area.height(), 60.0f);
            fit(part, {area.x0, area.y0, area.x0 + side, area.y1}, Pivot::Left, false);
            if (!block->is<Control>())
                fit(part, {area.x0, area.centre().y - side / 2, area.x0 + side, area.centre().y + side / 2});
            area.x0 += side + edge;
        }
    if (pictures.empty()) area.x0 += edge;
    area.x0 += pictures.empty() ? 0 : edge - 2;

    const float buttonWidth = buttons.size() > 2 ? size.leastTab : 140;
    // Backwards, so that the last button is at the right edge and the order reads from left to
    // right.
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
            // The corner depends on the width of the first picture, which fit() may have changed
            // above, so marks come last.
            const Vec2 corner{pictures.empty()
                                  ? whole.x0 + 12
                                  : whole.x0 + edge + static_cast<float>(pictures[0]->first()->get<Widget>()->width()) -
                                        5,
                              whole.y1 - edge - 5};
            const bool isSelection = hasWord(part, {"Select"});
            if (const auto sprite = part->get<Sprite>(); !sprite->atlas()) {
                Theme::dress(*sprite, isSelection ? "selection" : "badge");
                sprite->setDepth(isSelection ? -5 : 20); // in front of the slot's other parts
            }
            fit(part, isSelection ? whole : Rect{corner.x - 9, corner.y - 9, corner.x + 9, corner.y + 9});
        }
}
