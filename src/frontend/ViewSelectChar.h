#pragma once

#include "engine/ui/Table.h"
#include "frontend/NodeCharList.h"
#include "frontend/SelectBuildChar.h"

class CharacterSelect;

/// The account's characters on the chosen server: the player looks at them, and plays, makes or deletes one.
class ViewSelectChar : public Component
{
public:
    std::vector<Ref<NodeCharList>> nodeCharLists; // five, and more for who has more
    Ref<Table> uiTable;                           // that they are in
    std::array<Opt<Label>, 7> infos;              // battle power, name, level, HP, MP, attack, defence
    Opt<Label> labelClass, labelFaction, labelServer, labelPlayerEffect;
    Ref<CharacterSelect> scene;

    void InsertInfo(const Held<SelectBuildChar>& player, int32_t state, DateTime deletion);
    void SelectInfo(uint32_t id, const Held<SelectBuildChar>& player, bool deleting);
    /// The first free row.
    Ref<NodeCharList> EmptyNodeCharList();
    /// Whether the player can make one more.
    bool HasFreePlace() const;
    /// Behind the characters, if there is one.
    void ShowFreePlace();
    void ClearNodeCharList();
    /// The same, and nobody is selected.
    void DeleteCharacterList();
    /// Removes the figures.
    void ClearCharacterObject();

    /// The one whose figure there is; none while no one is selected.
    Held<SelectBuildChar> Selected() const;
    bool HasFigures() const { return !_LoadSelectList.empty(); }
    void ShowSelected(bool show) const;

    void OnClickStart();
    void OnClickCreate();
    void OnClickDelete();
    void OnClickServerList();
    /// Turns the figure.
    void OnDrag();

    LAYOUT_FIELDS(nodeCharLists, uiTable, infos, labelClass, labelFaction, labelServer, labelPlayerEffect)
    LAYOUT_HANDLERS(OnClickStart, OnClickCreate, OnClickDelete, OnClickServerList)

protected:
    void created() override;

private:
    std::map<uint32_t, Held<SelectBuildChar>> _LoadSelectList; // by player id, those who have been looked at
    bool _delete = false;                                      // the selected one waits to be deleted
};
