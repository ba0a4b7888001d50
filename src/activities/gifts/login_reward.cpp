/*
 * Shows the gifts of the first three days and claims the one for today. Started makes the rows,
 * and UpdateView fills them from the seed table and asks the role for today's entry, which decides
 * whether the button claims or closes. UpdateView runs again on a new day and after a successful
 * claim.
 */
#include "activities/gifts/login_reward.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/new_day.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/server_config.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(LoginRewardListitem, "LoginRewardListitem")
REGISTER(LoginReward, "LoginReward")
SCREEN(LoginReward, [](const Argument&) { LoginReward::Show(); })

using Way = UIManager::PopHideViewType;

// --- a day ---

bool LoginRewardListitem::IsToday() const {
  int today = GD_Role::GetLocalDay(MainData::ServerTimeInt());
  // Day 0 is the day of registration. Registered on local day 100 and now on day 102, the
  // difference is 2, so the row with index 2, the third, is today's.
  return today - GD_Role::GetLocalDay(MainData::role->registerDate) == data->index;
}

String LoginRewardListitem::ListGifts(const SD_LoginReward& gifts) {
  const struct {
    int count;
    const char* name;
    const Ref<Sprite>& icon;
  } kinds[] = {{gifts.Amt, "Main.金币", sprite_金币},        {gifts.FBAmt, "Main.钻石", sprite_钻石},
               {gifts.goods, "Main.食物", sprite_食物},      {gifts.monBall, "Main.怪兽球", sprite_精灵球},
               {gifts.reputation, "Main.声望", sprite_声望}, {gifts.mana, "Main.体力", sprite_体力}};
  std::string lines;
  // Experience gets no line and no icon of its own, but it counts as a gift: gold together with
  // experience makes 2 and so shows the gift box.
  int count = gifts.exp > 0 ? 1 : 0;
  for (const auto& kind : kinds) {
    if (kind.count < 1) continue;
    ++count;
    // Each kind found replaces the picture of the one before; this matters only for a single kind,
    // since the box replaces them all when there are several.
    image_图标->SetPicture(kind.icon);
    lines += Concat(Lng::GetText(kind.name), " ", kind.count, "\n");
  }
  if (count > 1) image_图标->SetPicture(sprite_礼盒);
  return lines;
}

void LoginRewardListitem::SetData(const Ref<LoginRewardItem>& day) {
  data = day;
  // Has to come before SetNativeSize, because ListGifts also chooses the picture whose size is
  // taken.
  text_数量->SetText(ListGifts(*day->data));
  image_图标->SetNativeSize();
  obj_已领取->SetActive(day->data->status != 0);
  text_第几天->SetText(IsToday() ? Lng::GetText("Main.今天")
                                 : Replace(Lng::GetText("LoginReward.第M天"), "$0", day->index + 1));
}

// --- the days ---

void LoginReward::Show() {
  UIManager::AddUI("UI/LoginReward/LoginReward", Way::上下浮动);
}

void LoginReward::Started() {
  constexpr int kShown = 3;
  for (int i = 0; i < kShown; ++i) {
    Node* row = listItemSeed->Copy(trs_ListParent.Get());
    row->SetActive(true);
    listItems.push_back(row->Get<LoginRewardListitem>());
  }
  // The rows must exist by now, as UpdateView fills only those in listItems.
  UpdateView();
  newDay.Add({this, &LoginReward::UpdateView});
}

void LoginReward::UpdateView() {
  const List<Ref<SD_LoginReward>>& table = MainData::sd_allseeds2->loginReward;
  // On the first run without a table, 已领 keeps its starting value of true, so the button just
  // closes the panel.
  if (table.IsNone()) return;
  for (int i = 0; i < table.Count() && i < int(listItems.size()); ++i) {
    auto day = New<LoginRewardItem>();
    day->data = table[i];
    day->index = i;
    listItems[size_t(i)]->SetData(day);
  }
  curLoginRewardItem = MainData::role->GetCurLoginRewardItem();
  // Having no entry for today counts as taken, which turns the button into a close button.
  已领 = !curLoginRewardItem || curLoginRewardItem->已领;
  text_领取->SetText(Lng::GetText(已领 ? "RedPacket.关闭" : "UI.领取"));
}

void LoginReward::Btn_领取() {
  if (已领) return Close();
  Ptr<LoginReward> self = this;
  auto taken = [self](GameCmdContext& ctx) {
    constexpr int kTaken = 2;
    Ref<LoginRewardItem> today = MainData::role->GetCurLoginRewardItem();
    // Marks the entry on the client, even if the panel has gone, and before UpdateView reads the
    // state again.
    if (ctx.code == 0 && today) today->data->status = kTaken;
    if (!self) return;
    ctx.code == 0 ? self->UpdateView() : self->Close();
  };
  // The callback wants failures as well, since it closes the panel on them.
  Ask(New<UL_villagecp_user_loginReward>(MainData::ServerTimeInt()), taken, {.on = On::AnyReply});
}

void LoginReward::Close() {
  UIManager::RemoveUI(&Owner(), Way::上下浮动);
}

}  // namespace game
