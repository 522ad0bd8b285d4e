#pragma once

#include "models/Relief.h"

// People have one skeleton, and wear their parts over it: a face, hair, clothes, and something in their hands. A class is
// called by its letter: K sword, S sabre, B spear, A bow, E bell, D daggers.

constexpr Color hex(uint32_t color) { return Color::rgb(color); }

constexpr Color flesh = hex(0xE3B28D), womanFlesh = hex(0xEFC2A1);
/// The part of a head, seen from ahead, that a picture of a face covers.
constexpr Rect facePicture{-0.16f, 1.29f, 0.16f, 1.73f};

struct Person
{
    std::string kind; // the letter of a class, or what somebody is: "Smith"
    bool isWoman;
    bool isOld = false; // one sees it in the face
};

/// On a head, so far outside; 0 degrees is ahead, 90 the right ear.
Vec3 onHead(float degrees, float height, float out);

Shape makeFace(bool isWoman, Color brows = hex(0x2E1C1A), bool isOld = false);
Shape makeSkull(); // in its place
Shape makeHair(const Person& person);
/// The feathers that characters of a higher grade wear in their hair: from the second on.
Shape makeCrest(int grade);
Shape makeClothes(const Person& person);
/// By its name: "Club".
Shape makeTool(const std::string& name);
void addWeapons(ModelData& model);
Shape makeSnowApe(); // for a skeleton of its own
Shape makeBellLog();
/// For all faces that are seen from near: it has no features of its own, but places for a picture.
Shape makeBlankFace();
void paintFaces(const std::filesystem::path& file);
/// A head for where very many are seen at once.
Shape makeSmallFace();
Shape makeSmallHair();
