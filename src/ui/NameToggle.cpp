/*
 * Reports an option to its owner one frame after it is switched on, through a task on the window
 * registry; switching off reports nothing.
 */
#include "ui/NameToggle.h"

#include "engine/LayoutBuilder.h"
#include "ui/NGUIManager.h"

namespace
{
COMPONENT(NameToggle)
}

void NameToggle::SetData(const std::string& strName, bool select)
{
    labelName->setText(strName);
    toggle->onChange.add(this, &NameToggle::OnChange);
    toggle->setValue(select);
}

void NameToggle::OnChange()
{
    if (toggle->value()) NGUIManager::StartCoroutine_NextFrame({Action(this, [this] { actionChange(this); })});
}
