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
    toggle->setValue(select);
    toggle->onChange.add(this, &NameToggle::OnChange);
}

void NameToggle::OnChange()
{
    if (toggle->value()) NGUIManager::StartCoroutine_NextFrame({Action(this, [this] { actionChange(this); })});
}
