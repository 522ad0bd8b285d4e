#pragma once

#include "engine/ui/Input.h"
#include "engine/ui/Toggle.h"
#include "features/social/UICoupleItem.h"
#include "ui/UIReuseContainer.h"

#include <array>

/// Panel for finding a partner: suggestions, sent requests and received requests.
class UICoupleMatch : public UIInternalBase
{
public:
    static constexpr size_t NUM_REQUEST = 50; // limit of sent requests

    std::array<Couple::Leaderboard::Couples, 3> listCouple; // by tab
    Couple::Tab curTab = Couple::Tab::Recommand;

    std::array<Ref<Toggle>, 3> toggleTab;
    std::array<Ref<Label>, 3> labelTab, labelCount;
    Ref<UIReuseContainer> uiReuseContainer;
    Template<UICoupleItem> baseCoupleItem;
    Ref<Input> inputNickname;
    Ref<Button> btnFind, btnSendAll, btnRefresh;
    Ref<Label> labelSendAll, labelEmpty;

    /// Whether `a` comes before `b` in the lists: by level, then by the last time online, both descending.
    static bool Compare(const Couple::CoupleData& a, const Couple::CoupleData& b);

    LAYOUT_FIELDS(toggleTab, labelTab, labelCount, uiReuseContainer, baseCoupleItem, inputNickname, btnFind, btnSendAll,
                  btnRefresh, labelSendAll, labelEmpty)
    LAYOUT_HANDLERS(On(toggleTab, OnClickTab00, OnClickTab01, OnClickTab02), On(btnFind, OnClickFind),
                    On(btnSendAll, OnClickSendAll), On(btnRefresh, OnClickRefrash), On(inputNickname, OnClickFind))

protected:
    void created() override;
    void enabled() override;

private:
    void OnClickTab00() { OnToggle(Couple::Tab::Recommand); }
    void OnClickTab01() { OnToggle(Couple::Tab::Request); }
    void OnClickTab02() { OnToggle(Couple::Tab::Receive); }
    void OnToggle(Couple::Tab tab);
    void OnClickFind();
    void OnClickSendAll();
    void OnClickRefrash();
    void OnResetData(int32_t index, const Ref<GameObject>& row);

    void OnClickTab(Couple::Tab tab);
    void RequestCoupleList(Couple::Tab tab);
    void LoadAgain();
    void RequestCoupleAction(uint32_t playerid, Couple::Action action);
    void Accept(uint32_t playerid);
    /// Marks players in a list as done, which disables the buttons in their list items. The list items stay for now, so that a
    /// double tap does not hit the next player.
    void RemoveCoupleList(const std::vector<uint32_t>& players, Couple::Tab tab);
    size_t CountOf(Couple::Tab tab) const; // without removed players
    void ShowCount(Couple::Tab tab);
    /// Stores a list, and shows it if its tab is open.
    void SetList(Couple::Tab tab, Couple::Leaderboard::Couples list);
    Couple::Leaderboard::Couples& ListOf(Couple::Tab tab) { return listCouple[static_cast<size_t>(tab)]; }

    std::string name_;              // search text of the first list; empty: suggestions
    std::array<bool, 3> isKnown_{}; // list received
};
