/*
 * Shows the week's gifts as seven cards and claims the one for today. Started makes the cards,
 * asks the server for the rewards and keeps the panel hidden until the reply, when ShowDays fills
 * the cards by index. The number of days already taken decides which cards are ticked and which
 * one is today's.
 */
#include "activities/gifts/check_in.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "core/text_util.h"
#include "data/player/activity.h"
#include "data/player/role.h"
#include "data/seeds/rewards.h"
#include "engine/draw/text.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(CheckInListItem, "CheckInListItem")
REGISTER(CheckInListView, "CheckInListView")
REGISTER(CheckIn, "CheckIn")
SCREEN(CheckIn, [](const Argument&) { CheckIn::Show(); })

using Type = CheckInListItem::CheckInType;
using Way = UIManager::PopHideViewType;

// The count serves as today's index too, since indexes start at 0: after 2 days taken, cards 0 and
// 1 are ticked and card 2 is today's. Without a week record it is 0, so the first card is today's.
static int DaysTaken() {
  const Ref<TD_WeekReward>& week = MainData::role->mywreward;
  return week ? week->days : 0;
}

// --- a day ---

void CheckInListView::SetData(const Ref<CheckInListItem>& day) {
  data = day;
  bool isToday = day->dayIndex == DaysTaken();
  已领取->SetActive(day->isChecked);
  未领取->SetActive(!day->isChecked);
  今天->SetActive(isToday);
  text_第几天->Owner().SetActive(!isToday);
  text_第几天->SetText(Replace(Lng::GetText("CheckIn.第几天"), "$0", day->dayIndex + 1));
  icon_金币->SetActive(day->type == Type::金币);
  icon_钻石->SetActive(day->type == Type::钻石);
  icon_声望->SetActive(day->type == Type::声望);
  text_数量->SetText(GameUtil::BigNumberToString(day->Amount()));
}

// Takes the amount from the label, so SetData must have run on this card before.
String CheckInListView::GetShowText() const {
  const char* what = data->type == Type::钻石   ? "Main.钻石"
                     : data->type == Type::声望 ? "Main.声望"
                                                : "Main.金币";
  String text = Replace(Lng::GetText("Main.获得奖励模版"), "$0", text_数量->GetText());
  return Replace(text, "$1", Lng::GetText(what));
}

// --- the week ---

void CheckIn::Show() {
  UIManager::AddUI("UI/CheckIn/CheckIn");
}

void CheckIn::Started() {
  const Ref<TD_WeekReward>& week = MainData::role->mywreward;
  // Leaves before any card is made or any request is sent.
  if (week && week->is今日已签()) return UIManager::RemoveUI(&Owner(), Way::上下浮动);
  MakeViews();
  auto loaded = [this](GameCmdContext& ctx) {
    if (ctx.code != 0) return UIManager::RemoveUI(&Owner());
    UIManager::PopView(&Owner(), Way::上下浮动);
    ShowDays(ctx.response["wreward"]["rewards"].AsBonArray());
  };
  // Failures must reach the callback too: the panel is hidden by then, and the callback is what
  // removes it.
  Ask(this, New<UL_villagecp_wreward_getInfo>(MainData::role->vipLevel), loaded, {.on = On::AnyReply});
  Owner().SetActive(false);  // until the answer has come
}

void CheckIn::MakeViews() {
  constexpr int kDays = 7;
  for (int i = 0; i < kDays; ++i) {
    Node* view = CheckInListViewSeed->Copy(trs_ListParent.Get());
    view->SetActive(true);
    checkInListViews.push_back(view->Get<CheckInListView>());
  }
}

// Picks a single kind for a reward: diamonds first, then reputation if there is no gold, otherwise
// gold. A reward with 100 gold and 5 reputation becomes 100 gold. The other amounts stay 0, which
// lets Amount() simply add them up.
static Ref<CheckInListItem> DayOf(const SD_Reward& reward, int index) {
  auto day = New<CheckInListItem>();
  day->dayIndex = index;
  day->isChecked = index < DaysTaken();
  if (reward.FBMoney != 0) {
    day->type = Type::钻石;
    day->FBMoney = reward.FBMoney;
  } else if (reward.money == 0 && reward.reputation != 0) {
    day->type = Type::声望;
    day->reputation = reward.reputation;
  } else {
    day->money = reward.money;
  }
  return day;
}

void CheckIn::ShowDays(const BonArray& rewards) {
  auto rows = BonUtil::ToObj<List<Ref<SD_Reward>>>(rewards);
  // Stops at the shorter of the two, so a reply of another length than seven is harmless to the
  // indexing.
  for (int i = 0; i < rows.Count() && i < int(checkInListViews.size()); ++i) {
    const Ptr<CheckInListView>& view = checkInListViews[size_t(i)];
    view->SetData(DayOf(*rows[i], i));
    // Comes after SetData, whose label the text is read from. If all seven days are taken, no
    // index matches and the message stays empty.
    if (i == DaysTaken()) todayMsg = view->GetShowText();
  }
}

void CheckIn::Btn_领取() {
  // Hidden at once, so that a second click cannot send another claim while the first is under way.
  obj_领取按钮->SetActive(false);
  Ptr<CheckIn> self = this;
  // The message is copied into the callback, so the notice can appear even if the panel has gone
  // by then; only the closing needs the panel.
  auto taken = [self, message = todayMsg](GameCmdContext& ctx) {
    if (ctx.code == 0) InfoBox::Notice(message);
    if (self) self->Btn_关闭();
  };
  Ask(New<UL_villagecp_wreward_getReward>(), taken, {.on = On::AnyReply});
}

void CheckIn::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), Way::上下浮动);
}

}  // namespace game
