#include "models/Movements.h"

// Rare skill of each class, which players learn from a book.

const char* const rareMovements = R"(

Rare_Sword 1.2 s
    begin 0.05 1 2_player/Cut_Deep
    voice 0.2 shout
    fx 0.2 2_player/Moon at 0 0 1.2 stays
    sound 0.56 swing_heavy
    fx 0.58 2_player/Slash_Heavy at 0 1.1 0.5 turn 0 0 90
    sound 0.7 slam
    blow 0.7 2
    like Armed_Wait
    Bip01 up 0:-0.07 0.2:-0.3 0.5:1.2 0.7:-0.26 0.9:-0.22 1.2:-0.07
    Bip01 ahead 0:0 0.2:0 0.5:0.4 0.7:0.6 0.9:0.6 1.2:0
    Bip01 y 0:-28 0.2:-80 0.55:330 0.9:334 1.2:332
    Chest x 0:8 0.2:34 0.5:-26 0.7:34 0.9:30 1.2:8
    Head x 0:-6 0.5:10 0.7:-34 1.2:-6
    ArmR x 0:14 0.2:40 0.5:-190 0.7:-50 0.9:-46 1.2:14
    ForearmR x 0:-24 0.5:-20 0.7:-6 1.2:-24
    ArmL x 0:-34 0.5:-180 0.7:-50 0.9:-46 1.2:-34
    ForearmL x 0:-66 0.5:-20 0.7:-20 1.2:-66
    ThighL x 0:-38 0.2:-90 0.5:-70 0.7:-84 0.9:-80 1.2:-38
    ShinL x 0:38 0.2:100 0.5:110 0.7:90 0.9:88 1.2:38
    ThighR x 0:16 0.2:-40 0.5:30 0.7:20 1.2:16
    ShinR x 0:26 0.2:90 0.5:90 0.7:50 1.2:26
    Hair x 0:8 0.5:-50 0.7:70 1.2:8

Rare_Sabre 1.3 s
    begin 0.05 1 2_player/Cut_Deep
    voice 0.3 shout
    sound 0.3 swing_heavy
    fx 0.3 2_player/Whirl at 0 1 0
    fx 0.6 2_player/Mountains stays
    sound 0.76 slam
    blow 0.76 2
    like Armed_Wait
    Bip01 up 0:-0.07 0.25:-0.2 0.55:0.5 0.76:-0.4 1:-0.36 1.3:-0.07
    Bip01 y 0:-28 0.25:-90 0.7:690 1:692 1.3:692
    Chest x 0:8 0.25:10 0.55:-30 0.76:50 1:46 1.3:8
    Head x 0:-6 0.76:-40 1:-38 1.3:-6
    Arm~ x 0:-20 0.25:-80 0.55:-190 0.76:-60 1:-56 1.3:-20
    Arm~ z 0:-20 0.25:-70 0.55:-10 0.76:0 1:0 1.3:-20
    Forearm~ x 0:-40 0.25:-6 0.55:-30 0.76:-6 1:-8 1.3:-40
    HandR x 0:82 0.25:20 0.76:30 1.3:82
    Thigh~ x 0:-20 0.55:-70 0.76:-100 1:-96 1.3:-20
    Shin~ x 0:30 0.55:90 0.76:124 1:120 1.3:30
    Hair x 0:8 0.55:-40 0.76:60 1.3:8

Rare_Spear 1.3 s
    begin 0.05 1 2_player/Cut_Deep
    voice 0.2 shout
    sound 0.24 swing_heavy
    fx 0.24 2_player/River stays
    sound 0.6 swing_heavy
    sound 0.8 cut
    blow 0.8 2
    like Twirl
    Bip01 y 0:-28 0.2:-70 1:1050 1.3:1052
    Bip01 up 0:-0.07 0.3:-0.4 0.7:-0.36 0.9:0.1 1.3:-0.07
    Chest x 0:6 0.3:40 0.7:36 0.9:-10 1.3:6
    ArmR x 0:-10 0.25:-70 0.7:-70 0.9:-150 1.3:-10
    ArmR z 0:18 0.25:70 0.7:70 0.9:10 1.3:18
    HandR y 0
    ThighL x 0:-38 0.3:-110 0.7:-106 0.9:-30 1.3:-38
    ShinL x 0:38 0.3:124 0.7:120 0.9:30 1.3:38
    ThighR x 0:16 0.3:-20 0.7:-16 0.9:10 1.3:16
    ShinR x 0:26 0.3:60 0.7:56 0.9:10 1.3:26

Rare_Bow 1.3 s
    begin 0.05 1 2_player/Pierced
    voice 0.3 shout
    sound 0.6 bow
    fx 0.6 2_player/Arrow at 0 2.2 0.3 turn -70 0 0 stays
    fx 0.4 2_player/Stars stays
    sound 0.96 slam
    blow 0.96
    like Shoot
    Bip01 up 0:-0.02 0.2:-0.3 0.55:1 0.7:0.9 1:-0.2 1.3:-0.02
    Bip01 x 0:0 0.3:-20 0.6:-44 0.75:-36 1.1:0 1.3:0
    Chest x 0:4 0.3:-20 0.6:-36 0.8:-10 1.3:4
    ThighL x 0:-20 0.2:-80 0.6:-60 1:-70 1.3:-20
    ShinL x 0:22 0.2:100 0.6:100 1:90 1.3:22
    ThighR x 0:12 0.2:-40 0.6:20 1:-20 1.3:12
    ShinR x 0:14 0.2:80 0.6:50 1:60 1.3:14

Rare_Bell 1.4 s
    begin 0.05 1 2_player/Rung
    fx 0.2 2_player/Silence stays
    sound 0.72 bell_2
    blow 0.76 2
    like Bell_Wait
    Bip01 up 0:-0.02 0.4:0.9 0.66:1 0.8:-0.3 1:-0.26 1.4:-0.02
    Bip01 y 0:0 0.66:-360 1.4:-360
    Chest x 0:2 0.4:-20 0.66:-24 0.8:36 1:32 1.4:2
    Head x 0:-2 0.4:-20 0.8:-10 1.4:-2
    Arm~ x 0:-24 0.4:-60 0.66:-170 0.8:-50 1:-46 1.4:-24
    Arm~ z 0:-14 0.4:-90 0.66:-20 0.8:0 1.4:-14
    Forearm~ x 0:-54 0.4:-8 0.66:-20 0.8:-10 1.4:-54
    Thigh~ x 0:-6 0.4:10 0.66:-20 0.8:-90 1:-84 1.4:-6
    Shin~ x 0:10 0.4:20 0.66:60 0.8:110 1:104 1.4:10
    Foot~ x 0:0 0.4:40 0.66:30 0.8:0 1.4:0
    Hair x 0:8 0.5:-30 0.8:70 1.4:8

Rare_Dagger 1.2 s
    begin 0.05 1 2_player/Cut_Deep
    voice 0.1 shout
    sound 0.2 swing_1
    fx 0.2 2_player/Shadows at 0 0 1.2 stays
    sound 0.36 swing_2
    sound 0.52 swing_1
    sound 0.66 cut
    blow 0.7 2
    like Stab
    Bip01 aside 0:0 0.16:-0.9 0.28:-0.8 0.4:0.9 0.5:0.8 0.64:0 1.2:0
    Bip01 ahead 0:0 0.16:0.5 0.28:0.9 0.4:0.9 0.5:0.5 0.64:-0.2 0.74:0.8 0.95:0.8 1.2:0
    Bip01 y 0:-20 0.16:60 0.28:80 0.4:-80 0.5:-100 0.7:340 1.2:340
    ArmR x 0:-40 0.16:-20 0.28:-96 0.4:-20 0.5:-96 0.66:20 0.74:-100 0.95:-96 1.2:-40
    ForearmR x 0:-96 0.28:-10 0.4:-110 0.5:-10 0.66:-100 0.74:-6 0.95:-8 1.2:-96
    ArmL x 0:-40 0.16:-96 0.28:-20 0.4:-96 0.5:-20 0.66:20 0.74:-100 0.95:-96 1.2:-40
    ForearmL x 0:-96 0.16:-10 0.28:-110 0.4:-10 0.5:-110 0.66:-100 0.74:-6 0.95:-8 1.2:-96
    Hair x 0:20 0.3:70 0.5:70 0.74:80 1.2:20
)";
