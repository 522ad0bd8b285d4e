/*
 * Fills the nameplate of an entity and stacks its visible lines. SetEntity resets the optional
 * lines and then runs the single updates, which can also be called alone when something changes.
 * CloseUp moves the lines together from the name upwards and ends with Measure, whose bounds
 * UIEntityText uses to keep names apart. HP is kept within its limits, and the bar shows only
 * while some is missing.
 */
#include "world/overhead/UIEntityInfo.h"

#include "assets/ResourceManager.h"
#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"
#include "hud/UIMapLocal.h"
#include "player/Creatures.h"
#include "player/GameData.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/Row.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"
#include "world/ArenaMatch.h"
#include "world/EntityMgr.h"
#include "world/EntityNpc.h"
#include "world/EntityPlayer.h"
#include "world/NpcBuild.h"
#include "world/overhead/BalloonMySelf.h"
#include "world/overhead/UICanvas.h"
#include "world/overhead/UIEntityText.h"
#include "world/OwnParty.h"

#include <charconv>

namespace
{
PART("UI/Parts/UIEntityInfo.json", UIEntityInfo)

constexpr float besideName = 10, lineHeight = 24;

/// Reads a hexadecimal RGB colour, with the alpha of `before`. Returns `before` if `text` is not a hexadecimal number. Trims
/// `text`.
Color colorOf(FixedText<7>& text, Color before)
{
    text.removeNuls();
    text = std::string(trimmed(text.view()));
    // Taken only after trimming, as the view points into `text`.
    const std::string_view digits = text.view();
    uint32_t rgb = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), rgb, 16);
    // from_chars also succeeds if only the beginning is a number: "FF80GG" would pass as FF80.
    // Empty text gives an error, and so keeps the old colour.
    const bool isNumber = error == std::errc() && end == digits.data() + digits.size();
    return isNumber ? UICommon::ColorRGB(rgb, before.a) : before;
}

/// Whether the HP bar of a player is blue. Blue marks the blue team in the team arena, allies in a faction or guild war, and
/// party members elsewhere.
bool isBlue(const EntityPlayer& player)
{
    const uint32_t id = player.info->dwPlayerID;
    // The order matters: in the team arena the team decides, even for party members.
    if (ArenaMatch::arenaType == ArenaMatch::ARENATYPE::TEAM)
        return ArenaMatch::GetTeamColor(id) == ArenaMatch::TeamColor::Blue;
    // Whoever cannot be attacked counts as an ally.
    if (isWar(GameData::Inst()->curZoneType)) return !player.IsAttackable();
    return OwnParty::IsMyParty(id);
}

void moveX(const Ref<Widget>& widget, float x)
{
    const Vec3 place = widget->object()->position();
    widget->object()->setPosition({std::round(x), place.y, place.z});
}
} // namespace

// ---- Title

void UIEntityTitle::SetData(int32_t nTitleID)
{
    // Stored even if the id is unknown, so that an effect still loading for the previous title is
    // dropped on arrival.
    titleID_ = nTitleID;
    const _TABLE_TITLE* const row = TableManager::instance()->mTableTitle.Find(nTitleID);
    object()->setActive(row != nullptr);
    if (row && textTitle && ImageGrade) {
        textTitle->setText(row->TitleName());
        // Removes the effect of the previous title, which is a child of the image.
        UICommon::DestroyAllChild(ImageGrade->object());
        ShowGrade(row->dwTitleGrade, row->szTitlefx);
    }
    // The title's line may have appeared or vanished, so the lines of the nameplate must be
    // stacked again.
    if (const auto info = object()->getAbove<UIEntityInfo>()) info->CloseUp();
}

void UIEntityTitle::ShowGrade(int32_t grade, const std::string& effect)
{
    const auto canvas = UICanvas::Get();
    const auto& grades = canvas->titleGrade;
    // Grade 1 has index 0. Grade 0 gives a huge index, which is never used: such a title can have
    // an effect, but no sprite.
    const auto index = static_cast<size_t>(grade - 1);
    ImageGrade->setSpriteName("");
    // A grade beyond the list shows neither sprite nor effect.
    if (grade > 0 && index >= grades.size()) return;

    const bool hasEffect = effect.starts_with("fx/");
    ImageGrade->setEnabled(!hasEffect);
    if (hasEffect) {
        // Another title may be set while it is loading.
        const auto arrived = [this, titleID = titleID_](const Held<ObjectTemplate>& look) {
            if (look && titleID == titleID_) look->make(ImageGrade->object());
        };
        return ResourceManager::instance()->LoadAsync<ObjectTemplate>(effect, {this, arrived});
    }
    if (grade < 1) return;
    ImageGrade->setSpriteName(grades[index]);
    // The list of offsets may be shorter than that of the sprites; the image then keeps its
    // height. An offset of 5 sets y to 2.5.
    if (index >= canvas->titleGradeOffsetY.size()) return;
    const Vec3 place = ImageGrade->object()->position();
    ImageGrade->object()->setPosition({place.x, static_cast<float>(canvas->titleGradeOffsetY[index]) * 0.5f, place.z});
}

// ---- Name

void UIEntityInfo::SetEntity(const Ref<Entity>& entity, const Ref<UIEntityText>& entityText)
{
    entity_ = entity;
    if (!entity) return object()->setActive(false);
    // `entityText` must not be null if there is an entity.
    parent = entityText;
    // Does not show the nameplate while the text's balloonMySelf is on. Without a balloonMySelf,
    // the nameplate keeps its state.
    if (parent->balloonMySelf && !parent->balloonMySelf->object()->isOn()) object()->setActive(true);

    // Clears what a previous entity left behind. The updates below turn on only what applies to
    // the new one.
    for (const Ref<Widget>& widget :
         {Ref<Widget>(textMunpa), Ref<Widget>(imageMunpaMark), Ref<Widget>(imageFaction), Ref<Widget>(imagePvpMark)})
        if (widget) widget->object()->setActive(false);
    textName->setText(entity->Name);
    UpdateNameColor();
    UpdateHP();
    if (const auto player = entity.as<EntityPlayer>(); player && player->info) {
        UpdateMunpa(*player->info);
        if (entityTitle) entityTitle->SetData(player->info->nTitleID);
    }
    // After UpdateMunpa, as the place of the faction's icon depends on the guild's line.
    UpdateFaction(entity->_faction());
    // Needed for creatures, for which none of the calls above stacks the lines.
    CloseUp();
}

Color UIEntityInfo::NameColor(int32_t grade)
{
    const Color color = GameData::NpcGradeColor[grade];
    // Weighted brightness: pure red (0.3) and pure blue (0.1) count as dark, pure green (0.6) does
    // not.
    const bool isDark = 0.3f * color.r + 0.6f * color.g + 0.1f * color.b < 0.5f;
    return isDark ? lerp(color, Color(), 0.45f) : color;
}

void UIEntityInfo::UpdateNameColor()
{
    if (!entity_ || !textName) return;
    if (const auto player = entity_.as<EntityPlayer>(); player && player->info) {
        // Text that is not a valid colour leaves the current one unchanged. The same holds for the
        // outline.
        textName->setColor(colorOf(player->info->szNickNameColor, textName->color()));
        textName->setEffectColor(colorOf(player->info->szNickNameLineColor, textName->effectColor()));
        if (sliderHP && player->isOtherPlayer())
            sliderHP->foreground->setColor(isBlue(*player) ? UIMapLocal::GetTypeColor(UIMapLocal::AreaDataType::Party)
                                                           : Theme::color("vermilion"));
    } else if (const auto npc = entity_.as<EntityNpc>(); npc && npc->npcbuild) {
        textName->setColor(NameColor(npc->npcbuild->grade));
    }
}

void UIEntityInfo::UpdateMunpa(const _CREATURE_PC& info)
{
    if (!textMunpa || !imageMunpaMark) return;
    // The guild appears only while the entity manager knows the player.
    const bool isMember = EntityMgr::instance()->FindID(info.nSequenceID) && IsInGuild(info);
    textMunpa->object()->setActive(isMember);
    imageMunpaMark->object()->setActive(isMember);
    if (isMember) {
        auto mark = info.szMark;
        mark.removeNuls();
        textMunpa->setText(info.szMunpaName);
        imageMunpaMark->setSpriteName(mark);
        // Places the mark to the left of the wider line. With a guild of 80, a name of 120 and a
        // mark of 20 units, the centre of the mark is at -80: half of 140, plus the gap of 10.
        const int width = std::max(textMunpa->width(), textName->width()) + imageMunpaMark->width();
        moveX(imageMunpaMark, -static_cast<float>(width) * 0.5f - besideName);
    }
    CloseUp();
}

void UIEntityInfo::UpdateFaction(eFACTION eFaction)
{
    // In other zones the icon stays as it is, which is hidden after SetEntity.
    if (!imageFaction || GameData::Inst()->curZoneType != eZONETYPE::ZONETYPE_FACTION_DUNGEON) return;
    imageFaction->object()->setActive(eFaction != eFACTION::FACTION_NONE);
    imageFaction->setSpriteName(eFaction == eFACTION::FACTION_ORDER ? "Icon_Guild02" : "Icon_Guild01");
    const bool hasGuild = textMunpa && textMunpa->object()->isOn();
    const int width = std::max(textName->width(), hasGuild ? textMunpa->width() : 0) + imageFaction->width();
    // With a guild, the icon is centred between the two lines, half a line above the name.
    const float y = textName->object()->position().y + (hasGuild ? lineHeight / 2 : 0);
    imageFaction->object()->setPosition({std::round(static_cast<float>(width) * 0.5f + besideName), y});
}

void UIEntityInfo::UpdatePvp(bool show)
{
    if (!imagePvpMark || imagePvpMark->object()->isOn() == show) return;
    imagePvpMark->object()->setActive(show);
    CloseUp();
}

void UIEntityInfo::CloseUp()
{
    // The name stays in place and the others follow upwards in a fixed order. With the name at 0,
    // guild, title and mark are at 24, 48 and 72; without a guild, title and mark are at 24 and
    // 48.
    float y = textName->object()->position().y;
    const auto add = [&y](const Ref<Component>& line) {
        if (!line || !line->object()->isOn()) return;
        const Vec3 place = line->object()->position();
        line->object()->setPosition({place.x, y += lineHeight, place.z});
    };
    add(textMunpa);
    add(entityTitle);
    add(imagePvpMark);
    Measure();
}

void UIEntityInfo::Measure()
{
    constexpr float half = lineHeight / 2;
    const float y = textName->object()->position().y;
    // Starts as a line without width at the height of the name, so the bounds are valid even if
    // the name is hidden.
    bounds_ = {0, y - half, 0, y + half};
    // Assumes lines centred on x = 0. Each visible line replaces the upper edge, so they must be
    // added from bottom to top. `widest` gives the width, as a title's own object is not a widget.
    const auto add = [this](const Ref<Component>& line, const Ref<Widget>& widest) {
        if (!line || !line->object()->isOn()) return;
        const float wide = static_cast<float>(widest->width()) / 2;
        bounds_ = {std::min(bounds_.x0, -wide), bounds_.y0, std::max(bounds_.x1, wide),
                   line->object()->position().y + half};
    };
    add(textName, textName);
    add(textMunpa, textMunpa);
    if (entityTitle) add(entityTitle, entityTitle->textTitle);
    add(imagePvpMark, imagePvpMark);
    if (!imageMunpaMark || !imageMunpaMark->object()->isOn()) return;
    // The mark extends the bounds only to the left. In the example of UpdateMunpa, they run from
    // -90 to 60.
    const float mark = imageMunpaMark->object()->position().x - static_cast<float>(imageMunpaMark->width()) / 2;
    bounds_.x0 = std::min(bounds_.x0, mark);
}

// ---- HP

void UIEntityInfo::UpdateHP() { UpdateHP(entity_ ? entity_->curHp : 0); }

void UIEntityInfo::UpdateHP(int32_t hp)
{
    if (!sliderHP) return;
    // Without known maximum HP, the current value counts as the maximum, which hides the bar.
    hp_ = maxHP_ = hp;
    const auto player = entity_.as<EntityPlayer>();
    const auto npc = entity_.as<EntityNpc>();
    if (player && player->info) maxHP_ = static_cast<int32_t>(player->info->fAbility[0]);
    if (npc && npc->status) maxHP_ = static_cast<int32_t>(npc->status->fAbility[0]);
    // The inner max keeps the limits of clamp in order if the maximum is negative. With a maximum
    // of 100, 120 becomes 100 and -5 becomes 0.
    hp_ = std::clamp(hp, 0, std::max(maxHP_, 0));
    sliderHP->setValue(rateHP());
    // Compares the limited value, so that HP above the maximum also counts as full.
    sliderHP->object()->setActive(hp_ != maxHP_);
}

float UIEntityInfo::rateHP() const
{
    // Counts as full if there is no bar or no positive maximum; this also avoids a division by
    // zero.
    return sliderHP && maxHP_ > 0 ? static_cast<float>(hp_) / static_cast<float>(maxHP_) : 1;
}
