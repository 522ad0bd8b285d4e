/*
 * Shows the active preset's five quick slots and passes taps on them either to a one-time equip
 * callback or to the general event. Changes to automatic use go into the player's record at once
 * but are sent to the server later, in one request, when the panel closes, the preset changes or
 * the program quits. The reply then overwrites the settings in the record.
 */
#include "features/growth/UISkillPreset.h"

#include "engine/LayoutBuilder.h"
#include "hud/InterMainQuickSlot.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/records/User.h"
#include "net/SocketMng.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "ui/AtlasLink.h"
#include "ui/Windows.h"

void UISkillPreset::created()
{
    battleSetTab->onSetPreset = {this, &UISkillPreset::OnSetPreset};
    // The index is captured by value, so each toggle keeps reporting its own slot.
    for (size_t i = 0; i < toggleSkillAuto.size(); ++i)
        toggleSkillAuto[i]->onChange.add(this, [this, i] { OnChangeAuto(i); });
}

void UISkillPreset::Closing() { CheckChangeSkillAuto(currentPreset); }
void UISkillPreset::quitting() { CheckChangeSkillAuto(currentPreset); }

void UISkillPreset::UpdateData()
{
    const auto game = GameData::Get();
    if (!game || !game->_UserData) return;
    constexpr uint32_t emblems = 20;
    // The sprite number is the class value plus 20, so class 3 uses sprite 23.
    for (const auto& sprite : spriteJob) AtlasLink::UISprite(sprite, emblems + static_cast<uint32_t>(+user().eClass));
    currentPreset = user().nDeckPreset;
    const _DECK_DATA& deck = user().DeckData.at(currentPreset);
    for (int32_t i = 0; i < std::ssize(skillSlots); ++i) {
        skillSlots[i]->Init(i, deck.nEquipSkill[i], {this, &UISkillPreset::OnClickSlot});
        // Set without notice, because OnChangeAuto() would otherwise treat the refresh as a change
        // by the player and mark it for sending.
        toggleSkillAuto[i]->setWithoutNotice(deck.nAutoSkill[i] != 0);
        toggleSkillAuto[i]->setEnabled(deck.nEquipSkill[i] != 0);
    }
}

// ---- Slots

void UISkillPreset::SetEquipMode(bool mode, SkillSlot::ClickItem callback)
{
    for (const auto& slot : skillSlots) slot->SetSelect(mode);
    OnClickSkillEquip = std::move(callback);
}

void UISkillPreset::OnClickSlot(const Ref<SkillSlot>& slot)
{
    // Copied because SetEquipMode() clears the member. Clearing before the call makes the
    // redirection last for one tap and lets the callback start a new one.
    const auto equip = OnClickSkillEquip;
    if (!equip) return OnClickEquipedSkill(slot);
    SetEquipMode(false, {});
    equip(slot);
}

void UISkillPreset::OnSetPreset(int32_t index)
{
    // Must run first: UpdateData() replaces currentPreset, and the pending changes belong to the
    // preset being left.
    CheckChangeSkillAuto(currentPreset);
    OnChangePreset();
    UpdateData();
    if (const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot)) slots->UpdateShortcut();
    currentPreset = index;
}

// ---- Automatic use

/// Stores in the player's record whether the skill in `slot` is used automatically. CheckChangeSkillAuto() later sends the
/// changes to the server.
void UISkillPreset::OnChangeAuto(size_t slot)
{
    user().DeckData.at(currentPreset).nAutoSkill.at(slot) = toggleSkillAuto[slot]->value();
    changeAutoToggle = true;
}

/// Sends the settings for the automatic use of skills to the server if they have changed. Also runs at shutdown, when managers
/// may no longer exist.
void UISkillPreset::CheckChangeSkillAuto(int32_t preset)
{
    const auto game = GameData::Get();
    const auto connection = SocketMng::Get();
    // The exchange stands last, so the flag is cleared only when the request can be sent; if a
    // manager is missing, the change stays pending.
    if (!game || !game->_UserData || !connection || !std::exchange(changeAutoToggle, false)) return;
    connection->PacketManager->Send_ReqAutoSkill(&UISkillPreset::onAutoSkill, preset,
                                                 game->_UserData->DeckData.at(preset).nAutoSkill);
}

int32_t UISkillPreset::onAutoSkill(const Held<_PACKET_RESPONSE_AUTO_SKILL>& reply)
{
    if (reply->nReturnCode <= 0) return reply->nReturnCode;
    // Uses the preset named in the reply, since another one may be displayed by now. The handler
    // is static and needs no panel.
    user().DeckData.at(reply->nPreset).nAutoSkill = reply->nAutoSkill;
    if (const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot)) slots->UpdateSkillAuto(false);
    return reply->nReturnCode;
}
