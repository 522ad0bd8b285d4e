// Constellations: unlocked by level. Star pieces and gold raise their stars.

#include "net/protocol/packets/Books.h"
#include "player/StarSigns.h"
#include "server/net/Answer.h"
#include "tables/rows/GrowthRows.h"

#include <algorithm>

using namespace server;

/// Adds the constellations and stars that the player's level has unlocked to the player record. Returns the player's
/// constellations.
ANSWER(_PACKET_REQUEST_STAR_OPEN, _PACKET_RESPONSE_STAR_OPEN)
{
    TableManager& tables = player.service.tables;
    for (const _TABLE_STAR* star : tables.Query("dwType == 2", tables.mTableStar)) {
        if (std::cmp_less(player.point(ePOINT::LEVEL), star->dwOpenLevel)) continue;
        const auto category = static_cast<int32_t>(star->dwStarCategory);
        _STAR_SIGN* sign = GetStarCategory(player.record, category);
        if (!sign) sign = GetStarCategory(player.record, 0);
        if (!sign) break;
        sign->nStarCategory = category;
        sign->StarPiece.at(static_cast<size_t>(star->dwStarIndex())).nStarID = static_cast<int32_t>(star->dwID);
    }
    reply.StarSign = player.record.StarSign;
}

/// Removes items from the inventory. `left`: receives the changed stacks with their remaining counts. Throws Refusal if the
/// unlocked stacks that fit into `left` contain fewer than `count` items.
static void takePieces(Player& player, int32_t itemID, int32_t count, std::span<_ITEM_DATA> left)
{
    std::vector<std::pair<_ITEM_DATA*, int32_t>> taken;
    for (_ITEM_DATA& item : player.record.ItemData) {
        if (count == 0 || taken.size() == left.size()) break;
        if (item.nItemID != itemID || item.nLock) continue;
        taken.emplace_back(&item, std::min(count, item.nCount));
        count -= taken.back().second;
    }
    if (count > 0) throw Refusal{ErrorCode::ERROR_NEED_ITEM};
    for (size_t i = 0; i < taken.size(); ++i) {
        const auto& [item, part] = taken[i];
        (left[i] = *item).nCount -= part;
        player.take(*item, part);
    }
}

ANSWER(_PACKET_REQUEST_STAR_LEVEL_UP, _PACKET_RESPONSE_STAR_LEVEL_UP)
{
    constexpr int32_t bluePiece = 8, redPiece = 14;
    constexpr uint32_t blue = 1;
    _STAR_SIGN* sign = nullptr;
    _STAR_PIECE* piece = nullptr;
    GetStarPiece(player.record, request.nStarID, sign, piece);
    const _TABLE_STAR* const star = player.service.tables.mTableStar.Find(request.nStarID);
    if (request.nStarID == 0 || !piece || !star) throw Refusal{ErrorCode::ERROR_CONDITION};
    const auto level = static_cast<size_t>(piece->nStarPieceLevel);
    if (level >= star->level.size()) throw Refusal{ErrorCode::ERROR_CONDITION};

    const _TABLE_STAR::LevelData& next = star->level[level];
    if (std::cmp_less(player.point(ePOINT::GOLD), next.gold)) throw Refusal{ErrorCode::ERROR_NEED_GOLD};
    takePieces(player, star->dwStarType == blue ? bluePiece : redPiece, static_cast<int32_t>(next.star),
               reply.UseItemData);
    player.pay(ePOINT::GOLD, static_cast<int32_t>(next.gold));
    player.tellCurrencies();
    reply.nStarID = request.nStarID;
    if (player.service.roll(static_cast<int32_t>(next.probability))) {
        ++piece->nStarPieceLevel;
        sign->nStarSignLevel = piece->nStarPieceLevel;
        for (const _STAR_PIECE& other : sign->StarPiece) // the minimum of its stars
            if (other.nStarID != 0) sign->nStarSignLevel = std::min(sign->nStarSignLevel, other.nStarPieceLevel);
        player.broadcastAbilityUpdate();
    }
    reply.StarSign = player.record.StarSign;
}
