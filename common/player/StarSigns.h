#pragma once

// Constellations and their star pieces. Null where something is not found.

#include "net/protocol/records/User.h"

#include <cstdint>
#include <span>

/// Takes constellations, known or new.
void UpdaeStarSign(_USER_DATA& user, std::span<const _STAR_SIGN> newSigns);

_STAR_SIGN* GetStarCategory(_USER_DATA& user, int32_t category);
/// A piece, and the constellation that it belongs to.
void GetStarPiece(_USER_DATA& user, int32_t starID, _STAR_SIGN*& sign, _STAR_PIECE*& piece);
/// None of its pieces can grow any more.
bool IsFullLevel(const _STAR_SIGN& sign);
/// The piece to raise next, of the constellations up to a category.
const _STAR_PIECE* GetLowStarPieceLevel(std::span<const _STAR_SIGN> signs, uint32_t category);
