/*
 * Fills the target frame from one selected entity and keeps it in step with that entity's health.
 * SetEntity either switches at once through UpdateEntity or, while a dead target is still on
 * display, stores the newcomer for ShowNext. UpdateEntity resets the frame and fills it; from then
 * on afterUpdated compares the health each time it runs and starts the delayed bar on a change.
 * The end of that bar's tween calls HideIfGone, which clears the frame unless a switch is pending.
 */
#include "hud/InterTarget.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "features/growth/InterCharacterInfoOther.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"
#include "world/EntityNpc.h"
#include "world/overhead/UIEntityInfo.h"

#include <cmath>

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterTarget.prefab", InterTarget)

constexpr std::array<int32_t, 10> monsterGradeTable{0, 0, 0, 1, 0, 0, 2, 0, 0, 0};

// Never returns less than the current health, so the rate cannot exceed 1. With a recorded 100 and
// a current 120 the result is 120; without a record it is the current health itself.
int32_t maxHP(const Ref<Entity>& entity)
{
    constexpr size_t health = +eABILITY::HEALTH_POINT;
    const auto npc = entity.as<EntityNpc>();
    const float most = npc && npc->status ? npc->status->fAbility[health]
                       : entity->info     ? entity->info->fAbility[health]
                                          : 0;
    return std::max(static_cast<int32_t>(most), entity->curHp);
}

float rateHP(const Ref<Entity>& entity)
{
    const int32_t most = maxHP(entity);
    // Zero health with no recorded maximum gives 0 instead of a division by zero.
    return most > 0 ? static_cast<float>(entity->curHp) / static_cast<float>(most) : 0;
}

/// Returns the text for the entity's level. Empty if the entity has no record.
std::string levelText(const Ref<Entity>& entity)
{
    constexpr int32_t level = 717;
    const std::string format = TableHelper::GetString(level);
    const auto npc = entity.as<EntityNpc>();
    if (npc ? !npc->status : !entity->info) return "";
    if (!npc) return StringMng::Format(format, entity->info->nLevel);
    // Hides creature levels in this zone; players have returned above and keep their number.
    if (GameData::Inst()->curZoneType == eZONETYPE::ZONETYPE_SKULL_DUNGEON) return StringMng::Format(format, "???");
    return StringMng::Format(format, npc->status->nLevel);
}

/// Whether the entity is a character or creature, and not scenery.
bool isSomebody(const Ref<Entity>& entity)
{
    const auto npc = entity.as<EntityNpc>();
    // A creature without status still counts, and then gets a frame with an empty level and no
    // portrait.
    return npc ? !npc->environNpc : entity && entity->info;
}
} // namespace

void InterTarget::created()
{
    tweenHPDelay->onFinished.add(this, &InterTarget::HideIfGone);
    Clear();
}

void InterTarget::enabled() { particleFx->stop(); }

// Resets the display only. curEntity stays set, so callers that change the target assign it
// themselves.
void InterTarget::Clear()
{
    ShowContextMenu(false);
    goRoot->setActive(false);
    spriteFace->setSpriteName("");
    for (const auto& label : {labelLevel, labelName, labelHP, labelHPPercent}) label->setText("");
    labelName->setColor({});
    sliderHP->setValue(1);
    ShowGrade(0);
    UICommon::Show(baseAuraSlot, false);
    particleFx->stop();
}

void InterTarget::ShowGrade(int32_t mark)
{
    // Exactly one mark stays visible for 0 to 2; another value would hide them all.
    for (int32_t i = 0; i < std::ssize(spriteGrade); ++i) UICommon::Show(spriteGrade[i], i == mark);
}

// ---- Entity

bool InterTarget::isGone() const { return !curEntity || curEntity->_bIsDead; }

void InterTarget::SetEntity(const Ref<Entity>& entity)
{
    // Such a selection leaves the present target on display.
    if (entity && (entity->_type == eCREATURETYPE::NPC || entity == EntityMgr::instance()->_MyChar)) return;
    if (!goRoot->isOn() || !isGone()) return UpdateEntity(entity);
    nextEntity = entity;
    // The timer is already running, so a further selection only replaces nextEntity and the last
    // one wins.
    if (std::exchange(isSwitching, true)) return;
    CallAfter(0.5f, {this, &InterTarget::ShowNext});
}

void InterTarget::ShowNext()
{
    isSwitching = false;
    UpdateEntity(std::exchange(nextEntity, {}));
}

void InterTarget::UpdateEntity(const Ref<Entity>& entity)
{
    Clear();
    curEntity = entity;
    if (!isSomebody(entity)) return;
    goRoot->setActive(true);
    labelName->setText(entity->Name);
    sliderHP->setValue(rateHP(entity));
    // Must follow the slider's new value, because the percentage is read from sliderHP.
    ShowState();
    tweenHPDelay->UpdateSlider(sliderHP->value(), true);
    ShowIdentity();
    SetBuffData();
}

void InterTarget::ShowIdentity()
{
    if (const auto npc = curEntity.as<EntityNpc>()) {
        if (!npc->status) return;
        const _TABLE_CREATURE* const row = TableManager::instance()->mTableCreature.Find(npc->status->nTableID);
        if (!row) return;
        AtlasLink::UISprite(spriteFace, row->dwIcon_index, true);
        if (row->dwType != eCREATURETYPE::MONSTER) return;
        const auto grade = static_cast<size_t>(row->dwGrade);
        // Grade 3 gives mark 1 and grade 6 gives mark 2. Grades past the table, and negative ones,
        // which the cast makes huge, fall back to 0.
        ShowGrade(grade < monsterGradeTable.size() ? monsterGradeTable[grade] : 0);
        labelName->setColor(UIEntityInfo::NameColor(row->dwGrade));
    } else if (const auto& player = curEntity->info) {
        AtlasLink::UISprite(spriteFace, GameData::GetClassIcon(player->eGender, player->eClass), true);
    }
}

// ---- Auras

void InterTarget::UpdateBuffData(const Ref<Entity>& en)
{
    if (en && en == curEntity) SetBuffData();
}

void InterTarget::SetBuffData()
{
    // Slots are rebuilt from scratch on each call; without this, old auras would remain beside the
    // new ones.
    UICommon::DestroyActiveChild(uiTablebAura->object());
    const auto npc = curEntity.as<EntityNpc>();
    const auto show = [this](const auto& record) {
        if (!record) return;
        for (const _AURA_DATA& aura : record->AuraData)
            if (aura.nAuraID != 0) baseAuraSlot.copy(uiTablebAura->object())->SetData(aura);
    };
    if (npc)
        show(npc->status);
    else if (curEntity)
        show(curEntity->info);
    uiTablebAura->reposition();
}

// ---- State

void InterTarget::ShowState()
{
    labelLevel->setText(levelText(curEntity));
    labelHP->setText(StringMng::Format("{0}/{1}", UICommon::GetDigitNumber(curEntity->curHp),
                                       UICommon::GetDigitNumber(maxHP(curEntity))));
    // Rounds to the nearest whole number, so 1 of 300 shows 0% while the entity still lives.
    labelHPPercent->setText(StringMng::Format("{0}%", std::lround(sliderHP->value() * 100)));
}

void InterTarget::afterUpdated()
{
    if (!goRoot->isActive()) return;
    if (!curEntity) { // despawned
        // A running tween calls HideIfGone when it finishes; without one, nothing else would hide
        // the frame.
        if (!tweenHPDelay->isEnabled()) HideIfGone();
        return;
    }
    const float rate = rateHP(curEntity);
    // Equal health and maximum give an identical quotient, so the exact comparison reacts only to
    // a real change.
    if (sliderHP->value() != rate) {
        tweenHPDelay->UpdateSyncEnd();
        tweenHPDelay->Play(rate);
        particleFx->play();
        sliderHP->setValue(rate);
    }
    ShowState();
}

void InterTarget::HideIfGone()
{
    // During a switch the frame stays up until ShowNext replaces its content.
    if (!isSwitching && isGone()) Clear();
}

// ---- Context menu

void InterTarget::ShowContextMenu(bool bShow)
{
    boxCollider->object()->setActive(bShow);
    uiTable->object()->setActive(bShow);
}

void InterTarget::OnClickInfo()
{
    if (curEntity && curEntity->info && curEntity->isOtherPlayer()) ShowContextMenu(true);
}

void InterTarget::OnPlayerDetail()
{
    ShowContextMenu(false);
    // The target can vanish while the menu is open, so it is checked again here.
    if (!curEntity || !curEntity->info) return;
    NGUIManager::instance()
        ->GetUI<InterCharacterInfoOther>(NGType::CharacterInfoOther, true)
        ->OnOpen(static_cast<int32_t>(curEntity->info->dwPlayerID));
}
