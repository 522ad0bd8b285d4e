/*
 * Shows a cooldown that GameData keeps under a key. SetCoolTime hands the time over, and
 * afterUpdated reads it back at each update, so text, fill and callbacks follow the stored time
 * rather than a counter of their own.
 */
#include "ui/CooltimeItem.h"

#include "engine/LayoutBuilder.h"
#include "player/GameData.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/CooltimeItem.json", CooltimeItem)
}

void CooltimeItem::SetCoolTime(const std::string& key, int32_t nCoolTime, int32_t nCoolTimeMax)
{
    coolTimeKey = key;
    coolTimeMax = nCoolTimeMax;
    GameData::Inst()->AddCoolTime(key, static_cast<float>(nCoolTime), nCoolTimeMax);
    show(nCoolTime > 0);
}

void CooltimeItem::Set()
{
    if (!coolTimeKey.empty() && coolTimeMax != 0) SetCoolTime(coolTimeKey, coolTimeMax, coolTimeMax);
}

bool CooltimeItem::IsCoolTime() const { return GameData::Inst()->IsCoolTime(coolTimeKey); }

// Resets only the display: while the key still has a running time, the next update shows it again.
void CooltimeItem::Clear()
{
    if (spriteCoolTime.isMade()) spriteCoolTime->setFillAmount(0);
    if (labelCoolTime.isMade()) labelCoolTime->setText("");
    show(false);
}

void CooltimeItem::ClearKey()
{
    coolTimeKey.clear();
    coolTimeMax = 0;
}

void CooltimeItem::show(bool shows)
{
    // Hiding leaves parts alone that have not been made yet.
    if (shows || spriteCoolTime.isMade()) UICommon::Show(spriteCoolTime, shows);
    if (shows || labelCoolTime.isMade()) UICommon::Show(labelCoolTime, shows);
}

void CooltimeItem::created()
{
    Clear();
    // A slot mirrored by a negative scale fills the other way: an amount of 0.25 is drawn as 0.75.
    subtraction = object()->scale().x > 0;
}

void CooltimeItem::afterUpdated()
{
    const auto* time = GameData::Inst()->GetCoolTime(coolTimeKey);
    const bool cools = time != nullptr;
    if (cools) {
        labelCoolTime->setText(time->ToString());
        spriteCoolTime->setFillAmount(subtraction ? time->amount : 1 - time->amount);
    }
    show(cools); // also hides a cooldown that ended while the window was hidden
    // Calls back once per change, not at every update.
    if (std::exchange(wasCooling, cools) != cools) (cools ? onStartAction : onEndAction)();
}
