/*
 * Derives the visibility of a dot from two id lists. In Path mode it shows while listLastData
 * holds a window type; in the tab modes, while listCurData holds an id that listLastData lacks.
 * SetData comes before AddCurData, because it empties the current ids and supplies the seen ones.
 */
#include "ui/BadgeItem.h"

#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"

namespace
{
COMPONENT(BadgeItem)

template <class T> bool contains(const std::vector<T>& list, const T& value)
{
    return std::ranges::find(list, value) != list.end();
}
} // namespace

void BadgeItem::buildParts(LayoutBuilder& builder)
{
    if (!object()->get<Sprite>()) {
        const auto dot = object()->add<Sprite>();
        Theme::dress(*dot, "badge");
        dot->setDepth(20); // above the widget that it marks
        dot->buildFields(builder);
    }
    show(false);
}

void BadgeItem::show(bool shows)
{
    if (const auto dot = object()->get<Sprite>()) dot->setEnabled(shows);
}

// ---- Path

void BadgeItem::ShowBadgePath(NGType ngType, bool show)
{
    // The tab modes keep seen ids in the same list, so a window type must not get into it.
    if (badgeType != BadgeType::Path) return;
    const auto type = static_cast<uint32_t>(+ngType);
    // Erasing first keeps a type in the list at most once.
    std::erase(listLastData, type);
    if (show) listLastData.push_back(type);
    this->show(!listLastData.empty());
}

bool BadgeItem::IsBadgePath(NGType ngType) const { return contains(listLastData, static_cast<uint32_t>(+ngType)); }

// ---- Tabs

void BadgeItem::SetData(std::vector<uint32_t> list)
{
    ClearCurData();
    listLastData = std::move(list);
}

void BadgeItem::AddCurData(uint32_t data, const Ref<Sprite>& sprite)
{
    if (sprite) sprite->object()->setActive(!contains(listLastData, data));
    if (!contains(listCurData, data)) listCurData.push_back(data);
    UpdateData();
}

void BadgeItem::RemoveCurData(uint32_t data, const Ref<Sprite>& sprite)
{
    if (sprite) sprite->object()->setActive(false);
    std::erase(listCurData, data);
    UpdateData();
}

void BadgeItem::ClearCurData()
{
    show(false);
    listCurData.clear();
}

void BadgeItem::UpdateData()
{
    // With 1 and 2 seen and 2 and 3 current, entry 3 is new and the dot shows.
    show(std::ranges::any_of(listCurData, [&](uint32_t data) { return !contains(listLastData, data); }));
}
