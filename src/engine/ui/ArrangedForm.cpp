// Auto layout of forms, such as settings: lines of controls with captions, on one page for each tab.

#include "engine/Localization.h"
#include "engine/ui/Arrangement.h"
#include "engine/ui/Caption.h"
#include "engine/ui/Container.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/ToggledObjects.h"
#include "engine/ui/Translated.h"

namespace
{
/// Sets default captions, such as "Off" and "On", for choices that have no text of their own.
void captionChoices(const Ref<GameObject>& window, const std::vector<Ref<GameObject>>& choices)
{
    for (size_t i = 0; i < choices.size(); ++i) {
        // For two choices the terms are "Choices2.0" and "Choices2.1". A text or caption of the
        // choice's own takes precedence, and a term that Localization lacks is skipped. A choice
        // that passes the checks must have a Toggle.
        const std::string term = "Choices" + std::to_string(choices.size()) + "." + std::to_string(i);
        const std::string& field = choices[i]->recipe->name;
        if (saidOf(choices[i]).has("text") || !Caption(window, field).term.empty() || !Localization::has(term))
            continue;
        const auto label = choices[i]->get<Toggle>()->label;
        label->setText(term);
        label->object()->getOrAdd<Translated>();
    }
}
} // namespace

// Finds children called `name` itself, or `name` with a number that equals the count found so far.
// "Sound", "Sound1" and "Sound2" match in that order, while a number after a gap or out of turn is
// left out.
std::vector<Ref<GameObject>> Arrangement::fieldsNamed(const std::string& name) const
{
    std::vector<Ref<GameObject>> found;
    for (const auto& part : object()->children())
        if (part->recipe && (part->recipe->name == name || part->recipe->name == name + std::to_string(found.size())))
            found.push_back(part);
    return found;
}

// Builds `form` from the hint of that name: a list of pages, each a list of columns, each a list
// of lines. A line is the name of its fields, or an array whose first entry just names the caption
// and whose others name the fields. Pages are appended, so this must run once.
void Arrangement::furnishForm()
{
    for (const Json& said : hintOf(object(), "form").items()) {
        FormPage& page = form.emplace_back();
        for (const Json& column : said.items()) {
            auto& lines = page.columns.emplace_back();
            for (const Json& names : column.items()) {
                FormLine& line = lines.emplace_back();
                const std::string first = names.isArray() ? names[0].toText() : names.toText();
                if (!names.isArray()) line.parts = fieldsNamed(first);
                for (size_t i = 1; i < names.size(); ++i)
                    std::ranges::copy(fieldsNamed(names[i].toText()), std::back_inserter(line.parts));
                // A line without parts stays in its column without a caption, and leaves a blank
                // line when placed.
                if (line.parts.empty()) continue;
                if (!names.isArray() && line.parts.size() > 1) captionChoices(object(), line.parts);
                line.caption = add<Label>("caption", "text", 0, object());
                line.caption->setOverflow(Label::Overflow::Shrink);
                line.caption->setPivot(Pivot::Left);
                Caption(object(), first).show(line.caption);
            }
        }
    }
    // The parts move to their pages after the whole hint is read, because fieldsNamed() searches
    // just the direct children of the object.
    for (size_t i = 0; i < form.size(); ++i) {
        FormPage& page = form[i];
        page.object = GameObject::create("page" + std::to_string(i), object());
        page.object->isWrapper = true;
        for (const auto& column : page.columns)
            for (const FormLine& line : column) {
                for (const auto& part : line.parts) part->setParent(page.object, false);
                if (line.caption) line.caption->object()->setParent(page.object, false);
            }
        // Tab i of the first block of tabs activates page i.
        if (!tabs.empty() && i < tabs[0].parts.size())
            tabs[0].parts[i]->getOrAdd<ToggledObjects>()->activate = {page.object};
    }
}

void Arrangement::placeForm(const Rect& area)
{
    const auto& size = Theme::sizes();
    for (const FormPage& page : form) {
        size_t most = 1;
        for (const auto& column : page.columns) most = std::max(most, column.size());
        // The longest column of a page sets the pitch for its other columns too. Ten lines in a
        // height of 400 get 40 each, or less if a tab with its gap is lower than that.
        const float pitch = std::min(size.tab + size.betweenRows, std::floor(area.height() / static_cast<float>(most)));
        const float width = (area.width() + size.room) / static_cast<float>(page.columns.size());
        for (float x = area.x0; const auto& column : page.columns) {
            for (float y = area.y1; const FormLine& line : column) {
                placeLine(line, {x, y - pitch + size.betweenRows, x + width - size.room, y});
                y -= pitch;
            }
            x += width;
        }
    }
}

void Arrangement::placeLine(const FormLine& line, Rect area)
{
    const auto& size = Theme::sizes();
    constexpr float captionWidth = 150, valueWidth = 90, widest = 320;
    if (!line.caption) return;
    fit(line.caption->object(), {area.x0, area.y0, area.x0 + captionWidth, area.y1}, Pivot::Left);
    area.x0 += captionWidth + size.betweenButtons;

    // In a line of several parts, labels are values of a fixed width; a label on its own gets the
    // full share.
    const auto isValue = [&](const auto& part) { return line.parts.size() > 1 && part->template get<Label>(); };
    const auto values = static_cast<float>(std::ranges::count_if(line.parts, isValue));
    const float gap = size.betweenRows, shares = static_cast<float>(line.parts.size()) - values;
    // What the values leave is shared evenly. With 400 for a bar and one value and gaps of 10, the
    // bar gets (400 + 10 - 100) / 1 - 10 = 300, which with 10 and 90 fills the line.
    const float width = std::floor((area.width() + gap - values * (valueWidth + gap)) / std::max(shares, 1.0f) - gap);
    for (float x = area.x0; const auto& part : line.parts) {
        const bool isBar = static_cast<bool>(part->get<ProgressBar>());
        const float own = isValue(part) ? valueWidth : isBar || part->get<Label>() ? width : std::min(width, widest);
        Rect cell{x, area.y0, x + own, area.y1};
        x = cell.x1 + gap;
        if (isBar) {
            const float half = static_cast<float>(part->get<Widget>()->height()) / 2,
                        middle = std::round(cell.centre().y);
            cell = {cell.x0, middle - half, cell.x1 - gap, middle + half}; // space for the slider's thumb
        }
        // Containers are moved to the cell's top left corner but not sized.
        if (part->get<Container>())
            part->setPosition({cell.x0, cell.y1});
        else
            fit(part, cell, Pivot::Left);
    }
}
