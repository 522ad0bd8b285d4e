#pragma once

#include "engine/Fields.h"

#include <cstdint>

/// What the player has chosen in the settings window. GameData keeps it, loads it and saves it.
struct UserSetting
{
    static constexpr const char* settingsKey = "UserSetting";
    /// There once the order of the potions is the player's choice. Who copies the settings copies this, too.
    static constexpr const char* potionOrderKey = "PotionOrder";

    int32_t quality = 3;      // of the graphics
    int32_t resolution = 3;   // 0 to 3: 360, 540, 720 or 1080 lines
    int32_t shadow = 3;       // of characters
    int32_t fx = 1;           // attack effects: 0 none, 1 all, 2 only the own
    int32_t costumeFX = 1;    // costume effects: 0 none, 1 all, 2 only the own
    int32_t shake = 1;        // of the camera
    int32_t playerFilter = 0; // 0 all, 1 none, 2 party, 3 guild, 4 party and guild, 5 who may be attacked, 6 only names
    int32_t playerRange = 100;
    bool touchMove = true;
    bool allowFriend = true; // whose party invitations are welcome: friends', …
    bool allowMunpa = true;  // … the guild's, …
    bool allowHero = true;   // … everybody else's
    int32_t mainVolume = 60; // in percent, as are the next three
    int32_t bgmVolume = 60;
    int32_t voiceVolume = 60;
    int32_t effectVolume = 60;
    int32_t keepScreenOn = 1;     // 0: it may go dark while nobody touches anything
    int32_t autoAttackRange = 20; // metres, at least 1
    bool autoAttackReturn = true;
    int32_t autoPotionHPValue = 60; // percent of the maximum, below which a potion is taken
    int32_t autoPotionMPValue = 60;
    int32_t autoPotionHPType = 1; // 0: the weakest potion first, 1: the strongest
    int32_t autoPotionMPType = 1;
    bool evadeMonster = false; // does not fight back
    bool autoSummon = true;

    // For earlier versions: nothing has ever read these, but a client of then expects them where the rest is stored.
    int32_t vibration = 0, alarmLoud = 1, alarmGame = 1, alarmNotice = 1, itemAcquireType = 0;
    bool autoAttack = true;

    // Each is called after a change of its field. All other fields are read when they are needed.
    void UpdateQuality() const; // and the resolution: at the next start, which a message says
    void UpdateResolution() const { UpdateQuality(); }
    void UpdateShadow() const;
    void UpdateCostumeFX() const;
    void UpdatePlayerFilter() const;
    void UpdatePlayerRange() const;
    void UpdateMainVolume() const;
    void UpdateBgmVolume() const;
    void UpdateVoiceVolume() const;
    void UpdateEffectVolume() const;
    void UpdateKeepScreenOn() const;
    void UpdateAutoAttackRange();

    FIELDS(quality, resolution, shadow, fx, costumeFX, shake, playerFilter, playerRange, touchMove, allowFriend,
           allowMunpa, allowHero, mainVolume, bgmVolume, voiceVolume, effectVolume, vibration, keepScreenOn, alarmLoud,
           alarmGame, alarmNotice, autoAttackRange, autoAttackReturn, autoPotionHPValue, autoPotionMPValue,
           autoPotionHPType, autoPotionMPType, itemAcquireType, evadeMonster, autoAttack, autoSummon)
};
