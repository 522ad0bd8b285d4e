#pragma once

#include "engine/Fields.h"

#include <cstdint>

/// The player's settings. Loaded and saved by GameData.
struct UserSetting
{
    static constexpr const char* settingsKey = "UserSetting";
    /// Key of a marker in the stored settings. Without the marker, GameData resets the order of potions when it loads the
    /// settings.
    static constexpr const char* potionOrderKey = "PotionOrder";

    int32_t quality = 3;      // graphics quality
    int32_t resolution = 3;   // 0 to 3: 360, 540, 720 or 1080 lines
    int32_t shadow = 3;       // shadows of characters
    int32_t fx = 1;           // attack effects: 0 none, 1 all, 2 own character only
    int32_t costumeFX = 1;    // costume effects: 0 none, 1 all, 2 own character only
    int32_t shake = 1;        // camera shake
    int32_t playerFilter = 0; // 0 all, 1 none, 2 party, 3 guild, 4 party and guild, 5 attackable players, 6 names only
    int32_t playerRange = 100;
    bool touchMove = true;
    bool allowFriend = true; // accept party invitations from friends
    bool allowMunpa = true;  // from guild members
    bool allowHero = true;   // from all other players
    int32_t mainVolume = 60; // percent, as the next three
    int32_t bgmVolume = 60;
    int32_t voiceVolume = 60;
    int32_t effectVolume = 60;
    int32_t keepScreenOn = 1;     // 0: allow the screen saver
    int32_t autoAttackRange = 20; // metres, at least 1
    bool autoAttackReturn = true;
    int32_t autoPotionHPValue = 60; // percent; potions are used below it
    int32_t autoPotionMPValue = 60;
    int32_t autoPotionHPType = 1; // 0: weakest potion first, 1: strongest first
    int32_t autoPotionMPType = 1;
    bool evadeMonster = false; // ignore attacks
    bool autoSummon = true;

    // Unused. Kept in the stored settings for earlier clients, which expect them.
    int32_t vibration = 0, alarmLoud = 1, alarmGame = 1, alarmNotice = 1, itemAcquireType = 0;
    bool autoAttack = true;

    // Apply a changed field. Fields without such a function are read when needed.
    void UpdateQuality() const; // resolution and quality apply after a restart; shows a message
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
