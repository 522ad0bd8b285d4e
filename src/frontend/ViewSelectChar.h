#pragma once

#include "engine/ui/Table.h"
#include "frontend/NodeCharList.h"
#include "frontend/SelectBuildChar.h"

class CharacterSelect;

/// Character list of the selected server: shows a character, and offers to play, create or delete one.
class ViewSelectChar : public Component
{
public:
    std::vector<Ref<NodeCharList>> nodeCharLists; // five list items, and more if the account has more characters
    Ref<Table> uiTable;                           // contains the list items
    std::array<Opt<Label>, 7> infos;              // battle power, name, level, HP, MP, attack, defence
    Opt<Label> labelClass, labelFaction, labelServer, labelPlayerEffect;
    Ref<CharacterSelect> scene;

    void InsertInfo(const Held<SelectBuildChar>& player, int32_t state, DateTime deletion);
    void SelectInfo(uint32_t id, const Held<SelectBuildChar>& player, bool deleting);
    /// Returns the first free list item. Creates one if there is none.
    Ref<NodeCharList> EmptyNodeCharList();
    /// Whether the account can have another character on the selected server.
    bool HasFreePlace() const;
    /// Shows a free slot after the characters, if there is one.
    void ShowFreePlace();
    void ClearNodeCharList();
    /// Clears the list and the selection.
    void DeleteCharacterList();
    /// Removes the figures of all characters in the list.
    void ClearCharacterObject();

    /// Returns the selected character, or null if there is none. The figure may still be loading.
    Held<SelectBuildChar> Selected() const;
    bool HasFigures() const { return !_LoadSelectList.empty(); }
    void ShowSelected(bool show) const;

    void OnClickStart();
    void OnClickCreate();
    void OnClickDelete();
    void OnClickServerList();
    /// Rotates the selected character while the player drags.
    void OnDrag();

    LAYOUT_FIELDS(nodeCharLists, uiTable, infos, labelClass, labelFaction, labelServer, labelPlayerEffect)
    LAYOUT_HANDLERS(OnClickStart, OnClickCreate, OnClickDelete, OnClickServerList)

protected:
    void created() override;

private:
    std::map<uint32_t, Held<SelectBuildChar>> _LoadSelectList; // characters displayed so far, by player id
    bool _delete = false;                                      // the selected character is waiting for its deletion
};
