#pragma once

#include "engine/Layout.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"

class Entity;
class UIEntityText;
enum class eFACTION : int32_t;
struct _CREATURE_PC;

/// Title of a player, above the name.
class UIEntityTitle : public Component
{
public:
    Ref<Label> textTitle;
    Ref<Sprite> ImageGrade; // also the parent of the title's effect

    /// Shows a title. An unknown id hides the title.
    void SetData(int32_t nTitleID);

    LAYOUT_FIELDS(textTitle, ImageGrade)

private:
    void ShowGrade(int32_t grade, const std::string& effect);

    int32_t titleID_ = 0;
};

/// Nameplate above the head of an entity: name, HP bar, guild, title and marks.
class UIEntityInfo : public Component
{
public:
    Opt<Label> textName;
    Opt<ProgressBar> sliderHP; // hidden at full HP
    Opt<Sprite> imageFaction;

    // Players only
    Opt<Label> textMunpa;
    Opt<Sprite> imageMunpaMark;
    Ref<UIEntityTitle> entityTitle;
    Opt<Sprite> imagePvpMark;

    Ref<UIEntityText> parent;

    void SetEntity(const Ref<Entity>& entity, const Ref<UIEntityText>& entityText);
    /// Updates the colours of the name and, for other players, of the HP bar.
    void UpdateNameColor();
    /// Returns the colour of a creature's name, by its grade. Lightens dark colours, for dark backgrounds.
    static Color NameColor(int32_t grade);
    /// Shows the guild of the player in `info`, or hides the guild's line if the player has none.
    void UpdateMunpa(const _CREATURE_PC& info);
    /// Shows or hides the mark of players that have attacked others.
    void UpdatePvp(bool show);

    void UpdateHP();
    void UpdateHP(int32_t hp);
    int32_t hp() const { return hp_; }
    int32_t maxHP() const { return maxHP_; }
    float rateHP() const;

    /// Returns the bounds of the visible lines, relative to the object.
    const Rect& bounds() const { return bounds_; }
    /// Closes the gaps between the visible lines.
    void CloseUp();

    LAYOUT_FIELDS(textName, sliderHP, imageFaction, textMunpa, imageMunpaMark, entityTitle, imagePvpMark)

private:
    void UpdateFaction(eFACTION eFaction);

    Ref<Entity> entity_;
    void Measure();

    int32_t hp_ = 0, maxHP_ = 0;
    Rect bounds_;
};
