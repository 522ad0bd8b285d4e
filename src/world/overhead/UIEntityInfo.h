#pragma once

#include "engine/Layout.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"

class Entity;
class UIEntityText;
enum class eFACTION : int32_t;
struct _CREATURE_PC;

/// A player's title, above the name.
class UIEntityTitle : public Component
{
public:
    Ref<Label> textTitle;
    Ref<Sprite> ImageGrade; // or the title's effect, below it

    /// None for an id that there is not.
    void SetData(int32_t nTitleID);

    LAYOUT_FIELDS(textTitle, ImageGrade)

private:
    void ShowGrade(int32_t grade, const std::string& effect);

    int32_t titleID_ = 0;
};

/// The name over somebody's head, and all that is beside it.
class UIEntityInfo : public Component
{
public:
    Opt<Label> textName;
    Opt<ProgressBar> sliderHP; // while some are missing
    Opt<Sprite> imageFaction;

    // Of a player
    Opt<Label> textMunpa;
    Opt<Sprite> imageMunpaMark;
    Ref<UIEntityTitle> entityTitle;
    Opt<Sprite> imagePvpMark;

    Ref<UIEntityText> parent;

    void SetEntity(const Ref<Entity>& entity, const Ref<UIEntityText>& entityText);
    /// Also of the life of players: that of friends is as blue as the own party's marks on the map.
    void UpdateNameColor();
    /// Of a creature's name, by its grade: dark ones are lighter, so that they can be read on what is dark.
    static Color NameColor(int32_t grade);
    /// His guild, or none.
    void UpdateMunpa(const _CREATURE_PC& info);
    /// He has attacked players.
    void UpdatePvp(bool show);

    void UpdateHP();
    void UpdateHP(int32_t hp);
    int32_t hp() const { return hp_; }
    int32_t maxHP() const { return maxHP_; }
    float rateHP() const;

    /// Of its lines, around the place of the whole.
    const Rect& bounds() const { return bounds_; }
    /// The lines above the name close up to it, whichever of them show.
    void CloseUp();

    LAYOUT_FIELDS(textName, sliderHP, imageFaction, textMunpa, imageMunpaMark, entityTitle, imagePvpMark)

private:
    void UpdateFaction(eFACTION eFaction);

    Ref<Entity> entity_;
    void Measure();

    int32_t hp_ = 0, maxHP_ = 0;
    Rect bounds_;
};
