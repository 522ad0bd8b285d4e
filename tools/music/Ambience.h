#pragma once

// Synthesized ambience. Each function adds a sound to `to`, from the sample `at` to the end. `frequency`: pitch in Hz.

#include "music/Instruments.h"

/// A river: a low rush and many small bubbles.
void river(Samples& to, size_t at, float frequency);
/// Wind in gusts that rustle leaves.
void breeze(Samples& to, size_t at, float frequency);
/// The hollow air of caves and halls, without leaves.
void draught(Samples& to, size_t at, float frequency);
/// Crickets, each with its own pitch and pace.
void crickets(Samples& to, size_t at, float frequency);
/// Water drops in a cave, with echoes.
void drips(Samples& to, size_t at, float frequency);
/// A smith's hammer on an anvil: a few blows, then a pause.
void anvil(Samples& to, size_t at, float frequency);
