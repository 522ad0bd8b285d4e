#pragma once

// Music is written down in text files, with bars and voices:
//
//     key D            the tone that is called 1: 2 to 7 are those above it, up to the next 1
//     tempo 66         beats in a minute
//     beats 4          in a bar
//     order A B A      the parts, one after the other; then it begins again, unless there is a line "once"
//     volume -20       how loud it is as a whole, in decibels
//     hall 1.8         seconds of its echo
//     voice song flute octave 5 volume 70 side -30
//                      its name and instrument, of those at the end of Instruments.cpp; where 1 is on the piano, as C4;
//                      100 is loud; from -100, left, to 100
//
//     [A]
//     loud | 3       | 5         |
//     song | 5 6 1'- | 65 3 - 0  |
//
// Spaces divide a bar into beats, and the notes of a beat share it: "56" are two halves. ' is an octave higher, and , lower;
// # and b before a tone are a key higher and lower. - holds the note before, 0 is silence, and % is the bar before once more.
// "loud" goes from 1 to 9, and glides from bar to bar. Lines that belong together stand together; an empty line ends them,
// and whoever is not there is silent. Two slashes begin a comment.

#include "music/Instruments.h"

#include <filesystem>

/// Left and right in turn. What is wrong in the file is thrown, with its line.
Samples playScore(const std::filesystem::path& file);
