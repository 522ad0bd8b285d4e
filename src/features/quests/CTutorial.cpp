/*
 * Makes its object known to the tutorial and reports taps on it to the tutorial window. Register()
 * does both steps, so a control that fails the parent test is neither found by key nor listened
 * to.
 */
#include "features/quests/CTutorial.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Button.h"
#include "engine/ui/TouchEvents.h"
#include "features/quests/InterTutorial.h"
#include "features/quests/TutorialManager.h"
#include "ui/NGUIManager.h"

namespace
{
COMPONENT(CTutorial)

bool isNamed(const Ref<GameObject>& object, const std::string& name) { return object && object->name == name; }
} // namespace

void CTutorial::Register()
{
    const auto parent = object()->parent();
    if (!parentName.empty() && !isNamed(parent, parentName) && !(parent && isNamed(parent->parent(), parentName)))
        return;
    // A later control with the same key replaces this one.
    TutorialManager::instance()->pickObject[keyValue] = object();
    // Windows replace the actions of their buttons, so this listener is added again each time.
    const auto button = object()->get<Button>();
    // isPushed has an effect only with a Button; other objects report clicks through their touch
    // events.
    if (button && isPushed)
        button->onPress.add(this, &CTutorial::Clicked);
    else
        (button ? button->onClick : TouchEvents::of(object())->onClick).add(this, &CTutorial::Clicked);
}

void CTutorial::Clicked()
{
    if (const auto tutorial = NGUIManager::instance()->GetUI<InterTutorial>(NGType::Tutorial, false))
        tutorial->OnClickButton(object());
}
