#pragma once

#include "engine/ui/Control.h"

/// A button that opens a list to choose from.
class PopupList : public Control
{
public:
    EventList onChange; // its main event: another item has been chosen, by whomever

    std::vector<std::string> items;
    const std::string& value() const { return value_; }
    /// Tells it, unless it has this value already.
    void setValue(std::string_view value) { set(value, true); }
    void setWithoutNotice(std::string_view value) { set(value, false); }

    bool isOpen() const { return static_cast<bool>(list_); }
    void open();
    void close();

    /// The one whose change is being delivered.
    static const Ref<PopupList>& current() { return Current<PopupList>::get(); }

    EventList* event(const std::string& name) override;
    std::string_view themeName() const override { return "PopupList"; }
    void clicked() override;

    LAYOUT_FIELDS(items, (value_, "value"))

protected:
    void created() override;
    void disabled() override;

private:
    void set(std::string_view value, bool notify);

    std::string value_;
    Ref<GameObject> list_;
};
