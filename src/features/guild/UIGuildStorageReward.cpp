/*
 * Distributes one stored item to chosen guild members. SetData fixes the item, the quantity for
 * each receiver and the weekly limit, then loads the members into a reusable list. Pressing a
 * member adds a receiver, pressing a receiver removes it, and listReward and the receiver table
 * change together. OnClickReward sends one request for each receiver; after the last answer the
 * storage is reloaded, which also clears the selection and loads the new reward counts.
 */
#include "features/guild/UIGuildStorageReward.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/guild/GuildRequests.h"
#include "features/guild/InterGuildStorage.h"
#include "features/guild/UIGuildMemberItem.h"
#include "features/items/UIItemInfoNew.h"
#include "net/protocol/packets/Items.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/GuildRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/InterMessage.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIGuildStorageReward)
COMPONENT(UIGuildStorageRewardMember)

int32_t mostRewards()
{
    constexpr int32_t highest = 100, otherwise = 50;
    auto& levels = tables().mTableGuild;
    // Levels above 100 use the row of level 100. If the row is missing, the number of rows with an
    // id serves as the id of the last one: with rows 1 to 30, row 30 is read. This needs ids
    // without gaps. With no row at all the limit is 50.
    const _TABLE_GUILD* level = levels.Find(std::min(user().MunpaData.nLevel, highest));
    if (!level) level = levels.Find(tables().Query("dwID != 0", levels).size());
    return level ? static_cast<int32_t>(level->dwReward) : otherwise;
}
} // namespace

// ---- List item

void UIGuildStorageRewardMember::SetData(const MunpaMember& member, int32_t maxreward)
{
    SetName(member);
    AtlasLink::UISprite(sprite, static_cast<uint32_t>(GameData::GetClassIcon(member.gender, member.wclass)), true);
    labelLevel->setText(StringMng::Format(TableHelper::GetString(717), member.level));
    labelWeekRewardCount->setText(StringMng::Format("{0}/{1}", member.rewardcount, maxreward));
    labelLastTime->setText(UIGuildMemberItem::TextOfLastTime(member));
    labelPower->setText(UICommon::GetDigitNumber(member.battlepower));
}

void UIGuildStorageRewardMember::SetName(const MunpaMember& member)
{
    // The row keeps its own copy, since the press handlers read the member from the row and not
    // from listSort.
    munpaMember = member;
    labelName->setText(member.nickname);
}

// ---- Receivers

void UIGuildStorageReward::created()
{
    uiReuseContainer->onResetData = {this, &UIGuildStorageReward::OnResetMunpaMembers};
}

void UIGuildStorageReward::SetData(const Held<_ITEM_DATA>& itemData, int32_t count)
{
    // The fields must be set before RequestUpdateData, because it calls ShowCounts at once through
    // ClearReward, and ShowCounts reads the item and the quantity.
    itemData_ = itemData;
    _itemCount = count;
    _maxRewardCount = mostRewards();
    itemSlot->SetItemIcon(itemData);
    RequestUpdateData();
}

void UIGuildStorageReward::RequestUpdateData()
{
    // The selection is dropped before the request, so receivers are never kept alongside newly
    // loaded reward counts.
    ClearReward();
    const uint32_t own = user().MunpaData.dwMunpaID;
    if (own == 0) return;
    RequestMunpa("munpamembers", own, {this, [this](const Json* reply) {
                                           if (!reply) return;
                                           listSort = MunpaRows<MunpaMember>((*reply)["munpamembers"]);
                                           // Applicants waiting for admission and villagers are
                                           // not offered as receivers.
                                           std::erase_if(listSort, [](const MunpaMember& member) {
                                               return member.munpagrade == eMUNPAGRADE::eMUNPAGRADE_AWAITER ||
                                                      member.isVillager();
                                           });
                                           uiReuseContainer->Clear();
                                           uiReuseContainer->Resize(1, static_cast<int32_t>(listSort.size()), false);
                                       }});
}

void UIGuildStorageReward::OnResetMunpaMembers(int32_t index, const Ref<GameObject>& row)
{
    if (index >= std::ssize(listSort)) return;
    const auto member = row->get<UIGuildStorageRewardMember>();
    // Rows are reused while scrolling, so each reset overwrites both the member and the handler.
    member->SetData(listSort[index], _maxRewardCount);
    member->onPressEvent = {this, &UIGuildStorageReward::OnPressAdd};
}

void UIGuildStorageReward::ClearReward()
{
    UICommon::DestroyActiveChild(uiTableGiveMember->object());
    listReward.clear();
    ShowCounts();
}

void UIGuildStorageReward::ShowCounts()
{
    const auto receivers = static_cast<int32_t>(listReward.size());
    labelItemCount->setText(UICommon::GetDigitNumber(itemData_->nCount));
    labelGiveCount->setText(StringMng::Format("{0:N0} ({1:N0}x{2})", receivers * _itemCount, _itemCount, receivers));
}

void UIGuildStorageReward::OnPressAdd(const Ref<UIGuildStorageRewardMember>& row)
{
    const MunpaMember& member = row->munpaMember;
    // Counts the new receiver too. With 10 items and 3 for each, the third receiver needs 9 and is
    // accepted, the fourth needs 12 and is refused. The 64-bit product cannot overflow here.
    const bool isEnough = itemData_->nCount >= int64_t(_itemCount) * (std::ssize(listReward) + 1);
    if (member.rewardcount >= _maxRewardCount || !isEnough) return;
    // A member can be selected only once, as a second press on the same row finds the player id.
    if (std::ranges::find(listReward, member.playerid) != listReward.end()) return;
    listReward.push_back(member.playerid);
    const auto receiver = baseUIGuildStorageRewardMemberGive.copy(uiTableGiveMember->object());
    receiver->SetName(member);
    receiver->onPressEvent = {this, &UIGuildStorageReward::OnPressRemove};
    uiTableGiveMember->reposition();
    ShowCounts();
}

void UIGuildStorageReward::OnPressRemove(const Ref<UIGuildStorageRewardMember>& row)
{
    // A further press on a receiver already removed finds no id and changes nothing.
    if (std::erase(listReward, row->munpaMember.playerid) == 0) return;
    UICommon::HideDestroy(row->object());
    uiTableGiveMember->repositionLater();
    ShowCounts();
}

// ---- Distribution

void UIGuildStorageReward::OnClickReward()
{
    struct Replies
    {
        size_t awaited;
        bool hasGiven = false;
    };
    // The count is set to the number of receivers before anything is sent, so an early answer
    // cannot end the round. With three receivers, two successes and one failure still give one
    // message and one reload. An empty selection sends nothing and gets no message.
    const auto replies = std::make_shared<Replies>(Replies{listReward.size()});
    const auto answered = [self = Ref(this), replies](bool isGiven) {
        replies->hasGiven |= isGiven;
        if (--replies->awaited != 0) return;
        if (replies->hasGiven) InterMessage::Set(TableHelper::GetString(187));
        if (self) self->UpdateDataPacket();
    };
    for (const uint32_t player : listReward)
        packets().Send_ReqMunpaRewardItem(
            covered([answered](const auto&) { answered(true); }, [answered](int32_t) { answered(false); }),
            itemData_->nItemID, _itemCount, static_cast<int32_t>(player), itemData_->nSerial);
}

void UIGuildStorageReward::UpdateDataPacket()
{
    baseNGUI.as<InterGuildStorage>()->UpdateDataPacket(
        {this, [this] {
             itemSlot->Reflesh();
             RequestUpdateData();
             baseNGUI.as<InterGuildStorage>()->uiGuildStorage->uiGuildStorageInventory->RefleshItemInfo();
             // Checked last, after the reload has updated the quantity: a used up item leaves
             // nothing to distribute.
             if (itemData_->nCount == 0) OnClose();
         }});
}
