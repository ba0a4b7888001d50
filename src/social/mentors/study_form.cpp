/*
 * Shows a disciple the present master, the closeness between them and the state of today's lesson,
 * and sends the requests to learn, graduate or part. RefeshView draws everything from the stored
 * relation; it runs at the start, after a lesson, and after the reply that follows a new day. One
 * button serves both lessons and graduation, and the player's level decides which. Graduating and
 * parting close the form, while learning only redraws it.
 */
#include "social/mentors/study_form.h"

#include "core/lng.h"
#include "core/new_day.h"
#include "core/reflect/bon_util.h"
#include "core/text_util.h"
#include "data/player/task_manager.h"
#include "data/rules/mentors.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"

namespace game {

REGISTER(StudyForm, "StudyForm")

using Mentors = DataManager_Mentorship;

void StudyForm::Show() {
  UIManager::AddUI("UI/Mentorship/StudyForm", UIManager::PopHideViewType::上下浮动);
}

void StudyForm::Started() {
  Mentors::NoteShown();
  RefeshView();
  // Registered after the first drawing, so a form left open overnight is brought up to date.
  newDay.Add({this, &StudyForm::BeginDay});
}

// The master may have begun the next lesson.
void StudyForm::BeginDay() {
  // Any reply redraws, even a refusal, since the stored relation can still be shown; the player
  // didn't start this request, so it isn't modal.
  Ask(this, New<UL_villagecp_mentor_getMyMentorShip>(), [this] { RefeshView(); },
      {.on = On::AnyReply, .modal = false});
}

void StudyForm::RefeshView() {
  Ref<TD_MentorShip> ship = Mentors::Get当前的师傅();
  // Without a master nothing is redrawn.
  if (!ship) return;
  // The relation may lack its master's data; each field below then falls back to a blank or 0.
  Ref<GD_Role> master = ship->master();
  roleHeadUI->SetUrl(master ? master->uAvatar : nullptr);
  textName->SetText(master ? ShownName(master->uName) : String(""));
  int morality = master ? master->mentorMorality : 0;
  text师德->SetText(Replace(Lng::GetText("Mentorship.师德M"), "$0", morality));
  text师父等级->SetText(master ? GameUtil::多语言替换级别X(Concat(master->level)) : String(""));

  // Graduation goes first: once it is due, the button offers it whether or not a lesson is ready.
  bool graduates = Mentors::Is我该出师了(), mayLearn = ship->Is可以接受传功();
  trsBtn接受传道->SetActive(graduates || mayLearn);
  trsBtn接受传道->GetBelow<Text>(Node::Which::All)
      ->SetText(Lng::GetText(graduates ? "Mentorship.出师" : "Mentorship.接受传道"));
  text受道描述->Owner().SetActive(!graduates);
  // In order: a lesson is ready, today's was taken, or the master hasn't taught yet.
  text受道描述->SetText(Lng::GetText(mayLearn                   ? "Mentorship.受道奖励"
                                     : ship->Is今日已接受传道() ? "Mentorship.已受道"
                                                                : "Mentorship.等待师父传道"));

  constexpr int kMost = MentorshipRules::kCloseness;
  constexpr float kLeast = 10;
  // Missed days are taken off the closeness for display only; ship->closeness itself isn't
  // changed.
  int missed = ship->Get上一次连续旷课天数(), left = ship->closeness - missed;
  // At least 1 is shown: closeness 2 with 5 missed days leaves -3 and shows 1.
  int closeness = std::clamp(left, 1, kMost);
  textClose亲密值->SetText(Concat(closeness, " / ", kMost));
  // The bar starts at 10 so that a low value stays visible. If kMost is 100 and the full width
  // 200, closeness 37 gives 10 + 190 * 0.37 = 80.3.
  float width = kLeast + (width条条最大宽度 - kLeast) * float(closeness) / kMost;
  rect亲密度BAR->SetSize({width, rect亲密度BAR->Size().y});
  text亲密值描述->Owner().SetActive(missed >= 1);
  String lost = Replace(Lng::GetText("Mentorship.N天没有传道"), "$0", missed);
  // The loss stops at 1 as the bar does: closeness 2 with 5 missed days reports 1 lost, not 5.
  text亲密值描述->SetText(Replace(lost, "$1", ship->closeness - std::max(1, left)));
}

// --- lessons ---

void StudyForm::Callback_Btn_接受传道() {
  Ref<TD_MentorShip> ship = Mentors::Get当前的师傅();
  if (!ship) return;
  // The same order as in RefeshView, so the button does what its label says. The relation is
  // looked up again because it may have ended since the drawing.
  if (Mentors::Is我该出师了())
    Graduate(ship->id);
  else if (MainData::role->usedCGTimes < 1)
    Learn(ship->id);
  else
    InfoBox::Notice(Lng::GetText("Mentorship.接受传功上1次"));
}

void StudyForm::Graduate(int id) {
  // The form is held weakly here: diamonds and task progress are credited even if it was closed
  // before the reply.
  Ask(New<UL_villagecp_mentor_chushi>(id), [self = Ptr<StudyForm>(this)](GameCmdContext& ctx) {
    int diamonds = ctx.response["reward"]["Diamond"].AsInt();
    MainData::role->FBMoney += diamonds;
    InfoBox::Notice(Replace(Lng::GetText("Mentorship.出师获得M钻"), "$0", diamonds));
    MainData::role->TaskManager()->Progress_Graduate();
    if (self) self->Close();
  });
}

void StudyForm::Learn(int id) {
  Ask(this, New<UL_villagecp_mentor_acceptChuangong>(id), [this](GameCmdContext& ctx) {
    BonValue exp = ctx.response["reward"]["exp"];
    String text = Lng::GetText("Mentorship.受道获得经验N");
    // A reply without experience gives no notice, but the view is still redrawn.
    if (exp) InfoBox::Notice(Replace(text, "$0", exp.AsString()));
    RefeshView();
  });
}

// --- the master ---

void AskToPart(const Ref<GD_Role>& partner, std::function<void()> yes) {
  // Only agreement runs yes; declining does nothing. A missing partner leaves the name in the
  // question blank.
  String question = Replace(Lng::GetText("Mentorship.解除师徒关系text"), "$0",
                            partner ? ShownName(partner->uName) : String(""));
  MessageBox::Show(Lng::GetText("Mentorship.解除师徒关系title"), question, std::move(yes), [] {});
}

void StudyForm::Callback_Btn_断绝关系() {
  Ref<TD_MentorShip> ship = Mentors::Get当前的师傅();
  if (!ship) return;
  // The id is copied, so the request doesn't depend on the relation still being there when the
  // player agrees.
  AskToPart(ship->master(), [self = Ptr<StudyForm>(this), id = ship->id] {
    Ask(New<UL_villagecp_mentor_disengage>(id),
        [self, id](GameCmdContext& ctx) {
          // Removed here at once, so Get当前的师傅 stops finding it. A negative code keeps the
          // relation, yet the form closes either way.
          if (ctx.code >= 0) Mentors::myMentorshipList().Remove(id);
          if (self) self->Close();
        },
        {.on = On::AnyReply});
  });
}

void StudyForm::Callback_Btn_师父ICON() {
  Ref<TD_MentorShip> ship = Mentors::Get当前的师傅();
  if (ship && ship->master()) GD_Role::Pop玩家菜单(ship->master(), rectMasterIcon.Get());
}
void StudyForm::Callback_Btn_聊天() {
  Ref<TD_MentorShip> ship = Mentors::Get当前的师傅();
  if (ship && ship->master()) GD_Role::私信(ship->master());
}
void StudyForm::Callback_Btn_帮助() {
  MessageBox::Show(Lng::GetText("Main.帮助"), Lng::GetText("Mentorship.徒弟帮助"), [] {});
}
void StudyForm::Close() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

}  // namespace game
