/*
 * Brings the running client in line with the stored settings. Methods that pass a value on read it
 * from the field, so the field has to be set first. Two differ: UpdateQuality only shows a
 * message, and UpdateAutoAttackRange corrects its own field.
 */
#include "core/UserSetting.h"

#include "assets/AudioManager.h"
#include "engine/render/Window.h"
#include "tables/TableHelper.h"
#include "ui/MessageBox.h"
#include "world/EntityMgr.h"

namespace
{
void changeVolume(AudioManager::Volume type, int32_t percent)
{
    // A setting of 50 becomes 0.5.
    AudioManager::instance()->ChangeVolume(type, static_cast<float>(percent) / 100);
}
} // namespace

void UserSetting::UpdateQuality() const { MessageBox::Set(TableHelper::GetString(446)); }

void UserSetting::UpdateShadow() const { EntityMgr::instance()->ChangeShadow(shadow); }
void UserSetting::UpdateCostumeFX() const { EntityMgr::instance()->UpdateCostumeFX(); }
void UserSetting::UpdatePlayerFilter() const { EntityMgr::instance()->CheckVisiblePlayerAll(); }

void UserSetting::UpdatePlayerRange() const
{
    // A playerRange of 10 gives 1 + 150 * 0.01 = 2.5 metres, stored squared as 6.25. At 0, one
    // metre remains.
    const float metres = 1 + static_cast<float>(playerRange * 15) * 0.01f;
    EntityMgr::instance()->_playerVisibleDist = metres * metres;
}

void UserSetting::UpdateMainVolume() const { changeVolume(AudioManager::Main, mainVolume); }
void UserSetting::UpdateBgmVolume() const { changeVolume(AudioManager::Music, bgmVolume); }
void UserSetting::UpdateVoiceVolume() const { changeVolume(AudioManager::Voice, voiceVolume); }
void UserSetting::UpdateEffectVolume() const { changeVolume(AudioManager::Effect, effectVolume); }

void UserSetting::UpdateKeepScreenOn() const { Window::keepScreenOn(keepScreenOn != 0); }

void UserSetting::UpdateAutoAttackRange() { autoAttackRange = std::max(autoAttackRange, 1); }
