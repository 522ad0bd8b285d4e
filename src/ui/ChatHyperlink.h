#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"

class TouchArea;

/// Makes the underlined links in its object's label touchable, the first three stretches of them.
class ChatHyperlink : public Component, public TouchHandler
{
public:
    /// Gets the target of a touched link.
    Callback<void(const std::string&)> onLink;

protected:
    void created() override;
    void clicked() override;

private:
    void OnPostFillFilter(Widget&, size_t, Geometry&);

    Ref<Label> label;
    std::vector<Ref<TouchArea>> boxColliders;
};
