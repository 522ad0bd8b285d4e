/*
 * Fills the costumes window through UIShopClothes::UpdateData(), on opening and again on a repaint
 * or a change of abilities.
 */
#include "features/shop/InterShopClothes.h"

#include "engine/LayoutBuilder.h"
#include "tables/TableHelper.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterShopClothes.prefab", InterShopClothes)
}

void InterShopClothes::started() { uiTitlebar->SetTitle(TableHelper::GetString(852)); }

void InterShopClothes::OnOpen()
{
    NGUIBehaviour::OnOpen();
    // Fills the list at once. UpdateCloth() passes the same function to ShowCharacter() as a
    // callback.
    uiShopClothes->UpdateData();
    UpdateCloth();
}

void InterShopClothes::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void InterShopClothes::Repaint() { uiShopClothes->UpdateData(); }

void InterShopClothes::UpdateMyAbilities()
{
    if (IsActive()) uiShopClothes->UpdateData();
}

void InterShopClothes::UpdateCloth() { UIShopEquip::ShowCharacter({uiShopClothes, &UIShopClothes::UpdateData}); }
