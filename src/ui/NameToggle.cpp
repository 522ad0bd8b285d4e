#include "ui/NameToggle.h"

#include "engine/LayoutBuilder.h"
#include "engine/Unbuilt.h"

void NameToggle::SetData(const std::string& strName, bool select) { UNBUILT(); }
void NameToggle::OnChange() { UNBUILT(); }
