/*
 * Checks that the Update methods of the settings pass percentages on to the running entity and
 * audio managers, converted to their units.
 */
#include "core/UserSetting.h"
#include "assets/AudioManager.h"
#include "world/EntityMgr.h"

#include <gtest/gtest.h>

TEST(UserSetting, AppliesChangesToTheRunningGame)
{
    UserSetting setting;
    // The distance grows evenly from 1 to 16 and is stored squared: 50 percent gives 8.5, and 8.5
    // * 8.5 = 72.25.
    for (const auto& [percent, squareMetres] : {std::pair(0, 1.f), std::pair(50, 72.25f), std::pair(100, 256.f)}) {
        setting.playerRange = percent;
        setting.UpdatePlayerRange();
        EXPECT_FLOAT_EQ(EntityMgr::instance()->_playerVisibleDist, squareMetres);
    }
    setting.autoAttackRange = 0;
    setting.UpdateAutoAttackRange();
    // The lower limit is written back into the setting itself.
    EXPECT_EQ(setting.autoAttackRange, 1);

    setting.mainVolume = 50;
    setting.bgmVolume = 20;
    setting.voiceVolume = 40;
    setting.effectVolume = 80;
    setting.UpdateMainVolume();
    setting.UpdateBgmVolume();
    setting.UpdateVoiceVolume();
    setting.UpdateEffectVolume();
    const auto sound = AudioManager::instance();
    // Each channel is scaled by the main volume: 0.5 * 0.2 = 0.1.
    EXPECT_FLOAT_EQ(sound->_BgmVolume(), 0.1f);
    EXPECT_FLOAT_EQ(sound->_VoiceVolume(), 0.2f);
    EXPECT_FLOAT_EQ(sound->_EffectVolume(), 0.4f);
}
