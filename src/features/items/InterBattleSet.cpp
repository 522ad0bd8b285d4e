/*
 * Drives the window of the three presets and the requests that change them. Listeners write the
 * server's replies into user() or deckPower, and then an action, often UpdateData(), repaints the
 * items from there. Edited names live only in the input fields until SendNames() compares them
 * with DeckData, so code that refills the fields has to send them first. The arena choice is kept
 * in selectArenaSet and sent on closing.
 */
#include "features/items/InterBattleSet.h"

#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "features/growth/SkillManager.h"
#include "hud/InterMainQuickSlot.h"
#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/records/User.h"
#include "packets/News.h"
#include "packets/PacketManager.h"
#include "player/CharacterScope.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "player/Presets.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterBattleSet.prefab", InterBattleSet)

std::array<float, 3> deckPower{}; // last values from the server

/// Renames presets one after the other, and then calls `whenDone`. `names`: pairs of preset index and new name.
void rename(std::vector<std::pair<int32_t, std::string>> names, Action whenDone)
{
    // Takes the names from the end and sends the next only after the reply to the last, so
    // whenDone runs once, after all replies. The lambda owns copies, because it runs after this
    // call has returned.
    if (names.empty()) return whenDone();
    const auto [preset, name] = names.back();
    names.pop_back();
    InterBattleSet::SetPresetName(preset, name, [names, whenDone] { rename(names, whenDone); });
}

std::string powerText(int32_t preset) { return UICommon::GetDigitNumber(static_cast<int32_t>(deckPower[preset])); }

// The powers belong to one character and must not show up for the next.
ON_CHARACTER_LEFT { deckPower = {}; }
} // namespace

InterBattleSet::InterBattleSet()
{
    ngType = NGType::BattleSet;
    bCloseable = bFullMode = bCameraHide = true;
}

void InterBattleSet::created()
{
    NGUIBehaviour::created();
    uiEquip->SetItemInfoType(UIItemInfoNew::ItemInfoType::Equip);
    for (const auto& item : battleSetItems) {
        item->onSetPreset = {this, &InterBattleSet::OnSetPreset};
        // The arguments are ignored: SendNames() finds the edited names by itself.
        item->onSetPresetName = {this, [this](int32_t, const std::string&) { SendNames(); }};
        item->onSetArenaPreset = {this, &InterBattleSet::OnSetArenaPreset};
    }
}

void InterBattleSet::started() { uiTitlebar->SetTitle(TableHelper::GetString(361)); }

void InterBattleSet::OnOpen()
{
    NGUIBehaviour::OnOpen();
    const auto own = PlayerAbilityTool::playerAbilityInfo.creaturePC();
    uiEquip->UpdateData(own, GameData::Inst()->_UserData);
    // Another window may have shown another player's character.
    if (const auto entities = EntityMgr::Get()) entities->UpdateUICharacter(own);
    // Comes before UpdateData(), which marks the item whose index equals selectArenaSet.
    if (const auto& user = GameData::Inst()->_UserData) selectArenaSet = user->nArenaDeckPreset;
    UpdateData();
}

void InterBattleSet::OnClose(bool bBack)
{
    if (GameData::Inst()->_UserData) SendChanges();
    if (uiEquip->uiItemInfo) uiEquip->uiItemInfo->OnClose();
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

/// Sends the selected arena preset, if it has changed, and the edited names.
void InterBattleSet::SendChanges()
{
    // Compared only on closing, so choosing 2 and then going back to the stored 0 sends nothing.
    if (selectArenaSet != user().nArenaDeckPreset) Send_ReqArenaDeckChange(selectArenaSet);
    SendNames();
}

/// Sends the edited names, and updates the window after the last reply. Does nothing if no name was edited.
void InterBattleSet::SendNames()
{
    std::vector<std::pair<int32_t, std::string>> names;
    for (const auto& item : battleSetItems)
        if (item->inputName && item->inputName->text() != user().DeckData[item->index].szName.view())
            names.emplace_back(item->index, item->inputName->text());
    // An empty list must not reach rename(), which would run UpdateData() at once and request the
    // powers for nothing.
    if (!names.empty()) rename(std::move(names), {this, &InterBattleSet::UpdateData});
}

void InterBattleSet::Repaint()
{
    if (GameData::Inst()->_UserData) SendNames(); // before UpdateData() overwrites the edited names
    UpdateData();
    uiEquip->UpdateData();
}

void InterBattleSet::UpdateData()
{
    if (!GameData::Inst()->_UserData) return;
    for (int32_t i = 0; i < std::ssize(battleSetItems); ++i)
        battleSetItems[i]->SetData(i, i == user().nDeckPreset, user().DeckData[i].szName, powerText(i),
                                   i == selectArenaSet);
    // The items show the last known powers until the reply arrives.
    AskPowers();
}

void InterBattleSet::AskPowers()
{
    // Noted before the reply, so that updated() sends one request per change and not one per
    // frame.
    ownPower_ = user().fAbility[+eABILITY::BATTLE_POWER];
    Send_ReqDeckBattlePowerInfo({this, [this] {
                                     for (int32_t i = 0; i < std::ssize(battleSetItems); ++i)
                                         battleSetItems[i]->SetBattlePower(powerText(i));
                                 }});
}

/// Updates the presets' battle power when that of the character changes, for example by a level-up during automatic play.
void InterBattleSet::updated()
{
    if (GameData::Inst()->_UserData && user().fAbility[+eABILITY::BATTLE_POWER] != ownPower_) AskPowers();
}

void InterBattleSet::OnSetPreset(int32_t nSet)
{
    // The names go first, because the reply to the preset change refills the name fields.
    SendNames();
    Send_ReqDeckPresetChange(nSet, {this, &InterBattleSet::UpdateData});
    PauseButtons(battleSetItems);
}

void InterBattleSet::PauseButtons(const std::array<Ref<BattleSetItem>, 3>& items)
{
    for (const auto& item : items) {
        item->EnableButton(false);
        // Enabled again after 2 seconds, whether or not a reply has come.
        CallAfter(2, {item, [item] { item->EnableButton(true); }});
    }
}

void InterBattleSet::OnSetArenaPreset(int32_t nPreset)
{
    selectArenaSet = nPreset;
    for (const auto& item : battleSetItems) item->SetArenaDeck(item->index == nPreset);
}

void InterBattleSet::OnCostume() { open(NGType::ShopClothes); }
void InterBattleSet::OnPetBook() { open(NGType::PetBook); }
void InterBattleSet::OnSkillList() { open(NGType::SkillList); }
void InterBattleSet::OnInventory() { open(NGType::Inventory); }

// ---- Requests

void InterBattleSet::Send_ReqDeckPresetChange(int32_t nPreset, Action responseAction)
{
    // Here responseAction is not called, so a caller must not rely on it for the preset that is
    // already active.
    if (nPreset == user().nDeckPreset) return;
    const PacketListener<_PACKET_RESPONSE_DECK_PRESET_CHANGE> listener = [responseAction](const auto& reply) {
        if (reply->nReturnCode > 0) {
            // Stored first, because the window's UpdateData() reads it to mark the active item.
            user().nDeckPreset = reply->nPreset;
            SkillManager::instance()->UpdatePassiveLevelUp(true);
            if (const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot)) slots->FollowPreset();
            responseAction();
        }
        return reply->nReturnCode;
    };
    packets().Send_ReqDeckPresetChange(listener, nPreset);
}

void InterBattleSet::SetPresetName(int32_t nPreset, const std::string& presetName, Action responseAction)
{
    const PacketListener<_PACKET_RESPONSE_DECK_STRING> listener = [responseAction](const auto& reply) {
        if (reply->nReturnCode > 0) user().DeckData.at(reply->nPreset).szName = reply->szName;
        // Not tied to success, so that the chain in rename() goes on and UpdateData() puts the old
        // name back into the field after a rejection.
        responseAction();
        return reply->nReturnCode;
    };
    packets().Send_ReqDeckString(listener, nPreset, presetName);
}

void InterBattleSet::Send_ReqDeckBattlePowerInfo(Action responseAction)
{
    const PacketListener<_PACKET_RESPONSE_DECK_BATTLE_POWER_INFO> listener = [responseAction](const auto& reply) {
        // Kept outside the window, so a window opened later starts with these values.
        deckPower = reply->fBattlePower;
        responseAction();
        return 1;
    };
    packets().Send_ReqDeckBattlePowerInfo(listener);
}

void InterBattleSet::Send_ReqArenaDeckChange(int32_t nPreset)
{
    const PacketListener<_PACKET_RESPONSE_SELECT_ARENA_DECK_PRESET> listener = [nPreset](const auto& reply) {
        // On refusal the stored preset stays, and the next OnOpen() returns to it.
        if (reply->nReturnCode > 0) user().nArenaDeckPreset = nPreset;
        return reply->nReturnCode;
    };
    packets().Send_ReqSelectArenaDeckPreset(listener, nPreset);
}

// ---- Notifications

RECV(_PACKET_SEND_DECK_INFO)
{
    auto& decks = GameData::Inst()->_UserData->DeckData;
    // Must come before the assignment, since it needs both the old and the new decks.
    DiffLog(*GameData::Inst()->_UserData, data->DeckData);
    decks = data->DeckData;
    return 0;
}
