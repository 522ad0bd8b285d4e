/*
 * Fetches another player's character by id and shows its equipment and abilities. The JSON reply
 * is converted to the same creature record that the game uses elsewhere, the character's model is
 * updated from it, and only then does the window open. The wait indicator spans this whole chain:
 * it starts with the request and ends either in the failure branch or when the window has been
 * filled.
 */
#include "features/growth/InterCharacterInfoOther.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/UIScrollView.h"
#include "features/arena/ArenaPlayer.h"
#include "net/Leaderboard.h"
#include "player/GameData.h"
#include "tables/rows/TextRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterWait.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterCharacterInfoOther.prefab", InterCharacterInfoOther)

/// Copies the player's items with the given `serials` to `worn`, as far as there is room.
template <size_t N>
void wear(const ArenaPlayer& player, const ArenaPlayer::Numbers& serials, std::array<_ITEM_DATA, N>& worn)
{
    // Clearing first leaves an empty slot wherever a serial matches no item. Positions are kept,
    // so the serial at index 2 fills slot 2, and serials beyond the N slots are dropped.
    worn = {};
    for (size_t i = 0; i < std::min(N, serials.size()); ++i)
        if (const auto* const item = player.GetCurItem(serials[i])) worn[i] = item->GetItemData();
}
} // namespace

Held<_CREATURE_PC> InterCharacterInfoOther::Read(const Json& reply)
{
    auto player = fromJson<ArenaPlayer>(reply);
    // Copied by hand from the "deckpreset" key, before the creature and the equipped serials are
    // taken from the player.
    player.arenadeckpreset = static_cast<int32_t>(reply["deckpreset"].toInt());
    const auto creature = player.GetCreatureInfo();
    wear(player, player.GetCurEquipItem(), creature->EquipItem);
    wear(player, player.GetCurEquipCostume(), creature->EquipCostume);
    creature->Move.nZone = static_cast<int32_t>(reply["zone"].toInt());
    const auto axis = [&](size_t i) { return static_cast<float>(reply["position"][i].toInt()); };
    creature->Move.vTo = {axis(0), axis(1), axis(2)};
    return creature;
}

InterCharacterInfoOther::InterCharacterInfoOther()
{
    ngType = NGType::CharacterInfoOther;
    bCloseable = bFullMode = bCameraHide = true;
}

void InterCharacterInfoOther::created()
{
    NGUIBehaviour::created();
    uiEquip->SetItemInfoType(UIItemInfoNew::ItemInfoType::OtherCharacter);
    // The template itself stays hidden; each copy below gets its own active state.
    UICommon::Show(baseAbility, false);
    for (size_t i = 0; i < arrayAbilitys.size(); ++i) {
        arrayAbilitys[i] = baseAbility.copy(uiTableAbilityAll->object());
        arrayAbilitys[i]->abilityType = static_cast<int32_t>(i);
        // Hidden abilities still get a row, merely an inactive one, so OnOpen can fill the whole
        // array by index without checking for gaps.
        arrayAbilitys[i]->object()->setActive(!GameData::hideAbility(static_cast<int32_t>(i)));
    }
    if (const auto view = uiTableAbilityAll->object()->getAbove<UIScrollView>())
        uiTableAbilityAll->onReposition.add({view, &UIScrollView::resetPosition});
}

void InterCharacterInfoOther::started() { uiTitlebar->SetTitle(TableHelper::GetString(218)); }

void InterCharacterInfoOther::OnOpen(int32_t playerID)
{
    InterWait::Show(true);
    const Leaderboard::Listener listener(this, [this](ReturnCode code, const Json& reply) {
        // A negative code is the server's refusal, and its positive counterpart is the key of the
        // message: -12 looks up row 12. If the request itself failed, no message is shown here.
        const auto problem = static_cast<int32_t>(reply["returncode"].toInt());
        if (code == ReturnCode::OK && problem >= 0) return Receive(reply);
        InterWait::Show(false);
        const auto* const reason = TableManager::instance()->mTableErrorMessage.Find(-problem);
        if (code == ReturnCode::OK && reason) MessageBox::Set(reason->Text());
    });
    Leaderboard::instance()->Request("loadotherplayer", Json::object({{"playerid", playerID}}), listener);
}

void InterCharacterInfoOther::Receive(const Json& reply)
{
    const auto creature = Read(reply);
    // The creature is captured by the callback, which keeps the record alive until the model is
    // ready.
    EntityMgr::instance()->UpdateUICharacter(creature, {this, [this, creature] { OnOpen(creature); }});
}

void InterCharacterInfoOther::OnOpen(const Held<_CREATURE_PC>& creaturePC)
{
    if (!creaturePC) return;
    NGUIBehaviour::OnOpen();
    // Null stands where the window for the player's own character passes the user record.
    uiEquip->UpdateData(creaturePC, nullptr);
    for (size_t i = 0; i < arrayAbilitys.size(); ++i)
        arrayAbilitys[i]->SetAbility(static_cast<int32_t>(i), creaturePC->fAbility[i]);
    InterWait::Show(false);
}

void InterCharacterInfoOther::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}
