#include "features/growth/InterCharacterInfoOther.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/UIScrollView.h"
#include "net/Leaderboard.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/InterWait.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterCharacterInfoOther.prefab", InterCharacterInfoOther)

int32_t number(const Json& value) { return static_cast<int32_t>(value.toInt()); }

/// Takes what there is in a list, as far as there is room.
template <class Values, class Take> void readList(const Json& list, Values& values, Take take)
{
    const auto& items = list.items();
    for (size_t i = 0; i < std::min(items.size(), std::size(values)); ++i) take(values[i], items[i]);
}

_ITEM_DATA readItem(const Json& said)
{
    _ITEM_DATA item{.nSerial = number(said["serial"]),
                    .nItemID = number(said["itemid"]),
                    .nCount = number(said["count"]),
                    .nExp = number(said["exp"]),
                    .nLevel = number(said["level"]),
                    .nEnchant = number(said["enchant"]),
                    .nPropertyLevel = number(said["property"]),
                    .nPropertyRate = number(said["propertyrate"]),
                    .nLock = number(said["lock"]),
                    .nTranscend = number(said["transcend"]),
                    .dtExpireTime = {number(said["date"]), number(said["time"])}};
    readList(said["random"], item.nRandomAbility, [](int32_t& option, const Json& v) { option = number(v); });
    readList(said["stoneid"], item.StoneData, [](_STONE_DATA& s, const Json& v) { s.nItemID = number(v); });
    readList(said["stonelevel"], item.StoneData, [](_STONE_DATA& s, const Json& v) { s.nLevel = number(v); });
    readList(said["stoneexp"], item.StoneData, [](_STONE_DATA& s, const Json& v) { s.nExp = number(v); });
    readList(said["stonedate"], item.StoneData,
             [](_STONE_DATA& s, const Json& v) { s.dtExpireTime.nDate = number(v); });
    readList(said["stonetime"], item.StoneData,
             [](_STONE_DATA& s, const Json& v) { s.dtExpireTime.nTime = number(v); });
    return item;
}
} // namespace

Held<_CREATURE_PC> InterCharacterInfoOther::Read(const Json& reply)
{
    const auto creature = std::make_shared<_CREATURE_PC>();
    creature->dwPlayerID = static_cast<uint32_t>(reply["playerid"].toInt());
    creature->szName = reply["nickname"].toText();
    creature->eFaction = static_cast<eFACTION>(number(reply["faction"]));
    creature->eClass = static_cast<eCLASS>(number(reply["class"]));
    creature->eGender = static_cast<eGENDER>(number(reply["gender"]));
    creature->eGrade = static_cast<eGRADE>(number(reply["grade"]));
    creature->nLevel = number(reply["level"]);
    creature->Move.nZone = number(reply["zone"]);
    std::array<float*, 3> place{&creature->Move.vTo.x, &creature->Move.vTo.y, &creature->Move.vTo.z};
    readList(reply["position"], place, [](float* axis, const Json& v) { *axis = static_cast<float>(v.toInt()); });
    readList(reply["ability"], creature->fAbility,
             [](float& a, const Json& v) { a = static_cast<float>(v.toDouble()); });

    const auto& items = reply["items"].items();
    const auto wear = [&](_ITEM_DATA& worn, const Json& serial) {
        const auto isIt = [&](const Json& item) { return number(item["serial"]) == number(serial); };
        const auto found = std::ranges::find_if(items, isIt);
        if (number(serial) != 0 && found != items.end()) worn = readItem(*found);
    };
    const std::string preset = std::to_string(number(reply["deckpreset"]));
    readList(reply["equipitem" + preset], creature->EquipItem, wear);
    readList(reply["equipcostume" + preset], creature->EquipCostume, wear);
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
    UICommon::Show(baseAbility, false);
    for (size_t i = 0; i < arrayAbilitys.size(); ++i) {
        arrayAbilitys[i] = baseAbility.copy(uiTableAbilityAll->object());
        arrayAbilitys[i]->abilityType = static_cast<int32_t>(i);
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
        if (code == ReturnCode::OK)
            Receive(reply);
        else
            InterWait::Show(false);
    });
    Leaderboard::instance()->Request("loadotherplayer", Json::object({{"playerid", playerID}}), listener);
}

void InterCharacterInfoOther::Receive(const Json& reply)
{
    const auto creature = Read(reply);
    EntityMgr::instance()->UpdateUICharacter(creature, {this, [this, creature] { OnOpen(creature); }});
}

void InterCharacterInfoOther::OnOpen(const Held<_CREATURE_PC>& creaturePC)
{
    if (!creaturePC) return;
    NGUIBehaviour::OnOpen();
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
