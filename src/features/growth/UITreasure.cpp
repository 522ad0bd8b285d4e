/*
 * Drives the treasure tabs and the details of the selected treasure. Choosing a tab looks up the
 * player's record and its table row, and the rest of the page is filled from these two. Menu
 * buttons move on to other pages of the same window, passing their caption along as the title.
 * Activating or deactivating goes through the server, and the reply updates the record before the
 * page is redrawn.
 */
#include "features/growth/UITreasure.h"

#include "assets/ResourceManager.h"
#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Theme.h"
#include "features/growth/InterTreasure.h"
#include "net/protocol/packets/Treasures.h"
#include "packets/PacketManager.h"
#include "player/Treasures.h"
#include "player/User.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

LAYOUT_COMPILED_HERE(UITreasure)

namespace
{
/// Background number for each treasure type: see InterTreasure::SetBackground().
constexpr std::array BackgroundTable{0, 1, 2, 1, 1, 2, 1, 2, 2};

/// Returns the text of the pressed button.
std::string nameOfButton()
{
    const auto& button = Button::current();
    return button && button->label ? Localization::text(button->label->text()) : "";
}
} // namespace

Held<Picture> UITreasure::PictureOf(int32_t type)
{
    // The type is padded to two digits: type 3 loads Treasure_03.png.
    return ResourceManager::instance()->Load<Picture>(StringMng::Format("UI/Img/Treasure/Treasure_{0:00}.png", type));
}

void UITreasure::ShowSockets(std::span<const Ref<IconSlot>> slots, const Held<_GIBO_DATA>& treasure)
{
    const _TABLE_GIBO* const row = treasure ? TableManager::instance()->mTableGibo.Find(treasure->nID) : nullptr;
    for (size_t i = 0; i < slots.size(); ++i) {
        // Cleared even if the slot gets hidden next, so no stone of the previous treasure remains
        // in it.
        slots[i]->Clear();
        // With dwSlot at 2, slots 0 and 1 are shown and the others hidden. Without a treasure or
        // its row, all are hidden.
        UICommon::Show(slots[i], row && std::cmp_less(i, row->dwSlot));
        if (treasure && treasure->StoneData[i].nItemID != 0)
            slots[i]->SetItemIcon(part(treasure, treasure->StoneData[i]));
    }
}

void UITreasure::started()
{
    for (size_t i = 0; i < toggleType.size(); ++i) {
        const _TABLE_GIBO* const row = TableHelper::GetGibo(static_cast<int32_t>(i), 0);
        toggleType[i]->label->setText(row ? row->Name() : "");
    }
}

// ---- Content

void UITreasure::UpdateData()
{
    for (size_t i = 0; i < toggleType.size(); ++i) {
        // Tabs count from 0 and types from 1, and a type is looked up by its number times 100: tab
        // 2 is type 3, looked up as 300.
        const auto own = GetGiboData(user().GiboData, static_cast<int32_t>(i + 1) * 100);
        // One color each for a treasure that is not owned, active, or owned but inactive.
        toggleType[i]->label->setColor(Theme::color(!own ? "rose" : own->nEnable == 1 ? "paper" : "ash"));
    }
    // Redraws the selected tab too, because its record may have changed. Type 0 means that no tab
    // was chosen yet, and there is nothing to redraw.
    if (treasureType != 0) UpdateTab(treasureType);
}

void UITreasure::UpdateTab(int32_t type)
{
    treasureType = type;
    // Null for a treasure that is not owned. The page then shows a darkened picture, hides the
    // details and returns early, leaving the hidden widgets with their old content.
    giboData = GetGiboData(user().GiboData, type * 100);
    tbl = giboData ? TableManager::instance()->mTableGibo.Find(giboData->nID) : nullptr;
    texture->setPicture(PictureOf(type));
    texture->setColor(giboData ? Color() : Color{0.3f, 0.3f, 0.3f});
    // The table is indexed directly by type, so type 5 gets background 2. at() throws for a type
    // outside it.
    if (const auto window = baseNGUI.as<InterTreasure>()) window->SetBackground(BackgroundTable.at(type));
    goInfo->setActive(static_cast<bool>(giboData));
    if (!giboData) return;
    skillSlot->SetSkillData(tbl ? tbl->dwSkill_id : 0);
    uiTreasureInfo->UpdateData(*giboData);
    // The first button belongs to an active treasure and deactivates it; the second does the
    // opposite. Exactly one is visible.
    UICommon::Show(buttonEnable[0], giboData->nEnable == 1);
    UICommon::Show(buttonEnable[1], giboData->nEnable != 1);
    ShowSockets(stoneSlots, giboData);
}

void UITreasure::ChooseType(int32_t type)
{
    // The tab being left reports a change as well; checking the value keeps it from selecting its
    // own treasure again.
    if (const auto& toggle = Toggle::current(); toggle && toggle->value()) UpdateTab(type);
}

// ---- Upgrades

void UITreasure::OnMenuLevelUp() { OpenUpgrade(UITreasureUpgrade::LevelUp); }
void UITreasure::OnMenuEnchnat() { OpenUpgrade(UITreasureUpgrade::Enchant); }
void UITreasure::OnMenuStone() { OpenUpgrade(UITreasureUpgrade::Sockets); }
void UITreasure::OnMenuAwaken() { OpenUpgrade(UITreasureUpgrade::Awaken); }

void UITreasure::OpenUpgrade(int32_t menu)
{
    const auto window = baseNGUI.as<InterTreasure>();
    // The caption is read now, while the pressed button is still the current one; the page itself
    // changes only in the next frame.
    window->uiTreasureUpgrade->title = nameOfButton();
    window->uiTitlebar->SetTitle(window->uiTreasureUpgrade->title);
    NGUIManager::StartCoroutine_NextFrame({{window, [window, menu] {
                                                // The page is shown before it is filled for the
                                                // chosen menu. The captured window reference is used
                                                // because this runs after the function has returned.
                                                window->ShowPage(window->uiTreasureUpgrade);
                                                window->uiTreasureUpgrade->UpdateData(menu);
                                            }}});
}

void UITreasure::OnMenuQuest()
{
    const auto window = baseNGUI.as<InterTreasure>();
    window->uiTitlebar->SetTitle(nameOfButton());
    window->ShowPage(window->uiTreasureQuest);
    window->uiTreasureQuest->UpdateData();
}

/// Returns the listener for the reply to activating or deactivating a treasure. The listener updates all treasures, since
/// activating one deactivates the previous one.
template <class Reply> PacketListener<Reply> UITreasure::OnSwitched()
{
    // Holds a reference to the page, because the reply arrives later. The record is updated at
    // once and the redraw waits for the next frame.
    return [self = Ref<UITreasure>(this)](const Held<Reply>& reply) {
        if (reply->nReturnCode <= 0) return reply->nReturnCode;
        Update(user().GiboData, reply->GiboData);
        NGUIManager::StartCoroutine_NextFrame({{self, &UITreasure::UpdateData}});
        return reply->nReturnCode;
    };
}

void UITreasure::OnGiboEnable()
{
    // Without an owned treasure there is no ID to send, so the tap does nothing.
    if (giboData) packets().Send_ReqGiboEnable(OnSwitched<_PACKET_RESPONSE_GIBO_ENABLE>(), giboData->nID);
}

void UITreasure::OnGiboDisable()
{
    if (giboData) packets().Send_ReqGiboDisable(OnSwitched<_PACKET_RESPONSE_GIBO_DISABLE>(), giboData->nID);
}
