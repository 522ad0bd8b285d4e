#pragma once

// Plays music from text files (scores) with bars and voices:
//
//     key D            pitch of the note 1; 2 to 7 are the notes of the scale above it. Default: commonKey
//     tempo 66         beats per minute
//     beats 4          beats per bar
//     order A B A      sequence of the parts, as a loop unless there is a line "once"
//     volume -20       total volume in decibels
//     hall 1.8         reverb in seconds
//     voice song flute octave 5 volume 70 side -30
//                      name, instrument (see the end of Instruments.cpp), octave of the note 1,
//                      volume in percent, position from -100 (left) to 100 (right)
//
//     [A]
//     loud | 3       | 5         |
//     song | 5 6 1'- | 65 3 - 0  |
//
// Blanks divide a bar into beats, and the notes of a beat share its length: "56" are two half beats. ' is an octave higher, and
// , lower; # and b before a note are a semitone higher and lower. - extends the previous note, 0 is a rest, and % repeats the
// previous bar. "loud" sets the dynamics from 1 to 9, interpolated between bars. An empty line ends a group of lines that are
// played together; voices without a line are silent. // begins a comment.

#include "music/Instruments.h"

#include <filesystem>
#include <string_view>

/// Key of all music in zones and fights, and of the chimes that are heard over it.
constexpr std::string_view commonKey = "A";

/// Returns the distance of `key` from C in semitones: 6 for "F#".
float halfTones(std::string_view key);

/// Returns the music of a score as interleaved stereo samples. Throws an error if the file cannot be read or parsed.
Samples playScore(const std::filesystem::path& file);
