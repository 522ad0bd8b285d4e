/*
 * Runs the frame of the bounty window: sets the title at the start and on a language update, and
 * refreshes the title bar on opening.
 */
#include "features/guild/InterStab.h"

#include "engine/LayoutBuilder.h"
#include "tables/TableHelper.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterStab.prefab", InterStab)
}

void InterStab::started() { UpdateLanguage(); }
void InterStab::UpdateLanguage() { uiTitlebar->SetTitle(TableHelper::GetString(470)); }

void InterStab::OnOpen()
{
    NGUIBehaviour::OnOpen();
    uiTitlebar->UpdateData(false);
}

void InterStab::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void InterStab::UpdateRubyGold() { uiTitlebar->UpdateData(true); }
