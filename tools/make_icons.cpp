// Draws the pictures of items, skills, buffs, titles, creatures, classes and guilds, and the marks on them, each set as an
// atlas: make_icons content/UI. The tables name them by the numbers in content/tables/icons.txt.
//
// They are there so that a player can tell things apart, until somebody paints better ones. A shape is a list of parts,
// in a square of 64 units from the top left. A part has a colour, '1' and '2' being those of the picture, and a path:
// M x y moves, L x y draws a line, C six numbers a curve, O x y r a circle, Z closes.

#include <algorithm>
#include <cairo.h>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

namespace
{
// One layer of a shape. drawShape() fills the parts in the order of their list, so a later part
// covers an earlier one where they overlap. The struct is copied freely by partsOf(); path points
// to a string literal, which lives as long as the program, so the copies need no care.
struct Part
{
    // 'w' is white at 45 percent, so it tints what lies beneath and has to follow the part that it
    // lights. 'd' is one flat dark tone without shading, which suits holes, eyes and slits. '1'
    // and '2' are shaded from the top left to the bottom right.
    char color; // 1, 2: of the picture; w, d: white, dark
    const char* path;
};

// Looked up by partsOf(), one word at a time. A key must therefore hold no space and must not
// begin with '*' or '+', which mark the small shapes. Holes are painted, not cut out: "coin" is a
// disc of radius 25 in the second colour, one of 21 in the first, which leaves a rim of 4, and a
// dark square of 14 in the middle. Control points of a curve may lie outside the square as long as
// the curve stays inside, as the hair of "woman" does: its control points are at y = -6, its top
// at 7.5.
const std::map<std::string, std::vector<Part>> shapes{
    {"sword",
     {{'1', "M 54 6 L 58 10 L 28 42 L 22 36 Z"},
      {'w', "M 54 6 L 56 8 L 25 39 L 22 36 Z"},
      {'2', "M 16 34 L 30 48 L 27 51 L 13 37 Z"},
      {'2', "M 19 42 L 22 45 L 10 57 L 7 54 Z"}}},
    {"sabre",
     {{'1', "M 56 6 C 56 24 46 38 30 44 L 22 36 C 38 32 48 22 56 6 Z"},
      {'w', "M 56 6 C 50 22 40 34 26 40 L 22 36 C 38 32 48 22 56 6 Z"},
      {'2', "M 15 35 L 29 49 L 26 52 L 12 38 Z"},
      {'2', "M 19 42 L 22 45 L 10 57 L 7 54 Z"}}},
    {"spear",
     {{'2', "M 44 16 L 48 20 L 9 59 L 5 55 Z"},
      {'1', "M 60 4 L 54 26 L 44 20 L 38 10 Z"},
      {'w', "M 60 4 L 44 20 L 38 10 Z"}}},
    {"bow",
     {{'1', "M 6 18 C 18 12 39 6 49 15 C 58 25 52 46 46 58 L 42 54 C 45 42 50 28 43 21 C 36 14 22 19 10 22 Z"},
      {'2', "M 6 18 L 9 17 L 21 43 L 47 55 L 46 58 L 18 46 Z"},
      {'2', "M 18 43 L 49 12 L 52 15 L 21 46 Z"},
      {'2', "M 58 6 L 44 9 L 55 20 Z"}}},
    {"bell",
     {{'2', "M 28 6 L 36 6 L 36 14 L 28 14 Z"},
      {'1', "M 32 10 C 50 12 48 34 56 46 L 8 46 C 16 34 14 12 32 10 Z"},
      {'w', "M 27 15 C 20 20 22 34 17 42 L 13 42 C 18 34 15 18 27 15 Z"},
      {'2', "O 32 52 6"}}},
    {"dagger",
     {{'1', "M 50 10 L 54 14 L 50 26 L 34 42 L 24 32 L 38 16 Z"},
      {'w', "M 50 10 L 52 12 L 28 36 L 24 32 L 38 16 Z"},
      {'2', "M 18 32 L 34 48 L 31 51 L 15 35 Z"},
      {'2', "M 21 42 L 25 46 L 14 56 L 10 52 Z"}}},
    {"robe",
     {{'1', "M 22 10 L 42 10 L 58 24 L 50 34 L 46 30 L 48 56 L 16 56 L 18 30 L 14 34 L 6 24 Z"},
      {'2', "M 26 10 L 38 10 L 33 34 Z"},
      {'2', "M 17 34 L 47 34 L 47 40 L 17 40 Z"}}},
    {"boots",
     {{'1', "M 18 8 L 38 8 L 38 34 L 56 42 L 56 52 L 18 52 Z"},
      {'2', "M 18 8 L 38 8 L 38 16 L 18 16 Z"},
      {'d', "M 18 52 L 56 52 L 56 57 L 18 57 Z"}}},
    {"gauntlet",
     {{'1', "M 18 8 L 46 8 L 44 30 L 50 40 L 46 56 L 18 56 L 10 34 L 16 30 L 20 36 Z"},
      {'2', "M 18 8 L 46 8 L 45 18 L 19 18 Z"},
      {'d', "M 26 42 L 28 42 L 28 56 L 26 56 Z"},
      {'d', "M 35 42 L 37 42 L 37 56 L 35 56 Z"}}},
    {"ring",
     {{'2', "O 32 38 20"},
      {'d', "O 32 38 13"},
      {'1', "M 24 8 L 40 8 L 46 16 L 32 28 L 18 16 Z"},
      {'w', "M 24 8 L 32 8 L 28 16 L 18 16 Z"}}},
    {"pearl", {{'2', "M 30 4 L 34 4 L 34 22 L 30 22 Z"}, {'1', "O 32 38 17"}, {'w', "O 26 32 5"}}},
    {"necklace",
     {{'2', "M 6 8 C 10 36 54 36 58 8 L 54 8 C 50 30 14 30 10 8 Z"},
      {'1', "M 24 26 L 40 26 C 42 42 36 52 30 58 C 32 48 22 42 24 26 Z"}}},
    {"collar",
     {{'1', "O 32 26 24"}, {'d', "O 32 24 18"}, {'2', "M 26 46 L 38 46 L 42 58 L 22 58 Z"}, {'d', "O 32 58 3"}}},
    {"headpiece",
     {{'1', "M 14 6 L 24 12 L 40 12 L 50 6 L 46 30 L 40 50 L 32 60 L 24 50 L 18 30 Z"},
      {'2', "M 29 12 L 35 12 L 34 56 L 30 56 Z"},
      {'d', "O 23 26 4"},
      {'d', "O 41 26 4"}}},
    {"saddle",
     {{'2', "M 18 30 L 46 30 L 50 46 L 14 46 Z"},
      {'1', "M 8 12 C 14 10 18 20 32 20 C 44 20 48 14 56 8 C 60 24 54 36 32 36 C 12 36 6 26 8 12 Z"},
      {'w', "M 12 16 C 18 26 44 26 54 14 L 54 17 C 44 30 18 30 12 19 Z"},
      {'2', "M 30 44 L 34 44 L 34 52 L 30 52 Z"},
      {'2', "M 24 52 L 40 52 L 40 60 L 24 60 Z"}}},
    {"barding",
     {{'1', "M 8 16 C 20 8 44 8 56 16 L 58 44 L 50 52 L 42 44 L 32 54 L 22 44 L 14 52 L 6 44 Z"},
      {'2', "M 8 16 C 20 8 44 8 56 16 L 56 22 C 44 14 20 14 8 22 Z"},
      {'w', "M 31 20 L 33 20 L 33 46 L 31 46 Z"}}},
    {"horseshoe",
     {{'1',
       "M 18 58 L 8 54 C 2 24 14 6 32 6 C 50 6 62 24 56 54 L 46 58 L 44 50 C 48 30 42 18 32 18 C 22 18 16 30 20 50 Z"},
      {'d', "O 14 40 2"},
      {'d', "O 50 40 2"},
      {'d', "O 20 18 2"},
      {'d', "O 44 18 2"}}},
    {"tea",
     {{'1', "M 10 26 L 50 26 C 50 46 42 54 30 54 C 18 54 10 46 10 26 Z"},
      {'2', "M 14 26 L 46 26 L 44 32 L 16 32 Z"},
      {'w', "M 22 20 C 18 14 26 12 22 6 L 25 6 C 29 12 21 14 25 20 Z"},
      {'w', "M 34 20 C 30 14 38 12 34 6 L 37 6 C 41 12 33 14 37 20 Z"}}},
    {"root",
     {{'2', "M 30 20 C 18 16 18 8 22 4 C 28 8 30 12 32 18 C 34 10 40 6 46 8 C 46 14 40 20 34 20 Z"},
      {'1', "M 26 18 L 38 18 C 46 26 42 34 48 44 L 44 46 L 36 36 L 34 60 L 30 60 L 28 36 L 18 48 L 14 46 C 22 36 18 26 "
            "26 18 Z"}}},
    {"scroll",
     {{'1', "M 12 14 L 48 14 L 52 50 L 16 50 Z"},
      {'2', "M 8 10 L 52 10 L 52 18 L 8 18 Z"},
      {'2', "M 12 46 L 56 46 L 56 54 L 12 54 Z"},
      {'d', "M 20 25 L 42 25 L 42 28 L 20 28 Z"},
      {'d', "M 21 34 L 40 34 L 40 37 L 21 37 Z"}}},
    {"book",
     {{'1', "M 10 6 L 52 6 L 54 10 L 54 58 L 10 58 Z"},
      {'2', "M 10 6 L 17 6 L 17 58 L 10 58 Z"},
      {'w', "M 32 13 L 46 13 L 46 43 L 32 43 Z"},
      {'d', "M 37 17 L 41 17 L 41 39 L 37 39 Z"}}},
    {"eye",
     {{'1', "M 2 32 C 16 10 48 10 62 32 C 48 54 16 54 2 32 Z"},
      {'w', "O 32 32 15"},
      {'2', "O 32 32 11"},
      {'d', "O 32 32 6"}}},
    {"horn",
     {{'1', "M 10 26 L 22 26 L 50 10 L 50 54 L 22 38 L 10 38 Z"},
      {'2', "M 16 38 L 24 38 L 28 54 L 20 54 Z"},
      {'w', "M 50 10 L 54 12 L 54 52 L 50 54 Z"}}},
    {"bristles",
     {{'1', "M 8 12 L 30 44 L 26 46 Z"},
      {'1', "M 20 6 L 34 44 L 30 44 Z"},
      {'1', "M 36 4 L 36 44 L 32 44 Z"},
      {'1', "M 52 10 L 38 46 L 34 44 Z"},
      {'2', "M 22 42 L 42 42 L 38 58 L 26 58 Z"}}},
    {"token",
     {{'1', "M 16 8 L 48 8 L 54 20 L 48 56 L 16 56 L 10 20 Z"},
      {'d', "O 32 17 4"},
      {'2', "M 24 28 L 40 28 L 40 32 L 34 32 L 34 48 L 30 48 L 30 32 L 24 32 Z"}}},
    {"fang",
     {{'1', "M 18 8 L 46 8 C 48 32 36 48 22 58 C 28 42 14 30 18 8 Z"}, {'2', "M 17 8 L 47 8 L 46 17 L 17 17 Z"}}},
    {"ore",
     {{'1', "M 10 40 L 18 18 L 36 10 L 54 24 L 56 46 L 34 56 Z"},
      {'2', "M 18 18 L 36 10 L 38 28 L 26 34 Z"},
      {'w', "M 40 34 L 48 30 L 46 40 Z"}}},
    {"stone", {{'1', "M 6 34 L 40 14 L 58 24 L 58 34 L 24 54 L 6 44 Z"}, {'2', "M 6 34 L 40 14 L 58 24 L 24 44 Z"}}},
    {"coin", {{'2', "O 32 32 25"}, {'1', "O 32 32 21"}, {'d', "M 25 25 L 39 25 L 39 39 L 25 39 Z"}}},
    {"scales",
     {{'2', "M 30 8 L 34 8 L 34 52 L 30 52 Z"},
      {'2', "M 18 52 L 46 52 L 48 57 L 16 57 Z"},
      {'2', "M 10 14 L 54 14 L 54 18 L 10 18 Z"},
      {'d', "M 13 18 L 15 18 L 8 36 L 6 36 Z"},
      {'d', "M 13 18 L 15 18 L 22 36 L 20 36 Z"},
      {'d', "M 49 18 L 51 18 L 44 36 L 42 36 Z"},
      {'d', "M 49 18 L 51 18 L 58 36 L 56 36 Z"},
      {'1', "M 3 36 L 25 36 C 23 47 5 47 3 36 Z"},
      {'1', "M 39 36 L 61 36 C 59 47 41 47 39 36 Z"},
      {'w', "M 3 36 L 25 36 L 24 39 L 4 39 Z"},
      {'w', "M 39 36 L 61 36 L 60 39 L 40 39 Z"}}},
    {"gem",
     {{'1', "M 18 12 L 46 12 L 58 26 L 32 56 L 6 26 Z"},
      {'2', "M 18 12 L 46 12 L 42 26 L 22 26 Z"},
      {'w', "M 18 12 L 22 26 L 6 26 Z"}}},
    {"star",
     {{'1', "M 32 5 L 40 24 L 60 25 L 44 38 L 50 58 L 32 46 L 14 58 L 20 38 L 4 25 L 24 24 Z"},
      {'2', "M 32 5 L 32 46 L 14 58 L 20 38 L 32 32 L 4 25 L 24 24 Z"}}},
    {"heart",
     {{'1', "M 32 56 C 0 34 6 10 20 10 C 27 10 31 15 32 19 C 33 15 37 10 44 10 C 58 10 64 34 32 56 Z"},
      {'w', "O 19 22 4"}}},
    {"orb", {{'1', "O 32 32 24"}, {'2', "O 29 29 16"}, {'w', "O 24 24 6"}}},
    {"cake", {{'1', "O 32 36 21"}, {'2', "O 32 30 19"}, {'d', "O 26 26 2"}, {'d', "O 36 24 2"}, {'d', "O 33 34 2"}}},
    {"board",
     {{'1', "M 6 10 L 58 10 L 58 54 L 6 54 Z"},
      {'2', "M 12 16 L 23 16 L 23 29 L 12 29 Z"},
      {'2', "M 27 16 L 38 16 L 38 29 L 27 29 Z"},
      {'d', "M 42 16 L 53 16 L 53 29 L 42 29 Z"},
      {'2', "M 12 35 L 23 35 L 23 48 L 12 48 Z"},
      {'2', "M 27 35 L 38 35 L 38 48 L 27 48 Z"},
      {'2', "M 42 35 L 53 35 L 53 48 L 42 48 Z"}}},
    {"leaf", {{'1', "M 54 8 C 58 38 40 54 16 48 C 12 26 28 8 54 8 Z"}, {'2', "M 54 8 L 10 56 L 7 53 Z"}}},
    {"blow",
     {{'1', "M 32 4 L 38 24 L 60 20 L 42 34 L 54 56 L 34 42 L 18 60 L 22 38 L 4 32 L 24 26 Z"},
      {'2', "M 32 18 L 36 28 L 46 28 L 37 34 L 40 44 L 32 38 L 24 44 L 27 34 L 20 30 L 28 28 Z"}}},
    {"reach",
     {{'1', "M 4 26 L 40 26 L 40 14 L 60 32 L 40 50 L 40 38 L 4 38 Z"}, {'w', "M 4 30 L 48 30 L 48 34 L 4 34 Z"}}},
    {"echo", {{'1', "O 32 32 27"}, {'d', "O 32 32 23"}, {'1', "O 32 32 18"}, {'d', "O 32 32 14"}, {'2', "O 32 32 9"}}},
    {"shadow",
     {{'2', "O 24 20 9"},
      {'2', "M 10 56 C 10 36 16 30 24 30 C 32 30 38 36 38 56 Z"},
      {'1', "O 40 18 10"},
      {'1', "M 24 58 C 24 36 30 29 40 29 C 50 29 56 36 56 58 Z"}}},

    {"banner",
     {{'2', "M 12 4 L 17 4 L 17 60 L 12 60 Z"},
      {'1', "M 17 8 L 56 8 L 46 22 L 56 36 L 17 36 Z"},
      {'w', "M 17 8 L 56 8 L 53 12 L 17 12 Z"}}},
    {"medal",
     {{'2', "M 18 4 L 30 4 L 36 26 L 26 30 Z"},
      {'2', "M 46 4 L 34 4 L 28 26 L 38 30 Z"},
      {'1', "O 32 42 18"},
      {'w', "M 32 30 L 36 38 L 44 39 L 38 45 L 40 53 L 32 49 L 24 53 L 26 45 L 20 39 L 28 38 Z"}}},
    {"swords",
     {{'1', "M 6 6 L 14 8 L 48 42 L 42 48 L 8 14 Z"},
      {'1', "M 58 6 L 50 8 L 16 42 L 22 48 L 56 14 Z"},
      {'2', "M 36 50 L 50 36 L 53 39 L 39 53 Z"},
      {'2', "M 28 50 L 14 36 L 11 39 L 25 53 Z"},
      {'2', "M 46 48 L 49 45 L 59 55 L 56 58 Z"},
      {'2', "M 18 48 L 15 45 L 5 55 L 8 58 Z"}}},
    {"clover",
     {{'2', "M 30 34 L 34 34 L 40 60 L 34 60 Z"},
      {'1', "O 21 21 13"},
      {'1', "O 43 21 13"},
      {'1', "O 21 41 13"},
      {'1', "O 43 41 13"},
      {'w', "O 32 31 4"}}},
    {"wheel",
     {{'2', "O 32 32 27"},
      {'1', "M 32 32 L 32 8 C 45 8 53 16 56 26 Z"},
      {'w', "M 32 32 L 54 42 C 48 52 41 56 32 56 Z"},
      {'1', "M 32 32 L 10 42 C 6 30 8 20 16 14 Z"},
      {'d', "O 32 32 5"}}},
    {"bag",
     {{'1', "M 10 22 L 54 22 L 58 58 L 6 58 Z"},
      {'2', "M 20 28 C 20 0 44 0 44 28 L 39 28 C 39 8 25 8 25 28 Z"},
      {'w', "M 10 22 L 54 22 L 55 27 L 9 27 Z"}}},
    {"clock", {{'2', "O 32 32 27"}, {'1', "O 32 32 21"}, {'d', "M 30 15 L 34 15 L 34 30 L 45 38 L 42 42 L 30 34 Z"}}},

    {"shield",
     {{'1', "M 8 10 L 32 3 L 56 10 C 56 36 49 51 32 61 C 15 51 8 36 8 10 Z"},
      {'w', "M 13 14 L 32 8 L 32 55 C 20 47 13 34 13 14 Z"}}},
    {"wing",
     {{'1', "M 6 14 C 22 4 46 6 60 20 C 50 22 46 26 50 32 C 42 32 38 36 40 42 C 32 42 28 46 28 56 C 12 46 6 30 6 14 Z"},
      {'2', "M 6 14 C 22 8 36 12 44 20 C 34 20 26 26 24 34 C 16 30 8 24 6 14 Z"}}},

    // ---- Heads: of people, animals and monsters
    {"man",
     {{'1', "M 6 62 C 6 44 18 38 32 38 C 46 38 58 44 58 62 Z"},
      {'w', "M 25 38 L 39 38 L 32 50 Z"},
      {'2', "O 32 24 14"},
      {'d', "O 32 6 5"},
      {'d', "M 16 26 C 12 2 52 2 48 26 C 44 16 38 14 32 14 C 26 14 20 16 16 26 Z"},
      {'d', "O 27 25 1.8"},
      {'d', "O 37 25 1.8"}}},
    {"woman",
     {{'d', "M 14 48 C 8 -6 56 -6 50 48 Z"},
      {'1', "M 8 62 C 8 48 20 41 32 41 C 44 41 56 48 56 62 Z"},
      {'w', "M 26 41 L 38 41 L 32 51 Z"},
      {'2', "O 32 25 13"},
      {'d', "M 18 26 C 18 6 46 6 46 26 C 44 18 36 18 32 12 C 28 18 20 18 18 26 Z"},
      {'d', "O 27 26 1.8"},
      {'d', "O 37 26 1.8"}}},
    {"bun", {{'d', "O 32 5 6"}, {'1', "M 27 9 L 37 9 L 37 12 L 27 12 Z"}}},
    {"straw_hat", {{'2', "M 32 1 L 58 20 C 46 25 18 25 6 20 Z"}, {'w', "M 32 1 L 24 23 C 18 23 11 22 6 20 Z"}}},
    {"flower",
     {{'1', "O 45 8 4.5"},
      {'1', "O 51 13 4.5"},
      {'1', "O 48 20 4.5"},
      {'1', "O 41 19 4.5"},
      {'1', "O 39 12 4.5"},
      {'2', "O 45 14 3.5"}}},
    {"beard", {{'w', "M 20 28 C 24 32 40 32 44 28 C 44 42 38 52 32 56 C 26 52 20 42 20 28 Z"}}},
    {"hood", {{'1', "M 14 44 C 4 -6 60 -6 50 44 L 45 38 C 50 16 42 12 32 12 C 22 12 14 16 19 38 Z"}}},
    {"mask", {{'1', "M 18 25 C 26 29 38 29 46 25 C 46 36 40 40 32 40 C 24 40 18 36 18 25 Z"}}},
    {"fox",
     {{'1', "M 6 6 L 22 16 L 42 16 L 58 6 L 58 32 L 32 60 L 6 32 Z"},
      {'2', "M 6 32 L 24 38 L 32 60 Z"},
      {'2', "M 58 32 L 40 38 L 32 60 Z"},
      {'d', "O 21 30 3"},
      {'d', "O 43 30 3"},
      {'d', "O 32 56 4"}}},
    {"horse",
     {{'1', "M 13 5 L 25 14 L 39 14 L 51 5 L 50 26 L 43 42 L 45 55 L 38 60 L 26 60 L 19 55 L 21 42 L 14 26 Z"},
      {'w', "M 28 24 L 36 24 L 35 44 L 32 48 L 29 44 Z"},
      {'2', "M 23 10 L 41 10 L 37 26 L 32 32 L 27 26 Z"},
      {'2', "M 20 52 L 44 52 L 45 55 L 38 60 L 26 60 L 19 55 Z"},
      {'d', "O 21 29 3"},
      {'d', "O 43 29 3"}}},
    {"paw",
     {{'1', "O 32 42 15"},
      {'1', "O 10 28 7"},
      {'1', "O 24 14 8"},
      {'1', "O 42 14 8"},
      {'1', "O 55 28 7"},
      {'2', "O 32 44 8"}}},
    {"tiger",
     {{'1', "O 12 14 8"},
      {'1', "O 52 14 8"},
      {'1', "O 32 34 25"},
      {'d', "M 28 9 L 36 9 L 32 22 Z"},
      {'d', "M 8 28 L 19 33 L 8 36 Z"},
      {'d', "M 56 28 L 45 33 L 56 36 Z"},
      {'2', "O 26 46 9"},
      {'2', "O 38 46 9"},
      {'d', "O 23 30 3"},
      {'d', "O 41 30 3"},
      {'d', "M 27 38 L 37 38 L 32 44 Z"}}},
    {"rabbit",
     {{'1', "M 24 34 C 8 20 12 0 18 2 C 26 4 30 20 30 32 Z"},
      {'1', "M 40 34 C 56 20 52 0 46 2 C 38 4 34 20 34 32 Z"},
      {'2', "M 23 24 C 16 16 16 8 18 8 C 22 10 25 18 25 24 Z"},
      {'2', "M 41 24 C 48 16 48 8 46 8 C 42 10 39 18 39 24 Z"},
      {'1', "O 32 43 18"},
      {'d', "O 24 40 3"},
      {'d', "O 40 40 3"},
      {'2', "O 32 48 4"}}},
    {"turtle",
     {{'2', "O 56 38 7"},
      {'2', "M 12 44 L 22 44 L 20 56 L 10 56 Z"},
      {'2', "M 38 44 L 48 44 L 50 56 L 40 56 Z"},
      {'1', "M 4 46 C 4 6 54 6 54 46 Z"},
      {'w', "M 22 22 L 36 22 L 41 34 L 29 42 L 17 34 Z"},
      {'d', "O 58 36 2"}}},
    {"crane",
     {{'1', "M 6 40 C 20 34 32 42 36 34 C 40 26 28 14 42 9 L 48 14 C 42 20 50 30 46 44 C 42 58 18 58 6 40 Z"},
      {'d', "M 6 40 C 14 38 22 42 26 46 C 18 52 10 48 6 40 Z"},
      {'2', "O 43 9 5"},
      {'d', "M 47 10 L 63 15 L 47 16 Z"},
      {'d', "M 28 54 L 31 54 L 31 63 L 28 63 Z"}}},
    {"boar",
     {{'1', "M 4 10 L 22 12 L 12 28 Z"},
      {'1', "M 60 10 L 42 12 L 52 28 Z"},
      {'1', "O 32 34 24"},
      {'2', "O 32 46 12"},
      {'d', "O 27 46 3"},
      {'d', "O 37 46 3"},
      {'d', "O 21 28 3"},
      {'d', "O 43 28 3"},
      {'w', "M 14 50 C 10 44 11 38 14 34 L 21 48 Z"},
      {'w', "M 50 50 C 54 44 53 38 50 34 L 43 48 Z"}}},
    {"rat",
     {{'1', "O 12 18 11"},
      {'1', "O 52 18 11"},
      {'2', "O 12 18 6"},
      {'2', "O 52 18 6"},
      {'1', "M 8 28 C 16 12 48 12 56 28 C 54 42 40 52 32 62 C 24 52 10 42 8 28 Z"},
      {'d', "O 22 32 3"},
      {'d', "O 42 32 3"},
      {'2', "O 32 57 4"}}},
    {"dragon",
     {{'2', "M 18 22 L 6 2 L 28 14 Z"},
      {'2', "M 46 22 L 58 2 L 36 14 Z"},
      {'1', "M 8 24 C 20 8 44 8 56 24 L 48 34 L 46 52 L 32 61 L 18 52 L 16 34 Z"},
      {'w', "M 16 28 L 28 33 L 18 36 Z"},
      {'w', "M 48 28 L 36 33 L 46 36 Z"},
      {'d', "O 27 50 2"},
      {'d', "O 37 50 2"}}},
    {"gate",
     {{'1', "M 2 22 L 10 8 L 54 8 L 62 22 Z"},
      {'1', "M 8 22 L 17 22 L 17 60 L 8 60 Z"},
      {'1', "M 47 22 L 56 22 L 56 60 L 47 60 Z"},
      {'2', "M 19 24 L 31 24 L 31 60 L 19 60 Z"},
      {'2', "M 33 24 L 45 24 L 45 60 L 33 60 Z"},
      {'d', "O 28 42 2"},
      {'d', "O 36 42 2"}}},

    // ---- Marks
    {"tick", {{'d', "O 32 32 28"}, {'1', "M 14 32 L 22 24 L 29 32 L 44 15 L 51 22 L 29 47 Z"}}},
    {"open_lock",
     {{'1', "O 20 20 15"}, {'d', "O 20 20 9"}, {'1', "M 12 26 L 52 26 L 52 58 L 12 58 Z"}, {'d', "O 32 42 6"}}},
    {"helmet",
     {{'1', "M 8 40 C 8 14 22 8 32 8 C 42 8 56 14 56 40 L 56 50 L 44 50 L 44 38 L 20 38 L 20 50 L 8 50 Z"},
      {'2', "M 29 4 L 35 4 L 35 38 L 29 38 Z"}}},
    {"saddle",
     {{'1', "M 6 16 C 20 30 42 30 56 12 L 60 18 C 56 32 50 38 44 40 L 20 40 C 12 38 6 28 6 16 Z"},
      {'2', "M 28 40 L 32 40 L 32 50 L 28 50 Z"},
      {'2', "O 30 53 7"},
      {'d', "O 30 53 4"}}},
    {"barding",
     {{'1', "M 10 12 L 54 12 L 58 30 L 50 54 L 14 54 L 6 30 Z"},
      {'2', "M 10 12 L 54 12 L 55 19 L 9 19 Z"},
      {'d', "M 8 29 L 56 29 L 56 32 L 8 32 Z"},
      {'d', "M 11 41 L 53 41 L 53 44 L 11 44 Z"}}},
    {"anklet", {{'1', "O 32 30 24"}, {'d', "O 32 30 15"}, {'2', "O 32 54 7"}, {'2', "O 16 48 5"}, {'2', "O 48 48 5"}}},
    {"lock", {{'1', "O 32 22 15"}, {'d', "O 32 22 9"}, {'1', "M 12 26 L 52 26 L 52 58 L 12 58 Z"}, {'d', "O 32 42 6"}}},
    {"cross", {{'1', "M 16 8 L 32 24 L 48 8 L 56 16 L 40 32 L 56 48 L 48 56 L 32 40 L 16 56 L 8 48 L 24 32 L 8 16 Z"}}},
    {"dot", {{'1', "O 32 32 24"}, {'2', "O 26 26 9"}}},
    {"camera",
     {{'1', "M 6 20 L 20 20 L 25 12 L 39 12 L 44 20 L 58 20 L 58 52 L 6 52 Z"},
      {'d', "O 32 35 12"},
      {'1', "O 32 35 7"}}},
    {"socket", {{'1', "O 32 32 24"}, {'d', "O 32 32 17"}}},
    {"up", {{'1', "M 26 56 L 26 30 L 10 30 L 32 6 L 54 30 L 38 30 L 38 56 Z"}}},
    {"arrow", {{'1', "M 8 26 L 34 26 L 34 10 L 58 32 L 34 54 L 34 38 L 8 38 Z"}}},
    {"turn",
     {{'1', "O 32 32 26"},
      {'d', "O 32 32 17"},
      {'d', "M 32 32 L 64 16 L 64 36 Z"},
      {'1', "M 42 22 L 62 22 L 54 38 Z"}}},
    {"badge",
     {{'1', "M 8 8 L 56 8 L 56 40 L 32 58 L 8 40 Z"},
      {'d', "M 20 18 L 44 18 L 44 24 L 20 24 Z"},
      {'d', "M 20 30 L 44 30 L 44 36 L 20 36 Z"}}},

    // ---- On the buttons of the field
    {"lines",
     {{'1', "M 8 12 L 56 12 L 56 20 L 8 20 Z"},
      {'1', "M 8 28 L 56 28 L 56 36 L 8 36 Z"},
      {'1', "M 8 44 L 56 44 L 56 52 L 8 52 Z"}}},
    {"letter",
     {{'1', "M 5 14 L 59 14 L 59 50 L 5 50 Z"},
      {'2', "M 5 14 L 59 14 L 32 38 Z"},
      {'d', "M 5 14 L 32 35 L 59 14 L 59 18 L 32 39 L 5 18 Z"}}},
    {"gate",
     {{'2', "M 2 8 L 62 8 L 54 20 L 10 20 Z"},
      {'1', "M 10 20 L 54 20 L 54 58 L 10 58 Z"},
      {'d', "M 20 58 L 20 40 C 20 24 44 24 44 40 L 44 58 Z"}}},
    {"way_out",
     {{'2', "M 6 6 L 38 6 L 38 58 L 6 58 Z"},
      {'d', "M 12 12 L 32 12 L 32 58 L 12 58 Z"},
      {'1', "M 22 27 L 42 27 L 42 16 L 60 32 L 42 48 L 42 37 L 22 37 Z"}}},
    {"house",
     {{'1', "M 12 28 L 52 28 L 52 58 L 12 58 Z"},
      {'2', "M 32 4 L 62 26 L 62 32 L 2 32 L 2 26 Z"},
      {'d', "M 26 40 L 38 40 L 38 58 L 26 58 Z"}}},
    {"hammer", {{'2', "M 28 24 L 36 24 L 36 60 L 28 60 Z"}, {'1', "M 12 8 L 52 8 L 56 14 L 56 28 L 8 28 L 8 14 Z"}}},
    {"calendar",
     {{'1', "M 8 10 L 56 10 L 56 58 L 8 58 Z"},
      {'2', "M 8 10 L 56 10 L 56 24 L 8 24 Z"},
      {'d', "M 17 38 L 21 34 L 29 42 L 43 28 L 47 32 L 29 50 Z"}}},
    {"gear",
     {{'1', "M 27 4 L 37 4 L 39 14 L 49 9 L 56 16 L 50 25 L 60 27 L 60 37 L 50 39 L 56 48 L 48 56 L 39 50 L 37 60 L 27 "
            "60 L 25 50 L 16 56 L 8 48 L 14 39 L 4 37 L 4 27 L 14 25 L 8 16 L 16 8 L 25 14 Z"},
      {'d', "O 32 32 9"}}},
    {"waves",
     {{'1', "M 4 24 C 20 8 44 8 60 24 L 54 30 C 42 18 22 18 10 30 Z"},
      {'1', "M 16 36 C 26 26 38 26 48 36 L 42 42 C 36 36 28 36 22 42 Z"},
      {'1', "O 32 52 6"}}},
    {"steps",
     {{'1', "M 6 44 L 16 44 L 16 58 L 6 58 Z"},
      {'1', "M 22 32 L 32 32 L 32 58 L 22 58 Z"},
      {'1', "M 38 18 L 48 18 L 48 58 L 38 58 Z"}}},
    {"bolt", {{'1', "M 38 2 L 12 36 L 28 36 L 22 62 L 52 26 L 34 26 Z"}}},

    // ---- Of emoji, most of them to be laid over one another
    {"face", {{'1', "O 32 32 27"}}},
    {"dots", {{'d', "O 22 27 4"}, {'d', "O 42 27 4"}}},
    {"arcs",
     {{'d', "M 14 30 C 16 18 28 18 30 30 L 26 30 C 24 24 20 24 18 30 Z"},
      {'d', "M 50 30 C 48 18 36 18 34 30 L 38 30 C 40 24 44 24 46 30 Z"}}},
    {"shut", {{'d', "M 14 27 L 29 27 L 29 31 L 14 31 Z"}, {'d', "M 50 27 L 35 27 L 35 31 L 50 31 Z"}}},
    {"wink", {{'d', "O 22 27 4"}, {'d', "M 50 27 L 35 27 L 35 31 L 50 31 Z"}}},
    {"hearts",
     {{'2', "M 21 37 C 7 27 12 17 21 23 C 30 17 35 27 21 37 Z"},
      {'2', "M 43 37 C 57 27 52 17 43 23 C 34 17 29 27 43 37 Z"}}},
    {"shades", {{'d', "M 8 20 L 56 20 L 54 32 C 50 38 38 38 35 28 L 29 28 C 26 38 14 38 10 32 Z"}}},
    {"brows",
     {{'d', "M 13 16 L 29 24 L 28 28 L 12 20 Z"},
      {'d', "M 51 16 L 35 24 L 36 28 L 52 20 Z"},
      {'d', "O 22 30 4"},
      {'d', "O 42 30 4"}}},
    {"smile", {{'d', "M 17 37 C 22 44 42 44 47 37 C 43 54 21 54 17 37 Z"}}},
    {"grin", {{'d', "M 15 36 L 49 36 C 47 58 17 58 15 36 Z"}, {'w', "M 17 37 L 47 37 L 46 42 L 18 42 Z"}}},
    {"flat", {{'d', "M 21 43 L 43 43 L 43 47 L 21 47 Z"}}},
    {"frown", {{'d', "M 18 51 C 22 37 42 37 46 51 C 42 45 22 45 18 51 Z"}}},
    {"gasp", {{'d', "O 32 46 7"}}},
    {"kiss", {{'d', "O 32 45 4"}, {'2', "M 51 58 C 37 48 42 38 51 44 C 60 38 65 48 51 58 Z"}}},
    {"tongue", {{'d', "M 17 37 L 47 37 L 47 41 L 17 41 Z"}, {'2', "M 26 41 L 40 41 C 43 58 23 58 26 41 Z"}}},
    {"tears",
     {{'2', "M 16 33 L 26 33 L 25 54 C 22 58 18 56 17 52 Z"}, {'2', "M 48 33 L 38 33 L 39 54 C 42 58 46 56 47 52 Z"}}},
    {"sweat", {{'2', "M 52 4 C 61 18 59 25 52 25 C 45 25 43 18 52 4 Z"}}},
    {"snore", {{'2', "M 42 4 L 60 4 L 60 9 L 50 19 L 60 19 L 60 24 L 42 24 L 42 19 L 52 9 L 42 9 Z"}}},
    {"cheeks", {{'2', "O 15 38 5"}, {'2', "O 49 38 5"}}},
    {"horns", {{'1', "M 10 20 L 8 3 L 24 10 Z"}, {'1', "M 54 20 L 56 3 L 40 10 Z"}}},
    {"bear", {{'1', "O 13 14 9"}, {'1', "O 51 14 9"}, {'1', "O 32 32 27"}}},
    {"ears", {{'2', "O 13 14 9"}, {'2', "O 51 14 9"}}},
    {"patches", {{'d', "O 20 29 8"}, {'d', "O 44 29 8"}, {'w', "O 21 28 3"}, {'w', "O 43 28 3"}, {'d', "O 32 40 4"}}},
    {"skull",
     {{'1', "M 32 6 C 66 6 62 40 48 44 L 48 57 L 16 57 L 16 44 C 2 40 -2 6 32 6 Z"},
      {'d', "O 21 29 7"},
      {'d', "O 43 29 7"},
      {'d', "M 32 37 L 36 44 L 28 44 Z"},
      {'d', "M 25 49 L 27 49 L 27 57 L 25 57 Z"},
      {'d', "M 37 49 L 39 49 L 39 57 L 37 57 Z"}}},
    {"ghost",
     {{'1', "M 32 5 C 56 5 54 30 56 58 L 46 52 L 39 59 L 32 52 L 25 59 L 18 52 L 8 58 C 10 30 8 5 32 5 Z"},
      {'d', "O 24 25 4"},
      {'d', "O 40 25 4"},
      {'d', "O 32 37 5"}}},
    {"thumb_up",
     {{'1', "M 22 30 C 30 26 33 16 32 6 C 41 4 44 14 40 26 L 54 26 C 60 28 59 34 56 36 C 60 39 58 44 55 45 C 57 49 55 "
            "53 52 53 C 52 57 49 58 46 58 L 30 58 L 22 54 Z"},
      {'2', "M 6 30 L 18 30 L 18 58 L 6 58 Z"}}},
    {"thumb_down",
     {{'1', "M 22 34 C 30 38 33 48 32 58 C 41 60 44 50 40 38 L 54 38 C 60 36 59 30 56 28 C 60 25 58 20 55 19 C 57 15 "
            "55 11 52 11 C 52 7 49 6 46 6 L 30 6 L 22 10 Z"},
      {'2', "M 6 34 L 18 34 L 18 6 L 6 6 Z"}}},
    {"fist",
     {{'1', "M 14 14 C 16 8 24 8 26 12 C 28 7 36 7 38 12 C 41 8 48 9 49 15 C 54 14 57 18 56 24 L 54 44 L 44 50 L 44 60 "
            "L 20 60 L 20 50 L 10 40 L 9 22 Z"},
      {'d', "M 25 12 L 27 12 L 27 28 L 25 28 Z"},
      {'d', "M 37 12 L 39 12 L 39 28 L 37 28 Z"},
      {'d', "M 48 16 L 50 16 L 50 28 L 48 28 Z"},
      {'w', "M 10 30 L 40 30 C 42 38 34 40 28 38 L 14 42 Z"}}},
    {"crack", {{'d', "M 30 14 L 36 24 L 28 32 L 37 40 L 31 56 L 33 40 L 24 33 L 32 24 Z"}}},
    {"flame",
     {{'1', "M 34 3 C 36 18 56 24 54 42 C 52 56 42 61 32 61 C 20 61 10 54 10 40 C 10 30 18 26 18 16 C 24 20 26 24 26 "
            "28 C 32 22 34 14 34 3 Z"},
      {'2', "M 33 28 C 36 38 44 40 42 50 C 40 58 24 58 22 49 C 22 42 32 38 33 28 Z"}}},
    {"drop", {{'1', "M 32 4 C 52 30 54 58 32 59 C 10 58 12 30 32 4 Z"}, {'w', "O 25 42 5"}}},
    {"sun",
     {{'2', "M 32 1 L 39 14 L 54 10 L 50 25 L 63 32 L 50 39 L 54 54 L 39 50 L 32 63 L 25 50 L 10 54 L 14 39 L 1 32 L "
            "14 25 L 10 10 L 25 14 Z"},
      {'1', "O 32 32 15"}}},
    {"moon", {{'1', "M 38 5 C 8 12 10 54 42 59 C 64 58 60 40 58 40 C 34 48 24 20 38 5 Z"}}},
    {"cloud",
     {{'1', "O 20 40 13"}, {'1', "O 33 28 15"}, {'1', "O 46 39 12"}, {'1', "M 18 40 L 48 40 L 48 51 L 18 53 Z"}}},
    {"bolt", {{'1', "M 38 3 L 12 36 L 29 36 L 22 61 L 52 25 L 34 25 Z"}}},
    {"snow",
     {{'1', "M 29 4 L 35 4 L 35 60 L 29 60 Z"},
      {'1', "M 6 21 L 9 16 L 58 43 L 55 48 Z"},
      {'1', "M 58 21 L 55 16 L 6 43 L 9 48 Z"},
      {'2', "O 32 32 8"}}},
    {"rainbow",
     {{'1', "M 3 52 C 3 -2 61 -2 61 52 L 52 52 C 52 12 12 12 12 52 Z"},
      {'2', "M 12 52 C 12 12 52 12 52 52 L 43 52 C 43 24 21 24 21 52 Z"}}},
    {"apple",
     {{'1', "M 32 20 C 44 10 60 18 57 36 C 54 54 42 62 32 56 C 22 62 10 54 7 36 C 4 18 20 10 32 20 Z"},
      {'2', "M 32 18 C 32 8 40 3 48 4 C 48 12 40 18 32 18 Z"},
      {'w', "O 20 31 5"}}},
    {"meat",
     {{'2', "M 44 40 L 56 52 C 62 50 62 58 57 58 C 57 63 49 62 51 57 L 39 45 Z"},
      {'1', "M 8 20 C 12 4 40 2 46 20 C 50 34 46 46 34 48 C 16 50 4 36 8 20 Z"},
      {'w', "O 24 19 7"}}},
    {"noodles",
     {{'2', "M 46 2 L 49 3 L 38 30 L 34 30 Z"},
      {'2', "M 56 5 L 59 7 L 44 30 L 40 30 Z"},
      {'1', "M 4 30 L 60 30 C 58 48 48 56 42 58 L 22 58 C 16 56 6 48 4 30 Z"},
      {'w', "M 10 22 C 16 16 22 22 28 18 C 34 22 40 18 44 26 L 44 30 L 10 30 Z"}}},
    {"gift",
     {{'1', "M 9 28 L 55 28 L 55 60 L 9 60 Z"},
      {'1', "M 5 18 L 59 18 L 59 30 L 5 30 Z"},
      {'2', "M 27 18 L 37 18 L 37 60 L 27 60 Z"},
      {'2', "M 32 18 C 14 16 16 2 24 4 C 30 5 32 14 32 18 Z"},
      {'2', "M 32 18 C 50 16 48 2 40 4 C 34 5 32 14 32 18 Z"}}},
    {"crown",
     {{'1', "M 6 14 L 20 30 L 32 6 L 44 30 L 58 14 L 53 54 L 11 54 Z"},
      {'2', "O 32 42 5"},
      {'2', "O 19 43 3"},
      {'2', "O 45 43 3"}}},
    {"cup",
     {{'2', "M 6 10 L 58 10 C 58 30 48 34 44 34 L 44 28 C 50 27 51 20 51 17 L 13 17 C 13 20 14 27 20 28 L 20 34 C 16 "
            "34 6 30 6 10 Z"},
      {'1', "M 16 5 L 48 5 C 48 28 42 36 36 39 L 36 48 L 46 52 L 46 59 L 18 59 L 18 52 L 28 48 L 28 39 C 22 36 16 28 "
            "16 5 Z"},
      {'w', "M 21 9 L 27 9 C 27 22 28 28 30 33 C 24 28 21 20 21 9 Z"}}},
    {"rose",
     {{'2', "M 30 34 L 34 34 L 34 62 L 30 62 Z"},
      {'2', "M 33 52 C 36 42 46 42 52 44 C 48 54 40 55 33 52 Z"},
      {'1', "M 12 12 C 20 14 22 6 32 3 C 42 6 44 14 52 12 C 54 30 44 40 32 40 C 20 40 10 30 12 12 Z"},
      {'w', "M 32 12 C 42 14 40 26 32 28 C 26 26 26 20 32 20 C 30 18 28 16 32 12 Z"}}},
    {"hat",
     {{'1', "M 32 10 C 44 12 58 34 61 46 C 44 54 20 54 3 46 C 6 34 20 12 32 10 Z"},
      {'2', "M 32 10 C 36 20 40 38 40 51 L 34 52 C 34 38 33 22 32 10 Z"},
      {'w', "M 30 11 C 20 22 14 36 12 46 L 7 45 C 10 34 20 16 30 11 Z"}}},
    {"tassel",
     {{'2', "M 30 2 L 34 2 L 34 16 L 30 16 Z"},
      {'2', "O 32 20 8"},
      {'1', "M 24 28 L 40 28 L 46 60 L 40 56 L 36 61 L 32 56 L 28 61 L 24 56 L 18 60 Z"},
      {'w', "M 29 30 L 32 30 L 30 52 L 26 52 Z"}}},
    {"bundle",
     {{'1', "M 32 20 C 58 20 62 58 46 60 L 18 60 C 2 58 6 20 32 20 Z"},
      {'2', "M 32 24 C 18 22 12 12 18 6 C 26 6 30 14 32 20 C 34 14 38 6 46 6 C 52 12 46 22 32 24 Z"},
      {'w', "M 20 32 C 14 38 13 46 16 52 L 11 50 C 8 42 13 34 20 32 Z"}}},
    {"chest",
     {{'1', "M 6 28 L 58 28 L 56 58 L 8 58 Z"},
      {'1', "M 8 26 C 8 8 56 8 56 26 Z"},
      {'2', "M 4 24 L 60 24 L 60 31 L 4 31 Z"},
      {'2', "M 26 24 L 38 24 L 38 42 L 26 42 Z"},
      {'d', "O 32 34 3"}}},
    {"brush",
     {{'2', "M 56 4 L 60 8 L 32 40 L 25 33 Z"},
      {'w', "M 27 31 L 34 38 L 29 43 L 22 36 Z"},
      {'1', "M 22 36 L 29 43 C 26 54 16 58 5 60 C 7 49 11 39 22 36 Z"}}},
    {"mirror",
     {{'2', "M 28 44 L 36 44 L 37 62 L 27 62 Z"},
      {'2', "O 32 25 22"},
      {'1', "O 32 25 17"},
      {'w', "M 20 26 C 20 18 26 13 33 13 L 33 17 C 28 17 24 21 24 27 Z"}}},
    {"basket",
     {{'2', "M 10 30 C 10 -4 54 -4 54 30 L 48 30 C 48 6 16 6 16 30 Z"},
      {'1', "M 6 28 L 58 28 L 50 60 L 14 60 Z"},
      {'2', "M 4 25 L 60 25 L 60 33 L 4 33 Z"},
      {'2', "M 22 33 L 26 33 L 29 60 L 25 60 Z"},
      {'2', "M 38 33 L 42 33 L 39 60 L 35 60 Z"},
      {'2', "M 9 41 L 55 41 L 54 45 L 10 45 Z"},
      {'2', "M 12 51 L 52 51 L 51 55 L 13 55 Z"}}},
    {"broom",
     {{'2', "M 56 3 L 61 8 L 36 33 L 31 28 Z"},
      {'1', "M 30 24 L 40 34 C 40 48 28 58 12 62 L 2 52 C 6 36 16 24 30 24 Z"},
      {'2', "M 27 24 L 40 37 L 37 41 L 23 27 Z"},
      {'d', "M 22 36 L 24 38 L 8 55 L 6 53 Z"},
      {'d', "M 28 42 L 30 44 L 14 59 L 12 57 Z"}}},
    {"lantern",
     {{'2', "M 30 1 L 34 1 L 34 10 L 30 10 Z"},
      {'2', "M 20 9 L 44 9 L 44 15 L 20 15 Z"},
      {'1', "M 20 15 L 44 15 C 62 24 62 40 44 49 L 20 49 C 2 40 2 24 20 15 Z"},
      {'w', "M 30 18 L 36 18 C 40 28 40 38 36 46 L 30 46 C 26 38 26 28 30 18 Z"},
      {'2', "M 20 49 L 44 49 L 44 54 L 20 54 Z"},
      {'2', "M 30 54 L 34 54 L 34 63 L 30 63 Z"}}},
    {"porridge",
     {{'2', "M 8 30 C 10 18 54 18 56 30 Z"},
      {'1', "M 4 29 L 60 29 C 60 44 52 54 42 57 L 42 61 L 22 61 L 22 57 C 12 54 4 44 4 29 Z"},
      {'w', "M 9 33 L 14 33 C 15 42 19 48 25 53 C 15 50 10 42 9 33 Z"},
      {'w', "M 24 16 C 20 11 28 9 24 3 L 27 3 C 31 9 23 11 27 16 Z"},
      {'w', "M 37 16 C 33 11 41 9 37 3 L 40 3 C 44 9 36 11 40 16 Z"}}},
    {"dumplings",
     {{'1', "M 18 40 C 17 24 26 14 32 10 C 38 14 47 24 46 40 Z"},
      {'1', "M 3 48 C 2 36 10 28 17 24 C 24 28 33 34 33 48 Z"},
      {'1', "M 31 48 C 31 34 40 28 47 24 C 54 28 62 36 61 48 Z"},
      {'w', "M 31 13 L 33 13 L 30 24 L 27 23 Z M 16 27 L 18 27 L 15 38 L 12 37 Z M 46 27 L 48 27 L 45 38 L 42 37 Z"},
      {'2', "M 2 46 L 62 46 L 58 58 L 6 58 Z"}}},
    {"soup",
     {{'2', "M 2 30 L 12 30 L 12 38 L 2 38 Z M 52 30 L 62 30 L 62 38 L 52 38 Z"},
      {'1', "M 8 24 L 56 24 C 58 44 52 58 42 60 L 22 60 C 12 58 6 44 8 24 Z"},
      {'2', "M 6 22 C 10 12 54 12 58 22 L 58 26 L 6 26 Z"},
      {'2', "O 32 10 5"},
      {'w', "M 13 30 L 18 30 C 17 42 20 50 25 55 C 16 51 12 42 13 30 Z"}}},
    {"band", {{'1', "M 2 10 L 62 10 L 62 54 L 2 54 Z"}}},
    {"disc", {{'2', "O 32 32 13"}}},
    {"stripes", {{'w', "M 2 17 L 62 17 L 62 47 L 2 47 Z"}, {'2', "M 2 25 L 62 25 L 62 39 L 2 39 Z"}}},
    {"small_star", {{'2', "M 32 18 L 36 28 L 46 28 L 38 35 L 41 46 L 32 39 L 23 46 L 26 35 L 18 28 L 28 28 Z"}}},
};

// One tile of an atlas. save() uses shape in three ways: "frame" gives the stretchable border,
// words found in the shapes give those shapes on top of one another, and anything else is written
// as text. name becomes a key in the JSON without escaping, so it must hold no quotes or
// backslashes, and it should occur once in its table.
struct Picture
{
    /// A shape or several, or a text. "*sword" stands small in the middle, "+sword" in the corner, in the second colour.
    std::string name, shape;
    // Both are 0xRRGGBB. second may be left out when no part of the shape has the colour '2' and
    // no small shape is asked for: "friendship" is a heart of '1' and 'w' and needs one colour.
    // Where it is left out but a part asks for it, that part comes out black, or 0x323232 in the
    // pale atlas.
    uint32_t first, second = 0;
};

// The place in the table decides the place in the atlas, eight to a row. "activity_point" has
// index 9 and so stands in column 1 of row 1, at 66, 66 with tiles of 64 and a gap of 2. Inserting
// an entry moves all that follow it, in the PNG and in the JSON alike, so the two files belong
// together and must be replaced together. In an entry such as "orb *fang" the second colour serves
// twice, for the '2' parts of the orb and as the main colour of the fang.
const std::vector<Picture> items{
    {"experience", "orb", 0x3E7BC8, 0x7FB6F0},
    {"gold", "coin", 0xE8B83A, 0xA87A1C},
    {"ruby", "gem", 0xD0304A, 0xF07A8A},
    {"diamond", "gem", 0x4FB8E0, 0xB8ECFF},
    {"friendship", "heart", 0xE86A8C},
    {"skill_point", "orb", 0x8A4FC8, 0xC094F0},
    {"blue_star", "star", 0x3E8EDC, 0x8CC4F8},
    {"red_star", "star", 0xD84A38, 0xF89080},
    {"season_point", "star", 0x4FAE5C, 0xA0E0A4},
    {"activity_point", "medal", 0xE86A3A, 0xF2D69B},
    {"rice_cake", "cake", 0xC8A888, 0xF4ECDC},
    {"guild_gold", "coin", 0xC8923A, 0x6E8A4A},
    {"travel_scroll", "scroll", 0xEADBB4, 0x4A7AB0},
    {"arena_coin", "coin", 0xB8C4D0, 0x6A7684},
    {"wheel_ticket", "wheel", 0xD84A38, 0xE8B83A},
    {"guild_fame", "banner", 0x4A7AB0, 0xB88C54},
    {"guild_funds", "coin", 0xE8B83A, 0x4A6A8A},
    {"guild_merit", "medal", 0xD8A43C, 0x4A7AB0},
    {"lucky_coin", "clover", 0x5CB85C, 0x3C7C40},
    {"willow_sword", "sword", 0xA8946C, 0x6A5434},
    {"iron_sword", "sword", 0x9AA8B8, 0x7A5634},
    {"moonlit_sword", "sword", 0x8CB4F0, 0xC89A3C},
    {"woodcutters_sabre", "sabre", 0x9A8C78, 0x6A5434},
    {"iron_sabre", "sabre", 0x94A4B4, 0x8A3E2C},
    {"tiger_sabre", "sabre", 0xE8A040, 0x5A3A24},
    {"bamboo_spear", "spear", 0xA4B45C, 0x7C8C40},
    {"iron_spear", "spear", 0x9AA8B8, 0x7A5634},
    {"river_dragon", "spear", 0x4CB8B0, 0x2C5C84},
    {"reed_bow", "bow", 0xA89458, 0xC8B890},
    {"hunting_bow", "bow", 0x8A5A34, 0xC8B890},
    {"cloud_bow", "bow", 0x8CBCE4, 0xE8E4D0},
    {"wooden_bell", "bell", 0xA07A4C, 0x6A4A2C},
    {"bronze_bell", "bell", 0xC08A3E, 0x7A5428},
    {"bell_of_the_dawn", "bell", 0xF0C04C, 0xD0603C},
    {"fruit_knife", "dagger", 0xB0B4B0, 0x8A6A44},
    {"iron_dagger", "dagger", 0x94A4B4, 0x5A4434},
    {"silent_wing", "dagger", 0x8A7CC0, 0x34304C},
    {"hemp_robe", "robe", 0xB8A47C, 0x7C6844},
    {"travellers_coat", "robe", 0x5C7C5C, 0x3C4C34},
    {"crane_robe", "robe", 0xE0E4EC, 0xC03C34},
    {"straw_shoes", "boots", 0xC8AC64, 0x94783C},
    {"leather_boots", "boots", 0x8A5C38, 0x5C3C24},
    {"crane_boots", "boots", 0xE0E4EC, 0xC03C34},
    {"cloth_bands", "gauntlet", 0xC4B494, 0x9C8458},
    {"leather_gauntlets", "gauntlet", 0x8A5C38, 0xB88C54},
    {"crane_gauntlets", "gauntlet", 0xE0E4EC, 0xC03C34},
    {"jade_ring", "ring", 0x4CB874, 0xC8A04C},
    {"coral_ring", "ring", 0xE06A50, 0xC8A04C},
    {"river_pearl", "pearl", 0xC8D4E8, 0xC8A04C},
    {"tiger_tooth", "necklace", 0xF0E8D0, 0x8A5C38},
    {"oak_name_plate", "token", 0xA87C4C, 0x5C3C24},
    {"straw_hat", "hat", 0xC8AC64, 0x94783C},
    {"small_herb_tea", "tea", 0xC04038, 0x7CA04C},
    {"strong_herb_tea", "tea", 0x8C2430, 0x4C7C34},
    {"small_ginseng_root", "root", 0x5C94D8, 0x5C9C4C},
    {"old_ginseng_root", "root", 0x3C60B0, 0x44803C},
    {"boar_bristles", "bristles", 0x8C7058, 0x5C4434},
    {"bandits_token", "token", 0x8C6C4C, 0xD8B46C},
    {"wolf_fang", "fang", 0xECE4D0, 0xB05C4C},
    {"copper_ore", "ore", 0xA0603C, 0xD08C5C},
    {"whetstone", "stone", 0x6C7884, 0x98A4B0},
    {"tiger_stone", "orb *fang", 0xC8642C, 0xF0B050},
    {"turtle_stone", "orb *gem", 0x3C7C5C, 0x8CC4A0},
    {"falcon_stone", "orb *wing", 0x4A6AB0, 0xA4C0F0},
    {"jade_button", "coin", 0x4CB874, 0x2C7C4C},
    {"red_tassel", "tassel", 0xC8342C, 0xD8A43C},
    {"silver_thread", "tassel", 0xB8C4D0, 0x6A7684},
    {"travellers_bundle", "bundle", 0x5C7C9C, 0xD8C8A0},
    {"merchants_chest", "chest", 0x8A5C38, 0xD8A43C},
    {"masters_gift", "gift", 0xA83A2C, 0xF0C850},
    {"ox_bone_broth", "noodles", 0x6C4434, 0xB88C54},
    {"scholars_brush", "brush", 0x34302C, 0xA87C4C},
    {"mirror_of_two_faces", "mirror", 0x9CC4D8, 0xC08A3E},
    {"hunting_permit", "scroll *fang", 0xE8D8B0, 0x4C7C4C},
    {"bamboo_basket", "basket", 0xD0AC60, 0x8A6A34},
    {"tower_broom", "broom", 0xD8B058, 0x7C5030},
    {"firefly_lantern", "lantern", 0xE08434, 0x5C3C24},
    {"loudspeaker", "horn", 0xD8A43C, 0x8A5C38},
    {"sword_book", "book", 0x4A7AB0, 0xD8B46C},
    {"sabre_book", "book", 0xA83A2C, 0xD8B46C},
    {"spear_book", "book", 0x3C8C84, 0xD8B46C},
    {"bow_book", "book", 0x6C8C3C, 0xD8B46C},
    {"bell_book", "book", 0xB87C30, 0xD8B46C},
    {"dagger_book", "book", 0x5A4A7C, 0xD8B46C},
    {"autumn_water", "sword", 0xA8D0D8, 0x4A6A8A},
    {"broken_ridge", "sword", 0xC8B48C, 0x6C4434},
    {"dragons_voice", "sword", 0x5CC0A8, 0xD8A43C},
    {"first_light", "sword", 0xFFE08C, 0xD0503C},
    {"wild_goose", "sabre", 0xB8C0B0, 0x5C7C5C},
    {"mountain_splitter", "sabre", 0xB88C6C, 0x4C3A30},
    {"dry_thunder", "sabre", 0x9C94E0, 0xE8B83A},
    {"last_winter", "sabre", 0xC8ECFF, 0x3C64A0},
    {"white_apes_arm", "spear", 0xE8E4DC, 0x8A5C38},
    {"cloud_piercer", "spear", 0x9CC4F0, 0x6A7684},
    {"nine_bends", "spear", 0xE09C4C, 0x2C7C6C},
    {"overturned_sea", "spear", 0x3C8CE0, 0xE8F4FF},
    {"cranes_cry", "bow", 0xF0F0EC, 0xD03838},
    {"fallen_moon", "bow", 0xD8D0F0, 0x6A5C9C},
    {"sunset_chaser", "bow", 0xF09048, 0xF0D8A0},
    {"ninth_sun", "bow", 0xFFD84A, 0xC8342C},
    {"frost_bell", "bell", 0xBCE0F0, 0x6A8CA8},
    {"bell_of_the_deep", "bell", 0x3C84A8, 0x2C4C6C},
    {"soul_caller", "bell", 0xA86CD0, 0xE0C868},
    {"bell_beyond_hearing", "bell", 0xF4ECDC, 0xB08CE0},
    {"fish_belly", "dagger", 0xC0CCD0, 0x7A6A5A},
    {"cold_star", "dagger", 0x8CD0F0, 0x3A4A6A},
    {"dancing_shadow", "dagger", 0xC07CC8, 0x3A2A4A},
    {"nobodys_name", "dagger", 0x4A4450, 0xE04848},
    {"weapon_grade_stone", "gem *sword", 0xC8503C, 0xF8E0C0},
    {"armour_grade_stone", "gem *robe", 0x3C8C6C, 0xE0F0D8},
    {"accessory_grade_stone", "gem *ring", 0x8A5CC0, 0xF0D890},
    {"forge_coal", "ore *flame", 0x3A3438, 0xF08040},
    {"moon_dust", "bag *moon", 0x5C6CA0, 0xF0ECD0},
    {"protection_charm", "token *shield", 0xE8C860, 0xA83A2C},
    {"lucky_knot", "tassel *clover", 0xD0403C, 0x5CB85C},
    {"silk_thread", "tassel", 0xE8D8E8, 0xB07CA0},
    {"iron_ingot", "stone", 0x848C98, 0xB8C4D0},
    {"letter", "letter", 0xF0E4C8, 0xA83A2C},
    {"quest_scroll", "scroll *swords", 0xE8D8B0, 0x8A5C38},
    {"golden_quest_scroll", "scroll *star", 0xF0D070, 0xA83A2C},
    {"title_certificate", "scroll *medal", 0xF4ECDC, 0x4A7AB0},
    {"dye_pots", "cup *drop", 0x4C9C8C, 0xE06A8C},
    {"promotion_seal", "token *star", 0xC08F45, 0xF8E8B0},
    {"smiths_ring", "ring", 0xD0403C, 0xC8D0D8},
    {"polishing_sand", "bag", 0xD8C088, 0x8A5C38},
    {"loose_pages", "scroll", 0xF4ECDC, 0xB08C5C},
    {"pebble_of_memory", "orb *echo", 0x8C8880, 0xB8B4A8},
    {"blue_pebble_of_memory", "orb *echo", 0x4A7AB8, 0x8CC0F0},
    {"golden_pebble_of_memory", "orb *echo", 0xC8963C, 0xF8E0A0},
    {"cinnabar", "leaf *drop", 0x6C9C4C, 0xE0402C},
    {"amber_drop", "drop *star", 0xE89830, 0xFFE8A8},
    {"red_seal", "letter *clover", 0xC83C30, 0xF8E0A0},
    {"bell_collar", "collar", 0x8A5C38, 0xE8B83A},
    {"horse_headpiece", "headpiece", 0x848C98, 0xE8B83A},
    {"saddle", "saddle", 0x9A5C34, 0xB8C4D0},
    {"horse_armour", "barding", 0x6C7884, 0xE8B83A},
    {"horseshoe", "horseshoe", 0x9CA4B0},
    {"board_ticket", "board", 0xA84838, 0xE8B83A},
};

// Many entries share a shape and differ in colour: "falling_leaf" and "dry_leaves" are the same
// leaf in green and in brown. A new entry with a shape already in use therefore needs colours that
// are clearly apart, or a small shape on top, as "low_grass" has with its leaf on a bow.
const std::vector<Picture> skills{
    {"falling_leaf", "leaf", 0x7CBC54, 0xD8E8A0},
    {"splitting_log", "blow", 0xE08434, 0xFFE09C},
    {"long_reach", "reach", 0x4CA4D8},
    {"whistling_arrow", "bow", 0x6CC0A8, 0xE8E4D0},
    {"bronze_echo", "echo", 0xD09C44, 0xFFE09C},
    {"second_shadow", "shadow", 0x9C7CD8, 0x4C3C74},
    {"cranes_wing", "wing", 0xE8E4F0, 0x9CB4E0},
    {"tigers_leap", "fang", 0xF0B050, 0x8C4424},
    {"white_water", "drop *bolt", 0x4A90E0, 0xE4F4FF},
    {"high_sun", "sun", 0xFFD84A, 0xF0A030},
    {"morning_bell", "bell", 0xF0C868, 0xB87C30},
    {"new_moon", "moon", 0x8A90D8},
    {"swallows_flight", "sword *bolt", 0xB8D4EC, 0xFFE09C},
    {"mill_wheel", "wheel", 0xB8906C, 0x6C5040},
    {"windmill", "turn", 0x6CC0D8, 0xE4F4FF},
    {"low_grass", "bow *leaf", 0xA8C878, 0x5C8C3C},
    {"lotus_step", "rose", 0xE4B4D4, 0x4C9C8C},
    {"dry_leaves", "leaf", 0xD0843C, 0x8A4C28},
    {"morning_mist", "cloud", 0xD4E0E8, 0x8CA4B8},
    {"open_door", "boots", 0xA8704C, 0xE0B878},
    {"bamboo_vault", "boots", 0x9CB45C, 0xD8E8A0},
    {"over_the_wall", "bow *wing", 0xE8D8B0, 0x8CBCE4},
    {"cloud_ladder", "cloud *bell", 0xDCE8F0, 0xE0B040},
    {"hornets_nest", "bolt", 0xE8C040, 0x6C5020},
    {"three_petals", "rose", 0xE87C94, 0x5C8C4C},
    {"hailstorm", "snow", 0x9AD4F4, 0xE4F4FF},
    {"dragons_tail", "dragon", 0x3C9C8C, 0xE0B860},
    {"backward_glance", "moon", 0xE8D88C, 0x8A7C4C},
    {"evening_prayer", "bell *moon", 0x9C84C8, 0xF0E0A0},
    {"trapdoor", "dagger *shadow", 0xA89CC8, 0x4C3C74},
    {"leaping_carp", "turn", 0xE89C4C, 0xF8E0B0},
    {"ox_horn", "horn", 0xE8DCC0, 0x8A5C38},
    {"landslide", "stone", 0x9C8874, 0xC8B49C},
    {"three_geese", "crane", 0xE8E8E0, 0xD07C38},
    {"temple_roof", "wheel", 0xD0603C, 0xF0C868},
    {"spiders_thread", "skull", 0xB8A8D0, 0x5A4A7C},
    {"snap", "fang", 0xECE4D0, 0xE08434},
    {"pounce", "paw", 0xE08434, 0xF8E0C0},
    {"still_water", "drop", 0x4A90E0, 0xE4F4FF},
    {"thick_skin", "shield", 0x9A8C78},
    {"long_breath", "cloud", 0xB8E0E8, 0x6CA8C0},
    {"hawks_eye", "eye", 0xE8C040, 0x8A5C38},
    {"deep_well", "orb", 0x2C5C84, 0x4CB8E0},
    {"light_feet", "boots", 0x8A7CC0, 0xD0C8F0},
    {"moon_in_the_well", "moon *drop", 0xE8E4F0, 0x4A90E0},
    {"nine_mountains", "ore *blow", 0x9C8874, 0xE08434},
    {"the_river_turns", "drop *turn", 0x2C7CA8, 0xB8E0E8},
    {"falling_stars", "star *bow", 0xF0D060, 0xF0A830},
    {"silent_temple", "bell *echo", 0xF0C868, 0xB87C30},
    {"thousand_shadows", "shadow", 0xD04858, 0x4C3C74},
};

/// What is cooked in the guilds' manors.
const std::vector<Picture> dishes{
    {"plain_porridge", "porridge", 0x8A7A6C, 0xF4ECDC},
    {"ginseng_porridge", "porridge", 0x5C88B8, 0xF0D8A0},
    {"eight_treasures_porridge", "porridge *star", 0xC03A2B, 0xF0B050},
    {"leaf_dumplings", "dumplings", 0xA8C488, 0x8A6A44},
    {"golden_dumplings", "dumplings", 0xE8B85C, 0x8A6A44},
    {"dragon_dumplings", "dumplings", 0xE8704C, 0xC89A3C},
    {"herb_soup", "soup", 0x7C8C6C, 0x5C4434},
    {"mountain_soup", "soup", 0x4C8C84, 0xB87840},
    {"cranes_soup", "soup", 0xE4E8F0, 0xC03C34},
};

// A name has to be unique within its own table, not across them, because each table gets its own
// JSON. Here "calm" and "bleeding" are the same drop, blue and red. In the pale atlas they differ
// in brightness alone: makePale() gives 123 for 0x4A90E0 and 96 for 0xB82838.
const std::vector<Picture> buffs{
    {"strength", "fist", 0xE06A44},
    {"guard", "shield", 0x5C88B8},
    {"swiftness", "wing", 0x6CC0A8, 0xC8F0E0},
    {"healing", "heart", 0xE04858},
    {"calm", "drop", 0x4A90E0},
    {"luck", "clover", 0x5CB85C, 0x3C7C40},
    {"insight", "sun", 0xFFD84A, 0xF0A030},
    {"wealth", "coin", 0xE8B83A, 0xA87A1C},
    {"fury", "bolt", 0xFFC040},
    {"protection", "shield *star", 0xC89A3C, 0xFFF0C0},
    {"burning", "flame", 0xF0602C, 0xFFD050},
    {"poison", "drop *skull", 0x6CA040, 0xE8F0D0},
    {"frost", "snow", 0x9AD4F4, 0xE4F4FF},
    {"sleep", "moon", 0x8A90D8},
    {"stun", "star", 0xF0D060, 0xF0A830},
    {"bleeding", "drop", 0xB82838},
};

/// What a title shows.
const std::vector<Picture> titles{
    {"traveller", "scroll", 0xEADBB4, 0x8A5C38},
    {"hunter", "medal", 0x9A8C78, 0x5C7C5C},
    {"scholar", "badge", 0x5C88B8},
    {"fighter", "swords", 0xB8C4D0, 0x8A3E2C},
    {"hero", "medal", 0xD8A43C, 0xA83A2C},
    {"merchant", "coin", 0xE8B83A, 0xA87A1C},
    {"champion", "cup", 0xFFC83C, 0xE09C28},
    {"legend", "crown", 0xFFC83C, 0xE04858},
    {"bronze_plaque", "token *medal", 0xB87840, 0xE8D0A0},
    {"silver_plaque", "token *medal", 0xB8C4D0, 0xF0F4F8},
    {"golden_plaque", "token *crown", 0xF0B830, 0xFFF0C0},
    // The leagues of the arena
    {"bronze_league", "shield *swords", 0xB87840, 0xF0D8B0},
    {"silver_league", "shield *swords", 0xA8B4C0, 0xFFFFFF},
    {"gold_league", "shield *swords", 0xE8A828, 0xFFF4C8},
    {"platinum_league", "shield *swords", 0x6CB8A8, 0xE8FFF8},
    {"diamond_league", "shield *gem", 0x4A80D0, 0xC8E8FF},
    {"masters_league", "shield *crown", 0x8A4CB0, 0xFFE08C},
    {"legends_league", "shield *crown", 0xB83028, 0xFFE08C},
};

/// The people and monsters of the world, and the pets.
const std::vector<Picture> creatures{
    {"elder", "man beard", 0x6C7884, 0xE0BC98},
    {"tea_seller", "woman", 0x7CA04C, 0xF0CCA8},
    {"smith", "man", 0x8A3E2C, 0xB88860},
    {"herb_woman", "woman bun", 0xC8788C, 0xF0CCA8},
    {"steward", "man", 0x2F9A88, 0xF0CCA8},
    {"cook", "woman", 0xE08468, 0xF0CCA8},
    {"brewer", "man hood", 0x64509C, 0xF0CCA8},
    {"boar", "boar", 0x7C6450, 0xC89C88},
    {"bandit", "man mask", 0x4C5C3C, 0xD8AC84},
    {"mist_wolf", "fox", 0x7C8CA0, 0xD0DCE8},
    {"irontooth", "rat +crown", 0x5C5458, 0xE0B040},
    {"skull_king", "skull +crown", 0xE8E4DC, 0xF0C04C},
    {"fox", "fox", 0xE08434, 0xF8F0E0},
    {"tiger", "tiger", 0xE8A040, 0xF8F0E0},
    {"rabbit", "rabbit", 0xE8E0D8, 0xE89CA0},
    {"turtle", "turtle", 0x4C8C5C, 0x9CB45C},
    {"crane", "crane", 0xF0F0EC, 0xD03838},
    {"panda", "ears face patches", 0xF2F2F2, 0x3A3A40},
    {"dragon", "dragon", 0x3C9C8C, 0xE0B860},
    {"horse", "horse", 0xA8683C, 0x4A3028},
    {"gate", "gate", 0x6E4C34, 0xA83A2C},
    {"matchmaker", "woman flower", 0xC8404C, 0xF4D4B4},
};

/// What a character's class looks like, as a man and as a woman, and its emblem.
const std::vector<Picture> characters{
    {"sword_man", "man +sword", 0x4A6A9A, 0xF0D0A8},   {"sword_woman", "woman +sword", 0x4A6A9A, 0xF8DCC0},
    {"sabre_man", "man +sabre", 0xA84A34, 0xE0BC94},   {"sabre_woman", "woman +sabre", 0xA84A34, 0xF4D4B4},
    {"spear_man", "man +spear", 0x2C8C84, 0xF0D0A8},   {"spear_woman", "woman +spear", 0x2C8C84, 0xF8DCC0},
    {"bow_man", "man +bow", 0x6C9440, 0xE8C8A0},       {"bow_woman", "woman +bow", 0x6C9440, 0xF8DCC0},
    {"bell_man", "man +bell", 0xD09834, 0xF0D0A8},     {"bell_woman", "woman +bell", 0xD09834, 0xF8DCC0},
    {"dagger_man", "man +dagger", 0x6C5C9C, 0xE8C8A0}, {"dagger_woman", "woman +dagger", 0x6C5C9C, 0xF4D4B4},
    {"sword_emblem", "sword", 0x9AA8B8, 0xC89A3C},     {"sabre_emblem", "sabre", 0xE8A040, 0x8A3E2C},
    {"spear_emblem", "spear", 0x4CB8B0, 0x7A5634},     {"bow_emblem", "bow", 0x8CBCE4, 0xE8E4D0},
    {"bell_emblem", "bell", 0xF0C04C, 0xD0603C},       {"dagger_emblem", "dagger", 0x9C8CD8, 0x5A4434},
};

/// What a guild can choose from, by the names that it carries in the protocol.
const std::vector<Picture> guildMarks{
    {"Icon_GM_01", "shield *swords", 0xA83A2C, 0xF2D69B}, {"Icon_GM_02", "shield *sun", 0x2C5C84, 0xF0C04C},
    {"Icon_GM_03", "shield *moon", 0x3A3450, 0xE8E4D0},   {"Icon_GM_04", "shield *star", 0x4B3A2C, 0xE8B83A},
    {"Icon_GM_05", "shield *flame", 0x33281F, 0xF08040},  {"Icon_GM_06", "shield *leaf", 0xE8E0C8, 0x4C8C44},
    {"Icon_GM_07", "shield *bolt", 0x5A4A8C, 0xFFD84A},   {"Icon_GM_08", "shield *clover", 0xC08F45, 0x2C5C34},
    {"Icon_GM_09", "shield *fist", 0x7A2C2C, 0xE8C8A0},   {"Icon_GM_10", "shield *crown", 0x6A2C50, 0xF0C04C},
    {"Icon_GM_11", "shield *bell", 0x2C6C64, 0xE8B83A},   {"Icon_GM_12", "shield *bow", 0x4C6C34, 0xF0E4C8},
    {"Icon_GM_13", "shield *skull", 0x2A2628, 0xE8E4DC},  {"Icon_GM_14", "shield *gem", 0xD8D0BC, 0xC0304A},
    {"Icon_GM_15", "shield *drop", 0xE0DCD0, 0x3C74B0},   {"Icon_GM_16", "shield *snow", 0x3C74A0, 0xE4F4FF},
    {"Icon_GM_17", "shield *rose", 0x2C3C34, 0xE04858},   {"Icon_GM_18", "shield *cup", 0x8C3424, 0xF0C04C},
    {"Icon_GM_19", "shield *tiger", 0x34444C, 0xE8A040},  {"Icon_GM_20", "shield *fox", 0x5C6C44, 0xF09040},
    {"Icon_GM_21", "shield *crane", 0xA84438, 0xF4F0E8},  {"Icon_GM_22", "shield *turtle", 0xC8B890, 0x3C7C54},
    {"Icon_GM_23", "shield *boar", 0xB08C50, 0x5C4434},   {"Icon_GM_24", "shield *dragon", 0x7C2430, 0x5CC0A8},
    {"Icon_GM_25", "shield *wheel", 0x44382C, 0xC8A04C},  {"Icon_GM_Defaurt", "shield", 0x6C645C},
    {"Icon_Guild01", "sun", 0xF0C04C, 0xD88A30},          {"Icon_Guild02", "moon", 0xB06CC8},
    {"Icon_Guild_img01", "banner", 0xA83A2C, 0xC08F45},   {"Icon_Guild_img02", "shield *banner", 0x2C5C84, 0xF2D69B},
};

/// Of the best three.
const std::vector<Picture> trophies{{"UI_Ranking_trophy01", "cup", 0xF0C04C, 0xA86A1C},
                                    {"UI_Ranking_trophy02", "cup", 0xC8D0D8, 0x6C7888},
                                    {"UI_Ranking_trophy03", "cup", 0xC8824C, 0x7A4424}};

// Drawn at 32 pixels, half the scale of the shapes' own units, so thin parts shrink to a pixel or
// two. The grades name no shape: "D" or "SR" is not a key of the shapes, so save() writes it as
// letters. Adding a shape with such a name would replace the letters by that shape. "frame" is a
// word that save() treats specially, and the one entry that has it also gets a border in the JSON.
const std::vector<Picture> marks{
    {"ui_check", "tick", 0xF0D080},
    {"ui_check02", "tick", 0xF06050},
    {"ui_check03", "tick", 0x60A8F8},
    {"ui_lock", "lock", 0xE0B860},
    {"ui_remove", "cross", 0xE07060},
    {"ui_new", "dot", 0xE04838, 0xFF9C8C},
    {"ui_active", "dot", 0x58C850, 0xC0F4B0},
    {"ui_auto", "turn", 0xF0D080},
    {"ui_next", "arrow", 0x9FB0C4},
    {"ui_explore0", "socket", 0x7C8CA0},
    {"UI_CostumeOption_02", "dot", 0x4CB8E0, 0xC8F0FF},
    {"UI_skill_install", "badge", 0xE0B860},
    {"UI_skill_install_02", "badge", 0x8C98A8},
    {"UI_skill_install_03", "badge", 0xE07060},
    {"UI_skill_install_04", "badge", 0x58C850},
    {"Grade_D01", "D", 0xC3C3C3},
    {"Grade_C01", "C", 0xA2DB47},
    {"Grade_B01", "B", 0xFFCA22},
    {"Grade_A01", "A", 0xFF962D},
    {"Grade_S01", "S", 0xE72EDB},
    {"Grade_SR01", "SR", 0xFF4E45},
    {"Grade_UR01", "UR", 0xFF3740},
    {"Grade_E01", "E", 0x09C3FF},
    {"UI_icon_inven_bg_base", "frame", 0xFFFFFF},
    {"camera", "camera", 0xF4EADA},
    {"ui_up", "up", 0xFFFFFF},
};

/// The pieces of sets: not worn, and worn. And the locks of items.
const std::vector<Picture> itemSigns{
    {"SetIcon_weapon01", "sword", 0x5A5048, 0x4A4038},
    {"SetIcon_weapon02", "sword", 0xE0E8F0, 0xD8A43C},
    {"SetIcon_armor01", "robe", 0x5A5048, 0x4A4038},
    {"SetIcon_armor02", "robe", 0xE0E8F0, 0xD8A43C},
    {"SetIcon_gloves01", "gauntlet", 0x5A5048, 0x4A4038},
    {"SetIcon_gloves02", "gauntlet", 0xE0E8F0, 0xD8A43C},
    {"SetIcon_boots01", "boots", 0x5A5048, 0x4A4038},
    {"SetIcon_boots02", "boots", 0xE0E8F0, 0xD8A43C},
    {"SetIcon_pet_helmet01", "helmet", 0x5A5048, 0x4A4038},
    {"SetIcon_pet_helmet02", "helmet", 0xE0E8F0, 0xD8A43C},
    {"SetIcon_pet_saddle01", "saddle", 0x5A5048, 0x4A4038},
    {"SetIcon_pet_saddle02", "saddle", 0xE0E8F0, 0xD8A43C},
    {"SetIcon_pet_armor01", "barding", 0x5A5048, 0x4A4038},
    {"SetIcon_pet_armor02", "barding", 0xE0E8F0, 0xD8A43C},
    {"SetIcon_pet_anklet01", "anklet", 0x5A5048, 0x4A4038},
    {"SetIcon_pet_anklet02", "anklet", 0xE0E8F0, 0xD8A43C},
    {"locked", "lock", 0xE0B860},
    {"open", "open_lock", 0xBBA98F},
};

/// In round buttons over the field: what an empty slot is for, and what a button does.
const std::vector<Picture> signs{
    {"companion", "paw", 0x6A5644, 0x8A7460},
    {"mount", "horse", 0x6A5644, 0x8A7460},
    {"hp", "tea", 0x7A3A30, 0x9A5A4C},
    {"mp", "tea", 0x34506A, 0x54748E},
    {"buffs", "flame", 0xE08038, 0xF8D070},
    {"auto", "turn", 0xF0D080},
    {"menu", "lines", 0xF0D080},
    {"mail", "letter", 0xEADBB4, 0xF8F0DC},
    {"exit", "way_out", 0xF0D080, 0x8A5A34},
    {"manor", "house", 0xD8C8A8, 0xA84838},
    {"bonus", "clover", 0x5CB85C, 0x3C7C40},
    {"season", "star", 0x4FAE5C, 0xA0E0A4},
    {"lte", "steps", 0xF4EADA},
    {"wifi", "waves", 0xF4EADA},
    {"charging", "bolt", 0xF0D080},
    {"ui_LevelupReward01", "gift", 0xC8402E, 0xF0C850},
    {"ui_LevelupReward02", "gift", 0x6A5F54, 0x94887A},
    // Of the sub menu; what else leads to the same window has the same one.
    {"ui_icon_character", "man", 0x4A7AB0, 0xE8B890},
    {"ui_icon_character_gradeUp", "crown", 0xE8B83A, 0xC8402E},
    {"ui_icon_character_summon", "paw", 0xA07A4C, 0xC8A070},
    {"ui_icon_character_skill", "book", 0x8A3E2C, 0xE8B83A},
    {"ui_icon_character_star", "star", 0x6A8CE0, 0xB0C8F8},
    {"ui_icon_item_inven", "bag", 0xA87844, 0xE8B83A},
    {"ui_icon_item_forge", "hammer", 0x9AA8B8, 0x8A5A34},
    {"ui_icon_item_making", "ore", 0x7C8CA0, 0xB0C0D0},
    {"ui_icon_item_clothes", "robe", 0xA84A6A, 0xE8C8A0},
    {"ui_icon_shop", "coin", 0xE8B83A, 0xA87A1C},
    {"ui_icon_trade", "gem", 0x4FB8E0, 0xB8ECFF},
    {"ui_icon_exchange", "scales", 0xE8B83A, 0x8A5A34},
    {"ui_icon_quest_quest", "scroll", 0xEADBB4, 0x8A5A34},
    {"ui_icon_quest_book", "book", 0x3C6C5C, 0xE8B83A},
    {"ui_icon_quest_achievement", "medal", 0xE8B83A, 0xA83A2C},
    {"ui_icon_quest_title", "token", 0xB88C54, 0xF0D080},
    {"ui_icon_quest_activity", "badge", 0xC8A060},
    {"ui_icon_quest_petExplore", "boots", 0x8A5A34, 0xC89A3C},
    {"ui_icon_Dungeon_normal", "gate", 0x8C8478, 0x6A4A3A},
    {"ui_icon_Dungeon_party", "skull", 0xE8E0D0, 0x6A4A3A},
    {"ui_icon_battle", "swords", 0xB8C4D0, 0xC89A3C},
    {"ui_icon_guild", "banner", 0xA83A2C, 0xE8B83A},
    {"ui_icon_friend", "heart", 0xE86A8C},
    {"ui_icon_honor", "cup", 0xE8B83A, 0xB07A1C},
    {"ui_icon_event_event", "gift", 0xA84838, 0xF0C850},
    {"ui_icon_event_attend", "calendar", 0xEADBB4, 0xA83A2C},
    {"ui_icon_setting", "gear", 0xB8B0A0},
    // Whom the character may attack: nobody, who hits first, killers, the other faction, the wanted, everybody.
    {"UI_mode04", "rose", 0x7FC08A, 0x4F8A58},
    {"UI_mode05", "shield", 0x5B9BD0, 0xA8D0F0},
    {"UI_mode06", "sword", 0xD8E0E8, 0xE8B83A},
    {"UI_mode07", "swords", 0xE8A040, 0x8A5A34},
    {"UI_mode08", "skull", 0xE8E0D0, 0x6A4A3A},
    {"UI_mode09", "flame", 0xE24A36, 0xF8C060},
    // Large ones of the grades: of quests, and of what a character has reached.
    {"Grade_D02", "D", 0xC3C3C3},
    {"Grade_C02", "C", 0xA2DB47},
    {"Grade_B02", "B", 0xFFCA22},
    {"Grade_A02", "A", 0xFF962D},
    {"Grade_S02", "S", 0xE72EDB},
    {"Grade_SR02", "SR", 0xFF4E45},
    {"Grade_UR02", "UR", 0xFF3740},
    {"Grade_E02", "E", 0x09C3FF},
};

/// Of the characters' classes.
const std::vector<Picture> classes{
    {"UI_Party_icon_01", "sword", 0x9AA8B8, 0xC89A3C}, {"UI_Party_icon_02", "sabre", 0xE8A040, 0x8A3E2C},
    {"UI_Party_icon_03", "spear", 0x4CB8B0, 0x7A5634}, {"UI_Party_icon_04", "bow", 0x8CBCE4, 0xE8E4D0},
    {"UI_Party_icon_05", "bell", 0xF0C04C, 0xD0603C},  {"UI_Party_icon_06", "dagger", 0x9C8CD8, 0x5A4434},
};

/// The currencies, beside prices and on title bars.
const std::vector<Picture> currencies{
    {"gold_1", "coin", 0xE8B83A, 0xA87A1C},        {"gem_1", "gem", 0xD0304A, 0xF07A8A},
    {"gem_2", "gem", 0x4FB8E0, 0xB8ECFF},          {"socialpoint", "heart", 0xE86A8C},
    {"skillpoint", "orb", 0x8A4FC8, 0xC094F0},     {"star_icon", "star", 0x3E8EDC, 0x8CC4F8},
    {"star_icon_red", "star", 0xD84A38, 0xF89080}, {"UI_shoppoint", "bag", 0x5CB08C, 0x2C6450},
    {"guildpoint", "coin", 0xC8923A, 0x6E8A4A},    {"guildpoint_2", "coin", 0xC8923A, 0x6E8A4A},
    {"Guild_gold_02", "coin", 0xE8B83A, 0x4A6A8A}, {"guild_merit", "medal", 0xD8A43C, 0x4A7AB0},
    {"guild_fame", "banner", 0x4A7AB0, 0xB88C54},  {"pvp_icon", "swords", 0xB8C4D0, 0x8A3E2C},
    {"lucky_coin", "clover", 0x5CB85C, 0x3C7C40},  {"roulettepoint_2", "board", 0xA84838, 0xE8B83A},
    {"remain_time", "clock", 0xDCE4EE, 0x5C7490},
};

/// By their characters' numbers, as the labels that show them expect.
const std::vector<Picture> emoji{
    {"1f600", "face dots grin", 0xFFCF4A},
    {"1f602", "face arcs grin tears", 0xFFCF4A, 0x58B8F0},
    {"1f604", "face arcs grin", 0xFFCF4A},
    {"1f605", "face arcs grin sweat", 0xFFCF4A, 0x58B8F0},
    {"1f609", "face wink smile", 0xFFCF4A},
    {"1f60a", "face arcs smile cheeks", 0xFFCF4A, 0xF08A70},
    {"1f60d", "face hearts smile", 0xFFCF4A, 0xE8384A},
    {"1f60e", "face shades smile", 0xFFCF4A},
    {"1f610", "face dots flat", 0xFFCF4A},
    {"1f618", "face wink kiss", 0xFFCF4A, 0xE8384A},
    {"1f61b", "face dots tongue", 0xFFCF4A, 0xF07088},
    {"1f620", "face brows frown", 0xF08A3C},
    {"1f621", "face brows frown", 0xE2483A},
    {"1f622", "face dots frown sweat", 0xFFCF4A, 0x58B8F0},
    {"1f62d", "face shut gasp tears", 0xFFCF4A, 0x58B8F0},
    {"1f631", "face dots gasp", 0xA8CCF0},
    {"1f634", "face shut flat snore", 0xFFCF4A, 0x7AA8E8},
    {"1f608", "horns face brows smile", 0xA878D8},
    {"1f43c", "ears face patches", 0xF2F2F2, 0x3A3A40},
    {"1f480", "skull", 0xEDEBE4},
    {"1f47b", "ghost", 0xF2F2F8},
    {"1f44d", "thumb_up", 0xFFCF4A, 0x4A86D0},
    {"1f44e", "thumb_down", 0xFFCF4A, 0x4A86D0},
    {"270a", "fist", 0xFFCF4A},
    {"2764", "heart", 0xE8384A},
    {"1f499", "heart", 0x4A90E0},
    {"1f49a", "heart", 0x58B85C},
    {"1f494", "heart crack", 0xE8384A},
    {"2b50", "star", 0xFFCF4A, 0xF0A830},
    {"1f525", "flame", 0xF0602C, 0xFFD050},
    {"1f4a7", "drop", 0x58B8F0},
    {"2600", "sun", 0xFFD84A, 0xF0A030},
    {"1f319", "moon", 0xFFD86A},
    {"2601", "cloud", 0xE4ECF4},
    {"26a1", "bolt", 0xFFD040},
    {"2744", "snow", 0x9AD4F4, 0xE4F4FF},
    {"1f308", "rainbow", 0xE85A4A, 0x58B0E0},
    {"1f339", "rose", 0xE03848, 0x58A050},
    {"1f34e", "apple", 0xE04038, 0x68B048},
    {"1f356", "meat", 0xB8683A, 0xF0E4D0},
    {"1f35c", "noodles", 0xC84838, 0xC89C60},
    {"1f375", "tea", 0x88B078, 0x4C7840},
    {"1f381", "gift", 0xE05058, 0xFFD050},
    {"1f451", "crown", 0xFFC83C, 0xE04858},
    {"1f3c6", "cup", 0xFFC83C, 0xE09C28},
    {"2694", "swords", 0xB8C4D0, 0x8A5A3C},
    {"1f1ef-1f1f5", "band disc", 0xF4F4F4, 0xD03040},
    {"1f1f9-1f1ed", "band stripes", 0xD03848, 0x303C80},
    {"1f1fb-1f1f3", "band small_star", 0xD83030, 0xFFD840},

    // The signs of the classes, beside names in the chat
    {"e001", "sword", 0x9AA8B8, 0xC89A3C},
    {"e002", "sabre", 0xE8A040, 0x8A3E2C},
    {"e003", "spear", 0x4CB8B0, 0x7A5634},
    {"e004", "bow", 0x8CBCE4, 0xE8E4D0},
    {"e005", "bell", 0xF0C04C, 0xD0603C},
    {"e006", "dagger", 0x9C8CD8, 0x5A4434},

    // The special emoticons, which show large
    {"2680", "bear dots smile", 0xC89058, 0x8A5A34},
    {"2681", "bear arcs grin", 0xC89058, 0x8A5A34},
    {"2682", "bear hearts smile", 0xC89058, 0xE8586A},
    {"2683", "bear wink tongue", 0xC89058, 0xE8586A},
    {"2684", "bear dots frown sweat", 0xC89058, 0x58B8F0},
    {"2685", "bear shut gasp tears", 0xC89058, 0x58B8F0},
    {"2686", "bear brows frown", 0xC89058, 0x8A5A34},
    {"2687", "bear shut flat snore", 0xC89058, 0x58B8F0},
    {"2688", "bear shades smile", 0xC89058, 0x8A5A34},
    {"2689", "bear dots gasp", 0xC89058, 0x8A5A34},
    {"268a", "bear arcs smile cheeks", 0xC89058, 0xE8586A},
    {"268b", "bear dots flat", 0xC89058, 0x8A5A34},
    {"268c", "bear wink kiss", 0xC89058, 0xE8586A},
    {"268d", "bear arcs grin sweat", 0xC89058, 0x58B8F0},
    {"268e", "bear brows smile", 0xC89058, 0x8A5A34},
    {"268f", "bear patches", 0xC89058, 0x8A5A34},
};

// The side of the square in which shapes, frame, text and plate are laid out. save() scales it to
// the tile: 48 pixels give a factor of 0.75. It is a double so that size / unit keeps its
// fraction; as integers, 32 / 64 would be 0 and the tile would vanish.
constexpr double unit = 64;

// Sets an opaque colour for the next fill or stroke. It replaces whatever source was set before,
// be it a gradient or the half transparent white, so the drawing functions call it right before
// painting and need not put anything back.
void setColor(cairo_t* cairo, uint32_t rgb, double light = 1)
{
    // The shift binds tighter than the &, so this takes one byte of 0xRRGGBB and maps 0 to 255
    // onto 0 to 1. For 0xC08F45 the parts are 192, 143 and 69, which become 0.753, 0.561 and
    // 0.271. The cap keeps a brightened channel at full strength.
    const auto part = [&](int shift) { return std::min((rgb >> shift & 255) / 255.0 * light, 1.0); };
    cairo_set_source_rgb(cairo, part(16), part(8), part(0));
}

// Adds the path to cairo's current one and paints nothing; the caller strokes or fills it. It does
// not clear what is already there. drawShape() relies on that when it collects all the parts of a
// shape for a single outline, and relies on stroke and fill to empty the path before the next use.
void trace(cairo_t* cairo, const char* path)
{
    // The text is taken apart by >>, which skips any white space, so a path may be split over
    // several literals as long as no number or letter is torn and a blank remains between them.
    std::istringstream in(path);
    // Six is the most that one command takes, for 'C'. The numbers are overwritten by each
    // command, so nothing is carried over from one to the next.
    double n[6];
    // Each command must be followed by as many numbers as its case asks for. There is no shorthand
    // as in SVG, where further points may follow one letter: here a digit in the place of a letter
    // would be taken for a command and close the path.
    const auto read = [&](int count) {
        for (int i = 0; i < count; ++i) in >> n[i];
    };
    // Ends when no further character can be read, which is the normal end of the text.
    for (char command; in >> command;) switch (command)
        {
        // Begins a new piece without closing or painting the one before, so one part can hold
        // several pieces. The light strokes of "dumplings" are three of them in a single path,
        // each with its own M and Z.
        case 'M': read(2), cairo_move_to(cairo, n[0], n[1]); break;
        case 'L': read(2), cairo_line_to(cairo, n[0], n[1]); break;
        // Two control points and then the end point, all absolute. The curve begins where the
        // previous command ended, so a C needs an M, L or C ahead of it.
        case 'C': read(6), cairo_curve_to(cairo, n[0], n[1], n[2], n[3], n[4], n[5]); break;
        // The new subpath drops the current point. Without it cairo_arc would first draw a line
        // from the end of the previous piece to the right edge of the circle, which would show in
        // the outline, where all parts of a shape are in one path.
        case 'O': read(3), cairo_new_sub_path(cairo), cairo_arc(cairo, n[0], n[1], n[2], 0, 2 * M_PI); break;
        // Stands for Z, and for any letter without a case of its own. After closing, the current
        // point is back at the start of that piece.
        default: cairo_close_path(cairo);
        }
}

// Draws the white border tile and takes no account of the colours in the table. The fill comes
// first and the line second, so the line is at full strength over the inner half of its width too.
void drawFrame(cairo_t* cairo)
{
    // The line of 4 units is centred on this rectangle, 2 units inside the square, and so covers 0
    // to 4 on each side: it touches the edge of the tile and the clip in save() takes nothing
    // away. Changing the line width means changing the inset to half of it.
    cairo_rectangle(cairo, 2, 2, unit - 4, unit - 4);
    cairo_set_source_rgba(cairo, 1, 1, 1, 0.14);
    // Keeps the rectangle for the stroke that follows. A plain cairo_fill would empty the path and
    // leave the tile without its line.
    cairo_fill_preserve(cairo);
    cairo_set_source_rgb(cairo, 1, 1, 1);
    cairo_set_line_width(cairo, 4);
    cairo_stroke(cairo);
}

// Writes one or two letters in the middle of the square, with a dark rim. The letters become a
// path, because a path can be stroked and filled in turn, while cairo_show_text would fill them
// alone.
void drawText(cairo_t* cairo, const std::string& text, uint32_t color)
{
    // If this font is not installed, cairo's simple font selection falls back to another one. The
    // text stays centred, since it is measured below, but its look and width then depend on the
    // machine.
    cairo_select_font_face(cairo, "DejaVu Sans", CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_BOLD);
    // In units of the square, so it shrinks with the tile: 54 becomes 27 pixels at 32. The smaller
    // size lets a pair such as "SR" fit beside each other. size() counts bytes, so a single letter
    // outside ASCII would count as more than one.
    cairo_set_font_size(cairo, text.size() > 1 ? 38 : 54);
    cairo_text_extents_t size;
    // Must follow the choice of font and size, on which the result depends.
    cairo_text_extents(cairo, text.c_str(), &size);
    // The bearings lead from the starting point of the text to the box around its ink, so taking
    // them away centres the ink and not the line of writing. With a width of 36 and an x_bearing
    // of 4 the text starts at 14 - 4 = 10 and its ink fills 14 to 50. y_bearing is negative for
    // letters that stand on the line, which moves the baseline down: a height of 40 and a bearing
    // of -40 put it at 12 + 40 = 52.
    cairo_move_to(cairo, (unit - size.width) / 2 - size.x_bearing, (unit - size.height) / 2 - size.y_bearing);
    cairo_text_path(cairo, text.c_str());
    setColor(cairo, 0x120E0C);
    // Half of the line falls inside the letters and is covered by the fill below, so 4.5 units of
    // rim remain visible.
    cairo_set_line_width(cairo, 9);
    // The rim has to come before the fill. The other way round it would eat 4.5 units into each
    // stroke of a letter and leave little of the colour. The path is preserved because the same
    // outline is filled next.
    cairo_stroke_preserve(cairo);
    setColor(cairo, color);
    cairo_fill(cairo);
}

// Paints the round plate and then leaves the coordinates shrunk, so that whatever is drawn
// afterwards lands inside it. The caller must enclose the call and the drawing in cairo_save and
// cairo_restore, as save() does for each tile; otherwise the next tile would start out moved and
// smaller.
void drawPlate(cairo_t* cairo)
{
    // Radius 30 with a line of 3 reaches out to 31.5, just within the 32 to the edge of the tile,
    // so the clip does not flatten the ring.
    cairo_arc(cairo, unit / 2, unit / 2, unit / 2 - 2, 0, 2 * M_PI);
    setColor(cairo, 0x211915);
    cairo_fill_preserve(cairo);
    setColor(cairo, 0xC08F45);
    cairo_set_line_width(cairo, 3);
    cairo_stroke(cairo);
    // The shift comes before the scaling and so counts in full units: 10.88 on each side of a
    // picture of 42.24, together 64. The corners of that smaller square are 29.9 from the middle,
    // within the radius of 30, so even a shape that fills its square stays on the plate. The two
    // numbers depend on each other: the shift is half of 1 - 0.66.
    cairo_translate(cairo, unit * 0.17, unit * 0.17);
    cairo_scale(cairo, 0.66, 0.66);
}

/// What the player cannot have now.
void makePale(Picture& picture)
{
    // Changes the picture in place, so it is applied to a copy of a table. The suffix goes into
    // the JSON, where "gold" of the normal atlas is found as "gold_d" in the pale one.
    picture.name += "_d";
    // Pointers, so that the assignment at the end of the loop reaches the picture itself. The
    // white and dark parts have fixed colours in drawShape() and are not affected.
    for (uint32_t* color : {&picture.first, &picture.second}) {
        // Half of the average of the three channels, plus 50. The result lies between 50 for black
        // and 177 for white, so it fits into a byte and the shifts below cannot run into one
        // another. 0xE8B83A has the sum 474, 474 / 6 = 79, and becomes 129 in each channel; its
        // partner 0xA87A1C becomes 103, so the two colours of a coin can still be told apart.
        const uint32_t grey = 50 + ((*color >> 16 & 255) + (*color >> 8 & 255) + (*color & 255)) / 6;
        *color = grey << 16 | grey << 8 | grey;
    }
}

// Works in two passes: first one dark outline around all parts together, then the parts themselves
// over it. Nothing is saved or restored here, and the line join, width and source stay changed,
// which does no harm because the other functions set the width and source that they need. Of the
// picture it reads the two colours alone, so callers may leave name and shape empty. With no parts
// it draws nothing.
void drawShape(cairo_t* cairo, const std::vector<Part>& parts, const Picture& picture)
{
    // Cairo's default is a pointed join, which would let the outline shoot far out at sharp tips
    // such as those of the sword or the star.
    cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
    // Collects all parts into one path for one stroke. Drawn part by part, the outline of a later
    // part would lie across the fill of an earlier one. This way the fills cover the inner half of
    // the line and the lines between touching parts, and a dark rim remains around the whole
    // figure.
    for (const Part& part : parts) trace(cairo, part.path);
    setColor(cairo, 0x120E0C);
    // In units, scaled along with the shape. About half is hidden by the fills, so a tile of 64
    // pixels shows a rim of 2.5 and one of 32 a rim of 1.25. The small shapes of drawSmall() get a
    // thinner rim in the same way.
    cairo_set_line_width(cairo, 5);
    // Also empties the path, so the loop below starts with nothing but its own part.
    cairo_stroke(cairo);
    // The order of the list is the order of painting. For a face made of several shapes, the eyes
    // and mouth must come after the disc of the face.
    for (const Part& part : parts) {
        trace(cairo, part.path);
        // The dark tone also stands in for 'w' here, but the branch for 'w' does not use it.
        const uint32_t color = part.color == '1' ? picture.first : part.color == '2' ? picture.second : 0x1A1411;
        if (part.color == 'w') {
            // Lets 55 percent of the part beneath show through, so one kind of highlight suits any
            // colour, including the greys of makePale().
            cairo_set_source_rgba(cairo, 1, 1, 1, 0.45);
        } else if (part.color == 'd') {
            // Flat, without the gradient, so a hole in a ring looks the same wherever it lies in
            // the square.
            setColor(cairo, color);
        } else {
            // Light falls from the top left.
            cairo_pattern_t* light = cairo_pattern_create_linear(0, 0, unit, unit);
            // Adds the part's colour to the gradient, made brighter or darker by strength.
            // Channels are capped at 1, which happens at strength 1.25 for values above 204: 0xE8
            // is 0.91, times 1.25 is 1.14 and becomes 1. Such a colour turns a little paler
            // towards the light instead of only brighter.
            const auto stop = [&](double at, double strength) {
                const auto channel = [&](int shift) {
                    return std::min((color >> shift & 255) / 255.0 * strength, 1.0);
                };
                cairo_pattern_add_color_stop_rgb(light, at, channel(16), channel(8), channel(0));
            };
            // The gradient runs from corner to corner of the whole square, not of the part, so all
            // parts of a shape seem to stand in one light. A colour without capped channels shows
            // as the table gives it about 45 percent of the way down, where the strength passes 1.
            // In a small shape the whole run is squeezed into the small square, because the
            // gradient follows the coordinates in force when it is set.
            stop(0, 1.25);
            stop(1, 0.7);
            cairo_set_source(cairo, light);
            // The context holds its own reference since cairo_set_source, so ours can go now,
            // before the fill. Without this each shaded part would leave a pattern behind.
            cairo_pattern_destroy(light);
        }
        // Paints with the source chosen above and empties the path for the next part. A piece that
        // is not closed is closed by a straight line for filling.
        cairo_fill(cairo);
    }
}

// Gathers the parts of all the shapes named, in the order of the words, so "ears face patches"
// paints the face over the ears and the patches over the face. Words that are no key are passed
// over. That takes care of small shapes as well: "*fang" with its star is not a key, so "orb
// *fang" yields the parts of the orb alone and drawSmall() does the rest.
std::vector<Part> partsOf(const std::string& names)
{
    std::vector<Part> parts;
    std::istringstream in(names);
    for (std::string name; in >> name;)
        if (const auto shape = shapes.find(name); shape != shapes.end())
            parts.insert(parts.end(), shape->second.begin(), shape->second.end());
    // Empty when no word is known, which save() takes as the sign that the words are a text. A
    // misspelt name standing alone therefore appears as letters on its tile, while one among known
    // names is simply missing from the picture.
    return parts;
}

/// "*sword" and "+sword".
void drawSmall(cairo_t* cairo, const Picture& picture)
{
    // Goes through the same words as partsOf() and picks those that it left out. Several marked
    // words are drawn one after the other, each over the last.
    std::istringstream in(picture.shape);
    for (std::string name; in >> name;) {
        // >> never hands out an empty word, so there is always a first character.
        const bool inCorner = name[0] == '+';
        // Passes over the main shapes, and over texts and "frame", which carry no mark. For most
        // pictures the loop thus draws nothing, and save() can call this for each tile without
        // asking.
        if (!inCorner && name[0] != '*') continue;
        // In the corner the small square begins at 33.28 and is 30.72 wide, so it ends exactly at
        // 64, the right and lower edge. In the middle it begins at 14.08 and is 35.84 wide, with
        // 14.08 left over on the other side.
        const double scale = inCorner ? 0.48 : 0.56, place = inCorner ? unit * 0.52 : unit * 0.22;
        cairo_save(cairo);
        // In the corner both directions use the same shift. In the middle the height is 0.18
        // instead of 0.22, which puts the small shape 2.56 units above the centre, where the broad
        // part of a shield or a token is. The shift must precede the scaling, or it would be
        // shrunk as well.
        cairo_translate(cairo, place, inCorner ? place : unit * 0.18);
        cairo_scale(cairo, scale, scale);
        // The picture's second colour becomes the first of the small shape, and half of it the
        // second. Shifting the whole number by one moves the lowest bit of each channel into the
        // top of the next, and the mask takes these bits out: 0xFFD84A shifted is 0x7FEC25 and
        // masked 0x7F6C25, each channel halved. substr drops the mark so that the name can be
        // found.
        drawShape(cairo, partsOf(name.substr(1)), {"", "", picture.second, (picture.second >> 1 & 0x7F7F7F)});
        // Puts the square back to full size, so a second marked word is placed from the tile and
        // not from inside the first small shape.
        cairo_restore(cairo);
    }
}

/// The game's own, on its window: a seal. It is seen as small as 16 pixels, so it has few and broad parts.
void saveGameIcon(const std::filesystem::path& file)
{
    // Kept out of the shapes because no table names them. The seal is a square with a rim of 4
    // units in its second colour. Its outline reaches 2.5 units beyond the 4 to 60 of the square
    // and so stays inside the image.
    const std::vector<Part> seal{{'2', "M 4 4 L 60 4 L 60 60 L 4 60 Z"}, {'1', "M 8 8 L 56 8 L 56 56 L 8 56 Z"}},
        sword{{'1', "M 57 7 L 54 18 L 31 41 L 23 33 L 46 10 Z"},
              {'w', "M 57 7 L 27 37 L 23 33 L 46 10 Z"},
              {'2', "M 19 27 L 37 45 L 32 50 L 14 32 Z"},
              {'2', "M 21 39 L 25 43 L 17 51 L 13 47 Z"},
              {'2', "O 13 51 5"}};
    // 64 pixels match the unit of the shapes, so one unit is one pixel here and no scaling is
    // needed. The surface starts out transparent, which leaves the margin around the seal clear.
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, 64, 64);
    cairo_t* cairo = cairo_create(surface);
    // Two calls and not one list of parts: drawShape() puts the outline under all the fills that
    // it is given, so in one call the seal would cover the dark rim of the sword. Called
    // separately, the sword gets its rim on top of the seal.
    drawShape(cairo, seal, {"", "", 0xB03A2A, 0xD8A44C});
    drawShape(cairo, sword, {"", "", 0xF4EADA, 0xF0BC54});
    // The result is kept for later, so that surface and context are released whether or not
    // writing worked, and the exception is thrown after that. Cairo also returns here the error of
    // a surface that could not be created.
    const bool written = cairo_surface_write_to_png(surface, file.c_str()) == CAIRO_STATUS_SUCCESS;
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
    if (!written) throw std::runtime_error("Cannot write " + file.string());
}

// Writes one table as an atlas, a PNG and a JSON of the same name beside it. For each picture it
// moves to the tile, scales the 64 units to size pixels, clips, paints the plate if round is set,
// then the main picture and last the small shapes, and notes the place. The folder must exist, as
// neither cairo nor the stream creates one. Files of the same name are overwritten. Throws
// std::runtime_error if either cannot be written.
void save(const std::filesystem::path& file, const std::vector<Picture>& pictures, int size, bool round = false)
{
    // The gap lies to the right of and below each tile and belongs to no picture. Places in the
    // JSON take it into account, so both numbers can change without touching anything else here.
    constexpr int columns = 8, gap = 2; // so that neighbours do not shine through
    // Rounds up, so a row that is begun counts: 3 trophies give (3 + 7) / 8 = 1 row, 26 marks give
    // 33 / 8 = 4. The pitch is the distance from one tile to the next, 66 pixels for tiles of 64.
    const int rows = (static_cast<int>(pictures.size()) + columns - 1) / columns, pitch = size + gap;
    // A new image surface is fully transparent, so gaps, unused places in the last row and all
    // that a shape leaves free stay clear. The width is always that of eight tiles: 528 pixels for
    // tiles of 64, 400 for 48 and 272 for 32, even if the table has fewer entries.
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, columns * pitch, rows * pitch);
    cairo_t* cairo = cairo_create(surface);
    // replace_extension changes the path that it is called on, hence the temporary copy; file is
    // still needed with its .png below. Whether the stream could be opened is not asked here but
    // found out by the flush at the end.
    std::ofstream list(std::filesystem::path(file).replace_extension(".json"));
    for (size_t i = 0; i < pictures.size(); ++i) {
        const Picture& picture = pictures[i];
        // % and * have the same rank and run from left to right, so this is the column times the
        // pitch. With a pitch of 50, picture 19 stands in column 3 of row 2, at 150, 100.
        const int x = static_cast<int>(i) % columns * pitch, y = static_cast<int>(i) / columns * pitch;
        // Pairs with the cairo_restore below. In between, the shift, the scale, the clip and the
        // changes of drawPlate() pile up, and all of them have to be gone before the next tile.
        cairo_save(cairo);
        // In whole pixels, as it comes before the scaling, so a tile starts exactly on a pixel and
        // matches the whole numbers in the JSON.
        cairo_translate(cairo, x, y);
        cairo_scale(cairo, size / unit, size / unit);
        // The clip keeps outlines and curves that reach beyond the square out of the neighbours.
        // It is set before drawPlate() shrinks the coordinates and so always covers the whole
        // tile. cairo_clip also takes the rectangle off the path, which would otherwise be painted
        // with the first shape.
        cairo_rectangle(cairo, 0, 0, unit, unit);
        cairo_clip(cairo);
        // Must come before the picture, which it would cover otherwise. It also shrinks everything
        // drawn after it on this tile, the small shapes included.
        if (round) drawPlate(cairo);
        const std::vector<Part> parts = partsOf(picture.shape);
        // Asked first, because "frame" is not among the shapes: partsOf() finds nothing for it,
        // and the next branch would write the word on the tile.
        if (picture.shape == "frame")
            drawFrame(cairo);
        else if (parts.empty())
            drawText(cairo, picture.shape, picture.first);
        else
            drawShape(cairo, parts, picture);
        // Last, so that the small shapes lie on top of the main one with a dark rim of their own.
        drawSmall(cairo, picture);
        cairo_restore(cairo);
        // Goes into the JSON behind the height, hence the comma at its beginning. The 4 is fixed,
        // while the line of the frame grows with the tile: it is 2 pixels wide at 32, 4 at 64. A
        // frame in tiles larger than that would have a line wider than the border given here.
        const std::string border =
            picture.shape == "frame" ? R"(, "border": {"left": 4, "bottom": 4, "right": 4, "top": 4})" : "";
        // The first entry opens the object and each later one begins with the comma that ends its
        // predecessor, so no comma is left over after the last. Width and height are those of the
        // picture without the gap.
        list << (i == 0 ? "{\n" : ",\n") << "    \"" << picture.name << "\": {\"x\": " << x << ", \"y\": " << y
             << ", \"width\": " << size << ", \"height\": " << size << border << "}";
    }
    list << "\n}\n";
    // Without the flush, part of the text could still be in the buffer, and an error in writing it
    // would pass unseen when the stream is destroyed. It also reports a stream that was never
    // opened. If the PNG has already failed, the && skips it, as the result is settled.
    const bool written = cairo_surface_write_to_png(surface, file.c_str()) == CAIRO_STATUS_SUCCESS && list.flush();
    // Before the throw, since these are plain pointers that no destructor releases.
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
    // Names the PNG whichever of the two files failed, so on this message look at the JSON beside
    // it too. main() prints it and stops, and the atlases after this one are not written.
    if (!written) throw std::runtime_error("Cannot write " + file.string());
}
} // namespace

// Returns 0 when all is written, 1 when something could not be, and 2 for a wrong call, so a build
// script can tell these apart.
int main(int count, char** arguments)
{
    // The name of the program counts as well, so 2 means exactly one argument.
    if (count != 2) {
        std::cerr << "make_icons FOLDER\n  FOLDER  where the atlases go: content/UI\n";
        return 2;
    }
    // Creating folders can throw too, a std::filesystem::filesystem_error, which the handler below
    // catches as a std::exception along with the errors of save().
    try {
        const std::filesystem::path folder = arguments[1];
        // Folders that are already there are no error, so the tool can be run again over its own
        // output. They have to be made before the first save(), which does not create them.
        create_directories(folder / "Icons");
        create_directories(folder / "Parts");
        // Makes the whole chain of folders, whichever of them are missing.
        create_directories(folder / "Img/Icons/Guild_icon");
        // Each table here yields four atlases: Items, Items_d, ItemsRound and ItemsRound_d, every
        // one with its JSON. A further table of this kind needs just one more pair in the list.
        // Each pair holds a copy of its table, which is why the originals can be const and shared.
        for (const auto& [name, pictures] :
             {std::pair("Items", items), std::pair("Skills", skills), std::pair("Buffs", buffs),
              std::pair("Titles", titles), std::pair("Creatures", creatures), std::pair("Characters", characters),
              std::pair("Dishes", dishes)})
            for (const bool round : {false, true}) {
                // The round atlas repeats the names of the pictures and differs in its file name.
                // The pale one differs in both, through "_d" at the end of the file and of each
                // name.
                const std::string file = std::string(name) + (round ? "Round" : "");
                save(folder / "Icons" / (file + ".png"), pictures, 64, round);
                // A fresh copy for each pass, as makePale() changes names and colours in place.
                // Used twice on the same copy it would append "_d" again and grey the colours
                // further.
                std::vector<Picture> pale = pictures;
                std::ranges::for_each(pale, makePale);
                // The plate of a pale round picture keeps its brass ring, because drawPlate() has
                // fixed colours and just the picture on it turns grey.
                save(folder / "Icons" / (file + "_d.png"), pale, 64, round);
            }
        save(folder / "Img/Icons/Guild_icon/Guild_icon.png", guildMarks, 64);
        // The sizes decide how fine the details come out. Letters of the grades appear twice: here
        // at 32 pixels as "Grade_D01" and the like, and among the signs at 64 as "Grade_D02".
        save(folder / "Parts/Marks.png", marks, 32);
        save(folder / "Parts/Signs.png", signs, 64);
        save(folder / "Parts/Trophies.png", trophies, 64);
        save(folder / "Parts/ItemSigns.png", itemSigns, 64);
        // On plates and in this form alone. These are the same weapons and colours as the emblems
        // among the characters, under the names that this atlas needs.
        save(folder / "Parts/Classes.png", classes, 64, true);
        // At 48 pixels a unit is 0.75 of a pixel, so the outline of 5 units is 3.75 wide, about
        // half of it visible.
        save(folder / "Parts/Currencies.png", currencies, 48);
        save(folder / "Parts/Emoji.png", emoji, 48);
        // Comes last, so it is missing after a failure in any atlas before it.
        saveGameIcon(folder / "Icon.png");
    } catch (const std::exception& error) {
        // Atlases finished before the error stay in place, so after a failed run the folder may
        // hold new files beside old ones. Running the tool again writes them all anew.
        std::cerr << error.what() << '\n';
        return 1;
    }
}
