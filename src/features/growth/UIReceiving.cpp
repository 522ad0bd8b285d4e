/*
 * Fills the promotion panel from the table row of the next grade and sends the promotion request.
 * SetData looks up that row, keeps it in tblGradeup and then fills the preview, abilities, skills,
 * item costs and price from it. The preview is a task that changes the hair of a character model
 * shared with other windows, so OnSafeDisable has to stop the task and restore the model. When the
 * server replies, onGradeUp writes the new grade and gold into the local player data before it
 * refreshes the window.
 */
#include "features/growth/UIReceiving.h"

#include "assets/ResourceManager.h"
#include "core/LayerManager.h"
#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/growth/InterReceiving.h"
#include "features/items/UIEquip.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/BadgeManager.h"
#include "ui/InterMessage.h"
#include "ui/UICommon.h"
#include "ui/WhyNot.h"
#include "world/EntityMgr.h"
#include "world/EntityUIChar.h"
#include "world/PlayerBuildChar.h"

namespace
{
constexpr Color black = Color::rgb(0);

Held<_CREATURE_PC> own() { return PlayerAbilityTool::playerAbilityInfo.creaturePC(); }
// Prefers the grade in the creature record and falls back to the user's points if there is no
// record. onGradeUp therefore has to update both.
int32_t ownGrade() { return own() ? +own()->eGrade : user().nPoint[+ePOINT::GRADE]; }

/// Returns the player's character model, which several windows share. Null if there is no model, for example while the client
/// shuts down.
Ref<EntityUIChar> figure()
{
    const auto entities = EntityMgr::Get();
    return entities ? entities->uiCharacter : nullptr;
}

bool hasItems(const _TABLE_GradeUp& next)
{
    // A source with a value below 1 counts as met, so unused entries of the row do not block the
    // promotion.
    return std::ranges::all_of(next._srcItem, [](const auto& source) {
        return source.value < 1 || CountUsable(user(), source.id) >= source.value;
    });
}

bool canRise(const _TABLE_GradeUp& next)
{
    return hasItems(next) && user().nPoint[+ePOINT::LEVEL] >= next.dwgradelevel &&
           user().nPoint[+ePOINT::GOLD] >= next.dwgrade_gold1;
}
} // namespace

const _TABLE_GradeUp* UIReceiving::NextGrade()
{
    // At grade 3 this asks for dwgrade_no 4 of the player's class. Rows with a service step above
    // the current one are left out, so such a grade counts as no next grade.
    const auto rows =
        tables().Query("dwClass == {0} and dwgrade_no == {1} and dwServiceStep <= {2}", tables().mTableGradeUp,
                       +user().eClass, ownGrade() + 1, GameData::Inst()->dwServiceStep);
    return rows.empty() ? nullptr : rows.front();
}

bool UIReceiving::CanRise()
{
    // NextGrade reads the player's class, so it may only run once the user data exists. Without
    // user data the answer is false.
    const _TABLE_GradeUp* const next = GameData::Inst()->_UserData ? NextGrade() : nullptr;
    return next && canRise(*next);
}

void UIReceiving::SetData()
{
    // Must be set before CharacterView, because the preview task reads tblGradeup to choose the
    // shading.
    tblGradeup = NextGrade();
    CharacterView(ownGrade() + 1);
    goNext->setActive(tblGradeup);
    UICommon::Show(labelMessage, !tblGradeup);
    // Without a next grade no requirement is missing, so the reason stays empty and the next line
    // disables the button. It has to stay disabled then, because OnbtnReceiving dereferences
    // tblGradeup.
    EnableUnless(btnReceiving, !tblGradeup || canRise(*tblGradeup) ? "" : Localization::text("WhyNot.RedIsMissing"));
    if (!tblGradeup) btnReceiving->setEnabled(false);
    labelTitle->setText(tblGradeup ? text(241, tblGradeup->dwgrade_no) : text(242, ownGrade()));
    if (!tblGradeup) return labelMessage->setText(TableHelper::GetString(508));

    NextGradeAbility();
    labelReqLevel->setText(text(74, tblGradeup->dwgradelevel));
    labelPlace->setText(TableHelper::GetString(189));
    SetItemIcon();
    const bool canPay = user().nPoint[+ePOINT::GOLD] >= tblGradeup->dwgrade_gold1;
    btnValue->setText(UICommon::GetPrice(tblGradeup->dwgrade_gold1, canPay));
}

/// Shows the main abilities that the character would have after the promotion.
void UIReceiving::NextGradeAbility()
{
    const auto* const grade = tables().mTableGradeAbility.Find(tblGradeup->dwgrade_ab1);
    if (!grade) return;
    const PlayerAbilityInfo& from = PlayerAbilityTool::playerAbilityInfo;
    // A copy, so that the additions below do not change the table row.
    _ABILITY_INFO all = grade->info;
    for (const _ABILITY_INFO* source :
         {&from.baseAbility, &from.itemAbility, &from.starAbility, &from.monsterBookAbility, &from.passiveAbility,
          &from.petAbility, &from.petItemAbility, &from.titleAbility, &from.achieveAbility, &from.arenaAbility,
          &from.guildPassiveAbility, &from.addAbility, &from.auraAbility, &from.effectAbility, &from.clothBookAbility})
        all.Add(*source);
    // Comes after the loop because it has to work on the complete sum of all sources.
    from.CalculatePercent(all);
    UIEquip::ShowMainAbilities(nameValueBaseAbility, all.value);
}

void UIReceiving::SetItemIcon()
{
    goSkills->setActive(std::ranges::any_of(tblGradeup->_skill, [](int32_t skill) { return skill > 0; }));
    // Skills and source items share the index, so both arrays of the row need an entry for each
    // icon.
    for (size_t i = 0; i < itemicon.size(); ++i) {
        const int32_t skill = tblGradeup->_skill[i];
        skillicon[i]->object()->setActive(skill > 0);
        skillicon[i]->SetSkillData(skill);
        const auto& [id, needed] = tblGradeup->_srcItem[i];
        itemicon[i]->object()->setActive(id > 0);
        itemicon[i]->SetItemIcon(id, needed);
        const int64_t held = CountUsable(user(), id);
        UICommon::Show(itemCnt[i], needed > 0);
        // With 3 held and 5 needed the text is "[ff0000]3/5", where the prefix is a colour code
        // for red. With 5 held it is a plain "5/5".
        itemCnt[i]->setText(StringMng::Format(held < needed ? "[ff0000]{0}/{1}" : "{0}/{1}", held, needed));
    }
}

// ---- Preview

void UIReceiving::CharacterView(int32_t grade)
{
    // An earlier preview must end first, or it could still put its own hair on the model.
    preview.stop();
    if (!figure()) return;
    // The model stays hidden until ShowFigure has finished, or for good if the table has no looks
    // for this grade.
    figure()->SetVisible(false);
    const auto looks =
        tables().Query("dwGrade = {0} and dwSexType = {1} and dwClassifyForce = {2} and dwClass = {3}",
                       tables().mTableCreature, grade, +user().eGender, +user().eFaction, +user().eClass);
    if (looks.empty()) return;
    const std::string hair = looks.front()->szPartMesh[0];
    // The mesh name is cut at its first dot, so "abc.def" becomes "abc". A name without a dot is
    // used whole.
    preview = startTask(ShowFigure(
        StringMng::Format("Character/PC_{0}/Parts_{1}/{2}.prefab", GameData::GetSourceName(user().eClass, false),
                          user().eGender == eGENDER::GENDER_MALE ? "M" : "F", hair.substr(0, hair.find('.')))));
}

// Takes the path by value because the coroutine still needs it after CharacterView has returned.
// The character can disappear during a wait, so figure() is checked again after each one.
Task UIReceiving::ShowFigure(std::string hair)
{
    co_await Until([] { return !figure() || figure()->_PBC->loadUserEquipComplete(); }); // current hair has loaded
    if (!figure()) co_return;
    // Reset before the call, so that a callback that already runs during ChangeParts is not lost.
    isHairThere = false;
    figure()->_PBC->_character->ChangeParts(Character::eEquipParts::HAIR, hair, LayerManager::NGUI,
                                            {this, [this] { isHairThere = true; }});
    co_await Until([this] { return isHairThere; });
    if (!figure()) co_return;
    // Passes 0 if there is a next grade and 1 if there is none. OnSafeDisable sets 0 again for the
    // other windows.
    UIModelTexture::SetModelShader(figure()->entityGO, black, tblGradeup ? 0.0f : 1.0f);
    figure()->SetVisible(true);
}

/// Resets the character model, because other windows also use it.
void UIReceiving::OnSafeDisable()
{
    // Stopped first, because a running task could otherwise still change the hair or shading after
    // the reset below.
    preview.stop();
    if (const auto window = baseNGUI.as<InterReceiving>()) window->InitReceiving();
    if (!figure() || !ResourceManager::Get()) return; // the client is shutting down
    UIModelTexture::SetModelShader(figure()->entityGO, black, 0);
    figure()->SetVisible(true);
    EntityMgr::Get()->UIPlayerUpdate();
}

// ---- Promotion

void UIReceiving::OnbtnReceiving()
{
    Analytics::LogEvent("promotion_start");
    // Each serial keeps the position of its source item. If only entries 0 and 2 have an id,
    // entries 1 and 3 stay 0.
    std::array<int32_t, 4> serials{};
    for (size_t i = 0; i < serials.size(); ++i)
        if (const int32_t id = tblGradeup->_srcItem[i].id)
            if (const auto item = FindUsable(user(), id, 1)) serials[i] = item->nSerial;
    // Captures grade and price by value, because SetData may have changed tblGradeup by the time
    // the reply arrives.
    const auto risen = [this, reqGrade = ownGrade() + 1, gradeGold = tblGradeup->dwgrade_gold1](const auto& reply) {
        onGradeUp(*reply, reqGrade, gradeGold);
    };
    packets().Send_ReqGradeUp(covered(this, risen), serials);
}

void UIReceiving::onGradeUp(const _PACKET_RESPONSE_GRADE_UP& reply, int32_t reqGrade, int32_t gradeGold)
{
    UpdateItemData(user(), reply.NeedItemData);
    // The new grade and the remaining gold are worked out here from the values captured at the
    // request: 5000 gold and a price of 1200 leave 3800.
    user().nPoint[+ePOINT::GRADE] = reqGrade;
    user().nPoint[+ePOINT::GOLD] -= gradeGold;
    if (own()) own()->eGrade = static_cast<eGRADE>(reqGrade);
    const auto window = baseNGUI.as<InterReceiving>();
    window->FxReceiving();
    window->UpdateData();
    InterMessage::Set(text(242, reqGrade));
    BadgeManager::instance()->CheckBadgePath(NGType::SkillList);
}
