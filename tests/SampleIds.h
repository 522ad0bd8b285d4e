#pragma once

// Ids in the local service's game that several tests use.

#include <cstdint>

constexpr int32_t village = 101, forest = 102, mine = 401, valley = 501; // zones
constexpr int32_t boar = 3001, bandit = 3002, wolf = 3003;               // monsters
constexpr int32_t fox = 5010, horse = 5020, wolfPet = 5030;              // pets
constexpr int32_t letter = 1004, herbs = 1005;                           // quests of the story
