#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"

class TouchArea;

/// Makes underlined links in the label of its object clickable, at most three.
class ChatHyperlink : public Component, public TouchHandler
{
public:
    /// Called with the target of a clicked link.
    Callback<void(const std::string&)> onLink;

protected:
    void created() override;
    void clicked() override;

private:
    void OnPostFillFilter(Widget&, size_t, Geometry&);

    Ref<Label> label;
    std::vector<Ref<TouchArea>> boxColliders;
};
