/*
 * Holds the movements of the four-legged animals as text, which animal() hands to readMovements()
 * together with the joints of the model. Each block opens with a name, a length in seconds and,
 * for a repeating movement, the word loop. Below it stand timed events and rows of keys for a
 * joint and a direction. The joint names follow skeletonOf(), so renaming a joint means changing
 * both places.
 */
#include "models/Movements.h"

// Rows of a loop end on the value they start with, as in -20 18 -20, so the repeat shows no jump.
// Elsewhere a key is time:value and the last time equals the length of the block. When moving a
// blow, move its sound and keys along: Attack1 has blow, punch and lunge all at 0.45.
const char* const animalMovements = R"(

Wait 2.2 s loop
    Chest x 0 1 0
    Neck x 0 5 0
    Head x 0 4 0
    Tail z -12 12 -12
    Tail x 8 14 8

Walk 1.0 s loop
    LegFL x -20 18 -20
    LegBR x -18 18 -18
    LegFR x 18 -20 18
    LegBL x 18 -18 18
    ShinFL x 0 0 40 0
    ShinFR x 0 40 0 0
    ShinBL x 0 30 0 0
    ShinBR x 0 0 30 0
    Neck x 0 5 0 5 0
    Tail z -14 14 -14

Run 0.46 s loop
    step 0.05 gallop
    step 0.28 gallop
    Bip01 up 0 0.10 0
    Bip01 x -7 7 -7
    Chest x 8 -8 8
    LegFL x -52 44 -52
    LegFR x -44 50 -44
    LegBL x 44 -48 44
    LegBR x 50 -40 50
    ShinFL x 0 30 70 0
    ShinFR x 0 36 70 0
    ShinBL x 10 50 4 10
    ShinBR x 10 46 4 10
    Neck x 6 -8 6
    Tail x 60 44 60

Attack1 0.9 s
    begin 0.05 1 4_monster/Torn
    sound 0.28 growl
    fx 0.4 4_monster/Charge at 0 0 0.2 stays
    sound 0.45 punch
    blow 0.45
    Bip01 ahead 0:0 0.3:-0.2 0.45:0.5 0.9:0
    Bip01 x 0:0 0.3:-10 0.45:6 0.9:0
    Neck x 0:0 0.3:24 0.45:-26 0.9:0
    Head x 0:0 0.3:14 0.45:-24 0.9:0
    LegFL x 0:0 0.3:20 0.45:-40 0.9:0
    LegFR x 0:0 0.3:14 0.45:-46 0.9:0
    LegBL x 0:0 0.3:-20 0.45:34 0.9:0
    LegBR x 0:0 0.3:-14 0.45:30 0.9:0

Hurt 0.4 s
    sound 0.02 squeal
    Bip01 ahead 0:0 0.1:-0.15 0.4:0
    Neck y 0:0 0.1:30 0.4:0
    Head x 0:0 0.1:-20 0.4:0

Die 1.0 s
    sound 0.1 squeal
    sound 0.5 fall
    Bip01 z 0:0 0.5:80 0.62:74 1:78
    Neck x 0:0 0.5:30 1:20
    LegFL x 0:0 0.5:-30 1:-20
    LegBL x 0:0 0.5:26 1:16

Attack2 1.1 s
    begin 0.05 1 4_monster/Torn
    sound 0.3 growl
    fx 0.62 2_player/Impact at 0 0 0.9 stays
    sound 0.62 slam
    blow 0.62
    Bip01 x 0:0 0.4:-32 0.62:6 0.8:5 1.1:0
    Chest x 0:0 0.4:-14 0.62:10 1.1:0
    Neck x 0:0 0.4:-8 0.62:20 1.1:0
    Head x 0:0 0.4:20 0.62:-16 1.1:0
    LegF~ x 0:0 0.4:-58 0.62:-16 0.8:-12 1.1:0
    ShinF~ x 0:0 0.4:84 0.62:10 1.1:0
    LegB~ x 0:0 0.4:26 0.62:-8 1.1:0
    ShinB~ x 0:0 0.4:8 0.62:14 1.1:0
    Tail x 0:8 0.4:50 1.1:8

Roar 1.4 s
    begin 0.05 1 4_monster/Torn
    sound 0.5 roar
    fx 0.6 4_monster/Roar at 0 1 0.9
    quake 0.7 2
    blow 0.7
    Chest x 0:0 0.35:6 0.6:-10 1.1:-8 1.4:0
    Neck x 0:0 0.35:26 0.6:-34 1.1:-30 1.4:0
    Neck y 0:0 0.6:0 0.7:9 0.8:-9 0.9:9 1:-9 1.1:0 1.4:0
    Head x 0:0 0.35:10 0.6:-14 1.1:-12 1.4:0
    LegF~ x 0:0 0.35:-14 0.6:-20 1.1:-18 1.4:0
    LegB~ x 0:0 0.35:10 0.6:14 1.1:12 1.4:0
    Tail x 0:8 0.6:44 1.1:40 1.4:8
)";
