/*
 * Runs the form in which a master looks after disciples and searches for new ones. The places and
 * the chosen one are kept in the shared mentorship manager; refreshing rebuilds the places,
 * chooses the first and redraws its details. Actions go to the server, and lessons and partings
 * are followed by fetching the relations again. curState tells whether the form is idle, fetching
 * or searching, and it decides whether the form may be closed and whether a new day may refresh
 * it. A search is driven by Frame until somebody is found or time runs out.
 */
#include "social/mentors/master_form.h"

#include "core/lng.h"
#include "core/new_day.h"
#include "core/text_util.h"
#include "data/rules/mentors.h"
#include "engine/tree/stage.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "social/mentors/study_form.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/widgets/part.h"

namespace game {

REGISTER(MasterForm, "MasterForm")

static DataManager_Mentorship& Mentors() {
  return *DataManager_Mentorship::instance();
}

void MasterForm::Show() {
  UIManager::AddUI("UI/Mentorship/MasterForm", UIManager::PopHideViewType::上下浮动);
}

void MasterForm::Started() {
  DataManager_Mentorship::NoteShown();
  curState = 正常;
  jinDuTiao搜索->SetCurValue(1);
  lable说明->Owner().SetActive(false);
  RefreshViewData();
  newDay.Add({this, &MasterForm::BeginDay});
}

void MasterForm::Callback_Btn_关闭() {
  // The countdown of a search can't be left by closing the form.
  if (curState != 搜索倒计时) UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

void MasterForm::Fetch() {
  curState = 获取数据;
  auto answered = [this] {  // even if the relations couldn't be fetched: something has changed here already
    curState = 正常;
    RefreshViewData();
  };
  Ask(this, New<UL_villagecp_mentor_getMyMentorShip>(), answered, {.on = On::AnyReply});
}

// Everybody can be taught again. The one that the player looks at stays.
void MasterForm::BeginDay() {
  // A running fetch brings the new data anyway, and a search must not be disturbed.
  if (curState != 正常) return;
  // The choice is captured now because rebuilding the places moves it to the first one. It is
  // found again by id, as the relations may be new objects after the reply.
  auto answered = [this, chosen = Chosen()] {
    RefreshViewData();
    for (const Ship& place : Mentors().dataApprenticeSelector) {
      if (chosen && place && place->id == chosen->id) Choose(place);
    }
  };
  Ask(this, New<UL_villagecp_mentor_getMyMentorShip>(), answered, {.on = On::AnyReply, .modal = false});
}

// --- the places ---

void MasterForm::RefreshViewData() {
  auto disciples = DataManager_Mentorship::Get当前徒弟();
  auto& places = Mentors().dataApprenticeSelector;
  places.Clear();
  // One empty place follows the disciples, up to the limit. With 2 disciples there are 3 places if
  // the limit allows it; at the limit there is no empty one. Without disciples the single empty
  // place is still there for the choice below.
  for (int i = 0; i < std::min(disciples.Count() + 1, MentorshipRules::kDisciples); ++i) {
    Ship ship = i < disciples.Count() ? disciples[i] : nullptr;
    if (ship) ship->index = i;
    places.Add(ship);
  }
  listView->SetDataSource(places);
  listView->Refresh();
  Choose(places[0]);
}

void MasterForm::Choose(const Ship& place) {
  Mentors().disciple = place;
  RefreshFrame();
}

// --- the chosen place ---

void MasterForm::RefreshFrame() {
  Ship ship = Chosen();
  String summary =
      Replace(Lng::GetText("Mentorship.师父描述"), "$0", DataManager_Mentorship::Get当前徒弟个数());
  label师父描述->SetText(Replace(summary, "$1", MainData::role->mentorMorality));
  trsFrame收徒->SetActive(ship.IsNone());
  trsFrame传道->SetActive(!ship.IsNone());
  // An empty place has nothing more to show. Leaving here also keeps a running search going, which
  // the end of this method would stop.
  if (!ship) return;
  ShowTeaching(*ship);
  // Each missed day costs one point of closeness, but at least one point is shown. With closeness
  // 8 and 3 days missed, 5 are left, the bar stands at 0.5 and the text names a loss of 3. With
  // closeness 2 and 5 days missed, the bar stops at 0.1 and the loss is 1.
  int missed = ship->Get上一次连续旷课天数(), left = ship->closeness - missed;
  jinDuTiao亲密度->SettingVlaueClamp(1, 10);
  jinDuTiao亲密度->SetCurValue(float(std::clamp(left, 1, 10)) / 10);
  label亲密值描述->Owner().SetActive(missed >= 1);
  String lost = Replace(Lng::GetText("Mentorship.N天没有传道"), "$0", missed);
  label亲密值描述->SetText(Replace(lost, "$1", ship->closeness - std::max(1, left)));
  label努力值->SetText(Concat(ship->Get努力值()));
  listView奖励->SetDataSource(Mentors().s_Chushi_RewardM());
  listView奖励->Refresh();
  float width = EffortWidth(*ship, Mentors().s_Chushi_RewardM(), rectMax努力值->Size().x);
  rectBar努力值->SetSize({width, rectBar努力值->Size().y});
  label累计师德->SetText(Concat(ship->Get累计师德()));
  button领取师德->interactable = ship->Is可以领取累计师德();
  // The hint appears only while something has accumulated that can't be collected yet.
  师德提示->SetActive(ship->Get累计师德() > 0 && !button领取师德->interactable);
  if (curState == 搜索倒计时) EndSearch();
  curState = 正常;  // even if the relations couldn't be fetched
}

void MasterForm::ShowTeaching(const TD_MentorShip& ship) {
  const char *state = "Mentorship.等待传道", *button = "UI.传道";
  // An accepted lesson is tested first and wins over one that was merely sent. If neither applies,
  // the texts for a lesson still to be given remain.
  if (ship.Is今日已接受传道())
    state = button = "Mentorship.传道成功";
  else if (ship.Is今日已传道())
    state = "Mentorship.等待受道", button = "Mentorship.已发送";
  label传道描述->SetText(Lng::GetText(state));
  Part<Text>(button传道->Owner()).SetText(Lng::GetText(button));
  button传道->interactable = ship.Is可以传道();
}

// Each reward step gets an equal share of the bar, however far apart the steps are; they have to
// be in ascending order. With steps at 10, 30 and 60, a full width of 300 and an effort of 20, one
// step is reached and half of the next, so the width is 100 * 1.5 = 150. From 60 on the bar is
// full.
float MasterForm::EffortWidth(const TD_MentorShip& ship, const List<Ref<RewardM>>& steps, float full) {
  constexpr float kLeast = 10;
  int effort = ship.Get努力值(), reached = 0, count = steps.Count();
  // No limit or no steps means no bar, not even the least width, and avoids dividing by zero
  // below.
  if (ship.Get努力值上限() < 1 || count == 0) return 0;
  while (reached < count && steps[reached]->needNulizhi <= effort) ++reached;
  if (reached == count) return full;
  int from = reached > 0 ? steps[reached - 1]->needNulizhi : 0, to = steps[reached]->needNulizhi;
  float part = float(reached) + float(effort - from) / float(std::max(1, to - from));
  int whole = int(full) / count;
  return std::max(kLeast, float(whole) * part);
}

// --- looking for disciples ---

void MasterForm::Callback_Btn_搜索() {
  // The end is kept as server time, so the countdown doesn't depend on the device's clock.
  Mentors().time搜索徒弟结束时间 = MainData::ServerTimeInt() + DataManager_Mentorship::time搜索徒弟周期;
  curState = 搜索倒计时;
  button搜索->interactable = false;
  lable说明->Owner().SetActive(true);
  // Makes the next frame ask at once instead of waiting for the first pause.
  untilSearch = 0;
}

void MasterForm::EndSearch() {
  curState = 正常;
  lable说明->Owner().SetActive(false);
  button搜索->interactable = true;
  jinDuTiao搜索->SetCurValue(1);
}

void MasterForm::Frame() {
  constexpr float kPause = 2, kWhole = DataManager_Mentorship::time搜索徒弟周期;
  if (curState != 搜索倒计时) return;
  double left = Mentors().time搜索徒弟结束时间 - MainData::ServerTime();
  if (left <= 0) {
    // Comes before the message, so the next frame no longer counts and the message appears once.
    EndSearch();
    MessageBox::Show(Lng::GetText("Mentorship.收徒"), Lng::GetText("Mentorship.没有收到徒弟"), [] {});
    return;
  }
  // Fills as time passes: with half of the period left the bar stands at 0.5.
  jinDuTiao搜索->SetCurValue(1 - float(left) / kWhole);
  untilSearch -= Clock::Delta();
  // Two seconds lie between requests, and a new one also waits for the previous answer. The pause
  // runs on meanwhile, so after a slow answer the next request follows directly.
  if (untilSearch > 0 || isAsking) return;
  untilSearch = kPause;
  Search();
}

void MasterForm::Search() {
  isAsking = true;
  // Counted before asking: only a higher number after the reply shows that somebody was found.
  int before = DataManager_Mentorship::Get当前徒弟个数();
  Ask(this, New<UL_villagecp_mentor_zhaotuFast>(),
      [this, before](GameCmdContext& ctx) {
        // Cleared for errors as well, since Frame would otherwise not ask again.
        isAsking = false;
        bool isFound = ctx.code == 0 && DataManager_Mentorship::Get当前徒弟个数() > before;
        if (!isFound) return;
        DataManager_Mentorship::SettleRequests();
        InfoBox::Notice(Lng::GetText("Mentorship.M拜你为师"));
        // The time may have run out before this answer came. The search is then over already, but
        // the new disciple is still announced and shown.
        if (curState == 搜索倒计时) EndSearch();
        RefreshViewData();
      },
      {.on = On::AnyReply, .modal = false, .isPoll = true});
}

// --- what a master does ---

void MasterForm::Callback_Btn_聊天() {
  if (MayAct() && Chosen()->disciple()) GD_Role::私信(Chosen()->disciple());
}

void MasterForm::Callback_Btn_传道() {
  if (!MayAct()) return;
  if (MainData::role->usedCGTimes >= MentorshipRules::kLessons) {
    InfoBox::Notice(Lng::GetText("Mentorship.传功上3次"));
    return;
  }
  Ask(New<UL_villagecp_mentor_chuangong>(Chosen()->id),
      [self = Ptr<MasterForm>(this)] {
        // Counted even if the form was closed meanwhile, because the daily limit is checked
        // against this number. That is why the request isn't tied to the form and the pointer is
        // tested only for fetching.
        ++MainData::role->usedCGTimes;
        if (self) self->Fetch();
      },
      {.on = On::OneAndUp, .otherwise = Handler<>(this, &MasterForm::RefreshFrame)});
}

static void TellMorality(const BonValue& user) {
  // The field is optional; without it nothing is announced.
  if (BonValue gained = user["deltaMM"])
    InfoBox::Notice(Replace(Lng::GetText("Mentorship.获得师得M"), "$0", gained.AsInt()));
}

void MasterForm::Callback_Btn_领取师德() {
  if (!MayAct()) return;
  // The relation is captured with the request, so the reply is booked on the right disciple even
  // if another one has been chosen since.
  Ask(this, New<UL_villagecp_mentor_getMM>(Chosen()->id), [this, ship = Chosen()](GameCmdContext& ctx) {
    TellMorality(ctx.response["user"]);
    if (ship->disciple()) ship->levelLastMM = ship->disciple()->level;
    RefreshFrame();
  });
}

void MasterForm::Callback_Btn_断绝关系() {
  if (!MayAct()) return;
  // The disciple is fixed when the question is asked, not when it is answered. The relation is
  // dropped locally only after the server's reply, and the choice is cleared with it, so that it
  // doesn't point to a relation that has ended. That happens with or without the form; only the
  // fetch needs it.
  AskToPart(Chosen()->disciple(), [self = Ptr<MasterForm>(this), ship = Chosen()] {
    Ask(New<UL_villagecp_mentor_disengage>(ship->id), [self, ship](GameCmdContext& ctx) {
      TellMorality(ctx.response["user"]);
      DataManager_Mentorship::myMentorshipList().Remove(ship->id);
      Mentors().disciple = nullptr;
      if (self) self->Fetch();
    });
  });
}

void MasterForm::Callback_Btn_帮助() {
  MessageBox::Show(Lng::GetText("Main.帮助"), Lng::GetText("Mentorship.师父帮助"), [] {});
}

}  // namespace game
