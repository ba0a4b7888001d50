/*
 * Shows a calendar of the rebate days, with a red packet for each, and lets the player collect the
 * sum once the settlement time has come. Started fills in the rules text and asks the server for
 * the daily spending. The answer goes through 更新返利信息, which builds one entry per day, and then
 * RefreshDataSource, which lays out the cells and the total. Rule and Window read the shared seeds
 * afresh on each call, and a successful collection is written back into them.
 */
#include "shop/market/rebate.h"

#include "core/calendar.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/server_config.h"
#include "engine/draw/text.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(Rebate, "Rebate")
REGISTER(RebateListItem, "RebateListItem")
SCREEN(Rebate, [](const Argument&) { Rebate::Show(); })

static const Ref<SD_ShoppingRewardSeed>& Rule() {
  // This can be null; Started and Btn_领取 test it before they go on.
  return MainData::sd_allseeds2->ShoppingRewardSeed;
}
static ActivityTimeInfo Window() {
  return MainData::sd_allseeds2->activityTimeInfo_返利();
}
static int Month(int time) {
  return TimeUtil::ToLocal(time).month;
}
static int Day(int time) {
  return TimeUtil::ToLocal(time).day;
}
static int Share(const TD_DailyShopping& day) {
  // Whole-number division rounds down for each day by itself: 155 spent at a rate of 10 gives 15,
  // so two such days give 30 and not 31.
  return day.FBAmt * Rule()->RewardRate / 100;
}

// --- opening ---

void Rebate::Show() {
  UIManager::AddUI("UI/Rebate/Rebate", UIManager::PopHideViewType::上下浮动);
}

void Rebate::RemoveUI() {
  if (tips) tips->Hide();
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

void Rebate::Started() {
  Ask(New<UL_villagecp_shopping_getMyShoppingLog>(0), [] {});
  if (!Rule()) return;
  Describe();
  // Cleared until the answer with the daily amounts has arrived, as the total is not known before.
  text_返利->SetText("");
  Ask(this, New<UL_villagecp_shopping_getDailyShopping>(), [this](GameCmdContext& ctx) {
    更新返利信息(BonUtil::ToObj<List<Ref<TD_DailyShopping>>>(ctx.response["dailyShopping"]));
  });
}

void Rebate::Describe() {
  ActivityTimeInfo window = Window();
  // Both end times are exclusive. One second is taken off to name the last day inside: a
  // settlement at midnight on 8 May makes 7 May the last day that counts, while the 8th itself is
  // the first day for collecting.
  int settled = Rule()->SettlementEndTime, first = window.startTime, last = window.endTime - 1;
  const int values[] = {Month(first),     Day(first),         Month(settled - 1),
                        Day(settled - 1), Rule()->RewardRate, Month(settled),
                        Day(settled),     Month(last),        Day(last)};
  String text = Rule()->Desc;
  // The position in values is the number of the placeholder, so $0 and $1 are the first month and
  // day and $4 is the rate. A tenth value would break this, because replacing $1 would also hit
  // the start of $10.
  for (int i = 0; i < int(std::size(values)); ++i) text = Replace(text, Concat("$", i), values[i]);
  text_Info->SetText(GameUtil::替换回车(text));
}

// --- days ---

void Rebate::更新返利信息(const List<Ref<TD_DailyShopping>>& known) {
  // One entry per full day from the start to the settlement; a settlement seven days after the
  // start gives seven.
  int start = Window().startTime, days = (Rule()->SettlementEndTime - start) / kDay;
  rebateInfos = List<Ref<TD_DailyShopping>>::NewEmpty();
  for (int i = 0; i < days; ++i) {
    auto day = New<TD_DailyShopping>();
    day->shoppingDate = start + i * kDay;
    for (const Ref<TD_DailyShopping>& entry : known) {
      // The dates must match to the second, so an entry whose date is not a whole number of days
      // after the start is left out.
      if (entry->shoppingDate == day->shoppingDate) day->FBAmt = entry->FBAmt;
    }
    rebateInfos.Add(day);
  }
  RefreshDataSource();
}

void Rebate::RefreshDataSource() {
  constexpr int kPlaces = 21;
  // Null entries fill the grid up to a multiple of 21, with at least one full page: 7 days get 14
  // empty places, 21 get none and 22 get 20. The old cells have to go at once, since the loop that
  // removes them runs until no child is left.
  dataSource = rebateInfos.Copy();
  while (dataSource.Count() == 0 || dataSource.Count() % kPlaces != 0) dataSource.Add(nullptr);
  while (listParentTrs->ChildCount() > 0) listParentTrs->Child(listParentTrs->ChildCount() - 1)->DestroyNow();
  for (const Ref<TD_DailyShopping>& day : dataSource) {
    Node* cell = rebateInfoItemSeed->Copy(listParentTrs.Get());
    cell->SetActive(true);
    auto* item = cell->Get<RebateListItem>();
    // Clicked needs the parent to find its day's position and to show the tip.
    item->parent = this;
    item->SetData(day);
  }
  text_返利->SetText(Replace(Lng::GetText("Rebate.反例"), "$0", Get返利()));
}

int Rebate::Get返利() const {
  int sum = 0;
  // Sums rebateInfos and not dataSource, whose empty places are null and can't be dereferenced.
  for (const Ref<TD_DailyShopping>& day : rebateInfos) sum += Share(*day);
  return sum;
}

void Rebate::ShowToolTips(const String& text, Vec2 pos) {
  if (tips) tips->Hide();
  tips = Tooltip::Show(text, pos, Tooltip::PosStyle::Top, 250, 3);
}

void RebateListItem::SetData(const Ref<TD_DailyShopping>& day) {
  data = day;
  // An empty place keeps its cell in the grid but hides the text and the packet.
  text_Info->Owner().SetActive(bool(data));
  obj_红包图标->SetActive(bool(data));
  if (data) text_Info->SetText(Concat(Month(data->shoppingDate), ".", Day(data->shoppingDate)));
}

void RebateListItem::Clicked() {
  if (!data) return;
  // The days stand at the front of dataSource in order, so the index is the number of days since
  // the start. Two and a half days in, today is 2: packets 0 and 1 show their rebate, 2 is still
  // filling and later ones just name their date.
  int today = (MainData::ServerTimeInt() - Window().startTime) / kDay,
      index = parent->dataSource.IndexOf(data);
  const char* key = index == today  ? "Rebate.红包积累中"
                    : index < today ? "Rebate.返利M钻石"
                                    : "Rebate.m月n日的红包";
  String text = Replace(Lng::GetText(key), "$0", Month(data->shoppingDate));
  text = Replace(Replace(text, "$1", Day(data->shoppingDate)), "$2", data->FBAmt);
  parent->ShowToolTips(Replace(text, "$3", Share(*data)), toolTipPos->WorldPosition());
}

// --- the red packets ---

void Rebate::Btn_领取() {
  if (!Rule()) return;
  int now = MainData::ServerTimeInt(), diamonds = Get返利();
  // The first reason that applies is shown. Collecting is possible from SettlementEndTime up to,
  // but not including, endTime.
  const char* refusal = Rule()->已领取()                  ? "Rebate.已经领取过了"
                        : now >= Window().endTime         ? "Rebate.活动已经结束"
                        : now < Rule()->SettlementEndTime ? "Rebate.还未到领取时间"
                        : diamonds <= 0                   ? "Rebate.没有返利可领"
                                                          : nullptr;
  if (refusal) {
    InfoBox::Notice(Lng::GetText(refusal));
    return;
  }
  Ptr<Rebate> self = this;
  auto taken = [self, diamonds](GameCmdContext& ctx) {
    Rule()->isReward = 2;
    // Marked here as well, so that a second press is refused without new seeds from the server.
    Rule()->Set已领取(true);
    if (ctx.response.Contains("FBMoney")) MainData::role->FBMoney = ctx.response.GetInt("FBMoney");
    InfoBox::Show(Replace(Lng::GetText("Rebate.领取返利M钻石"), "$0", diamonds), 1, InfoBox::BgColor::黑,
                  InfoBox::Icon::钻石);
    // The role and the rule are updated even if the panel was closed meanwhile; closing it is the
    // one step that needs it.
    if (self) self->RemoveUI();
  };
  Ask(New<UL_villagecp_shopping_receive>(), taken);
}

}  // namespace game
