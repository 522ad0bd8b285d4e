#pragma once

#include "models/Relief.h"

// Human models: one skeleton for all, with interchangeable face, hair, clothes and hand-held object. Class letters: K sword, S
// sabre, B spear, A bow, E bell, D daggers.

constexpr Color flesh = hex(0xE3B28D), womanFlesh = hex(0xEFC2A1);
/// Area of the head that a face texture covers, in metres, as seen from the front.
constexpr Rect facePicture{-0.16f, 1.29f, 0.16f, 1.73f};

struct Person
{
    std::string kind; // letter of a class, or name of an NPC: "Smith"
    bool isWoman;
    bool isOld = false; // with wrinkles
};

/// Returns the point on the surface of a head at this height and direction, moved outwards horizontally by `out` metres. 0
/// degrees is ahead, 90 is right.
Vec3 onHead(float degrees, float height, float out);

Shape makeFace(bool isWoman, Color brows = hex(0x2E1C1A), bool isOld = false);
Shape makeSkull(); // replaces the face
Shape makeHair(const Person& person);
/// Creates the feather ornament for the hair of characters from grade 2 on.
Shape makeCrest(int grade);
Shape makeClothes(const Person& person);
/// Dyes clothes with the colour `cloth`. Lighter parts stay lighter than darker parts, and skin keeps its colour.
Shape dyed(const Shape& clothes, Color cloth, float much);
/// Creates a hand-held object by its name: "Club".
Shape makeTool(const std::string& name);
/// Creates a weapon of a character class, such as "Sword", of a grade from 1 to 7.
Shape makeWeapon(const std::string& kind, int grade);
/// Places a tool or weapon in the right hand.
Shape inHand(const Shape& tool);
const std::vector<Joint>& humanSkeleton();
/// Adds the weapons of all classes, with names such as "Sword1".
void addWeapons(ModelData& model, int lowestGrade, int highestGrade);
/// Creates the mantle and the shoulder guards for robes of a grade from 4 to 7.
Shape makeMantle(int grade);
Shape makeSnowApe(); // has a skeleton of its own
Shape makeBellLog();
/// Creates a head for close-ups. Its eyes, brows and mouth come from a face texture.
Shape makeBlankFace();
void paintFaces(const std::filesystem::path& file);
/// Creates a simplified head for crowds.
Shape makeSmallFace();
Shape makeSmallHair();
