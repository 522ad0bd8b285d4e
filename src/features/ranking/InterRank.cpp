#include "features/ranking/InterRank.h"

#include "engine/LayoutBuilder.h"
#include "tables/TableHelper.h"
#include "ui/NGUIManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterRank.prefab", InterRank)
}

void InterRank::started() { UpdateLanguage(); }
void InterRank::UpdateLanguage() { uiTitlebar->SetTitle(TableHelper::GetString(313)); }

void InterRank::OnOpen()
{
    NGUIBehaviour::OnOpen();
    NGUIManager::StartCoroutine_NextFrame({Action(this, &InterRank::UpdateData)});
}

void InterRank::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void InterRank::UpdateRubyGold() { uiTitlebar->UpdateData(true); }

void InterRank::UpdateData()
{
    uiTitlebar->UpdateData(false);
    uiRank->UpdateRankGroup(0);
}
