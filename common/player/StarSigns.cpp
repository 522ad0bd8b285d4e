/*
 * Stores the player's constellations and searches their star pieces. An id or category of 0 marks
 * an empty entry, which updates fill and level checks skip.
 */
#include "player/StarSigns.h"

namespace
{
constexpr int32_t fullLevel = 5; // maximum level of a star piece
}

void UpdaeStarSign(_USER_DATA& user, std::span<const _STAR_SIGN> newSigns)
{
    for (const _STAR_SIGN& newSign : newSigns) {
        _STAR_SIGN* sign = GetStarCategory(user, newSign.nStarCategory);
        // An unknown constellation takes the first empty entry; without one it is dropped.
        if (!sign) sign = GetStarCategory(user, 0);
        if (sign) *sign = newSign;
    }
}

_STAR_SIGN* GetStarCategory(_USER_DATA& user, int32_t category)
{
    const auto found = std::ranges::find(user.StarSign, category, &_STAR_SIGN::nStarCategory);
    return found == user.StarSign.end() ? nullptr : &*found;
}

void GetStarPiece(_USER_DATA& user, int32_t starID, _STAR_SIGN*& sign, _STAR_PIECE*& piece)
{
    sign = nullptr;
    piece = nullptr;
    // The search does not stop at a match, so if an id occurred twice, the last piece would be
    // returned.
    for (_STAR_SIGN& each : user.StarSign)
        for (_STAR_PIECE& eachPiece : each.StarPiece)
            if (eachPiece.nStarID == starID) {
                sign = &each;
                piece = &eachPiece;
            }
}

bool IsFullLevel(const _STAR_SIGN& sign)
{
    return std::ranges::all_of(sign.StarPiece, [](const _STAR_PIECE& piece) {
        // Empty pieces count as complete, so a constellation without any pieces is at full level.
        return piece.nStarID == 0 || piece.nStarPieceLevel == fullLevel;
    });
}

const _STAR_PIECE* GetLowStarPieceLevel(std::span<const _STAR_SIGN> signs, uint32_t category)
{
    const _STAR_PIECE* lowest = nullptr;
    for (const _STAR_SIGN& sign : signs) {
        // Compared in 64 bits, because a negative category would otherwise turn into a large
        // unsigned number.
        if (int64_t(sign.nStarCategory) > category) continue;
        if (!lowest) lowest = &sign.StarPiece[0];
        // On equal levels the earlier piece stays.
        for (const _STAR_PIECE& piece : sign.StarPiece)
            if (piece.nStarID != 0 && piece.nStarPieceLevel < lowest->nStarPieceLevel) lowest = &piece;
    }
    return lowest;
}
