/*
 * Shows the guild's skills, buys their buffs and raises their levels. SetData joins the
 * first-level rows of the skill table with the levels in UIGuild::_sLoadMunpa and makes an item
 * for each; UpdateInfo then shows the item of the selected group and sets the buttons. Buffs are
 * paid from the player's guild coins, while raising a level is weighed against the guild's own
 * points and gold. A purchase updates the player from its reply, whereas a refusal or a level
 * change reloads the guild.
 */
#include "features/guild/UIGuildSkill.h"

#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/guild/ManorAuras.h"
#include "features/guild/UIGuild.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/Dates.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

namespace
{
PART("UI/Parts/UIGuildSkill.json", UIGuildSkill)
PART("UI/Parts/UIGuildSkillItem.json", UIGuildSkillItem)
PART("UI/Parts/UIGuildSkillPopup.json", UIGuildSkillPopup)

constexpr int32_t highestLevel = 10;

/// Shows up to two abilities of a skill level.
void ShowAbilities(int32_t id, const Ref<Label>& first, const Ref<Label>& second)
{
    std::vector<std::string> lines;
    if (const auto* const row = id ? TableManager::instance()->mTableAuraAbility.Find(id) : nullptr)
        for (int32_t i = 0; i < +eABILITY::TOTAL_ABILITY; ++i) {
            const auto value = [&](int32_t index) { return row->info.value[static_cast<size_t>(index)]; };
            // The maximum attack gets no line of its own, as it is joined to the minimum at the
            // index before it: 10 and 20 become one line, Attack with 10~20 if the values are
            // formatted plainly.
            if (value(i) <= 0 || i == +eABILITY::PHYSICAL_OFFENCE_MAX) continue;
            std::string name = GameData::GetAbilityName(i), amount = GameData::GetAbilityValue(i, value(i));
            if (i == +eABILITY::PHYSICAL_OFFENCE_MIN && value(i + 1) > 0) {
                name = Localization::text("Attack");
                amount += "~" + GameData::GetAbilityValue(i + 1, value(i + 1));
            }
            lines.push_back(text(317, name, amount));
        }
    first->setText(lines.empty() ? "" : lines.front());
    second->setText(lines.size() < 2 ? "" : lines.back());
}
} // namespace

// ---- List item

void UIGuildSkillItem::SetData(const _TABLE_GUILDBOOK& first, int32_t learned, Action chosen)
{
    _ClickCallBack = std::move(chosen);
    auto& tables = *TableManager::instance();
    const int32_t shown = learned ? learned : first.dwguild_passiveId;
    const auto* const level = tables.mTableGuildBook.Find(shown);
    // Without a learned level, the first level is both the one shown and the one to learn next.
    // The ids of successive levels must be consecutive: learned 205 gives 206 as the next.
    data = {.group = first.dwSkillGroup,
            .skillid = learned,
            .upskillid = learned ? learned + 1 : shown,
            .level = level ? level->dwSkillLevel : 1,
            .bLearn = learned != 0};
    // The point, gold and guild level demands belong to the next level, while nCost below comes
    // from the level shown. Without a next row they keep the values of a fresh record.
    if (const auto* const next = tables.mTableGuildBook.Find(data.upskillid)) {
        data.nPoint = next->dwPoint;
        data.nGold = next->dwGold;
        data.nReqLevel = next->dwReqLevel;
    }
    if (const auto* const passive = tables.mTableGuildPassive.Find(shown)) {
        data.szName = passive->PassiveName();
        data.nCost = passive->dwreq_guild_gold;
        AtlasLink::UISprite(sprite, static_cast<uint32_t>(passive->dwIcon_index), false, !learned);
        labelExplain->setText(passive->Description());
    }
    labelName->setText(data.szName);
    labelLevel->setText(text(717, learned ? data.level : 0));
    for (const auto& label : {labelName, labelLevel}) label->setAlpha(learned ? 1 : 0.6f);
    labelTime->setText("");
}

// Refreshes the remaining time from the player's auras, matched by the row id of the learned
// level. Without such an aura the label is empty, so a buff that isn't running shows no time.
void UIGuildSkillItem::updated()
{
    if (!data.bLearn) return;
    const auto aura = std::ranges::find(user().AuraData, data.skillid, &_AURA_DATA::nAuraID);
    const std::string left =
        aura == user().AuraData.end()
            ? ""
            : UICommon::GetStringTimeSpanSimple(GetDateTime(aura->DateTime) - GameData::Inst()->GetServerDateTimeNow());
    labelTime->setText(left.empty() ? "" : TableHelper::GetString(480) + " " + left);
}

void UIGuildSkillPopup::Open(const std::vector<MunpaSkill>& skills)
{
    // Slots of the previous purchase go first, or they would be listed again.
    UICommon::DestroyActiveChild(uiTable->object());
    OnOpen({});
    for (const MunpaSkill& skill : skills) {
        const auto slot = slotItem.copy(uiTable->object());
        if (const auto* const passive = TableManager::instance()->mTableGuildPassive.Find(skill.skillid))
            AtlasLink::UISprite(slot->spriteIcon, static_cast<uint32_t>(passive->dwIcon_index), true);
        slot->SetName(skill.szName);
        slot->labelLevel->setText(text(717, skill.level));
    }
    uiTable->repositionLater();
}

// ---- Page

void UIGuildSkill::OnOpen()
{
    UIInternalBase::OnOpen();
    popup1->object()->setActive(false);
    SetData();
    Reload(); // levels may have changed
}

void UIGuildSkill::Reload()
{
    const auto loaded = [this] {
        if (isActive()) SetData();
    };
    UIGuild::RequestLoadMunpa(user().MunpaData.dwMunpaID, {this, loaded});
}

void UIGuildSkill::SetData()
{
    // Nothing can be built before the guild has been loaded; Reload calls this again afterwards.
    if (!UIGuild::_sLoadMunpa) return;
    UICommon::DestroyActiveChild(uiTable->object());
    _ItemList.clear();
    _skillList.clear();
    auto& tables = *TableManager::instance();
    for (const _TABLE_GUILDBOOK* const first : tables.Query("dwReqSkill == 0", tables.mTableGuildBook)) {
        const int32_t group = first->dwSkillGroup;
        int32_t learned = 0;
        // The guild's list holds row ids of any level, so each is traced back to its group to find
        // the learned one.
        for (const MunpaSkill& skill : UIGuild::_sLoadMunpa->munpaskills)
            if (const auto* const row = tables.mTableGuildBook.Find(skill.skillid); row && row->dwSkillGroup == group)
                learned = skill.skillid;
        const auto row = skillItem.copy(uiTable->object());
        row->SetData(*first, learned, {this, [this, group] {
                                           _group = group;
                                           UpdateInfo();
                                       }});
        // Taken after SetData has filled the data, because the list holds copies.
        if (learned) _skillList.push_back(row->data);
        _ItemList[group] = row;
    }
    uiTable->reposition();
    // A valid selection survives the rebuild. Otherwise the first learned skill is selected, or
    // the lowest group number if none is learned.
    if (!_ItemList.contains(_group) && !_ItemList.empty())
        _group = _skillList.empty() ? _ItemList.begin()->first : _skillList.front().group;
    UpdateInfo();
}

void UIGuildSkill::UpdateInfo()
{
    if (!_ItemList.contains(_group)) return;
    const MunpaSkill& data = _ItemList.at(_group)->data;
    // Item data of an unlearned skill carries its first level, which counts as 0 here.
    const int32_t level = data.bLearn ? data.level : 0;
    const bool isHighest = level == highestLevel;
    if (const auto* const passive =
            TableManager::instance()->mTableGuildPassive.Find(data.bLearn ? data.skillid : data.upskillid))
        AtlasLink::UISprite(sprIcon, static_cast<uint32_t>(passive->dwIcon_index));
    labelName->setText(data.szName);
    labelLevel->setText(text(77, level));
    ShowAbilities(data.skillid, labelText, labelText2);
    labelNextLevel->setText(text(78, level + 1));
    // An id of 0 empties the labels, as the highest level has no next one to show.
    ShowAbilities(isHighest ? 0 : data.upskillid, labelNextText, labelNextText2);
    labelNotice->setText(text(84, data.nReqLevel));
    for (const auto& label : {labelNextLevel, labelNotice}) UICommon::Show(label, !isHighest);

    // Buying all covers the learned skills only: costs of 50, 30 and 20 need 100 guild coins.
    int32_t costOfAll = 0;
    for (const MunpaSkill& skill : _skillList) costOfAll += skill.nCost;
    labelManyBuyMG->setText(UICommon::GetDigitNumber(costOfAll));
    labelOneBuyMG->setText(UICommon::GetDigitNumber(data.nCost));
    const int32_t own = user().nPoint[+ePOINT::MUNPAGOLD];
    const LoadMunpa& guild = *UIGuild::_sLoadMunpa;
    labelLevelUpMG->setText(UICommon::GetPrice(data.nPoint, guild.point >= data.nPoint));
    labelLevelUpGold->setText(UICommon::GetPrice(data.nGold, guild.gold >= data.nGold));
    UICommon::SetEnable(btnManyBuy, !_skillList.empty() && own >= costOfAll);
    UICommon::SetEnable(btnOneBuy, data.bLearn && own >= data.nCost);
    // Hidden from players who don't manage the guild and at the highest level; otherwise enabled
    // when the guild's gold, points and level all suffice.
    UICommon::Show(btnLevelUp, GameData::Inst()->bIsGuildManager() && !isHighest);
    UICommon::SetEnable(btnLevelUp,
                        guild.gold >= data.nGold && guild.point >= data.nPoint && guild.level >= data.nReqLevel);
}

void UIGuildSkill::Buy(const std::vector<MunpaSkill>& skills)
{
    std::vector<int32_t> ids;
    for (const MunpaSkill& skill : skills) ids.push_back(skill.skillid);
    // The skills are copied into the handler, since SetData may rebuild _skillList before the
    // reply. Balances and auras are stored even if the page has closed; only the display depends
    // on it.
    const auto bought = [self = Ref(this), skills](const Held<_PACKET_RESPONSE_MUNPA_BUY_SKILL>& reply) {
        user().nPoint[+ePOINT::MUNPAPOINT] = reply->nMunpaPoint;
        user().nPoint[+ePOINT::MUNPAGOLD] = reply->nMunpaGold;
        TakeAuras(*reply);
        if (!self || !self->isActive()) return;
        self->UpdateInfo();
        self->popup1->Open(skills);
    };
    const auto refused = [self = Ref(this)](int32_t) { // its level may have changed
        if (self && self->isActive()) self->Reload();
    };
    packets().Send_ReqMunpaBuySkill(covered(bought, refused), user().MunpaData.dwMunpaID, ids);
}

void UIGuildSkill::OnbtnLevelUp()
{
    // Used for success and refusal alike: either way the loaded levels may be out of date, and
    // UpdateInfo alone would not fetch them.
    const auto show = [this](const auto&) { // or raised by another leader
        if (isActive()) Reload();
    };
    packets().Send_RegistMunpaSkill(covered(this, show, show), user().MunpaData.dwMunpaID,
                                    _ItemList.at(_group)->data.upskillid);
}
