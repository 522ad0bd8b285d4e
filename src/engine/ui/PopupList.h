#pragma once

#include "engine/ui/Control.h"

/// Drop-down list: a button that opens a list of items.
class PopupList : public Control
{
public:
    EventList onChange; // main event: every change of the value

    std::vector<std::string> items;
    const std::string& value() const { return value_; }
    /// Sets the value. Calls onChange if the value has changed.
    void setValue(std::string_view value) { set(value, true); }
    void setWithoutNotice(std::string_view value) { set(value, false); }

    bool isOpen() const { return static_cast<bool>(list_); }
    void open();
    void close();

    /// Returns the list whose onChange event is being delivered; null otherwise.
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
