/*
 * Lays a clickable child object over a button while there is a reason to disable it.
 * EnableUnless() can be called again whenever the reason changes, because it reuses the cover.
 */
#include "ui/WhyNot.h"

#include "engine/ui/TouchArea.h"
#include "ui/InterMessage.h"
#include "ui/UICommon.h"

namespace
{
/// Cover over a disabled button. A click on the cover shows why the button is disabled.
class WhyNot : public Component, public TouchHandler
{
public:
    std::string reason;
    void clicked() override { InterMessage::Set(reason); }
};

Ref<WhyNot> coverOf(const Ref<Button>& button)
{
    constexpr const char* name = "whyNot";
    // The name is the only link to a cover from an earlier call.
    if (const auto cover = button->object()->find(name)) return cover->get<WhyNot>();
    return GameObject::create(name, button->object())->add<WhyNot>();
}
} // namespace

void EnableUnless(const Ref<Button>& button, const std::string& whyNot)
{
    if (!button) return;
    UICommon::SetEnable(button, whyNot.empty());
    const auto cover = coverOf(button);
    cover->reason = whyNot;
    cover->object()->setActive(!whyNot.empty());
    // Copied at each call with a reason, so the cover follows a changed button area.
    if (!whyNot.empty()) TouchArea::on(cover->object())->setRect(TouchArea::on(button->object())->rect());
}
