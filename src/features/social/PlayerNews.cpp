// Notifications about players in the zone, including the own character: equipment and names.

#include "core/CoroutineAgent.h"
#include "features/guild/InterGuild.h"
#include "features/items/InterInventory.h"
#include "features/shop/InterShopEffect.h"
#include "hud/InterMiniMap.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/records/User.h"
#include "packets/News.h"
#include "player/Effects.h"
#include "player/GameData.h"
#include "player/User.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

namespace
{
// Updates the visible character only if it exists. The stored data of the player is updated in
// both cases.
void showOwnEquipment(const Held<_CREATURE_PC>& creature)
{
    if (const auto own = EntityMgr::instance()->_MyChar) own->UpdateEquipItem(*creature);
    GameData::Inst()->UpdateMyCreaturePC(creature, true);
}
} // namespace

RECV(_PACKET_RESPONSE_PC_INFO)
{
    // A failed reply carries its code back before the creature data is read.
    if (data->nReturnCode <= 0) return data->nReturnCode;
    const auto creature = part(data, data->CreaturePC);
    const bool isOwn = creature->nSequenceID == GameData::Inst()->SequenceID;
    // Must come before InsertPlayer(), which would otherwise receive the player's own creature
    // while there is no own character.
    if (isOwn && !EntityMgr::instance()->_MyChar) return data->nReturnCode; // the player has left the character
    EntityMgr::instance()->InsertPlayer(creature, false);
    if (isOwn) {
        showOwnEquipment(creature);
        InterGuild::HearOfMembership(*creature);
    }
    return data->nReturnCode;
}

// For other players only a change of gender is applied, and only if their entity is present. For
// the own character the equipment, the stored data and the channel are updated too.
RECV(_PACKET_BROADCAST_PC_INFO)
{
    const auto creature = part(data, data->CreaturePC);
    // Copies the gender instead of the packet's record, so that the change can also run after this
    // handler has returned. The callers check entity->info first, because it is used here without
    // a test.
    const auto changeGender = [gender = creature->eGender](const Ref<Entity>& entity) {
        entity->gender = entity->info->eGender = gender; // other fields may have changed since
        entity->GenderChange();
    };
    if (creature->nSequenceID != GameData::Inst()->SequenceID) {
        const auto entity = EntityMgr::instance()->FindID(creature->nSequenceID);
        if (entity && entity->info && entity->info->eGender != creature->eGender) changeGender(entity);
        return 0;
    }
    const Ref<Entity> own = EntityMgr::instance()->_MyChar;
    // The account data changes at once, even if the character is missing or its visible change has
    // to wait.
    user().eGender = creature->eGender;
    if (own && own->info && own->info->eGender != creature->eGender) {
        const Action onChange(own, [=] { changeGender(own); });
        // An open inventory window receives the change as a callback and runs it itself. Without
        // the window it runs immediately.
        if (const auto inventory = shownWindow<InterInventory>(NGType::Inventory))
            inventory->ChangeGender(onChange);
        else
            onChange();
    }
    // Runs even if the gender is the same, since this message also brings the other data of the
    // own character.
    showOwnEquipment(creature);
    GameData::Inst()->nChannelID = creature->nChannelID;
    if (const auto map = shownWindow<InterMiniMap>(NGType::MiniMap)) map->UpdateChannelLabel();
    return 0;
}

RECV(_PACKET_BROADCAST_UPDATE_EFFECT)
{
    const auto game = GameData::Inst();
    _USER_DATA& user = *game->_UserData;
    // The cast also rejects negative presets: -1 becomes a huge unsigned number and fails the size
    // check.
    if (data->nSequenceID == game->SequenceID && size_t(data->nPreset) < user.DeckData.size()) {
        auto& worn = user.DeckData[data->nPreset].nEquipEffect;
        for (size_t i = 0; i < worn.size(); ++i) {
            // Each effect is entered in the player's data, and the slot of the preset keeps only
            // its serial number.
            UpdateEffect(user, data->EffectData[i]);
            worn[i] = data->EffectData[i].nSerial;
        }
        CoroutineAgent::OnNextFrameRoutine([] {
            // The window is looked up in the next frame, so one that has been closed by then is
            // skipped.
            if (const auto shop = shownWindow<InterShopEffect>(NGType::ShopEffect)) shop->UpdatEquipEffect();
        });
    }
    // This is no alternative to the block above: the own character's entity, if found, receives
    // the effects as well.
    if (const auto entity = EntityMgr::instance()->FindID(data->nSequenceID).as<EntityPlayer>())
        entity->UpdateEffectData(data->EffectData, false);
    return 0;
}

RECV(_PACKET_BROADCAST_NICKNAME_CHANGE)
{
    const auto entity = EntityMgr::instance()->FindID(data->nSequenceID).as<EntityPlayer>();
    if (entity && entity->info) {
        // The name is kept in the creature record, in the entity and in the displayed text, and
        // the three must change together.
        entity->info->szName = data->szChangeNickName;
        entity->Name = data->szChangeNickName.ToString();
        entity->SetNameText(entity->Name);
    }
    return 0;
}

RECV(_PACKET_BROADCAST_NICKNAME_COLOR_CHANGE)
{
    const auto entity = EntityMgr::instance()->FindComing(data->nSequenceID).as<EntityPlayer>();
    if (!entity || !entity->info) return 0;
    entity->info->szNickNameColor = data->szNickNameColor;
    entity->info->szNickNameLineColor = data->szNickNameLineColor;
    // The colors are already in the record when the update runs in the next frame. The lambda
    // holds the entity until then.
    CoroutineAgent::OnNextFrameRoutine({entity, [entity] { entity->UpdateNameColor(); }});
    return 0;
}

RECV(_PACKET_BROADCAST_TITLE_SELECT)
{
    const auto entity = EntityMgr::instance()->FindComing(data->nSequenceID);
    if (!entity) return 0;
    const _TITLE_DATA& title = data->TitleData;
    // Any state other than SELECT takes the title off. Title 12 with SELECT gives 12, and with
    // another state 0.
    const int32_t worn = title.eTitleState == eTITLE_STATE::eTITLE_STATE_SELECT ? title.nTitleID : 0;
    // Only players with a record store the title, but SetTitle() below runs for whatever entity
    // was found.
    if (entity.as<EntityPlayer>() && entity->info) entity->info->nTitleID = worn;
    entity->SetTitle(worn);
    return 0;
}
