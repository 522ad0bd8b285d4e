#include "features/social/UICoupleMatch.h"

#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/social/InterCouple.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/InterMessage.h"
#include "ui/UICommon.h"

#include <algorithm>

using Couple::Tab;

namespace
{
PART("UI/Parts/UICoupleMatch.json", UICoupleMatch)

constexpr std::array<uint32_t, 3> titles{1122, 1123, 1134}, bulkCaptions{1136, 1139, 1141};
} // namespace

bool UICoupleMatch::Compare(const Couple::CoupleData& a, const Couple::CoupleData& b)
{
    return std::tie(b.level, b.lasttime) < std::tie(a.level, a.lasttime);
}

void UICoupleMatch::created()
{
    uiReuseContainer->onResetData = {this, &UICoupleMatch::OnResetData};
    ReloadOnRefusal::loadWhenRefused(this, &UICoupleMatch::LoadAgain);
}

void UICoupleMatch::enabled()
{
    UIInternalBase::enabled();
    inputNickname->setPlaceholder(Localization::text("InterCouple.FindHint"));
    name_.clear();
    for (size_t i = 0; i < titles.size(); ++i) labelTab[i]->setText(TableHelper::GetString(titles[i]));
    for (const Tab tab : {Tab::Recommand, Tab::Request, Tab::Receive}) {
        ShowCount(tab);
        RequestCoupleList(tab);
    }
    OnClickTab(curTab);
}

// ---- Lists

void UICoupleMatch::SetList(Tab tab, Couple::Leaderboard::Couples list)
{
    std::ranges::sort(list, &Compare);
    ListOf(tab) = std::move(list);
    isKnown_[static_cast<size_t>(tab)] = true;
    ShowCount(tab);
    if (tab == curTab) OnClickTab(tab);
}

size_t UICoupleMatch::CountOf(Tab tab) const
{
    return static_cast<size_t>(
        std::ranges::count(listCouple[static_cast<size_t>(tab)], false, &Couple::CoupleData::isDone));
}

void UICoupleMatch::ShowCount(Tab tab)
{
    const size_t count = CountOf(tab);
    const bool isKnown = isKnown_[static_cast<size_t>(tab)];
    labelCount[static_cast<size_t>(tab)]->setText(isKnown ? "(" + std::to_string(count) + ")" : "");
    if (tab == curTab) btnSendAll->setEnabled(count > 0);
}

void UICoupleMatch::RequestCoupleList(Tab tab)
{
    const auto answered = [this, tab, name = name_](const Couple::Leaderboard::Couples* list) {
        const bool isOld = tab == Tab::Recommand && name != name_; // a new search has started
        if (list && !isOld) SetList(tab, *list);
    };
    if (tab == Tab::Recommand && !name_.empty())
        Couple::Leaderboard::RequestCoupleFind(name_, {this, answered});
    else
        Couple::Leaderboard::RequestCoupleList(tab, {this, answered});
}

void UICoupleMatch::RemoveCoupleList(const std::vector<uint32_t>& players, Tab tab)
{
    for (Couple::CoupleData& each : ListOf(tab))
        each.isDone |= std::ranges::find(players, each.playerid) != players.end();
    ShowCount(tab);
    if (tab == curTab) uiReuseContainer->Repaint();
}

void UICoupleMatch::OnToggle(Tab tab)
{
    if (Toggle::current()->value()) OnClickTab(tab);
}

void UICoupleMatch::OnClickTab(Tab tab)
{
    curTab = tab;
    std::erase_if(ListOf(tab), [](const Couple::CoupleData& each) { return each.isDone; });
    const auto count = static_cast<int32_t>(ListOf(tab).size());
    uiReuseContainer->Clear();
    uiReuseContainer->Resize(1, count, false);
    const bool canFind = tab == Tab::Recommand;
    UICommon::Show(inputNickname, canFind);
    UICommon::Show(btnFind, canFind);
    UICommon::Show(labelEmpty, count == 0 && isKnown_[static_cast<size_t>(tab)]);
    labelSendAll->setText(TableHelper::GetString(bulkCaptions[static_cast<size_t>(tab)]));
    ShowCount(tab);
}

void UICoupleMatch::OnResetData(int32_t index, const Ref<GameObject>& row)
{
    const auto& list = ListOf(curTab);
    const auto item = row->get<UICoupleItem>();
    if (item && static_cast<size_t>(index) < list.size())
        item->SetData(list[static_cast<size_t>(index)], curTab, {this, &UICoupleMatch::RequestCoupleAction});
}

void UICoupleMatch::OnClickRefrash()
{
    if (curTab == Tab::Recommand) name_.clear();
    RequestCoupleList(curTab);
}

void UICoupleMatch::LoadAgain()
{
    for (const Tab tab : {Tab::Recommand, Tab::Request, Tab::Receive})
        if (tab == curTab || !isKnown_[static_cast<size_t>(tab)]) RequestCoupleList(tab);
}

void UICoupleMatch::OnClickFind()
{
    const auto found = [this, name = inputNickname->text()](const Couple::Leaderboard::Couples* list) {
        if (!list) return InterMessage::Set(Localization::text("ErrorConnect"));
        name_ = name;
        inputNickname->setText("");
        SetList(Tab::Recommand, *list);
        toggleTab[0]->setValue(true);
    };
    Couple::Leaderboard::RequestCoupleFind(inputNickname->text(), {this, found});
}

// ---- Actions

void UICoupleMatch::OnClickSendAll() { RequestCoupleAction(0, static_cast<Couple::Action>(curTab)); }

/// Sends `action` for the player `playerid`. The `playerid` 0 means all players in the current tab that are not yet marked as
/// done; Action::Accept does not support it.
void UICoupleMatch::RequestCoupleAction(uint32_t playerid, Couple::Action action)
{
    if (action == Couple::Action::Accept) return Accept(playerid);
    std::vector<uint32_t> players;
    for (const Couple::CoupleData& each : ListOf(curTab))
        if (!each.isDone && (playerid == 0 || playerid == each.playerid)) players.push_back(each.playerid);
    if (players.empty()) return;
    if (action == Couple::Action::Request && CountOf(Tab::Request) >= NUM_REQUEST)
        return InterMessage::Set(TableHelper::GetString(50006));
    const auto done = [this, players, action](bool hasWorked) {
        if (hasWorked) RemoveCoupleList(players, static_cast<Tab>(action)); // the list of the action
        if (hasWorked && action == Couple::Action::Request) RequestCoupleList(Tab::Request);
        if (hasWorked && action == Couple::Action::Refuse) InterCouple::NotifyRequests(); // allow a new notice
    };
    Couple::Leaderboard::RequestCoupleAction(players, action, {this, done});
}

void UICoupleMatch::Accept(uint32_t playerid)
{
    const auto accepted = [window = baseNGUI.as<InterCouple>()](const auto&) {
        InterCouple::MakeCouple();
        if (window) window->UpdateData();
    };
    packets().Send_ReqCoupleAllow(covered(accepted), std::array{user().dwPlayerID, playerid});
}
