#pragma once

/// Numbers of object layers, and layer masks for ray casts and cameras.
class LayerManager
{
public:
    static constexpr int Default = 0; // ground
    static constexpr int TransparentFX = 1;
    static constexpr int Water = 4; // water surface
    static constexpr int NGUI = 8;
    static constexpr int Entity = 9;
    static constexpr int EntityMine = 10; // the player's own character
    static constexpr int PXCX = 11;       // triggers, beacons, colliders of NPCs
    static constexpr int PXCO = 12;
    static constexpr int POCX = 13;
    static constexpr int POCO = 14;
    static constexpr int QuickQuest = 16;
    static constexpr int WallSurface = 17;

    static constexpr int DefaultMask = 1 << Default;
    static constexpr int TransparentFXMask = 1 << TransparentFX;
    static constexpr int WaterMask = 1 << Water;
    static constexpr int EntityMask = 1 << Entity;
    static constexpr int EntityMineMask = 1 << EntityMine;
    static constexpr int PXCXMask = 1 << PXCX;
    static constexpr int PXCOMask = 1 << PXCO;
    static constexpr int POCXMask = 1 << POCX;
    static constexpr int POCOMask = 1 << POCO;
};
