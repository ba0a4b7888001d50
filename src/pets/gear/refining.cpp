// Refining an artifact: once, with insurance, or again and again.
#include "core/lng.h"
#include "core/main_data.h"
#include "core/root/static_root.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/artifacts.h"
#include "data/seeds/vip.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "pets/gear/refine_box.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/boxes/open_question.h"

namespace game {

REGISTER(AutoRefine, "AutoRefine")

// Tells the player what is missing.
bool RefineBox::CanAfford() const {
  const GD_Role& player = *MainData::role;
  Ref<SD_ArtifactLevel> row = artifact->Seed();
  // Stones are checked first, then gold, then YueLi. The first shortage ends the check, so a
  // player who lacks both stones and YueLi is told about the stones.
  if (player.精炼石() < row->精炼石()) {
    InfoBox::Notice(Lng::GetText("Main.材料不够"));
  } else if (MessageBox::Show满足金币(row->gold)) {
    if (player.YueLi >= row->YueLi) return true;
    InfoBox::Notice(Lng::GetText("Main.魔晶不够"));
  }
  return false;
}

// One plain attempt. Nothing is sent when something is missing; on条件不足 then runs at once, which is
// how the loop learns that it must end. A single press passes empty callbacks, hence the test.
void RefineBox::一次精炼(bool 模态指令, Callback on条件不足, Callback onFinished) {
  if (CanAfford())
    Send(false, 模态指令, on条件不足, onFinished);
  else if (on条件不足)
    on条件不足();
}

// Nothing where a failure costs no level.
static int InsurancePrice(const SD_ArtifactLevel& row) {
  // At level 6 a punish of 4 would cost two levels, so the insurance has its price; a punish of 6
  // keeps the level and it costs nothing. A negative punish, the loss of the artifact, is insured
  // too.
  return row.punish < row.aLevel ? MainData::sd_allseeds()->Artifacts()->safeFBPrice : 0;
}

static String InsuranceText() {
  int price = MainData::sd_allseeds()->Artifacts()->safeFBPrice;
  return Replace(Lng::GetText("Refine.花钻买保险"), "$0",
                 String(Concat("<color=#207200FF>", price, "</color>")));
}

// One insured attempt, with a question about the price before it. The question is left out when
// the insurance is free, and while the toggle is on, since the loop has its own question before
// the start. If the player declines, neither callback runs.
void RefineBox::一次高级精炼(bool 模态指令, Callback on条件不足, Callback onFinished) {
  if (自动精炼->IsOn() || InsurancePrice(*artifact->Seed()) == 0)
    return 一次高级精炼2(模态指令, on条件不足, onFinished);
  auto refine = [self = Ptr<RefineBox>(this), 模态指令, on条件不足, onFinished] {
    if (self) self->一次高级精炼2(模态指令, on条件不足, onFinished);
  };
  MessageBox::Show(Lng::GetText("UI.高级精炼"), InsuranceText(), refine, {});
}

// The price is worked out again from the artifact as it is now, not taken over from the question.
// The diamonds are checked before the other costs.
void RefineBox::一次高级精炼2(bool 模态指令, Callback on条件不足, Callback onFinished) {
  if (MessageBox::Show满足钻石(InsurancePrice(*artifact->Seed())) && CanAfford())
    Send(true, 模态指令, on条件不足, onFinished);
  else if (on条件不足)
    on条件不足();
}

void RefineBox::Send(bool isSafe, bool isModal, const Callback& refused, const Callback& finished) {
  // Noted before sending, because the artifact may hold its new level when the reply is handled,
  // and then there would be nothing to compare with.
  oldArtifactsLevel = artifact->artifactsLevel;
  // Page, artifact and level are copied for the case that the box is gone when the reply comes.
  // The member oldArtifactsLevel serves the box that is still open, the copy serves TellResult
  // without it.
  auto done = [self = Ptr<RefineBox>(this), page = petInfoPage_Artifact, artifact = artifact,
               before = oldArtifactsLevel, finished](GameCmdContext& ctx) {
    if (self) return self->处理精炼结果(ctx, finished);
    bool isThere = TellResult(ctx, page, artifact, before);
    auto* next = StaticRoot::Instance()->gameUIRoot()->GetBelow<RefineBox>();
    // Another box may show the same artifact with its old level. After a loss it is left alone, as
    // there is no level to redraw.
    if (isThere && next) next->Refresh();  // it was opened before the answer came
  };
  Ask(New<UL_villagecp_artifacts2_upLevel>(artifact->myArtifactsId, isSafe ? 1 : 0), done,
      {.modal = isModal, .otherwise = refused});
}

// Tells the result of what was paid for, even if the box has closed meanwhile. False when the artifact was
// lost.
bool RefineBox::TellResult(GameCmdContext& ctx, const Ptr<PetInfoPage_Artifact>& page,
                           const Ref<TD_Artifact>& artifact, int before) {
  BonArray told = ctx.response["myArtifacts"].AsBonArray();
  // An absent or empty list leaves an empty value, and the level is then read from the artifact
  // itself.
  BonValue result = !told.IsNone() && told.Count() > 0 ? told.At(0) : BonValue();
  bool isLost = result["act"].AsString() == "del";
  if (isLost) {
    InfoBox::Notice(GameUtil::AdjustOldTextWithColor(Lng::GetText("Refine.失败获得")));
    if (page) page->RemoveArtifact(artifact);
  } else {
    int level = result ? result["artifactsLevel"].AsInt() : artifact->artifactsLevel;
    // An unchanged level is a failure too. From level 4, a told 5 is announced as a success with
    // +5, while 4 or 3 gives the failure text in red with that level.
    bool isBetter = level > before;
    String text = isBetter ? Lng::GetText("Refine.精炼成功") : Lng::GetText("Refine.精炼失败");
    text = Concat(text, artifact->Name(), "+", level);
    InfoBox::Notice(isBetter ? text : String(Concat("<color=#ff0000ff>", text, "</color>")));
  }
  if (page) page->Refresh();
  return !isLost;
}

void RefineBox::处理精炼结果(GameCmdContext& ctx, const Callback& onFinished) {
  // A lost artifact closes the box without onFinished, so the loop gets no further pass; Close
  // also sets its state to None.
  if (!TellResult(ctx, petInfoPage_Artifact, artifact, oldArtifactsLevel)) return Close();
  Refresh();
  if (onFinished) onFinished();
}

// --- buttons ---

void RefineBox::Button_精炼_Clicked() {
  if (自动精炼->IsOn())
    autoRefine->Show(false);
  else
    一次精炼(true, {}, {});
}

void RefineBox::Button_高级精炼_Clicked() {
  if (!自动精炼->IsOn()) return 一次高级精炼(true, {}, {});
  // The last step to the target starts one level below it: for target 8 the row of level 7
  // decides. If the insurance is free there, the loop starts without a question. Otherwise the
  // player agrees first to the price and then to a warning about what will be spent.
  Ref<SD_ArtifactLevel> last = MainData::sd_allseeds()->artifactLevel_map().Get(自动精炼等级->value - 1);
  if (last && InsurancePrice(*last) == 0) return autoRefine->Show(true);
  auto start = [self = Ptr<RefineBox>(this)] {
    if (self) self->autoRefine->Show(true);
  };
  auto warn = [start] {
    MessageBox::Show(Lng::GetText("UI.高级精炼"),
                     GameUtil::AdjustOldTextWithColor(Lng::GetText("Refine.消耗警告")), start, {});
  };
  MessageBox::Show(Lng::GetText("UI.高级精炼"), InsuranceText(), warn, {});
}

void RefineBox::Toggle_自动精炼() {
  Ref<SD_VipPrivilege> vip = MainData::role->GetVipPrivilege();
  // Switching the toggle off, by hand or by the line below, needs no check and ends here.
  if (!自动精炼->IsOn() || !vip || vip->允许自动精炼神器()) return;
  InfoBox::Notice(vip->允许自动精炼神器_未开启提示());
  自动精炼->SetOn(false);
}

// --- again and again ---

void RefineBox::SetRefining(bool isRefining) {
  自动精炼等级->OnUpDownUp();  // a thumb may rest on it
  按钮组->SetActive(!isRefining);
  自动精炼->interactable = !isRefining;  // without it each pass would ask first
  for (const Ptr<Button>& button : {分解, 激活1, 激活2}) button->interactable = !isRefining;
  购买精炼石->Get<Button>()->interactable = !isRefining;
  for (Button* step : 自动精炼等级->Owner().GetAllBelow<Button>()) step->interactable = !isRefining;
}

// Starts the loop but sends nothing itself: the next FixedStep finds 等待精炼 and makes the first
// attempt. From there the state goes to 正在精炼 until the reply, to 休整, and back to 等待精炼.
void AutoRefine::Show(bool insured) {
  is高级 = insured;
  停止->interactable = true;
  refineBox->SetRefining(true);
  Owner().SetActive(true);
  state = State::等待精炼;
}

void AutoRefine::Close() {
  Owner().SetActive(false);
  refineBox->SetRefining(false);
  refineBox->Refresh();
}

void AutoRefine::FixedStep() {
  // An open question halts the loop, so nothing is spent behind it.
  if (IsQuestionOpen()) return;
  // The counter starts at 0 and reaches 1 on the first step, so the rest lasts one step and the
  // next attempt follows on the step after.
  if (state == State::休整 && ++frameCount休整 >= 1) {
    state = State::等待精炼;
  } else if (state == State::等待精炼) {
    // Set before the attempt, which may call Close at once. It also keeps later steps from sending
    // a second request while the reply is awaited.
    state = State::正在精炼;
    auto refused = Handler<>(this, &AutoRefine::Close);
    auto finished = Handler<>(this, &AutoRefine::休整);
    if (is高级)
      refineBox->一次高级精炼(false, refused, finished);
    else
      refineBox->一次精炼(false, refused, finished);
  }
}

void AutoRefine::休整() {
  if (state == State::None) return;  // the box is closing
  bool isThere = refineBox->artifact->artifactsLevel >= refineBox->自动精炼等级->value;
  // The stop button doubles as the flag: once pressed it is not interactable, and the loop ends
  // here even below the target.
  if (isThere || !停止->interactable) return Close();
  state = State::休整;
  frameCount休整 = 0;
}

void AutoRefine::Button_停止_Clicked() {
  // No reply is awaited during the rest, so the loop can end at once.
  if (state == State::休整) return Close();
  停止->interactable = false;
}

}  // namespace game
