// Contents of packs (loot boxes), and the use of other items.

#include "engine/Time.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/Upgrades.h"
#include "player/Effects.h"
#include "player/UserItems.h"
#include "server/features/items/Packs.h"
#include "server/net/Answer.h"
#include "server/player/PublicRecord.h"
#include "server/world/Parties.h"
#include "server/world/Zone.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"

using namespace server;

namespace
{
constexpr int32_t playerChooses = 3; // dwCountType of a group

/// Contents of opened packs. Gives them to the player, and lists them for the client.
class Contents
{
public:
    explicit Contents(Player& player) : player_(player) {}
    void add(int32_t itemID, int32_t count)
    {
        // An id without a row in the item table is skipped without an error, so it does not stop
        // the rest of the pack.
        if (!player_.service.tables.mTableItem.Find(itemID)) return;
        if (player_.isCurrency(itemID)) {
            player_.receive(itemID, count);
            return;
        }
        const _ITEM_DATA& given = player_.give(itemID, count);
        // give() returns the whole stack, so a stack that grows twice keeps one entry with the
        // newest count: a new stack that gets 5 from one pack and 5 from the next ends as one
        // entry with 10. Otherwise, the first entry with serial 0 is free. With no free entry, the
        // item is given but not listed.
        auto place = std::ranges::find(result_.RecieveItemData, given.nSerial, &_ITEM_DATA::nSerial);
        if (place == result_.RecieveItemData.end())
            place = std::ranges::find(result_.RecieveItemData, 0, &_ITEM_DATA::nSerial);
        if (place != result_.RecieveItemData.end()) *place = given;
    }
    const auto& items() const { return result_.RecieveItemData; }
    void tell()
    {
        std::ranges::transform(player_.record.nPoint, before_, result_.nPoint.begin(), std::minus());
        player_.send(result_);
    }

private:
    Player& player_;
    // Copied from player_, which must therefore stay declared above it. Gains count from the
    // construction of this object, so construct it before giving anything.
    const decltype(_USER_DATA::nPoint) before_ = player_.record.nPoint;
    _PACKET_BROADCAST_ITEM_PACK_RESULT result_{.nReturnCode = 1};
};

/// Opens a pack whose contents do not depend on the player's level.
void open(TableManager& tables, const _TABLE_ITEM_PACK_CLASS_01& pack, Contents& contents)
{
    // Draws once for the group, then gives the entire group, unlike drawFrom(), which picks a
    // single entry of it.
    const _TABLE_ITEM_PACK_CLASS_02& group = chooseGroup(tables, pack);
    for (size_t i = 0; i < group.dwItemIndex.size(); ++i) contents.add(group.dwItemIndex[i], group.dwItemcount[i]);
}

/// Opens a pack whose contents depend on the player's level.
void open(TableManager& tables, const _TABLE_ITEM_PACK_LEVEL& pack, int32_t level, Contents& contents)
{
    const auto* const group = tables.mTableItemPackLevelCount.Find(pack.GetLinkGroup(static_cast<uint32_t>(level)));
    if (!group) throw Refusal{ErrorCode::ERROR_TABLE};
    for (int32_t i = 0; i < group->dwRandomCount; ++i)
        contents.add(group->dwItemIndex[chooseByWeight(group->dwItemRate)], 1);
}

/// Opens `count` packs. Returns false, and opens none, if the player has to choose the contents first.
bool open(Player& player, const _ITEM_DATA& item, const _TABLE_ITEM& row, int32_t count)
{
    TableManager& tables = player.service.tables;
    const auto* const pack = tables.mTableItemPackClass.Find(row.dwPackLink);
    const auto* const byLevel = tables.mTableItemPackLevel.Find(row.dwPackLink);
    const bool isByLevel = row.dwItemType == eITEMTYPE::ITEMTYPE_PACK_LEVEL;
    // The item type decides which of the two rows has to exist. After this line, `pack` is not
    // null unless the type is ITEMTYPE_PACK_LEVEL.
    if (isByLevel ? !byLevel : !pack) throw Refusal{ErrorCode::ERROR_TABLE};
    // The same field is looked up in two tables: here as a group to choose from, further down as a
    // set of groups to draw from.
    const auto* const choice = isByLevel ? nullptr : tables.mTableItemPackClass02.Find(pack->dwRSwordMan);
    if (choice && choice->dwCountType == playerChooses) {
        player.send(_PACKET_BROADCAST_ITEM_PACK_CHOICE_LIST{
            .nReturnCode = 1, .nPackSerial = item.nSerial, .nPackClass2ID = static_cast<int32_t>(choice->dwID)});
        // Makes the handler return before it takes the pack, which stays in the inventory for the
        // request with the choice.
        return false;
    }
    const auto* const fixed = isByLevel ? nullptr : tables.mTableItemPackClass01.Find(pack->dwRSwordMan);
    if (!isByLevel && !fixed) throw Refusal{ErrorCode::ERROR_TABLE};
    // Copies the whole record, as currencies from earlier packs have to be undone along with the
    // items. If the third of five packs does not fit, the first two are undone, too.
    const auto before = std::make_unique<const _USER_DATA>(player.record);
    Contents contents(player);
    try {
        for (int32_t i = 0; i < count; ++i)
            isByLevel ? open(tables, *byLevel, player.point(ePOINT::LEVEL), contents) : open(tables, *fixed, contents);
    } catch (const Refusal&) {
        player.record = *before; // roll back all of them: the inventory is full
        throw;
    }
    contents.tell();
    return true;
}

void strengthen(Player& player, const _TABLE_ITEM& row)
{
    auto& tables = player.service.tables;
    const auto auras = AurasOf(row);
    double& ready = player.itemsReady[row.dwID];
    if (auras.empty()) throw Refusal{ErrorCode::ERROR_TABLE};
    if (Time::real() < ready) throw Refusal{ErrorCode::ERROR_VERSION_WAITING};
    const auto overlapOf = [&](const auto& aura) {
        return GetAuraOverlap(player.record, found(tables.mTableAura.Find(aura.dwIndex)), aura.fTime,
                              player.service.now());
    };
    // Checks all auras before the first one starts, so that a refusal here leaves no aura applied.
    // The comparison relies on the order of the AuraOverlap values.
    if (std::ranges::any_of(auras, [&](const auto& aura) { return overlapOf(aura) >= AuraOverlap::OnlyOnce; }))
        throw Refusal{ErrorCode::ERROR_ALREADY_USE_ITEM};
    for (const auto& aura : auras)
        if (overlapOf(aura) == AuraOverlap::Anew)
            player.zone().restartAura(player.sequence, aura.dwIndex, aura.fTime, aura.fValue);
        else
            player.zone().lengthenAura(player, aura.dwIndex, aura.fTime, aura.fValue);
    // Reached only if the auras were applied, so a refused use starts no cooldown. With a cooldown
    // of 30, a use at 100 blocks the item until 130.
    ready = Time::real() + row.dwitemcooltime;
}

/// Returns the id of the title that the player gets by using this item. 0 if there is none.
int32_t titleBy(Player& player, int32_t itemID)
{
    auto& tables = player.service.tables;
    const auto titles = tables.Query("dwTitleGetType == {0} and dwTitleValue == {1}", tables.mTableTitle,
                                     +eTITLE_GET_TYPE::eTITLE_GET_TYPE_ITEM, itemID);
    return titles.empty() ? 0 : titles[0]->dwID;
}
} // namespace

// Applies the effect first and takes the items last. A Refusal from the effect therefore leaves
// the stack as it was. While a pack is being opened, it still occupies its own slot, which its
// contents cannot use.
ANSWER(_PACKET_REQUEST_ITEM_USE, _PACKET_RESPONSE_ITEM_USE)
{
    _ITEM_DATA& item = player.item(request.nItemSerial);
    const _TABLE_ITEM* const row = player.service.tables.mTableItem.Find(item.nItemID);
    if (!row || request.nCount < 1 || request.nCount > item.nCount) throw Refusal{ErrorCode::ERROR_CONDITION};
    reply.ItemData = item;
    switch (row->dwItemType) {
    case eITEMTYPE::ITEMTYPE_PACK_CLASS:
    case eITEMTYPE::ITEMTYPE_PACK_LEVEL:
        if (!open(player, item, *row, request.nCount)) return;
        break;
    case eITEMTYPE::ITEMTYPE_GROUP_BUFF:
        if (request.nCount != 1) throw Refusal{ErrorCode::ERROR_CONDITION};
        strengthen(player, *row);
        break;
    case eITEMTYPE::ITEMTYPE_GENDER_CHANGE: {
        eGENDER& gender = player.record.eGender;
        gender = gender == eGENDER::GENDER_MALE ? eGENDER::GENDER_FEMALE : eGENDER::GENDER_MALE;
        player.zone().send(_PACKET_BROADCAST_PC_INFO{.CreaturePC = publicRecordOf(player)});
        if (const Party* const party = player.service.parties->of(player)) player.service.parties->tell(*party);
        break;
    }
    case eITEMTYPE::ITEMTYPE_TITLE: player.earnTitle(titleBy(player, item.nItemID)); break;
    default: throw Refusal{ErrorCode::ERROR_CONDITION};
    }
    // The reply has the item's serial, even if none is left.
    reply.ItemData.nCount -= request.nCount;
    player.take(item, request.nCount);
}

ANSWER(_PACKET_REQUEST_ITEM_PACK_CHOICE, _PACKET_RESPONSE_ITEM_PACK_CHOICE)
{
    _ITEM_DATA& pack = player.item(request.nPackSerial);
    auto& tables = player.service.tables;
    const _TABLE_ITEM* const row = tables.mTableItem.Find(pack.nItemID);
    const auto* const offered = row ? tables.mTableItemPackClass.Find(row->dwPackLink) : nullptr;
    const auto* const group = tables.mTableItemPackClass02.Find(request.nPackClass2ID);
    const auto chosen = std::ranges::count_if(request.nChoiceList, [](int32_t id) { return id != 0; });
    // The group id comes from the client, so it has to be the one that the pack links to, with
    // exactly as many ids chosen as the group demands.
    if (!offered || !group || offered->dwRSwordMan != group->dwID || chosen != group->dwCount)
        throw Refusal{ErrorCode::ERROR_CONDITION};
    // std::erase() removes all entries with the id, so a repeated id finds nothing the second time
    // and is refused, like an id that is not in the group.
    std::vector<int32_t> left = group->dwItemIndex;
    for (const int32_t id : request.nChoiceList)
        if (id != 0 && std::erase(left, id) == 0) throw Refusal{ErrorCode::ERROR_CONDITION};
    // Demands one free slot per chosen id, even for currencies and for items that would join a
    // stack. It comes before the first gift, so a refusal here changes nothing.
    if (EmptyInvenSlotCount(player.record) < chosen) throw Refusal{ErrorCode::ERROR_MAX_INVENTORY};

    Contents contents(player);
    // Goes through the group and not the request, because the count of an item is at the same
    // index as its id in the group.
    for (size_t i = 0; i < group->dwItemIndex.size(); ++i)
        if (std::ranges::find(request.nChoiceList, group->dwItemIndex[i]) != request.nChoiceList.end())
            contents.add(group->dwItemIndex[i], group->dwItemcount[i]);
    reply.RecieveItemData = contents.items();
    reply.PackItemData = pack;
    --reply.PackItemData.nCount;
    player.take(pack);
}
