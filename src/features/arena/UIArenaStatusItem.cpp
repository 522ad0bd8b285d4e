/*
 * Shows one fighter's level, health and other details, in one of two ways. SetEntity keeps a
 * reference to a character, and UpdateEntityInfo then reads health and mana from it, using CurHP,
 * MaxHP, CurMP and MaxMP to touch the widgets only after a change. SetPlayer instead stores ids
 * and a maximum health, and the bar then follows either a value passed to UpdatePlayerHP or the
 * character found by sequence id. The owner has to call the update methods repeatedly, as nothing
 * here runs by itself.
 */
#include "features/arena/UIArenaStatusItem.h"

#include "core/StringMng.h"
#include "net/protocol/records/Creatures.h"
#include "player/GameData.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"
#include "world/EntityPlayer.h"

namespace
{
std::string levelText(int32_t level) { return StringMng::Format(TableHelper::GetString(717), level); }

// A maximum of 0 gives an empty bar instead of a division by zero.
float share(float points, float most) { return most > 0 ? points / most : 0; }
} // namespace

void UIArenaStatusItem::Clear()
{
    entityPlayer = nullptr;
    // The displayed values must be reset together with the labels. Otherwise a new fighter with
    // the same numbers would count as unchanged and the labels would stay blank.
    MaxHP = CurHP = MaxMP = CurMP = 0;
    for (const auto& sprite : {spriteClassMark, spriteClassFace})
        if (sprite) sprite->setSpriteName("0");
    for (const auto& label : {labelLevel, labelPower, labelHP, labelMP}) label->setText("");
    if (petItem) petItem->Clear();
    // Bars start full, so a fighter who enters with full health does not set off the effects in
    // UpdateEntityInfo.
    for (const auto& bar : {sliderHP, sliderMP}) bar->setValue(1);
    if (particleFx) particleFx->stop();
    UICommon::Show(spriteBlock, false);
}

void UIArenaStatusItem::SetEntity(const Ref<EntityPlayer>& player)
{
    // Clearing comes first, so a null player or one without info leaves a blank panel rather than
    // the previous fighter's data.
    Clear();
    entityPlayer = player;
    if (!player || !player->info) return;
    const _CREATURE_PC& info = *player->info;
    if (spriteClassMark) spriteClassMark->setSpriteName(StringMng::Format("UI_Party_icon_0{0}", +info.eClass));
    if (spriteClassFace) AtlasLink::UISprite(spriteClassFace, GameData::GetClassIcon(info.eGender, info.eClass));
    labelLevel->setText(levelText(info.nLevel));
    labelPower->setText(UICommon::GetDigitNumber(player->nfightingPower()));
    const _PET_DATA& pet = info.SummonPet[0];
    // The pet item gets its own copy of the pet data, separate from the character's info.
    if (petItem) petItem->SetData(std::make_shared<_PET_DATA>(pet), true, true);
    if (spritePet) {
        const _TABLE_Pet* const row = TableManager::instance()->mTablePet.Find(pet.nPetID);
        UICommon::Show(spritePet, row != nullptr);
        if (row) AtlasLink::UISprite(spritePet, static_cast<uint32_t>(row->dwIcon));
    }
    if (tweenHPDelay) tweenHPDelay->UpdateSlider(1, true);
    UpdateEntityInfo();
}

void UIArenaStatusItem::UpdateEntityInfo()
{
    if (!entityPlayer || !entityPlayer->info) return;
    const auto& ability = entityPlayer->info->fAbility;
    // Returns whether the numbers differ from those displayed, and if so stores them and rewrites
    // the label. 500 of 2000 points read "500 / 2,000".
    const auto show = [](int32_t points, int32_t most, int32_t& shown, int32_t& shownMost, const Opt<Label>& label) {
        if (points == shown && most == shownMost) return false;
        shown = points;
        shownMost = most;
        label->setText(StringMng::Format("{0:N0} / {1:N0}", points, most));
        return true;
    };
    const auto most = [&](eABILITY kind) { return static_cast<int32_t>(ability[+kind]); };
    // Health below 0 is displayed as 0.
    const int32_t hp = std::max(entityPlayer->curHp, 0);
    // `show` stands before the check of sliderHP so that the label is updated even on a layout
    // without a health bar.
    if (show(hp, most(eABILITY::HEALTH_POINT), CurHP, MaxHP, labelHP) && sliderHP) {
        const float value = share(static_cast<float>(CurHP), static_cast<float>(MaxHP));
        // The old bar value has to be compared before setValue overwrites it. A change from
        // 500/1000 to 1000/2000 rewrites the text but leaves the share at 0.5, so no effect plays.
        if (value != sliderHP->value()) {
            if (tweenHPDelay) tweenHPDelay->Play(value);
            if (particleFx) particleFx->play();
        }
        sliderHP->setValue(value);
    }
    if (show(entityPlayer->curMP, most(eABILITY::MANA_POINT), CurMP, MaxMP, labelMP))
        sliderMP->setValue(share(static_cast<float>(CurMP), static_cast<float>(MaxMP)));
}

// ---- Team members

void UIArenaStatusItem::SetPlayer(const _CREATURE_PC& pcInfo)
{
    playerID = pcInfo.dwPlayerID;
    sequenceID = pcInfo.nSequenceID;
    // Must be set before UpdatePlayerHP, which divides by it.
    maxHP = pcInfo.fAbility[+eABILITY::HEALTH_POINT];
    UpdatePlayerHP(pcInfo.nPoint[+ePOINT::HP]);
    labelLevel->setText(levelText(pcInfo.nLevel));
    if (spriteClassFace) AtlasLink::UISprite(spriteClassFace, GameData::GetClassIcon(pcInfo.eGender, pcInfo.eClass));
    // Player id 0 means that the slot has no player, so it is covered.
    SetBlock(playerID == 0);
}

void UIArenaStatusItem::UpdatePlayerHP(int32_t hp) { sliderHP->setValue(share(static_cast<float>(hp), maxHP)); }

// While the character is not loaded, the bar keeps its last value. The maximum is read again each
// time, so the share stays right if it changes during the match.
void UIArenaStatusItem::UpdatePlayerHP()
{
    const auto player = EntityMgr::instance()->FindID(sequenceID).as<EntityPlayer>();
    if (!player || !player->info) return;
    maxHP = player->info->fAbility[+eABILITY::HEALTH_POINT];
    UpdatePlayerHP(player->curHp);
}

void UIArenaStatusItem::SetBlock(bool block)
{
    UICommon::Show(spriteBlock, block);
    UICommon::Show(spriteClassFace, !block);
}

// Works in both directions: a fighter missing from a later list is uncovered again.
void UIArenaStatusItem::SetLeave(std::span<const uint32_t> leave)
{
    SetBlock(std::ranges::find(leave, playerID) != leave.end());
}
