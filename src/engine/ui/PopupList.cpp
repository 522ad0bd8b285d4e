/*
 * Shows a value in a label and, on a click, opens a list of buttons to choose another. open()
 * builds the list as a separate object with its own panel, and close() destroys it; `list_` is set
 * only in between. A choice closes the list and then goes through set(), which updates the label
 * and calls onChange.
 */
#include "engine/ui/PopupList.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Button.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Table.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/TouchEvents.h"
#include "engine/ui/UIRoot.h"

namespace
{
COMPONENT(PopupList)
}

void PopupList::set(std::string_view value, bool notify)
{
    // Has to be compared before `value_` is overwritten.
    const bool changed = value != value_;
    value_ = value;
    label->setText(value_);
    if (!changed || !notify) return;
    const Current<PopupList> current(this);
    onChange();
}

void PopupList::created() { label->setText(value_); }

void PopupList::disabled()
{
    Control::disabled();
    // The list is not below this object, so it would otherwise stay on the screen.
    close();
}

void PopupList::clicked() { open(); }

void PopupList::open()
{
    if (isOpen() || !body()) return;
    const auto root = UIRoot::find();
    list_ = GameObject::create(object()->name + " list", root ? root->object() : nullptr);
    const auto panel = list_->add<Panel>();
    panel->setDepth(Panel::all().back()->depth() + 1);
    // A touch outside the items only closes the list.
    TouchEvents::of(list_)->onPress.add(this, &PopupList::close);
    list_->get<TouchArea>()->setRect({-1e5f, -1e5f, 1e5f, 1e5f});

    const auto table = GameObject::create("items", list_)->add<Table>();
    table->padding.y = 2;
    for (const std::string& item : items) {
        const auto button = Layouts::make("UI/Button.prefab", table->object())->get<Button>();
        button->body()->setWidth(body()->width());
        button->label->setText(item);
        // Holds a copy of the item, so `items` may change while the list is open. Closing first
        // lets listeners of onChange see a closed list.
        button->onClick.add(this, [this, item] {
            close();
            setValue(item);
        });
    }
    table->reposition();

    // Open below the control, or above it if there is no room.
    const auto corners = body()->worldCorners();
    const auto size = widgetBounds(table->object(), table->object()).value_or(Rect());
    Vec3 place = corners[0] - Vec3(0, table->padding.y);
    // With a height of 720, the lower edge is at -360. A list from -300 that reaches 100 down
    // would end at -400, so it goes above.
    if (root && place.y + size.y0 < -static_cast<float>(root->activeHeight()) / 2)
        place.y = corners[1].y + table->padding.y - size.y0;
    list_->setWorldPosition(place);
}

void PopupList::close()
{
    if (list_) {
        // Hides the list at once, whenever destroy() takes effect.
        list_->setActive(false);
        list_->destroy();
    }
    list_ = nullptr;
}

EventList* PopupList::event(const std::string& name)
{
    return name.empty() || name == "onChange" ? &onChange : nullptr;
}
