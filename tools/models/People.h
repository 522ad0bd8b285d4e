#pragma once

#include "models/Relief.h"

// Human models: one skeleton for all, with interchangeable face, hair, clothes and hand-held object. Class letters: K sword, S
// sabre, B spear, A bow, E bell, D daggers.

constexpr Color hex(uint32_t color) { return Color::rgb(color); }

constexpr Color flesh = hex(0xE3B28D), womanFlesh = hex(0xEFC2A1);
/// Part of the head, seen from ahead, that a face texture covers.
constexpr Rect facePicture{-0.16f, 1.29f, 0.16f, 1.73f};

struct Person
{
    std::string kind; // letter of a class, or name of an NPC: "Smith"
    bool isWoman;
    bool isOld = false; // with wrinkles
};

/// Returns a point `out` metres outside the surface of a head. 0 degrees is ahead, 90 is the right ear.
Vec3 onHead(float degrees, float height, float out);

Shape makeFace(bool isWoman, Color brows = hex(0x2E1C1A), bool isOld = false);
Shape makeSkull(); // replaces the face
Shape makeHair(const Person& person);
/// Creates the feathers in the hair that characters wear from the second grade on.
Shape makeCrest(int grade);
Shape makeClothes(const Person& person);
/// Creates a hand-held object by its name: "Club".
Shape makeTool(const std::string& name);
void addWeapons(ModelData& model);
Shape makeSnowApe(); // has a skeleton of its own
Shape makeBellLog();
/// Creates a head without features, for a face texture. Used in close-ups.
Shape makeBlankFace();
void paintFaces(const std::filesystem::path& file);
/// Creates a simplified head for crowds.
Shape makeSmallFace();
Shape makeSmallHair();
