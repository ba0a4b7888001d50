/*
 * Runs the trade station's window as a state machine: before departure, under way, and waiting to
 * be collected. Started asks for the trade record and 初始化 picks the state that fits it; from then
 * on the buttons send requests whose replies change the record and move the machine on, while
 * Frame drives the countdown. The window works on data, a reference to the role's record, which
 * TakeRecord must renew when that record may have been replaced.
 */
#include "social/trade/trade_ui.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/building_manager.h"
#include "data/player/task_manager.h"
#include "data/rules/caravans.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "data/seeds/time_price.h"
#include "data/seeds/vip.h"
#include "engine/template/template.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "res/res2.h"
#include "social/trade/trade_station.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"
#include "ui/widgets/part.h"

namespace game {

REGISTER(TradeUI, "TradeUI")
REGISTER(TradeFriendListItemUI, "TradeFriendListItemUI")
SCREEN(TradeUI, [](const Argument& sent) { TradeUI::ShowAsync(ReportTo(sent)); })

static void TellPoor() {
  InfoBox::Refuse(Lng::GetText("Main.钻石不够"));
}

// --- opening and closing ---

void TradeUI::ShowAsync(std::function<void()> onComplete) {
  FullWindowManager::Instence()->CreateAsync(
      UI_PATH, [onComplete](Node* window) { window->Get<TradeUI>()->onComplete = onComplete; });
}

// The root stays hidden and the machine idle until the record has come; without a record after the
// reply, it remains so. The states must be registered before the reply can ask for one.
void TradeUI::Started() {
  Ref<TD_Building> station = BuildingManager::GetGDBuildingFirstByBid(Building_贸易站);
  String level = station ? GameUtil::多语言替换X级(Concat(station->bLevel)) : String("");
  text_Title->SetText(Concat(Lng::GetText("UI.贸易站"), " ", level));
  root->SetActive(false);
  RegisterStates();
  Ask(this, New<UL_villagecp_trade_getmytrade>(), [this] {
    TakeRecord();
    if (data) sm.ChangeState(State::初始化);
  });
}

// Diamonds bought meanwhile may allow the largest caravan.
void TradeUI::Enabled() {
  // The window can be enabled before the first reply, and SetNpc reads data without testing it.
  if (data) SetNpc();
}

// Kind 0 stands for no choice yet. Turning it into the first kind keeps the index NPCId -
// kFirstKind at 0 or above for About and for the picture list.
void TradeUI::TakeRecord() {
  data = MainData::role->myTrade;
  if (data && data->NPCId == 0) data->NPCId = CaravanRules::kFirstKind;
}

// onComplete and the new ship on the island follow a caravan sent from this window; closing it
// without sending one calls neither.
void TradeUI::OnClose() {
  if (last) last->Hide();
  if (成功派出商队) {
    if (onComplete) onComplete();
    if (CustomTradeLogic::instance) CustomTradeLogic::instance->刷新船();
  }
  FullWindowManager::Instence()->Back();
}

// --- states ---

void TradeUI::RegisterStates() {
  // Passes straight on to another state. SetNpc comes first, so the balloon and the texts are
  // ready whichever page opens. With TimeLeft at exactly 0 it enters 正在跑商, and the next CountDown
  // moves on to 等待领取.
  sm.Register(State::初始化, [this] {
    StandStill();
    root->SetActive(true);
    for (int i = 0; i < 飞船列表->ChildCount() && i < data->settings->TradeNPC.Count(); ++i) {
      String name = MainData::GetIdentifyName(data->settings->TradeNPC[i]->Id);
      Part<Text>(*飞船列表->Child(i), "名").SetText(name);
    }
    SetNpc();
    bool isHome = data->isAward || data->endDate == 0;
    sm.ChangeState(isHome ? State::等待跑商 : TimeLeft() < 0 ? State::等待领取 : State::正在跑商);
  });
  sm.Register(State::等待跑商, [this] {
    StandStill();
    pages->SetIdx(0);
  });
  sm.Register(State::正在跑商, [this] { Depart(); }, {}, [this] { CountDown(); });
  sm.Register(State::等待领取, [this] {
    StandStill();
    pages->SetIdx(1);
    page召回领奖->SetIdx(1);
    Refresh奖励和好友();
  });
}

int TradeUI::TimeLeft() const {
  return data->endDate - MainData::ServerTimeInt();
}

// Ends a flight that may still be running and undoes its effect; otherwise the balloon would stay
// hidden or somewhere on its way up when the caravan is home again.
void TradeUI::StandStill() {
  Tween::Stop(std::exchange(go, {}));
  cur气球->SetActive(true);
  cur气球->SetPosition({});
  cur气球->SetScale(1);
}

// The flight is shown once, right after sending: On派出商队 sets isNew and the exchange clears it. A
// window opened during the trip finds isNew false and hides the balloon at once.
void TradeUI::Depart() {
  constexpr float kSeconds = 20, kWay = 1000;
  Tween::Stop(std::exchange(go, {}));
  cur气球->SetActive(isNew);
  if (std::exchange(isNew, false)) {
    go = Tween(cur气球.Get(), kSeconds)
             .Position({0, kWay})
             .Then([balloon = cur气球] { balloon->SetActive(false); })
             .Start();
  }
  pages->SetIdx(1);
  page召回领奖->SetIdx(0);
  Refresh奖励和好友();
}

// Runs on each update of 正在跑商. It leaves the state below 1 second, so the clock shows 1 as its
// last value.
void TradeUI::CountDown() {
  int left = TimeLeft();
  if (left < 1) return sm.ChangeState(State::等待领取);
  免费清除冷却时间提示->SetActive(left <= MainData::sd_allseeds()->freeCDTime());
  time->SetText(Concat("<color=#b0532a>", Lng::GetText("UI.返航倒计时"), "</color> ",
                       TimeUtil::GetTimeText_HHMMSS(left)));
}

// --- the kinds of caravans ---

String TradeUI::About(int kind) const {
  const auto& kinds = data->settings->TradeNPC;
  if (kind < 0 || kind >= kinds.Count()) return "";
  // The ratio is a percentage and the division drops the remainder: a base of 50 with a ratio of
  // 125 gives 6250 / 100 = 62.
  int gold = data->settings->TradeBaseMoney * kinds[kind]->incomeRatio_money / 100;
  String text = Replace(Lng::GetText("Trade.文字7新"), "$0", MainData::GetIdentifyName(kinds[kind]->Id));
  return Replace(text, "$1", gold);
}

// Called again after every change of kind, so it has to rebuild from scratch. With four kinds the
// highest is kFirstKind + 3, and at that one the refresh part disappears, as there is nothing
// better to get.
void TradeUI::SetNpc() {
  int highest = CaravanRules::kFirstKind + data->settings->TradeNPC.Count() - 1;
  refreshRoot->SetActive(data->NPCId != highest);
  Ref<SD_VipPrivilege> rights = MainData::role->GetVipPrivilege();
  btn派出巨舰->SetActive(rights && rights->buyNPCTrade);
  for (int i = 0; i < 飞船列表->ChildCount(); ++i)
    飞船列表->Child(i)->Get<ImageGroupUI>()->SetImage(data->NPCId == CaravanRules::kFirstKind + i ? 1 : 0);
  while (cur气球->ChildCount() > 0) cur气球->Child(0)->DestroyNow();
  Ref<Template> figure = Res2::Load<Template>(Concat("UI/Trade/", data->NPCId, "a.prefab"));
  if (figure) figure->Copy(cur气球.Get());
  info->SetText(About(data->NPCId - CaravanRules::kFirstKind));
  巨舰花费->SetText(Concat(data->settings->TradeMaxNPCFBPrice));
}

// idx is the place in the list, counted from 0, and not an NPCId; About expects just that. The
// former tip is hidden first, so two never overlap.
void TradeUI::On显示气球信息(int idx) {
  constexpr float kWidth = 1000, kSeconds = 3;
  Node* point = 飞船列表->Child(idx)->Find("point");
  if (last) last->Hide();
  last = Tooltip::Show(About(idx), point->WorldPosition(), Tooltip::PosStyle::Top, kWidth, kSeconds);
}

void TradeUI::On派出巨舰() {
  Ref<SD_VipPrivilege> rights = MainData::role->GetVipPrivilege();
  if (!rights->允许直接顶级跑商()) {
    InfoBox::Notice(rights->允许直接顶级跑商_未开启提示());
    return;
  }
  int price = data->settings->TradeMaxNPCFBPrice;
  // The window may be closed while the question is open, hence the weak pointer and its test. The
  // price is the one the question named, but the diamonds are counted at the moment of consent.
  auto buy = [self = Ptr<TradeUI>(this), price] {
    if (!self) return;
    if (MainData::role->FBMoney < price) return TellPoor();
    // Cleared before asking, so that a value left by an earlier refresh is not added to
    // refreshNPCTimes a second time.
    self->data->changeRefreshNPCTimes = 0;
    Ask(self.Get(), New<UL_villagecp_trade_refreshNPC>(1), [self] {
      self->data->refreshNPCTimes += self->data->changeRefreshNPCTimes;
      self->SetNpc();
    });
  };
  String question = Replace(Lng::GetText("Trade.花钻召巨舰"), "$0", price);
  MessageBox::Show(Lng::GetText("Trade.刷新巨舰"), question, buy, [] {});
}

// --- out and back ---

void TradeUI::On派出商队() {
  Ask(this, New<UL_villagecp_trade_sendtrade>(), [this] {
    GD_Role& me = *MainData::role;
    me.UpdateDailyTaget("sendTrade", 1);
    me.TaskManager()->Progress_Trade(1);
    me.TaskManager()->Progress_NewTrade(1);
    // The return time is worked out here from the server's clock, so the countdown can start
    // without fetching the record again. Both values must be set before the state changes, because
    // CountDown relies on them.
    data->endDate = MainData::ServerTimeInt() + data->settings->TradeTime;
    data->isAward = false;
    isNew = 成功派出商队 = true;
    sm.ChangeState(State::正在跑商);
  });
}

// endDate moves to the present second, which makes TimeLeft 0. The state is changed directly
// instead of waiting for CountDown to notice.
void TradeUI::Call(bool isFree) {
  Ask(this, New<UL_villagecp_trade_clearcd>(isFree), [this] {
    data->endDate = MainData::ServerTimeInt();
    sm.ChangeState(State::等待领取);
  });
}

void TradeUI::On立即召回() {
  int left = TimeLeft();
  if (left < 1) return;
  // Free or paid is settled when the question opens, and the same answer goes to the server. With
  // a freeCDTime of 300, 300 seconds left cost nothing and 301 have a price.
  bool isFree = left <= MainData::sd_allseeds()->freeCDTime();
  int price = isFree ? 0 : SD_TimeFBPrice::getTradeTimeCost(left);
  auto call = [self = Ptr<TradeUI>(this), isFree, price] {
    if (!self) return;
    if (MainData::role->FBMoney < price) return TellPoor();
    self->Call(isFree);
  };
  if (isFree)
    MessageBox::Show(Lng::GetText("UI.清除冷却时间"), Lng::GetText("UI.免费清除冷却时间提示"), call, [] {});
  else
    MessageBox::Show(Lng::GetText("UI.立即召回"), Replace(Lng::GetText("Trade.花钻招回"), "$0", price), call,
                     [] {});
}

void TradeUI::On领取奖励() {
  // Read before the request, since the reply may bring a record in which the visits and the gold
  // are already reset.
  int friends = MainData::role->myTrade->tradeTimes, gold = data->GetTradeAmt();
  Ask(this, New<UL_villagecp_trade_gettradeaward>(), [this, friends, gold] {
    MainData::role->TaskManager()->Progress_TradeBeacc(friends);
    MainData::role->TaskManager()->Progress_NewTradeBeacc(friends);
    InfoBox::Show(Concat(Lng::GetText("UI.获得金币_"), gold), 1.2f, InfoBox::BgColor::黑,
                  InfoBox::Icon::金钱);
    // The role may hold a new record now, and its kind may be 0 again, so it is taken anew before
    // SetNpc draws it.
    TakeRecord();
    SetNpc();
    sm.ChangeState(State::等待跑商);
  });
}

// friendNum counts every id of the record, but the list has room just for those found among the
// friends: with three ids of which one is no friend any more, it says 3 and shows two rows. If no
// row is left, the page depends on whether the caravan is still out.
void TradeUI::Refresh奖励和好友() {
  auto ids = data->tradeuIds_Ex();
  friendNum->SetText(Concat(ids.size()));
  moneyNum->SetText(Concat(data->GetTradeAmt()));
  repNum->SetText(Concat(data->GetTradeReputation()));
  auto friends = List<Ref<GD_Role>>::NewEmpty();
  for (int id : ids) {
    if (Ref<GD_Role> user = MainData::role->MyFriends_Ex().Get(id)) friends.Add(user);
  }
  friendPages->SetIdx(friends.Count() > 0 ? 2 : sm.curState == State::正在跑商 ? 0 : 1);
  friendList->SetDataSource(friends);
}

}  // namespace game
