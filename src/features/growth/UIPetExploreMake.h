#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "features/growth/PetItem.h"
#include "ui/UIInternalBase.h"

struct ExploreDada;

/// Panel for choosing the pets and the duration of an adventure.
class UIPetExploreMake : public UIInternalBase
{
public:
    std::array<Ref<PetItem>, 4> teams; // the area limits how many are visible
    Opt<Label> labelProbability;
    std::array<Ref<Toggle>, 3> toggleHour;
    Ref<Button> buttonExplore;
    Ref<Table> uiTablePet;
    Template<PetItem> basePetItem;
    Opt<Label> labelNoHave;

    Held<ExploreDada> exploreDada;
    eADVENTURE_TYPE timeType = eADVENTURE_TYPE::eADVENTURE_TYPE_3;

    void UpdateData(const Held<ExploreDada>& exploreDada);
    /// Adds an available pet to the team if there is room, or removes a selected pet.
    void OnClickPetItem(const Ref<PetItem>& petItem);
    void OnClickHour1() { UpdateHour(eADVENTURE_TYPE::eADVENTURE_TYPE_3); }
    void OnClickHour2() { UpdateHour(eADVENTURE_TYPE::eADVENTURE_TYPE_6); }
    void OnClickHour3() { UpdateHour(eADVENTURE_TYPE::eADVENTURE_TYPE_12); }
    void OnClickExplore();

    LAYOUT_FIELDS(teams, labelProbability, toggleHour, buttonExplore, uiTablePet, basePetItem, labelNoHave)
    LAYOUT_HANDLERS(On(toggleHour, OnClickHour1, OnClickHour2, OnClickHour3), On(buttonExplore, OnClickExplore))

private:
    void UpdateHour(eADVENTURE_TYPE type);
    void ShowProbability();
};
