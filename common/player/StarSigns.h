#pragma once

// Constellations and their star pieces. Functions return null if nothing is found.

#include "net/protocol/records/User.h"

#include <cstdint>
#include <span>

/// Adds or updates constellations.
void UpdaeStarSign(_USER_DATA& user, std::span<const _STAR_SIGN> newSigns);

_STAR_SIGN* GetStarCategory(_USER_DATA& user, int32_t category);
/// Finds a star piece and its constellation; both are null if there is none.
void GetStarPiece(_USER_DATA& user, int32_t starID, _STAR_SIGN*& sign, _STAR_PIECE*& piece);
/// Whether all star pieces have the maximum level.
bool IsFullLevel(const _STAR_SIGN& sign);
/// Returns the star piece with the lowest level in the constellations whose category is at most `category`. If there is none,
/// returns null or an empty piece.
const _STAR_PIECE* GetLowStarPieceLevel(std::span<const _STAR_SIGN> signs, uint32_t category);
