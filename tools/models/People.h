#pragma once

#include "models/Relief.h"

// People have one skeleton, and wear their parts over it: a face, hair, clothes, and something in their hands. A class is
// called by its letter: K sword, S sabre, B spear, A bow, E bell, D daggers.

constexpr Color hex(uint32_t color) { return Color::rgb(color); }

constexpr Color flesh = hex(0xF0C4A0);

struct Person
{
    std::string kind; // the letter of a class, or what somebody is: "Smith"
    bool isWoman;
};

Shape makeFace(bool isWoman);
Shape makeHair(const Person& person);
Shape makeClothes(const Person& person);
void addWeapons(ModelData& model);
